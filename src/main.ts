import { bootstrapApplication } from '@angular/platform-browser';
import { appConfig } from './app/app.config';
import { RootComponent } from './app/root.component';

// Most guests come in at the finder or at a menu: the code is on its way while the app starts.
if (/^\/((order|location)\/?)?$/.test(location.pathname)) void import('./locations/finder.routes');
if (/^\/location\/.+\/menu/.test(location.pathname)) {
  void import('./locations/location.routes');
  void import('./menu/menu.routes');
  void import('./api/content/cms.service');
}

bootstrapApplication(RootComponent, appConfig).catch((failure: unknown) => console.error(failure));
