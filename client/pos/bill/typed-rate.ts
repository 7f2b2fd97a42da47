import type { ReceiptTemplate } from "../../receipts";

const PERCENT = String.raw`(?:\p{Nd}\s*(?:[%％٪]|per ?cent|prozent|प्रतिशत|퍼센트)|[%％]\s*\p{Nd})`;
/** As restaurants call it that have no words of ours on their bills. */
const TAX = String.raw`(?<!\p{L})(?:[csi]?gst|[hpq]st|(?:sales |consumption )?tax(?:es)?|vat|(?:gesetzl\S* )?(?:mwst|ust|mehrwertsteuer|umsatzsteuer)|tva|iva|btw|moms|जीएसटी|सीजीएसटी|एसजीएसटी|टैक्स|वैट|부가세|부가가치세|세금|消費税|税)(?!\p{L})`;
const RATE = new RegExp(PERCENT, "iu");
const TAX_AT_RATE = new RegExp(
  String.raw`${TAX}[ \t\u00a0:.@(–-]{0,4}[\p{Nd}.,]*${PERCENT}|${PERCENT}[ \t\u00a0(]{0,3}${TAX}`,
  "iu",
);

/**
 * Whether an owner has typed the tax rate into his layout: with the tax's name wherever it stands, or in any words as the
 * label of the sum. "10% off on Mondays" is none.
 */
export function hasTypedRate({ elements }: Pick<ReceiptTemplate, "elements">): boolean {
  const texts = elements.filter(({ type, content }) => type !== "image" && content);
  return texts.some((element) => {
    const { content = "", x, y, fontSize = 12 } = element;
    if (TAX_AT_RATE.test(content)) return true;
    const lines = content.split("\n");
    const place = lines.findIndex((line) => line.includes("{{tax_amount}}"));
    // Behind another sum, which has a label of its own.
    const before = lines[place]?.split("{{tax_amount}}")[0]?.replace(/.*\}\}/, "");
    if (before === undefined) return false;
    if (/\p{L}/u.test(before)) return RATE.test(before);
    // Labels and sums may be two columns.
    const label = texts
      .filter((other) => other.x < x && Math.abs(other.y - y) < fontSize)
      .sort((one, other) => other.x - one.x)[0];
    return RATE.test(label?.content?.split("\n")[place] ?? "");
  });
}
