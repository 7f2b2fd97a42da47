/**
 * The first number in a text that people or machines wrote: `₹1,299.00`, `12,50`, `1.299,00 €`, `Rs. 450/-`.
 * Commas group digits when there are several or exactly three digits follow; otherwise they are decimal.
 */
export function readNumber(text: string): number | null {
  const joined = text.replace(/(?<=\d)[\s'’](?=\d{3}(?!\d))/g, "");
  // The dot of "Rs." belongs to the currency.
  const [found] = /-?(?:\d|(?<![\p{L}.])\.\d)[\d.,]*/u.exec(joined) ?? [];
  if (!found) return null;
  const hasDecimalComma =
    /^[^,]*,[^,.]*$/.test(found) && (/^-?0*,/.test(found) || !/,\d{3}$/.test(found));
  const pointed = hasDecimalComma
    ? found.replaceAll(".", "").replace(",", ".")
    : found.replaceAll(",", "");
  const groups = pointed.replace(/\.$/, "").split(".");
  return Number(groups.length > 2 ? groups.join("") : groups.join("."));
}
