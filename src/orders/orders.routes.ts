import { Routes } from '@angular/router';
import { CustomConfirmationPageComponent } from './confirmation/custom-confirmation-page.component';

/** What a guest sees right after the order. */
export const confirmationRoutes: Routes = [
  { path: '', component: CustomConfirmationPageComponent },
];
