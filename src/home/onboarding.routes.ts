import { Routes } from '@angular/router';
import { CustomOrderModeComponent } from './onboarding/custom-order-mode.component';

/** Shown when the phone app starts for the first time. */
export const onboardingRoutes: Routes = [{ path: '', component: CustomOrderModeComponent }];
