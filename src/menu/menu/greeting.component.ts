import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { SvgIconComponent } from '../../app/icon/svg-icon.component';
import { AppStateSelectors } from '../../core/state/app-state/app-state.selectors';
import { translate } from '../../core/texts/translate';
import { clock } from '../../core/time/clock';

/** Welcomes the guest at the top of the menu. */
@Component({
  selector: 'app-greeting',
  template: `
    <h1>{{ greeting() }}</h1>
    <svg type="menu-stamp"></svg>
  `,
  styleUrl: './greeting.component.scss',
  imports: [SvgIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GreetingComponent {
  private readonly authentication = toSignal(inject(AppStateSelectors).authentication);
  private readonly words = greetingAt(new Date(clock.now()).getHours());
  protected readonly greeting = computed(
    () => `${[this.words, this.authentication()?.firstname].filter(Boolean).join(', ')}!`,
  );
}

/** By the clock of the device: the guest may read the menu of a restaurant far away. */
function greetingAt(hour: number): string {
  const time = hour < 12 ? 'morning' : hour < 17 ? 'afternoon' : 'evening';
  return translate(`Common.Greeting.${time}`);
}
