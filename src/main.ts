import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { RootComponent } from './app/root.component';

// Most guests come in at the finder: its code is on its way while the app starts.
if (/^\/(order|location)\/?$/.test(location.pathname)) void import('./locations/finder.routes');

bootstrapApplication(RootComponent, appConfig).catch((failure: unknown) => console.error(failure));
