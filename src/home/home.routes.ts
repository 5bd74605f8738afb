import { Routes } from '@angular/router';
import { CustomDashboardComponent } from './dashboard/custom-dashboard.component';

/** The start page of the app and the website. */
export const homeRoutes: Routes = [{ path: '', component: CustomDashboardComponent }];
