/** Adds an entry of the seed data. Names the file and the entry if it fails. */
export function seed<Result>(file: string, entry: string, plant: () => Result): Result {
  try {
    return plant();
  } catch (error) {
    const reason = error instanceof Error ? error.message : error;
    throw new Error(`server/${file}, "${entry}": ${reason}`);
  }
}
