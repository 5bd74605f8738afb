import { BaseModel, DataOf, unset } from '../record/base-model';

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

/** Metadata as a record or its plain data holds it. */
export type Metadata = readonly { key?: string | null; value?: string | null }[] | null | undefined;

export function hasEntry(metadata: Metadata, key: string, value: string): boolean {
  return !!metadata?.some((entry) => entry.key === key && entry.value === value);
}

export function entryValue(metadata: Metadata, key: string): string | null | undefined {
  return metadata?.find((entry) => entry.key === key)?.value;
}

/** The value without the blanks that editors leave around it. */
export function findMetadataValue(key: string, metadata: Metadata): string | null {
  return entryValue(metadata, key)?.trim() ?? null;
}
