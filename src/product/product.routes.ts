import { Routes } from '@angular/router';
import { CustomLocationProductComponent } from './page/custom-location-product.component';

/** The page of a product, for a new line of the bag or one that is there. */
export const customProductRoutes: Routes = [
  { path: '', component: CustomLocationProductComponent },
];
