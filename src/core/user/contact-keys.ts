/** Returns the email address and phone number in one format, so that they can be compared. */
export function contactKeys(
  email: string | null | undefined,
  phone: string | null | undefined,
): string[] {
  return [email?.toLowerCase(), phone?.replace(/\D/g, '').slice(-10)].flatMap((key) => key || []);
}
