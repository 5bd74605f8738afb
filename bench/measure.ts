/** Prints an action's median time and its goal, in milliseconds. Doesn't time `prepare`. */
export function measure<Input>(
  name: string,
  goal: number,
  prepare: () => Input,
  action: (input: Input) => unknown,
): void {
  const rounds = 40;
  const times = Array.from({ length: rounds }, () => {
    const input = prepare();
    const start = performance.now();
    action(input);
    return performance.now() - start;
  }).sort((first, second) => first - second);
  const median = times[rounds / 2] ?? NaN;
  console.log(`${median <= goal ? 'good' : 'SLOW'}  ${median.toFixed(3)} of ${goal} ms  ${name}`);
}
