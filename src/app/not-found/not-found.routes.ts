import { Routes } from '@angular/router';
import { pageTitle } from '../../shared/document/page-title';
import { CustomDefaultNotFoundComponent } from './custom-default-not-found.component';

export const customNotFoundRoutes: Routes = [
  {
    path: '',
    component: CustomDefaultNotFoundComponent,
    data: {
      title: pageTitle('Error.page_not_found.title'),
      metatags: { description: '', keywords: '' },
    },
  },
];
