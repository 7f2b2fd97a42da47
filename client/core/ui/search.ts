const plain = (text: string) =>
  text
    .normalize("NFD")
    .replace(/\p{Diacritic}/gu, "")
    .toLowerCase();

/** Whether every word that somebody looks for is in one of the texts, in either case, with or without accents. */
export function matchesSearch(search: string, texts: readonly (string | null | undefined)[]) {
  const words = plain(search).split(/\s+/).filter(Boolean);
  if (words.length === 0) return true;
  const found = plain(texts.filter(Boolean).join("\n"));
  return words.every((word) => found.includes(word));
}
