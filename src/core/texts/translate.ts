import translationTable from '../../assets/i18n/en.json';

export type TextParameters = Readonly<Record<string, string | number>>;

type TextGroup = { readonly [name: string]: string | TextGroup };

const placeholder = /\{\{\s*(\w+)\s*\}\}/g;

/**
 * The English text of a dotted key, its placeholders filled. A text that is no key comes back as it
 * is: screens pass texts of the server through here too.
 */
export function translate(key: string, parameters: TextParameters = {}): string {
  const text = key
    .split('.')
    .reduce<string | TextGroup | undefined>(
      (group, name) =>
        typeof group === 'object' && Object.hasOwn(group, name) ? group[name] : undefined,
      translationTable,
    );
  if (typeof text !== 'string') return key;
  return text.replace(placeholder, (whole, name: string) => String(parameters[name] ?? whole));
}
