import { LoggerService } from '../logger/logger.service';
import { BaseModel, buildParts, DataOf, unset } from '../record/base-model';

const logger = new LoggerService('MetadataEntry');

/** One key and value that steer how the app treats a product, an option or a category. */
export class MetadataEntry extends BaseModel {
  key: string = unset;
  /** A text, for several keys in JSON. */
  value: string = unset;

  constructor(data?: DataOf<MetadataEntry>) {
    super();
    this.initialize(data);
  }
}

/** Makes records of the entries. What the platform sends in place of a list says nothing. */
export function buildMetadata(data: { metadata?: DataOf<MetadataEntry>[] | null }): void {
  if (data.metadata && !Array.isArray(data.metadata)) {
    logger.log('Invalid metadata detected:', data, data.metadata);
    data.metadata = [];
  }
  buildParts(data, { metadata: MetadataEntry });
}

/** Metadata as a record or its plain data holds it. */
export type Metadata = readonly { key?: string | null; value?: string | null }[] | null | undefined;

export function hasEntry(metadata: Metadata, key: string, value: string): boolean {
  return !!metadata?.some((entry) => entry.key === key && entry.value === value);
}

/** The value without the blanks that editors leave around it. */
export function findMetadataValue(key: string, metadata: Metadata): string | null {
  return metadata?.find((entry) => entry.key === key)?.value?.trim() ?? null;
}

/** The list that an entry holds as JSON; none where there is another value, or one that can't be read. */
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
