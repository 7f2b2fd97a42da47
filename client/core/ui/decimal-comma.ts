import { browserLanguage } from "../language/browser-language";
import { readNumber } from "../read-number";

/**
 * Browsers may leave a comma out of a field for numbers: who types 9,50 has entered 950. Here it becomes a point. Where
 * commas group thousands it goes again when three digits behind it show that this one did.
 */
export function readDecimalCommas() {
  const isAlwaysDecimal = new Intl.NumberFormat(browserLanguage()).format(0.5).includes(",");
  let comma: { field: EventTarget; isGrouping: boolean } | undefined;

  addEventListener(
    "beforeinput",
    (event) => {
      const { target: field, data } = event;
      if (!(field instanceof HTMLInputElement) || field.type !== "number") return;
      if (comma?.field !== field || data === ".") comma = undefined;
      if (!data?.includes(",")) return;
      event.preventDefault();
      const isGrouping = comma?.isGrouping ?? false;
      document.execCommand("insertText", false, data === "," ? "." : pasted(data));
      if (data === "," && !isAlwaysDecimal) comma = { field, isGrouping };
    },
    true,
  );
  addEventListener(
    "input",
    ({ target: field }) => {
      if (!comma || comma.field !== field || !(field instanceof HTMLInputElement)) return;
      const groups = comma.isGrouping ? /^-?\d+\.\d{3}$/ : /^-?[1-9]\d{0,2}\.\d{3}$/;
      if (!groups.test(field.value)) return;
      comma.isGrouping = true;
      // Past the setter that React puts on its fields, or it would take the number for its own and tell nobody.
      const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value") ?? {};
      set?.call(field, field.value.replace(".", ""));
    },
    true,
  );

  const pasted = (text: string) =>
    isAlwaysDecimal ? text.replaceAll(".", "").replace(",", ".") : String(readNumber(text) ?? "");
}
