import { LoggerService } from '../logger/logger.service';
import { BaseModel, buildParts, DataOf, unset } from '../record/base-model';

const logger = new LoggerService('MetadataEntry');

/** A key and value that control how the app handles a product, an option or a category. */
export class MetadataEntry extends BaseModel {
  key: string = unset;
  /** A string; for some keys it contains JSON. */
  value: string = unset;

  constructor(data?: DataOf<MetadataEntry>) {
    super();
    this.initialize(data);
  }
}

/**
 * Turns the entries into records. If the platform sends something other than a list, it's replaced
 * with an empty one.
 */
export function buildMetadata(data: { metadata?: DataOf<MetadataEntry>[] | null }): void {
  if (data.metadata && !Array.isArray(data.metadata)) {
    logger.log('Invalid metadata detected:', data, data.metadata);
    data.metadata = [];
  }
  buildParts(data, { metadata: MetadataEntry });
}

/** Metadata entries, as records or plain objects. */
export type Metadata = readonly { key?: string | null; value?: string | null }[] | null | undefined;

export function hasEntry(metadata: Metadata, key: string, value: string): boolean {
  return !!metadata?.some((entry) => entry.key === key && entry.value === value);
}

/** Returns the value without surrounding spaces, which editors sometimes add. */
export function findMetadataValue(key: string, metadata: Metadata): string | null {
  return metadata?.find((entry) => entry.key === key)?.value?.trim() ?? null;
}

/** Returns the list in an entry's JSON; undefined if it's invalid or not a list. */
export function findMetadataList<Item>(key: string, metadata: Metadata): Item[] | undefined {
  const text = findMetadataValue(key, metadata);
  if (!text) return undefined;
  try {
    const list: unknown = JSON.parse(text.replaceAll('\\', ''));
    return Array.isArray(list) ? (list as Item[]) : undefined;
  } catch (error) {
    logger.error('Error Parsing JSON: ', error);
    logger.error('INVALID JSON: ', text);
    return undefined;
  }
}
