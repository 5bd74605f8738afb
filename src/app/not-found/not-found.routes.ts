import { Routes } from '@angular/router';
import { CustomDefaultNotFoundComponent } from './custom-default-not-found.component';

export const customNotFoundRoutes: Routes = [
  { path: '', component: CustomDefaultNotFoundComponent },
];
