import { HttpRequest } from '@angular/common/http';

/** An address of a request, in full: those of our own assets name no host. */
export function located(address: string): URL {
  return new URL(address, document.baseURI);
}

/** Whether a request goes to the host of this address; ports are not compared. */
export function isForHostOf(address: string, { url }: HttpRequest<unknown>): boolean {
  return located(url).hostname === located(address).hostname;
}

/** Cuts the first path segment of this name out of an address; host and query stay untouched. */
export function withoutSegment(address: string, segment: string): string {
  const end = address.search(/[?#]|$/);
  const parts = address.slice(0, end).split('/');
  // "https:", "" and the host come first.
  const place = parts.indexOf(segment, 3);
  if (place > 0) parts.splice(place, 1);
  return parts.join('/') + address.slice(end);
}

/** Writes addresses below this one; each value that is put in becomes one path segment. */
export function below(address: string) {
  return (texts: TemplateStringsArray, ...values: (string | number | null)[]): string =>
    address + String.raw({ raw: texts }, ...values.map((value) => encodeURIComponent(`${value}`)));
}
