/** One tab of a tab strip. */
export interface TabOption {
  id: string;
  label: string;
  /** Whether the strip starts with this tab. */
  selected: boolean;
}
