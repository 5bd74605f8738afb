let groups = 0;

/** A name for the radio buttons of one group: pages below this one may show the same product. */
export function newGroupName(): string {
  return `choice-${groups++}`;
}
