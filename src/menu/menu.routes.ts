import { Routes } from '@angular/router';
import { CustomMenuCardGridLayoutComponent } from './menu/custom-menu-card-grid-layout.component';

/** The menu of a restaurant, or one of its categories. */
export const customMenuRoutes: Routes = [
  { path: '', component: CustomMenuCardGridLayoutComponent },
];
