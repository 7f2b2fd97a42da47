import { deviceDecimalSign, readTypedNumber, writeTypedNumber } from "../read-number";

/** What can't belong to a number isn't taken, typed or pasted. */
export function withoutLetters(
  text: string,
  min?: number,
  decimalSign = deviceDecimalSign(),
): string {
  const signs = text
    .normalize("NFKC")
    .replace(/\p{Nd}/gu, latinDigit)
    .replaceAll("٫", decimalSign)
    .replaceAll("٬", decimalSign === "." ? "," : ".")
    .replaceAll("،", ",")
    // Two numbers with a stroke between them must not become one: the field says so.
    .replace(/[^\d.,'’\s/⁄-]/g, "");
  return min !== undefined && min >= 0 ? signs.replaceAll("-", "") : signs;
}

/** Each script has its ten digits in a row, from zero on: ٤ and ४ are 4. */
function latinDigit(digit: string): string {
  const code = digit.codePointAt(0) ?? 0;
  let zero = code;
  while (/\p{Nd}/u.test(String.fromCodePoint(zero - 1))) zero -= 1;
  return String((code - zero) % 10);
}

type Bounds = { min?: number; max?: number; decimals?: number };

/** What is wrong with a typed number, if anything; an empty field is for `required` to judge. */
export function numberProblem(text: string, { min, max, decimals }: Bounds): string {
  if (!text.trim()) return "";
  const number = readTypedNumber(text, undefined, max);
  if (number === null) return "Please enter a number";
  if (decimals !== undefined && Number(number.toFixed(decimals)) !== number) {
    return decimals === 0
      ? "Please enter a whole number"
      : `Please enter at most ${decimals} decimals`;
  }
  if (min !== undefined && number < min) return `Please enter ${writeTypedNumber(min)} or more`;
  if (max !== undefined && number > max) return `Please enter ${writeTypedNumber(max)} or less`;
  return "";
}
