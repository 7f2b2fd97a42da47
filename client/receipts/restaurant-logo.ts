import { BUILTIN_RECEIPT_TEMPLATES } from "./builtin-templates";
import type { ReceiptElement, ReceiptTemplate } from "./template";

/** The element that shows the logo of the branding settings, whichever that is by now. */
const LOGO = "restaurant_logo";
export const isRestaurantLogo = ({ id }: Pick<ReceiptElement, "id">) => id === LOGO;
const WIDTH = 160;
const HEIGHT = 88;

const SIGNS = BUILTIN_RECEIPT_TEMPLATES.flatMap(({ elements }) =>
  elements.filter(({ type }) => type === "icon"),
);
const isOurSign = ({ id, iconName }: ReceiptElement) =>
  SIGNS.some((sign) => sign.id === id && sign.iconName === iconName);

/** The sign at the head of our own layouts stands in for a logo: a restaurant that has one sees it there. */
export function withLogo(template: ReceiptTemplate, logo: string | undefined): ReceiptTemplate {
  const { elements } = template;
  if (!logo) return { ...template, elements: elements.filter(({ id }) => id !== LOGO) };
  if (elements.some(({ id }) => id === LOGO)) {
    const current = (one: ReceiptElement) => (one.id === LOGO ? { ...one, content: logo } : one);
    return { ...template, elements: elements.map(current) };
  }
  const sign = elements.find(isOurSign);
  if (!sign) return template;
  // The rest moves down to make room.
  const room = HEIGHT - (sign.height ?? 0);
  return {
    ...template,
    canvasHeightPx: template.canvasHeightPx + room,
    elements: elements.map((element) => {
      if (element !== sign)
        return element.y > sign.y ? { ...element, y: element.y + room } : element;
      const x = Math.round(sign.x + (sign.width - WIDTH) / 2);
      const place = { x, y: sign.y, width: WIDTH, height: HEIGHT, zIndex: sign.zIndex };
      return { id: LOGO, type: "image", content: logo, ...place };
    }),
  };
}
