import { Routes } from '@angular/router';
import { CustomLocationFinderComponent } from './finder/custom-location-finder.component';

/** The finder alone, wherever it is shown. */
export const finderRoutes: Routes = [{ path: '', component: CustomLocationFinderComponent }];
