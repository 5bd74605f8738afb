import { libraryEnvironment } from '../../core/config/environment';
import { translate } from '../../core/texts/translate';

/** "My Bag | Mornvale", for a name or its text key. */
export function pageTitle(name: string): string {
  return `${translate(name)} | ${libraryEnvironment.vendorName}`;
}
