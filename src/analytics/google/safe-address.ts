/** What advertisers write into their links so that a visit can be told apart: no secrets of guests. */
const clickIds = /^(gclid|gbraid|wbraid|fbclid|msclkid)$/;
const campaignLabels = /^utm_/;

const secretNames = /token|code|secret|password|auth|session|e-?mail|phone/i;
const emailAddress = /@|%40/;
const phoneNumber = /(\d[\s().+-]*){7}/;
/** As in keys and ids that nobody can guess: letters and digits at random, or large and small letters. */
const randomText = /(?=\w*\d)(?=\w*[a-z])\w{12}/i;
const randomLetters = /(?=\w*[A-Z])(?=\w*[a-z])\w{12}/;

/** An address without e-mail addresses, phone numbers and tokens; any other text as it is. */
export function withoutPersonalParts(text: string): string {
  const isWhole = /^https?:/i.test(text);
  if ((!isWhole && !text.startsWith('/')) || !URL.canParse(text, document.baseURI)) return text;

  const { origin, pathname, searchParams } = new URL(text, document.baseURI);
  const path = pathname.split('/').map((part) => (isPersonal(decoded(part)) ? '-' : part));
  const query = new URLSearchParams([...searchParams].filter((entry) => !tellsOfPerson(...entry)));
  // Behind the "#" other services put the tokens that they send back.
  return `${isWhole ? origin : ''}${path.join('/')}${query.size ? `?${query}` : ''}`;
}

function tellsOfPerson(name: string, value: string): boolean {
  if (clickIds.test(name)) return false;
  if (campaignLabels.test(name)) return emailAddress.test(value) || phoneNumber.test(value);
  return secretNames.test(name) || isPersonal(value);
}

function isPersonal(text: string): boolean {
  return [emailAddress, phoneNumber, randomText, randomLetters].some((pattern) =>
    pattern.test(text),
  );
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
