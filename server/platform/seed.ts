/** Adds an entry of the seed data. Names the file and the entry if it fails. */
export function seed<Result>(file: string, entry: string, plant: () => Result): Result {
  try {
    return plant();
  } catch (fault) {
    const reason = fault instanceof Error ? fault.message : fault;
    throw new Error(`server/${file}, "${entry}": ${reason}`);
  }
}
