import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { resetKiosk } from './app/kiosk/reset-kiosk';
import { RootComponent } from './app/root.component';
import { watchTranslatedTexts } from './app/start-up/translated-texts';
import { libraryEnvironment } from './core/config/environment';
import { prepareSavedState } from './core/state/persistence/saved-state';
import { expireAbandonedStart } from './shared/account/provider-start';

// Apply the app's styles only now, so that they don't delay the first screen.
document.querySelector('link[media=print]')?.removeAttribute('media');

if (libraryEnvironment.isKiosk) resetKiosk();
// On a phone, the app may have been closed during the sign-in. It then opens a page before it gets
// the provider's response, so the saved start of the sign-in has to stay.
if (!libraryEnvironment.isMobileApp) expireAbandonedStart(location.pathname);

// Start before the first page, because a text that was translated earlier would never update.
watchTranslatedTexts();
prepareSavedState()
  .then(() => bootstrapApplication(RootComponent, appConfig))
  .catch((failure: unknown) => {
    console.error(failure);
    dispatchEvent(new Event('firstpagelost'));
  });
