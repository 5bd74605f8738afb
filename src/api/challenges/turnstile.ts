import { DOCUMENT, inject, Injectable } from '@angular/core';
import { LoggerService } from '../../core/logger/logger.service';
import { translate } from '../../core/texts/translate';
import { TemplateService } from '../scripts/template.service';

interface TurnstileScript {
  render(
    container: HTMLElement,
    options: {
      sitekey: string;
      callback(token: string, isCleared: boolean): void;
      'error-callback'(failure: unknown): void;
    },
  ): void;
}

const script = 'https://challenges.cloudflare.com/turnstile/v0/api.js?render=explicit';

/** Shows Cloudflare's challenge over the page. */
@Injectable({ providedIn: 'root' })
export class Turnstile {
  private readonly document = inject(DOCUMENT);
  private readonly scripts = inject(TemplateService);
  private readonly logger = new LoggerService('Turnstile');

  /** Returns false if the challenge couldn't be shown. */
  async solve(sitekey: string): Promise<boolean> {
    if (!(await this.scripts.loadScript(script))) return false;
    const { turnstile } = this.document.defaultView as { turnstile?: TurnstileScript };
    if (!turnstile) return false;

    const layer = this.document.createElement('dialog');
    layer.innerHTML = content;
    // Escape must not close the challenge.
    layer.oncancel = (event) => event.preventDefault();
    this.document.body.append(layer);
    layer.showModal();
    try {
      return await new Promise<boolean>((resolve, reject) =>
        turnstile.render(layer.querySelector('div')!, {
          sitekey,
          callback: (_token, isCleared) =>
            isCleared ? resolve(true) : reject(new Error('Unable to obtain pre-clearance')),
          'error-callback': (failure) => {
            this.logger.error('Turnstile: ', failure);
            resolve(false);
          },
        }),
      );
    } finally {
      layer.remove();
    }
  }
}

const content = `
  <style>
    dialog:has(.turnstile-wrapper) {
      width: 100%;
      max-width: none;
      height: 100%;
      max-height: none;
      align-content: center;
      text-align: center;
      color: white;
      background: rgb(0 0 0 / 70%);
      border: 0;
    }
  </style>
  <p class="turnstile_intro">${translate('Error.one_more_step')}</p>
  <div class="turnstile-wrapper" id="turnstile_widget"></div>
`;
