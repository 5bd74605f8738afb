import { Routes } from '@angular/router';
import { libraryEnvironment } from '../../core/config/environment';
import { CustomDefaultNotFoundComponent } from './custom-default-not-found.component';

export const customNotFoundRoutes: Routes = [
  {
    path: '',
    component: CustomDefaultNotFoundComponent,
    data: {
      title: `Page Not Found | ${libraryEnvironment.vendorName}`,
      metatags: { description: '', keywords: '' },
    },
  },
];
