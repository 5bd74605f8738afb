import { Routes } from '@angular/router';
import { DevUiToolkitComponent } from './toolkit/dev-ui-toolkit.component';

export const devRoutes: Routes = [
  { path: '', component: DevUiToolkitComponent },
  { path: 'toolkit', component: DevUiToolkitComponent },
];
