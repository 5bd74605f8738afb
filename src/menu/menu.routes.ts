import { Routes } from '@angular/router';
import { CustomMenuCardGridLayoutComponent } from './menu/custom-menu-card-grid-layout.component';

/** The menu of a restaurant. Its categories have addresses of their own, but all share one page. */
export const customMenuRoutes: Routes = [
  {
    path: '',
    component: CustomMenuCardGridLayoutComponent,
    children: [{ path: ':category', children: [] }],
  },
];
