import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { beginAtStart } from './app/kiosk/begin-at-start';
import { RootComponent } from './app/root.component';
import { libraryEnvironment } from './core/config/environment';
import { prepareSavedState } from './core/state/persistence/saved-state';
import { leaveProvider } from './shared/account/provider-start';

// Until now, they would have held up the first screen.
document.querySelector('link[media=print]')?.removeAttribute('media');

if (libraryEnvironment.isKiosk) beginAtStart();
// The phone may have ended the app meanwhile, which opens a page before it hears of the answer.
if (!libraryEnvironment.isMobileApp) leaveProvider(location.pathname);

prepareSavedState()
  .then(() => bootstrapApplication(RootComponent, appConfig))
  .catch((failure: unknown) => {
    console.error(failure);
    dispatchEvent(new Event('firstpagelost'));
  });
