const PRESSABLE = "a, button, input, label, select, summary, textarea, dialog";

/** Something one can press, and what it says that it does. */
export type Thing = { element: Element | null; name: string };

export function describe(target: EventTarget | null): Thing {
  const element = target instanceof Element ? (target.closest(PRESSABLE) ?? target) : null;
  if (!element?.matches("a, button, label, summary")) return { element, name: "" };
  const named = element.ariaLabel
    ? element
    : element.querySelector("svg[aria-label], :scope > [role=img]");
  // Amounts and counts change with every tap on a dish, and mean the same.
  return { element, name: (named?.ariaLabel ?? element.textContent).replace(/\P{L}+/gu, "") };
}

export function isSame(a: Thing, b: Thing) {
  if (a.element !== b.element) return false;
  if (!a.name || !b.name) return a.name === b.name;
  // What was only added to still means the same: "Dal" and "Dal, 1 on order".
  return a.name.startsWith(b.name) || b.name.startsWith(a.name);
}
