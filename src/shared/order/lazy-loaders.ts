export const loadBeginOrder = () => import('./begin-order').then((file) => file.BeginOrder);
