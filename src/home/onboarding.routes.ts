import { Routes } from '@angular/router';
import { CustomOrderModeComponent } from './onboarding/custom-order-mode.component';

/** What the phone app shows at its first start. */
export const onboardingRoutes: Routes = [{ path: '', component: CustomOrderModeComponent }];
