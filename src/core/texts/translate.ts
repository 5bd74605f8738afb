import translationTable from '../../assets/i18n/en.json';

export type TextParameters = Readonly<Record<string, string | number>>;

type TextGroup = { readonly [name: string]: string | TextGroup };

const placeholder = /\{\{\s*(\w+)\s*\}\}/g;

/**
 * Returns the English text for a key such as "Order.is_canceled" and fills in its placeholders.
 * Other strings are returned unchanged, because screens also pass texts from the server, and builds
 * replace keys with their texts.
 */
export function translate(key: string, parameters: TextParameters = {}): string {
  const found = key
    .split('.')
    .reduce<string | TextGroup | undefined>(
      (group, name) =>
        typeof group === 'object' && Object.hasOwn(group, name) ? group[name] : undefined,
      translationTable,
    );
  const text = typeof found === 'string' ? found : key;
  return text.replace(placeholder, (whole, name: string) => String(parameters[name] ?? whole));
}
