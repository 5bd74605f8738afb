/** Calls `add` for an entry of the seed data. Its errors then name the file and the entry. */
export function seed<Result>(file: string, entry: string, add: () => Result): Result {
  try {
    return add();
  } catch (error) {
    const reason = error instanceof Error ? error.message : error;
    throw new Error(`server/${file}, "${entry}": ${reason}`);
  }
}
