import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { beginAtStart } from './app/kiosk/begin-at-start';
import { RootComponent } from './app/root.component';
import { libraryEnvironment } from './core/config/environment';
import { prepareSavedState } from './core/state/persistence/saved-state';

// Until now, they would have held up the first screen.
document.querySelector('link[media=print]')?.removeAttribute('media');

if (libraryEnvironment.isKiosk) beginAtStart();

prepareSavedState()
  .then(() => bootstrapApplication(RootComponent, appConfig))
  .catch((failure: unknown) => {
    console.error(failure);
    dispatchEvent(new Event('firstpagelost'));
  });
