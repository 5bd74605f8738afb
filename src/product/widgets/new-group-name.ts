let groups = 0;

/**
 * Returns a unique name for the radio buttons of a group, because another page in the stack may
 * show the same product.
 */
export function newGroupName(): string {
  return `choice-${groups++}`;
}
