/**
 * Content by its type, each entry with the fields that the app reads. "+10 d" counts from today;
 * "{origin}" stands for the platform's own address.
 */
export type ContentTable = Record<string, ContentEntry[]>;

export type ContentEntry = Record<string, string | number | boolean>;
