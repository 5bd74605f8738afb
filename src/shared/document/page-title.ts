import { libraryEnvironment } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';

/** Returns a title such as "My Bag | Mornvale" for a name or its translation key. */
export function pageTitle(name: string): string {
  return `${translate(name)} | ${libraryEnvironment.vendorName}`;
}
