/** What the app's core expects of the build and the browser. */
Object.assign(globalThis, {
  DEPLOYMENT_SETTINGS: {},
  location: { origin: 'http://localhost' },
});
