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
