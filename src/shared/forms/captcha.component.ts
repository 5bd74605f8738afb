import { afterNextRender, Component, ElementRef, inject, output } from '@angular/core';
import { TemplateService } from '../../api/scripts/template.service';
import { ENVIRONMENT } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';
import { withTimeout } from '../../core/with-timeout';
import { ToastService } from '../toasts/toast.service';

/** The part of Google's script that we use. */
interface ReCaptcha {
  ready(then: () => void): void;
  render(
    container: HTMLElement,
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
 * Checks that the guest is human, usually without a question. Instead of sending its data, the form
 * calls `execute()`, and sends the data when it gets the token:
 *
 *     <app-captcha (resolved)="add($event)" />
 */
@Component({
  selector: 'app-captcha',
  template: '',
  styles: `
    // Takes no space in the form until Google shows something.
    :host:empty {
      position: absolute;
    }
  `,
})
export class CaptchaComponent {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);
  private readonly toasts = inject(ToastService);
  private readonly place = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private widget?: number;

  /** Emits a token, which can be used only once. */
  readonly resolved = output<string>();

  constructor() {
    // Loads the script while the guest fills in the form.
    afterNextRender(() => void this.templateService.loadScript(this.environment.recaptchaJs));
  }

  /**
   * Starts the check. Resolves when the question shows, because a guest can close it without an
   * answer and submit the form again.
   */
  async execute(): Promise<void> {
    try {
      const script = await withTimeout(15, this.loadReCaptcha());
      this.widget ??= this.createWidget(script);
      script.execute(this.widget);
    } catch {
      this.showFailure();
    }
  }

  private async loadReCaptcha(): Promise<ReCaptcha> {
    if (!(await this.templateService.loadScript(this.environment.recaptchaJs))) {
      throw new Error('Failed to load the captcha script');
    }
    const { grecaptcha } = window as unknown as { grecaptcha: ReCaptcha };
    return new Promise((resolve) => grecaptcha.ready(() => resolve(grecaptcha)));
  }

  private createWidget(script: ReCaptcha): number {
    const widget = script.render(this.place, {
      sitekey: this.environment.recaptchaKey,
      size: 'invisible',
      badge: 'inline',
      callback: (token) => {
        script.reset(widget);
        this.resolved.emit(token);
      },
      'error-callback': () => this.showFailure(),
    });
    return widget;
  }

  private showFailure(): void {
    this.toasts.presentFailure(translate('Error.not_connected'));
  }
}
