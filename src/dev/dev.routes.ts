import { Routes } from '@angular/router';
import { DevRouteGuard } from '../app/shell/dev-route.guard';
import { libraryEnvironment } from '../core/config/environment';
import { DevUiToolkitComponent } from './toolkit/dev-ui-toolkit.component';

const toolkit = {
  component: DevUiToolkitComponent,
  canActivate: [DevRouteGuard],
  data: { title: `UI Toolkit  | ${libraryEnvironment.vendorName}` },
};

export const devRoutes: Routes = [
  { path: '', ...toolkit },
  { path: 'toolkit', ...toolkit },
];
