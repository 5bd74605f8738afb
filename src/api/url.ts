import { HttpRequest } from '@angular/common/http';

/** Returns the full URL of a request. Those for our own assets have no host. */
export function fullUrl(address: string): URL {
  return new URL(address, document.baseURI);
}

/** Returns whether a request goes to the host of this URL. Ignores the port. */
export function isForHostOf(address: string, { url }: HttpRequest<unknown>): boolean {
  return fullUrl(url).hostname === fullUrl(address).hostname;
}

/** Removes the first path segment with this name from a URL. Host and query stay unchanged. */
export function withoutSegment(address: string, segment: string): string {
  const end = address.search(/[?#]|$/);
  const parts = address.slice(0, end).split('/');
  // Skip "https:", "" and the host.
  const index = parts.indexOf(segment, 3);
  if (index > 0) parts.splice(index, 1);
  return parts.join('/') + address.slice(end);
}

/**
 * Returns a template tag that builds URLs below this one. Each inserted value becomes one encoded
 * path segment.
 */
export function urlBuilder(address: string) {
  return (texts: TemplateStringsArray, ...values: (string | number | null)[]): string =>
    address + String.raw({ raw: texts }, ...values.map((value) => encodeURIComponent(`${value}`)));
}
