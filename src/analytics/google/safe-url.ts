/**
 * Query parameters that ad networks add to identify a click. They look random, but contain no
 * personal data.
 */
const clickIds = /^(gclid|gbraid|wbraid|fbclid|msclkid)$/;
const campaignLabels = /^utm_/;

const secretNames = /token|code|secret|password|auth|session|e-?mail|phone/i;
const emailAddress = /@|%40/;
const phoneNumber = /(\d[\s().+-]*){7}/;
/** Random-looking ids and keys: letters mixed with digits, or uppercase mixed with lowercase. */
const randomText = /(?=\w*\d)(?=\w*[a-z])\w{12}/i;
const randomLetters = /(?=\w*[A-Z])(?=\w*[a-z])\w{12}/;

/** Removes email addresses, phone numbers and tokens from a URL. Returns other text unchanged. */
export function removePersonalData(text: string): string {
  const isAbsolute = /^https?:/i.test(text);
  const url = isAbsolute || text.startsWith('/') ? parse(text) : undefined;
  if (!url) return text;

  const { origin, pathname, searchParams } = url;
  // The links to other sites are the same for everybody.
  const isOwnPage = !isAbsolute || origin === location.origin;
  const path = pathname
    .split('/')
    .map((part) => (isOwnPage && isPersonal(decode(part)) ? '-' : part));
  const query = new URLSearchParams(
    [...searchParams].filter((entry) => !isPersonalParameter(...entry)),
  ).toString();
  // The fragment is left out, because sign-in providers return tokens in it.
  return `${isAbsolute ? origin : ''}${path.join('/')}${query && `?${query}`}`;
}

/** Phones with iOS 16 lack `URL.canParse()`. */
function parse(text: string): URL | undefined {
  try {
    return new URL(text, document.baseURI);
  } catch {
    return undefined;
  }
}

function isPersonalParameter(name: string, value: string): boolean {
  if (clickIds.test(name)) return false;
  // Campaigns can have long numbers, so don't look for phone numbers.
  if (campaignLabels.test(name)) return emailAddress.test(value);
  return secretNames.test(name) || isPersonal(value);
}

function isPersonal(text: string): boolean {
  return [emailAddress, phoneNumber, randomText, randomLetters].some((pattern) =>
    pattern.test(text),
  );
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
