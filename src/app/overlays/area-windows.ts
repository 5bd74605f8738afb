/** Windows of the areas that every page can open. Each is loaded when it is asked for. */
export const loadTimeSelection = () =>
  import('../../handoff/shared-component.service').then((file) => file.SharedComponentService);
