import { ChangeDetectionStrategy, Component } from '@angular/core';
import { AnimationComponent } from '../animation/animation.component';
import { TranslatePipe } from '../texts/translate.pipe';

/** Covers the app while a guest has to wait: three eggs that hop in turn. */
@Component({
  selector: 'app-default-busy',
  template: `
    <div class="custom-loader"><app-animation path="/assets/lottie/loader-egg.json" /></div>
    <span class="visually-hidden">{{ 'Common.Labels.loading_message' | translate }}</span>
  `,
  styleUrl: './default-busy.component.scss',
  imports: [AnimationComponent, TranslatePipe],
  host: { role: 'alert' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DefaultBusyComponent {}
