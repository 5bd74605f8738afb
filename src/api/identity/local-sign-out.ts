/**
 * Signs the user out on this device without telling the server. The store actions implement this.
 */
export abstract class LocalSignOut {
  abstract signOut(): void;
}
