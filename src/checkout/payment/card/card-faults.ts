import type { CardFaults } from './card-fields';

/** What the words of a refusal speak of; the first that fits. */
const subjects = [
  { field: 'cvv', words: /cvv|security code/i },
  { field: 'zip', words: /zip|postal/i },
  { field: 'expiry', words: /expir/i },
  { field: 'number', words: /^(?!.*gift).*card/i },
] as const;

/** The field at which a refusal of the bank or the platform belongs, if it speaks of one. */
export function faultsIn(message: string): CardFaults | undefined {
  const subject = subjects.find(({ words }) => words.test(message));
  return subject && { [subject.field]: message };
}
