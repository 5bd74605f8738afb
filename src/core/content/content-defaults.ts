/** Returns the fields with usable values. The caller keeps its defaults for the others. */
export function filledIn<Entry extends object>(entry: Entry | null | undefined): Partial<Entry> {
  const isFilled = (value: unknown) => value != null && (value as { length?: number }).length !== 0;
  const fields = Object.entries(entry ?? {}).filter(
    ([name, value]) => isFilled(value) && (!name.endsWith('Color') || isColor(`${value}`)),
  );
  return Object.fromEntries(fields) as Partial<Entry>;
}

function isColor(text: string): boolean {
  const { style } = document.createElement('i');
  style.color = text;
  return !!style.color;
}
