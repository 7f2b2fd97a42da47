import { COUNTRY_CODE, DIALLING_CODES } from "./dialling-codes";

/** Where a number was typed. Currencies like the euro have many countries, which the venue's clock tells apart. */
export type PhoneHome = { currency: string; timezone: string };

const CODE = new RegExp(`^${COUNTRY_CODE}`);
/** Where the zero before a number is dialled from abroad, too. */
const KEEPS_ZERO = ["39", "225", "229", "242", "378"];
const INNER_ZERO = new RegExp(`^(?!${KEEPS_ZERO.join("|")})(${COUNTRY_CODE})0+`);

const homeOf = ({ currency, timezone }: PhoneHome) => {
  const place = currency.toUpperCase();
  return DIALLING_CODES[`${place} ${timezone}`] ?? DIALLING_CODES[place];
};
const isFromAbroad = (phone: string, digits: string) =>
  phone.trim().startsWith("+") || digits.startsWith("00");

/** A number as one dials it from abroad, without the plus: people say it as they dial it at home. */
export function internationalDigits(phone: string, place: PhoneHome): string {
  // "+49 (0)170": the zero is for those who call from inside.
  const digits = phone.replace(/\(0\)|\D/g, "");
  if (isFromAbroad(phone, digits)) return digits.replace(/^0+/, "").replace(INNER_ZERO, "$1");
  const home = homeOf(place);
  if (!home) return digits;
  const [code, fewest, trunk] = home;
  if (digits.startsWith(code) && digits.length >= code.length + fewest) return digits;
  if (KEEPS_ZERO.includes(code)) return code + digits;
  const isDialledInside = digits.startsWith(trunk) && digits.length > fewest;
  return code + (isDialledInside ? digits.slice(trunk.length) : digits.replace(/^0+/, ""));
}

/** What identifies a guest's phone, however it was typed: the server's `phone_key_at`. */
export function phoneKey(text: string, place: PhoneHome): string {
  const digits = text.includes("@") ? "" : text.replace(/\D/g, "");
  if (digits.length < 6 || !(homeOf(place) || isFromAbroad(text, digits))) return digits.slice(-10);
  const number = internationalDigits(text, place);
  const isShort = number.replace(CODE, "").length < 10;
  return isShort ? `+${number}` : number.slice(-10);
}
