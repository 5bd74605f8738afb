import translationTable from '../../assets/i18n/en.json';

export type TextParameters = Readonly<Record<string, string | number>>;

type TextGroup = { readonly [name: string]: string | TextGroup };

const placeholder = /\{\{\s*(\w+)\s*\}\}/g;

/**
 * The English text of a dotted key, its placeholders filled. What is no key is the text itself: screens
 * pass texts of the server through here too, and builds hold texts in place of their keys.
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
