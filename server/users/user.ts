/** A person with an account, as the platform remembers them. */
export interface User {
  userId: string;
}
