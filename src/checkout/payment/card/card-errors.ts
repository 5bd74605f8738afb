import type { CardErrors } from './card-fields';

/** Maps words in a rejection message to a field. The first match counts. */
const subjects = [
  { field: 'cvv', words: /cvv|security code/i },
  { field: 'zip', words: /zip|postal/i },
  { field: 'expiry', words: /expir/i },
  { field: 'number', words: /^(?!.*gift).*card/i },
] as const;

/** Returns a rejection message with the field that it is about, if it mentions one. */
export function findCardErrors(message: string): CardErrors | undefined {
  const subject = subjects.find(({ words }) => words.test(message));
  return subject && { [subject.field]: message };
}
