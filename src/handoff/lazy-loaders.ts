/**
 * Imports the service on demand; later calls reuse the loaded module.
 */
export const loadTimeSelection = () =>
  import('./shared-component.service').then((file) => file.SharedComponentService);
