/**
 * Returns a function that runs steps one after the other. If a step fails, the next one still runs.
 */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(step: () => Promise<Result>): Promise<Result> => {
    const result = last.then(step);
    last = result.catch(() => undefined);
    return result;
  };
}
