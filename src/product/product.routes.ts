import { Routes } from '@angular/router';
import { CustomLocationProductComponent } from './page/custom-location-product.component';

/** The product page, for adding a product or editing a basket line. */
export const customProductRoutes: Routes = [
  { path: '', component: CustomLocationProductComponent },
];
