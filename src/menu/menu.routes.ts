import { Routes } from '@angular/router';
import { CustomMenuCardGridLayoutComponent } from './menu/custom-menu-card-grid-layout.component';

/** The menu of a restaurant. Each category has its own URL, but they share one page. */
export const customMenuRoutes: Routes = [
  {
    path: '',
    component: CustomMenuCardGridLayoutComponent,
    children: [{ path: ':category', children: [] }],
  },
];
