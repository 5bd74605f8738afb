/** Signs the user out on this device without telling the server; the store actions know how. */
export abstract class LocalSignOut {
  abstract signOut(): void;
}
