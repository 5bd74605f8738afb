/**
 * Loads the code when called and resolves to the class, not an instance.
 */
export const loadOrderSubmission = () =>
  import('./order-submission.service').then((file) => file.OrderSubmission);
