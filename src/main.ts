import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { RootComponent } from './app/root.component';
import { prepareSavedState } from './core/state/persistence/saved-state';

prepareSavedState()
  .then(() => bootstrapApplication(RootComponent, appConfig))
  .catch((failure: unknown) => {
    console.error(failure);
    dispatchEvent(new Event('firstpagelost'));
  });
