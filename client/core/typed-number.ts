/**
 * Reads a number as people write it: "₹ 1,250.50", "12,50", "1.250,50", "Rs. 120/-". Commas group digits when there are
 * several or exactly three digits follow; otherwise the comma is decimal. Null when there is no number.
 */
export function readTypedNumber(text: string): number | null {
  const written = text
    .replace(/\p{L}+\.?/gu, "")
    .replace(/[^\d.,-]/g, "")
    .replace(/[.,-]+$/, "");
  const decimalAt = decimalPlace(written);
  const whole = written.slice(0, decimalAt).replace(/[.,]/g, "");
  const number = Number(`${whole}.${written.slice(decimalAt + 1)}`);
  return /\d/.test(written) && Number.isFinite(number) ? number : null;
}

function decimalPlace(written: string): number {
  const comma = written.lastIndexOf(",");
  const dot = written.lastIndexOf(".");
  if (comma >= 0 && dot >= 0) return Math.max(comma, dot);
  const mark = Math.max(comma, dot);
  const isAlone = mark >= 0 && written.indexOf(written.charAt(mark)) === mark;
  // No group begins with a zero.
  const isGroup = comma >= 0 && /^-?[1-9]\d*,\d{3}$/.test(written);
  return isAlone && !isGroup ? mark : written.length;
}
