/** Commands from the finder's controls to its map. */
export interface LocationState {
  /** Whether to center on the device's position instead of showing all restaurants. */
  requestFlyToLocation?: boolean;
}
