import { DOCUMENT, inject, Injectable } from '@angular/core';
import { ENVIRONMENT } from '../../core/config/environment';
import { lazy } from '../../core/lazy';

/** Loads the script whose cookies tell the server that a guest is no robot. */
@Injectable({ providedIn: 'root' })
export class BotProtection {
  private readonly environment = inject(ENVIRONMENT);
  private readonly window = inject(DOCUMENT).defaultView!;
  private readonly scripts = lazy(() =>
    import('../../api/scripts/template.service').then(({ TemplateService }) => TemplateService),
  );

  async start(): Promise<void> {
    const { pxEnabled, pxAppId, pxScriptUrl } = this.environment;
    if (!pxEnabled || !pxAppId) return;
    // Its maker's script looks for its own account here.
    Object.assign(this.window, { _pxAppId: pxAppId });
    await (await this.scripts()).loadScript(pxScriptUrl);
  }
}
