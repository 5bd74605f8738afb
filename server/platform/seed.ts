/** Seeds one entry; what does not fit stops the start and is named. */
export function seed<Result>(file: string, entry: string, plant: () => Result): Result {
  try {
    return plant();
  } catch (fault) {
    const reason = fault instanceof Error ? fault.message : fault;
    throw new Error(`server/${file}, "${entry}": ${reason}`);
  }
}
