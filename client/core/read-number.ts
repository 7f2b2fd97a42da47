import { browserLanguage } from "./language/browser-language";

type DecimalSign = "." | ",";

/**
 * The first number in a text that people or machines wrote: `₹1,299.00`, `12,50`, `1.299,00 €`, `Rs. 450/-`. Of two
 * signs the last one is decimal. One alone groups digits when it stands there several times, or when exactly three
 * digits follow and it isn't the writer's decimal sign.
 */
export function readNumber(text: string, decimalSign: DecimalSign = "."): number | null {
  const found = findNumber(text);
  if (!found) return null;
  const signs = found.replace(/[.,]+$/, "").replace(/[^.,]/g, "");
  const last = signs.at(-1);
  const isDecimal =
    last !== undefined &&
    signs.indexOf(last) === signs.length - 1 &&
    (signs.length > 1 || last === decimalSign || !/^-?[1-9]\d{0,2}[.,]\d{3}$/.test(found));
  const [whole = "", decimals] = isDecimal ? splitAtLast(found, last) : [found];
  return Number(`${whole.replace(/[.,]/g, "")}.${decimals ?? 0}`);
}

function findNumber(text: string) {
  const joined = text.replace(/(?<=\d)[\s'’](?=\d{3}(?!\d))/g, "");
  // The dot of "Rs." belongs to the currency.
  return /-?(?:\d|(?<![\p{L}.])[.,]\d)[\d.,]*/u.exec(joined)?.[0];
}

function splitAtLast(text: string, sign: string) {
  const place = text.lastIndexOf(sign);
  return [text.slice(0, place), text.slice(place + 1)] as const;
}

/** How people write numbers on this device: "1.500" is fifteen hundred on a German one, and one and a half elsewhere. */
export function deviceDecimalSign(language = browserLanguage()): DecimalSign {
  return new Intl.NumberFormat(language).format(0.5).includes(",") ? "," : ".";
}

/**
 * What somebody typed into a field, read as it is written on this device. Null when it isn't one number. Where a field
 * takes less than a thousand nothing is grouped: a tax of "9,975" has three decimals everywhere.
 */
export function readTypedNumber(
  text: string,
  decimalSign = deviceDecimalSign(),
  max = Number.POSITIVE_INFINITY,
): number | null {
  const plain = text.normalize("NFKC");
  const isOne = (plain.match(/\d[\d.,\s'’]*/g) ?? []).length === 1;
  if (!isOne) return null;
  const number = readNumber(plain, decimalSign);
  const isGrouped = max < 1000 && Math.abs(number ?? 0) >= 1000;
  return isGrouped ? readNumber(plain, decimalSign === "." ? "," : ".") : number;
}

/** The other way round: `1.5` as this device writes it, to be edited. */
export const writeTypedNumber = (number: number | string, decimalSign = deviceDecimalSign()) =>
  String(number).replace(".", decimalSign);
