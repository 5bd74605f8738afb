/**
 * Content by its type; each entry has the fields that the app reads. "+10 d" is ten days from
 * today, "{origin}" is the platform's own URL.
 */
export type ContentTable = Record<string, ContentEntry[]>;

export type ContentEntry = Record<string, string | number | boolean>;
