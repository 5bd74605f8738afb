/** The fields that the brand has filled in; for the others a record keeps its defaults. */
export function filledIn<Entry extends object>(entry: Entry | null | undefined): Partial<Entry> {
  const isFilled = (value: unknown) => value != null && (value as { length?: number }).length !== 0;
  const fields = Object.entries(entry ?? {}).filter(([, value]) => isFilled(value));
  return Object.fromEntries(fields) as Partial<Entry>;
}
