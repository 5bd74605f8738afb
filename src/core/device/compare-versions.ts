/**
 * Returns a negative number if the left version is older and 0 if both are equal. "2" equals
 * "2.0.0".
 */
export function compareVersions(left: string, right: string): number {
  const [ours, theirs] = [left, right].map((version) =>
    version.split('.').map((part) => parseInt(part, 10) || 0),
  ) as [number[], number[]];
  const differences = Array.from(
    { length: Math.max(ours.length, theirs.length) },
    (_, index) => (ours[index] ?? 0) - (theirs[index] ?? 0),
  );
  return differences.find((difference) => difference) ?? 0;
}
