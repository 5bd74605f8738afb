import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';

/** Starts the scripts with which the platform's bot protection recognizes guests. */
@Injectable({ providedIn: 'root' })
export class BotProtection {
  private readonly environment = inject(ENVIRONMENT);
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly scripts = lazy(() =>
    import('../../api/scripts/template.service').then(({ TemplateService }) => TemplateService),
  );

  private readonly cfNotify = lazy(() =>
    import('../../api/challenges/cf-notify').then(({ CfNotify }) => CfNotify),
  );

  async start(): Promise<void> {
    await Promise.all([this.loadScript(), this.notify()]);
  }

  private async loadScript(): Promise<void> {
    const { pxEnabled, pxAppId, pxScriptUrl } = this.environment;
    if (!pxEnabled || !pxAppId) return;
    // The script reads the account from this global variable.
    Object.assign(this.window, { _pxAppId: pxAppId });
    await (await this.scripts()).loadScript(pxScriptUrl);
  }

  private async notify(): Promise<void> {
    const { isMobileApp, notifyCloudflareOnRouteChange } = this.environment;
    const isPublic = isMobileApp || !this.window.location.hostname.includes('localhost');
    if (notifyCloudflareOnRouteChange && isPublic) (await this.cfNotify()).start();
  }
}
