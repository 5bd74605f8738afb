import { Routes } from '@angular/router';
import { CustomDashboardComponent } from './dashboard/custom-dashboard.component';

/** The page that the app and the web site open with. */
export const homeRoutes: Routes = [{ path: '', component: CustomDashboardComponent }];
