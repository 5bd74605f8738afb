import { inject, Injectable } from '@angular/core';
import { SocialSignIn } from '../../../api/identity/social-sign-in';
import { TemplateService } from '../../../api/scripts/template.service';
import { ENVIRONMENT } from '../../../core/config/environment';
import { compareVersions } from '../../../core/device/compare-versions';

/** The parts of Apple's script that we use. */
interface AppleID {
  auth: {
    init(options: object): void;
    signIn(): Promise<{
      authorization: { code: string; id_token: string };
      /** Only included in the first sign-in. */
      user?: { email?: string; name?: { firstName?: string; lastName?: string } };
    }>;
  };
}

/** Signs in with Apple: in a popup, or on iPhones in the system's dialog. */
@Injectable({ providedIn: 'root' })
export class AppleSignInService {
  private readonly environment = inject(ENVIRONMENT);
  private readonly templateService = inject(TemplateService);

  /** Returns whether sign-in with Apple is available. */
  async init(): Promise<boolean> {
    const { isMobileApp, siwaJSLibrary } = this.environment;
    if (isMobileApp) {
      const { Device } = await import('@capacitor/device');
      const { platform, osVersion } = await Device.getInfo();
      return platform === 'ios' && compareVersions(osVersion, '13') >= 0;
    }
    if (!(await this.templateService.loadScript(siwaJSLibrary))) return false;
    this.script.auth.init({ ...this.options(), scope: 'name email', usePopup: true });
    return true;
  }

  /**
   * Returns undefined if the guest cancels. Call it directly after a tap, otherwise browsers block
   * the popup.
   */
  async signIn(): Promise<SocialSignIn | undefined> {
    try {
      return await (this.environment.isMobileApp ? this.nativeSignIn() : this.webSignIn());
    } catch (failure) {
      const { error, message } = Object(failure) as { error?: string; message?: string };
      if (/cancel|closed|1001/.test(`${error} ${message}`)) return undefined;
      throw failure;
    }
  }

  private async webSignIn(): Promise<SocialSignIn> {
    const { authorization, user } = await this.script.auth.signIn();
    const [, claims = ''] = authorization.id_token.split('.');
    const { sub } = JSON.parse(atob(claims.replace(/-/g, '+').replace(/_/g, '/')));
    return this.toSignIn(user?.email, {
      external_source_id: sub,
      authorization_code: authorization.code,
      first_name: user?.name?.firstName,
      last_name: user?.name?.lastName,
    });
  }

  private async nativeSignIn(): Promise<SocialSignIn> {
    const { SignInWithApple } = await import('@capacitor-community/apple-sign-in');
    const options = { ...this.options(), scopes: 'email name' };
    const { response } = await SignInWithApple.authorize(options);
    return this.toSignIn(response.email, {
      external_source_id: response.user,
      authorization_code: response.authorizationCode,
      first_name: response.givenName,
      last_name: response.familyName,
    });
  }

  private toSignIn(email: string | null | undefined, user: SocialSignIn['user']): SocialSignIn {
    return { email, state: this.options().state, user: { external_source: 'apple', ...user } };
  }

  private options() {
    const { isMobileApp, siwaWebClientId, siwaRedirectURI } = this.environment;
    const platform = isMobileApp ? 'ios' : 'web';
    return {
      clientId: siwaWebClientId,
      redirectURI: siwaRedirectURI ?? '',
      state: JSON.stringify({ platform, redirect_uri: siwaRedirectURI }),
      nonce: crypto.getRandomValues(new Uint32Array(4)).join(''),
    };
  }

  private get script(): AppleID {
    return (window as unknown as { AppleID: AppleID }).AppleID;
  }
}
