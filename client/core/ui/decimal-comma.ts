import { readNumber } from "../read-number";

/**
 * Unless their own language writes decimals with a comma, browsers leave it out of fields for numbers: who types
 * 9,50 has entered 950. Here it becomes a point, until three digits behind it show that it only groups thousands.
 */
export function readDecimalCommas() {
  let comma: { field: EventTarget; isGrouping: boolean } | undefined;

  addEventListener(
    "beforeinput",
    (event) => {
      const { target: field, data } = event;
      if (!(field instanceof HTMLInputElement) || field.type !== "number") return;
      if (comma?.field !== field || data === ".") comma = undefined;
      if (!data?.includes(",")) return;
      event.preventDefault();
      const isTyped = data === ",";
      const isGrouping = comma?.isGrouping ?? false;
      document.execCommand("insertText", false, isTyped ? "." : String(readNumber(data) ?? ""));
      if (isTyped) comma = { field, isGrouping };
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
}
