export const loadBeginOrder = () => import('./begin-order').then((file) => file.BeginOrder);
export const loadRemovalQuestion = () =>
  import('./custom-item-availability-confirmation.component').then(
    (file) => file.CustomItemAvailabilityConfirmationComponent,
  );
