import { translate } from '../texts/translate';
import { findMetadataList, Metadata } from './metadata-entry';

/** The fields of a product or option that describe it. */
export interface DescribedItem {
  name: string;
  description?: string | null;
  metadata: Metadata;
}

/** Whether there are details to show, such as a description or nutrition facts. */
export function hasDetails({ metadata }: DescribedItem): boolean {
  const entry = metadata?.find(({ key }) => /nutritional-data|-description/.test(key ?? ''));
  if (entry?.key !== 'nutritional-data') return !!entry;
  return !!findMetadataList('nutritional-data', metadata);
}

export function detailsOf({ description, metadata }: DescribedItem) {
  const described = metadata?.find(({ key }) => /^description$|-description/.test(key ?? ''));
  const allergens = findMetadataList<{ name?: string }>('allergen-data', metadata);
  return {
    description: described?.value ?? description,
    nutrition: findMetadataList<{ key: string; value: string }>('nutritional-data', metadata),
    allergens: containing(allergens?.flatMap(({ name }) => name ?? [])),
  };
}

/** Returns text such as "Contains Egg, Milk and Soy." */
function containing(names: string[] = []): string {
  const parts = [names.slice(0, -1).join(', '), ...names.slice(-1)].filter(Boolean);
  const and = ` ${translate('Common.Labels.and')} `;
  return parts.length ? translate('Menu.contains', { names: parts.join(and) }) : '';
}
