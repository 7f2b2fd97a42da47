import { withoutLetters } from "../../core/forms/number-text";
import type { ReceiptTemplate } from "../../receipts";

const NUMBER = String.raw`\p{Nd}+(?:[.,٫]\p{Nd}+)?`;
const PERCENT = String.raw`(?:${NUMBER}\s*(?:[%％٪]|per ?cent|prozent|प्रतिशत|퍼센트)|[%％]\s*${NUMBER})`;
/** As restaurants call it that have no words of ours on their bills. */
const TAX = String.raw`(?<!\p{L})(?:(?:[csi]|ut)?gst|[hpq]st|(?:sales |consumption )?tax(?:es)?|vat|(?:gesetzl\S* )?(?:mwst|ust|mehrwertsteuer|umsatzsteuer)|tva|iva|btw|moms|जीएसटी|सीजीएसटी|एसजीएसटी|टैक्स|वैट|부가세|부가가치세|세금|消費税|税)(?!\p{L})`;
const RATE = new RegExp(PERCENT, "giu");
const TAX_BEFORE = new RegExp(String.raw`(${TAX})[ \t\u00a0:.@(–-]{0,4}$`, "iu");
const TAX_AFTER = new RegExp(String.raw`^[ \t\u00a0(]{0,3}(${TAX})`, "iu");

type TypedRate = { tax: string; part: number; rate: number };

/** All percentages of a text, with the tax that each belongs to: "GST (2.5% + 2.5%)" has two parts of one. */
function ratesIn(text: string): TypedRate[] {
  const rates: TypedRate[] = [];
  let end = 0;
  for (const { 0: percent, index } of text.matchAll(RATE)) {
    const last = /^\s*[+&/]\s*$/.test(text.slice(end, index)) ? rates.at(-1) : undefined;
    end = index + percent.length;
    const [, name] = TAX_BEFORE.exec(text.slice(0, index)) ?? TAX_AFTER.exec(text.slice(end)) ?? [];
    rates.push({
      tax: name?.toLowerCase() ?? last?.tax ?? "",
      part: last && !name ? last.part + 1 : 0,
      rate: Number(withoutLetters(percent, 0, ".").replace(",", ".")),
    });
  }
  return rates;
}

/** Some have more decimals than a restaurant has entered. */
const isSame = (one: number, other: number) => Math.abs(one - other) < 0.01;

/**
 * Whether an owner has typed the tax rate into his layout: with the tax's name wherever it stands, or in any words as the
 * label of the sum. "10% off on Mondays" is none. Where a bill has one `rate`, that is the one to be typed, whole or in
 * parts, and no other.
 */
export function hasTypedRate(
  { elements }: Pick<ReceiptTemplate, "elements">,
  rate?: number,
): boolean {
  const texts = elements.filter(({ type, content }) => type !== "image" && content);
  const typed = texts.flatMap((element) => {
    const { content = "", x, y, fontSize = 12 } = element;
    const named = ratesIn(content).filter(({ tax }) => tax);
    if (named.length > 0) return named;
    const lines = content.split("\n");
    const place = lines.findIndex((line) => line.includes("{{tax_amount}}"));
    // Behind another sum, which has a label of its own.
    const before = lines[place]?.split("{{tax_amount}}")[0]?.replace(/.*\}\}/, "");
    if (before === undefined) return [];
    if (/\p{L}/u.test(before)) return ratesIn(before);
    // Labels and sums may be two columns.
    const label = texts
      .filter((other) => other.x < x && Math.abs(other.y - y) < fontSize)
      .sort((one, other) => other.x - one.x)[0];
    return ratesIn(label?.content?.split("\n")[place] ?? "");
  });
  if (rate === undefined || typed.length === 0) return typed.length > 0;
  // A rate that is typed twice is no part of another one.
  const taxes = new Map(typed.map((one) => [`${one.tax} ${one.part} ${one.rate}`, one.rate]));
  const parts = [...taxes.values()].filter((one) => !isSame(one, rate));
  const sum = parts.reduce((total, part) => total + part, 0);
  return parts.length === 0 || isSame(sum, rate);
}
