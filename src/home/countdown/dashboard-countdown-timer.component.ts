import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import type { HeroAndCountdownTimer } from '../../core/content/home-content';
import { momentOf } from '../../core/content/validity';
import { clock } from '../../core/time/clock';
import { CustomCmsDataDirective } from '../../shared/content/custom-cms-data.directive';

const second = 1000;
const minute = 60 * second;
const hour = 60 * minute;
const day = 24 * hour;

/** A countdown to the end of the season. */
@Component({
  selector: 'app-dashboard-countdown-timer',
  template: `
    <section
      [cmsData]="{
        bgColor: cmsContent().countdownTimerBackgroundColor,
        textColor: cmsContent().countdownTimerHeaderFontColor,
      }"
    >
      <h2>{{ cmsContent().countdownTimerHeaderText }}:</h2>
      <p role="timer">
        @for (part of parts(); track part.unit) {
          <span class="part">
            <strong translate="no">{{ part.amount }}</strong> {{ part.unit }}
          </span>
        }
      </p>
    </section>
  `,
  styleUrl: './dashboard-countdown-timer.component.scss',
  imports: [CustomCmsDataDirective],
})
export class DashboardCountdownTimerComponent {
  readonly cmsContent = input.required<HeroAndCountdownTimer>();

  private readonly now = signal(clock.now());
  private readonly left = computed(() =>
    Math.max(0, momentOf(this.cmsContent().endDate) - this.now()),
  );
  protected readonly parts = computed(() => [
    { unit: 'days', amount: twoDigits(this.left() / day) },
    { unit: 'hours', amount: twoDigits((this.left() / hour) % 24) },
    { unit: 'minutes', amount: twoDigits((this.left() / minute) % 60) },
    { unit: 'seconds', amount: twoDigits((this.left() / second) % 60) },
  ]);

  constructor() {
    const timer = setInterval(() => this.now.set(clock.now()), second);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }
}

function twoDigits(amount: number): string {
  return `${Math.floor(amount)}`.padStart(2, '0');
}
