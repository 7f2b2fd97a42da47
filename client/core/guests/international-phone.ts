/** Where a number was typed. The euro has many countries, which the venue's clock tells apart. */
export type PhoneHome = { currency: string; timezone: string };

/** Codes, and the fewest digits that follow them: as the server knows them for its text messages. */
export const DIALLING_CODES: Record<string, readonly [code: string, fewestDigits: number]> = {
  INR: ["91", 10],
  GBP: ["44", 10],
  USD: ["1", 10],
  CAD: ["1", 10],
  AED: ["971", 8],
  SGD: ["65", 8],
  AUD: ["61", 9],
  JPY: ["81", 9],
  THB: ["66", 8],
  MYR: ["60", 8],
  ZAR: ["27", 9],
  "Europe/Amsterdam": ["31", 9],
  "Europe/Athens": ["30", 10],
  "Europe/Berlin": ["49", 8],
  "Europe/Bratislava": ["421", 9],
  "Europe/Brussels": ["32", 8],
  "Europe/Dublin": ["353", 8],
  "Europe/Helsinki": ["358", 8],
  "Europe/Lisbon": ["351", 9],
  "Europe/Ljubljana": ["386", 8],
  "Europe/Luxembourg": ["352", 8],
  "Europe/Madrid": ["34", 9],
  "Europe/Malta": ["356", 8],
  "Europe/Paris": ["33", 9],
  "Europe/Riga": ["371", 8],
  "Europe/Rome": ["39", 9],
  "Europe/Tallinn": ["372", 7],
  "Europe/Vienna": ["43", 8],
  "Europe/Vilnius": ["370", 8],
  "Europe/Zagreb": ["385", 8],
  "Asia/Nicosia": ["357", 8],
};

/** A number as one dials it from abroad, without the plus: people say it as they dial it at home. */
export function internationalDigits(phone: string, { currency, timezone }: PhoneHome): string {
  // "+49 (0)170": the zero is for those who call from inside.
  const digits = phone.replace(/\(0\)|\D/g, "");
  const [code, fewest] = DIALLING_CODES[currency === "EUR" ? timezone : currency] ?? ["", 0];
  if (phone.startsWith("+")) return digits;
  if (digits.startsWith("00")) return digits.slice(2);
  if (!code || (digits.startsWith(code) && digits.length >= code.length + fewest)) return digits;
  // Only Italians dial their zero from abroad, too.
  return code + (code === "39" ? digits : digits.replace(/^0+/, ""));
}
