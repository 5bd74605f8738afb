/** What the finder's controls ask of its map. */
export interface LocationState {
  /** To stay with the device, instead of showing all restaurants. */
  requestFlyToLocation?: boolean;
}
