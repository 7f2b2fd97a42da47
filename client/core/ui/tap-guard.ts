/** Nobody can have aimed at what came under the finger less than this ago. */
const SETTLE_MS = 500;
/** The same for a dialog that opened while the finger was on its way to another place. */
const AIM_MS = 300;
/** Who waits longer than this for a button looks before tapping it again. */
const PATIENCE_MS = 10_000;
/** How far from the first tap the second may land, in pixels. */
const NEAR = 32;

const PRESSABLE = "a, button, input, label, select, summary, textarea, dialog";

/** Something one can press, and what it says that it does. */
type Thing = { element: Element | null; name: string };
/** The last tap: what took it, and what has come to lie there since. */
type Tap = { x: number; y: number; took: Thing; lies: Thing; changedAt: number };

/**
 * A hurried or greasy finger taps twice, and by then something else may lie under it: the page behind the
 * dialog, the next step, the next table. Such a tap does nothing. A button that stays what it was takes every
 * tap, however fast. Keys always count, and of a mouse only the second half of a double click is doubted.
 */
export function guardTaps() {
  let press = { isByMouse: false, on: describe(null), isJudged: true };
  let last: Tap | undefined;
  let watch: ReturnType<typeof setInterval> | undefined;
  const openedAt = new WeakMap<Node, number>();

  const look = () => {
    if (!last) return;
    const lies = describe(document.elementFromPoint(last.x, last.y));
    if (!isSame(lies, last.lies)) last = { ...last, lies, changedAt: performance.now() };
  };

  const remember = (tap: Tap | undefined) => {
    last = tap;
    clearInterval(watch);
    if (!tap) return;
    const end = performance.now() + PATIENCE_MS;
    watch = setInterval(() => (performance.now() < end ? look() : remember(undefined)), 100);
  };

  const isHurried = ({ clientX: x, clientY: y, target }: MouseEvent, on: Thing) => {
    const now = performance.now();
    if (!press.isByMouse && !isSame(on, press.on)) return true;
    look();
    if (last && Math.hypot(x - last.x, y - last.y) < NEAR) {
      return now - last.changedAt < SETTLE_MS && !isSame(on, last.took);
    }
    const dialog = (target as Element).closest("dialog");
    return dialog !== null && now - (openedAt.get(dialog) ?? -AIM_MS) < AIM_MS;
  };

  addEventListener(
    "pointerdown",
    ({ pointerType, target }) => {
      press = { isByMouse: pointerType === "mouse", on: describe(target), isJudged: false };
    },
    true,
  );
  // The finger scrolls: what comes to lie under it now is what it wanted.
  addEventListener("pointercancel", () => remember(undefined), true);
  addEventListener(
    "click",
    (click) => {
      // A key has no count of clicks, and a label passes its click on to its field.
      if (click.detail === 0 || press.isJudged) return;
      press.isJudged = true;
      const on = describe(click.target);
      if ((!press.isByMouse || click.detail > 1) && isHurried(click, on)) {
        click.preventDefault();
        click.stopImmediatePropagation();
        return;
      }
      const { clientX: x, clientY: y } = click;
      remember({ x, y, took: on, lies: on, changedAt: Number.NEGATIVE_INFINITY });
    },
    true,
  );
  new MutationObserver((changes) => {
    for (const { target } of changes) openedAt.set(target, performance.now());
  }).observe(document, { subtree: true, attributeFilter: ["open"] });
}

function describe(target: EventTarget | null): Thing {
  const element = target instanceof Element ? (target.closest(PRESSABLE) ?? target) : null;
  if (!element?.matches("a, button, label, summary")) return { element, name: "" };
  const named = element.ariaLabel ? element : element.querySelector("svg[aria-label]");
  // Amounts and counts change with every tap on a dish, and mean the same.
  return { element, name: (named?.ariaLabel ?? element.textContent).replace(/\P{L}+/gu, "") };
}

function isSame(a: Thing, b: Thing) {
  if (a.element !== b.element) return false;
  if (!a.name || !b.name) return a.name === b.name;
  // What was only added to still means the same: "Dal" and "Dal, 1 on order".
  return a.name.startsWith(b.name) || b.name.startsWith(a.name);
}
