import { BaseModel } from '../record/base-model';
import { OAuthToken, OAuthTokenData } from '../user/oauth-token';
import { PunchhUser } from './punchh-user';

/** Punchh's response to signing in or up. */
export class PunchhAuthResponse extends BaseModel {
  oauth: OAuthToken | null = null;
  user: PunchhUser | null = null;

  constructor(data: { access_token?: OAuthTokenData; user?: object }) {
    super();
    this.initialize({
      ...data,
      oauth: data.access_token ? new OAuthToken(data.access_token) : null,
      user: data.user ? new PunchhUser(data.user) : null,
    });
  }
}
