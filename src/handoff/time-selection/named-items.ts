/**
 * Returns the names that the platform's message contains. "French Toast" doesn't count as "Toast".
 */
export function namesIn(text: string, names: string[]): string[] {
  const longestFirst = [...new Set(names)].sort((first, second) => second.length - first.length);
  let rest = text;
  return longestFirst.filter((name) => {
    const parts = rest.split(wholeName(name));
    rest = parts.join('|');
    return parts.length > 1;
  });
}

function wholeName(name: string): RegExp {
  const literal = name.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');
  return new RegExp(`(?<![\\p{L}\\p{N}])${literal}(?![\\p{L}\\p{N}])`, 'u');
}
