/** Gives a function that runs steps: each begins when the one before has ended, well or not. */
export function createQueue() {
  let last: Promise<unknown> = Promise.resolve();
  return <Result>(step: () => Promise<Result>): Promise<Result> => {
    const result = last.then(step);
    last = result.catch(() => undefined);
    return result;
  };
}
