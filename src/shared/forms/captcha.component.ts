import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  output,
} from '@angular/core';
import { TemplateService } from '../../api/scripts/template.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';
import { withTimeout } from '../../core/with-timeout';
import { ToastService } from '../toasts/toast.service';

/** What Google's script offers, as far as we use it. */
interface ReCaptcha {
  ready(then: () => void): void;
  render(
    place: HTMLElement,
    options: {
      sitekey: string;
      size: 'invisible';
      badge: 'inline';
      callback(token: string): void;
      'error-callback'(): void;
    },
  ): number;
  execute(widget: number): void;
  reset(widget: number): void;
}

/**
 * Finds out whether a person sits at the form, mostly without a question. The form calls `execute()`
 * where it would send, and sends once there is a token:
 *
 *     <app-captcha (resolved)="add($event)" />
 */
@Component({
  selector: 'app-captcha',
  template: '',
  styles: `
    // It takes no room in its form until Google has something to show.
    :host:empty {
      position: absolute;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CaptchaComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);
  private readonly toasts = inject(ToastService);
  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private widget?: number;

  /** Each token serves once. */
  readonly resolved = output<string>();

  constructor() {
    // It arrives while the guest fills in the form.
    afterNextRender(() => void this.templateService.loadScript(this.environment.recaptchaJs));
  }

  /** Ends when the question is asked: who closes it has answered nothing, and can ask for it again. */
  async execute(): Promise<void> {
    try {
      const script = await withTimeout(15, this.load());
      this.widget ??= this.draw(script);
      script.execute(this.widget);
    } catch {
      this.tellFailure();
    }
  }

  private async load(): Promise<ReCaptcha> {
    if (!(await this.templateService.loadScript(this.environment.recaptchaJs))) {
      throw new Error('The script of the captcha cannot be loaded');
    }
    const { grecaptcha } = window as unknown as { grecaptcha: ReCaptcha };
    return new Promise((resolve) => grecaptcha.ready(() => resolve(grecaptcha)));
  }

  private draw(script: ReCaptcha): number {
    const widget = script.render(this.place, {
      sitekey: this.environment.recaptchaKey,
      size: 'invisible',
      badge: 'inline',
      callback: (token) => {
        script.reset(widget);
        this.resolved.emit(token);
      },
      'error-callback': () => this.tellFailure(),
    });
    return widget;
  }

  private tellFailure(): void {
    this.toasts.presentFailure(translate('Error.not_connected'));
  }
}
