// Clients for builds before version 5 of the platform's API. Other builds never load them.
export const loadOloIDP = () => import('./olo-idp.service').then((file) => file.OloIDPService);

export const loadLegacyIDP = () =>
  import('./cuvel-legacy-idp.service').then((file) => file.CuvelLegacyIDPService);
