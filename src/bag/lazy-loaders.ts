export const loadGroupOrdering = () =>
  import('./group-ordering.service').then((file) => file.GroupOrdering);
export const loadTips = () => import('./tip.service').then((file) => file.TipService);
