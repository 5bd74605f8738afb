/**
 * Bundler plugin that turns two errors into strings. Angular creates both while the first bundle
 * starts, and to find their line, Chromium would parse the whole bundle again. Angular only throws
 * and compares them.
 */
export const plainStatuses = {
  name: 'plain-statuses',
  transform: {
    filter: { id: /\bmain-\w+\.js$/ },
    handler(code) {
      const changed = code.replace(
        /static IDLE=new (\w+)\((.IDLE.)\);static LOADING=new \1\((.LOADING.)\)/,
        'static IDLE=$2;static LOADING=$3',
      );
      if (changed === code) {
        throw new Error(
          "Angular's code has changed. Adapt the pattern in tools/plain-statuses.mjs, or remove it.",
        );
      }
      return changed;
    },
  },
};
