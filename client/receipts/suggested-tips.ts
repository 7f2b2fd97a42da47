import type { ReceiptTemplate, ReceiptValues } from "./template";

const ABOUT_TIPS = /gratuity|\btips?\b/i;
const WRITTEN_SUM = /(?<![\d.])(\d{1,2}(?:\.\d)?)%: ?[^\s\d|{}:]{0,4}\s?\d[\d.,]*(?: ?[€£$¥₹])?/g;
const VARIABLE = /\{\{(tip_(\d+(?:_\d)?))\}\}/g;

/**
 * Layouts were saved with sums such as "15%: ₹190" as plain text, which stood under every bill. They become variables:
 * "15%: {{tip_15}}".
 */
export function withWorkedOutTips<T extends Pick<ReceiptTemplate, "elements">>(template: T): T {
  const elements = template.elements.map((element) =>
    element.content && element.type !== "image" && ABOUT_TIPS.test(element.content)
      ? {
          ...element,
          content: element.content.replace(
            WRITTEN_SUM,
            (_, percentage: string) => `${percentage}%: {{tip_${percentage.replace(".", "_")}}}`,
          ),
        }
      : element,
  );
  return { ...template, elements };
}

/** What a layout's `{{tip_15}}` and the like stand for. */
export function suggestedTips(
  { elements }: Pick<ReceiptTemplate, "elements">,
  tip: (percentage: number) => string,
): ReceiptValues {
  const texts = elements.flatMap(({ type, content }) => (type === "image" ? [] : (content ?? "")));
  return Object.fromEntries(
    [...texts.join("\n").matchAll(VARIABLE)].map(([, name = "", percentage = ""]) => [
      name,
      tip(Number(percentage.replace("_", "."))),
    ]),
  );
}
