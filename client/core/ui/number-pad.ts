/** What the text becomes when a key of the pad is pressed: at most one point and two decimals. */
export function pressKey(text: string, key: string, decimal = true): string {
  if (key === "⌫") return text.slice(0, -1);
  if (key === "C") return "";
  if (key === ".") {
    if (!decimal || text.includes(".")) return text;
    return text === "" ? "0." : `${text}.`;
  }
  if (/\.\d\d$/.test(text)) return text;
  return text === "0" ? key : text + key;
}

/** Which key of the pad a key of the keyboard stands for, if any. */
export function keyOfPad(typed: Pick<KeyboardEvent, "key" | "ctrlKey" | "metaKey" | "altKey">) {
  if (typed.ctrlKey || typed.metaKey || typed.altKey) return undefined;
  if (/^[\d.]$/.test(typed.key)) return typed.key;
  return { ",": ".", Backspace: "⌫", Delete: "C" }[typed.key];
}
