import { RESTLESS, watchButtons } from "./button-places";
import { describe, isSame, type Thing } from "./pressable";

/** Nobody can have aimed at what came under the finger less than this ago. */
const SETTLE_MS = 500;
/** The same for what opened, moved or changed while the finger was on its way to another place. */
const AIM_MS = 300;
/** A mouse that hasn't moved for so long has arrived. */
const REST_MS = 50;
/** Who waits longer than this for a button looks before tapping it again. */
const PATIENCE_MS = 10_000;
/** So long after something has changed, it may still be moving. */
const UNREST_MS = 500;
/** What moves things without changing the page's elements. */
const MOVES = ["scroll", "resize", "load", "transitionend", "animationend"];
/** So long a busy tablet may take to hear of a click. */
const KEPT_MS = 10_000;
/** How far from the first tap the second may land, in pixels. */
const NEAR = 32;
/** Nobody saves, sends or deletes twice in half a second. */
const DEEDS = "[type=submit], .btn-primary, .btn-success, .btn-danger";
/** Whoever knows his PIN types it as soon as the pad is there. A digit too many is seen, one that is missing isn't. */
const PADS = "[data-pad]";

/** The last tap: what took it, and what has come to lie there since. */
type Tap = {
  x: number;
  y: number;
  at: number;
  took: Thing;
  lies: Thing;
  changedAt: number;
};

type Press = {
  x: number;
  y: number;
  at: number;
  isByMouse: boolean;
  on: Thing;
  isJudged: boolean;
};

/**
 * A hurried or greasy finger taps twice, and by then something else may lie under it: the page behind the
 * dialog, the next step, the next table. Such a tap does nothing, nor does any that follows it before the finger has
 * rested: "Charge" soon takes the next guest's share. A button that stays what it was takes every
 * tap, however fast, unless it saves or sends. Keys always count, and of a mouse only the second half of a
 * double click is doubted, except where tickets move by themselves: there the hand, too, may find another than it set out for.
 */
export function guardTaps() {
  /** On a busy tablet the next finger comes down before the click of the one before is heard of. */
  let presses: Press[] = [];
  let last: Tap | undefined;
  let watch: ReturnType<typeof setInterval> | undefined;
  let changedAt = 0;
  const openedAt = new WeakMap<Node, number>();
  let places: ReturnType<typeof watchButtons> | undefined;
  let mouse = { x: 0, y: 0, setOutAt: 0, movedAt: 0 };

  const look = () => {
    if (!last) return;
    const lies = describe(document.elementFromPoint(last.x, last.y));
    if (!isSame(lies, last.lies)) last = { ...last, lies, changedAt: performance.now() };
  };

  const noteChange = () => {
    changedAt = performance.now();
  };
  const changes = new MutationObserver(noteChange);

  const remember = (tap: Tap | undefined) => {
    last = tap;
    clearInterval(watch);
    changes.disconnect();
    if (!tap) return;
    noteChange();
    changes.observe(document, {
      subtree: true,
      childList: true,
      characterData: true,
      attributes: true,
    });
    const end = tap.at + PATIENCE_MS;
    watch = setInterval(() => {
      const now = performance.now();
      if (now > end) remember(undefined);
      // Where nothing has changed, no look is needed.
      else if (now < changedAt + UNREST_MS) look();
    }, 100);
  };

  const isHurried = ({ clientX: x, clientY: y, target }: MouseEvent, on: Thing, press: Press) => {
    const now = press.at;
    if (!press.isByMouse && !isSame(on, press.on)) return true;
    look();
    if (last && isNear(last, x, y)) {
      const isRestless = presses.some(
        (other) => other.at < now && other.at > now - SETTLE_MS && isNear(other, x, y),
      );
      if (isSame(on, last.took)) return isRestless && isDeed(on);
      const hasChanged = last.changedAt > last.at;
      return hasChanged && (isRestless || now - last.changedAt < SETTLE_MS);
    }
    if (on.element?.closest(PADS)) return false;
    const dialog = (target as Element).closest("dialog");
    const opened = dialog && openedAt.get(dialog);
    const changed = places?.changedAt(on, x, y);
    return Math.max(opened ?? -AIM_MS, changed ?? -AIM_MS) > now - AIM_MS;
  };

  const isUnread = ({ clientX: x, clientY: y }: MouseEvent, on: Thing, press: Press) => {
    if (!places || !on.element?.closest(RESTLESS)) return false;
    return places.leftFor(on, x, y) > Math.max(mouse.setOutAt, press.at - AIM_MS);
  };

  addEventListener(
    "pointermove",
    ({ pointerType, target, clientX: x, clientY: y, timeStamp: at }) => {
      // Some browsers also tell of a mouse that rests while the page moves.
      if (pointerType !== "mouse" || (x === mouse.x && y === mouse.y)) return;
      const setOutAt = at > mouse.movedAt + REST_MS ? at : mouse.setOutAt;
      mouse = { x, y, setOutAt, movedAt: at };
      if (!places && (target as Element).closest?.(RESTLESS)) places = watchButtons();
    },
    { capture: true, passive: true },
  );
  addEventListener(
    "pointerdown",
    ({ pointerType, target, clientX: x, clientY: y, timeStamp: at }) => {
      // Touches count that nothing hears of, such as those on a button that is busy.
      presses = presses.filter((other) => other.at > at - KEPT_MS);
      const isByMouse = pointerType === "mouse";
      presses.push({ x, y, at, isByMouse, on: describe(target), isJudged: false });
      if (!isByMouse) places ??= watchButtons();
    },
    true,
  );
  // A hurried finger wants no word marked, as some tablets do with a second tap.
  addEventListener(
    "mousedown",
    (second) => {
      const isInField = (second.target as Element).closest("input, textarea, [contenteditable]");
      if (!presses.at(-1)?.isByMouse && second.detail > 1 && !isInField) second.preventDefault();
    },
    true,
  );
  for (const move of MOVES) addEventListener(move, noteChange, true);
  document.fonts.addEventListener("loadingdone", noteChange);
  // The finger scrolls: what comes to lie under it now is what it wanted.
  addEventListener("pointercancel", () => remember(undefined), true);
  addEventListener(
    "click",
    (click) => {
      // A key has no count of clicks, and a label passes its click on to its field.
      const before = presses.filter(({ at }) => at <= click.timeStamp);
      const press = before.at(-1);
      if (click.detail === 0 || !press || press.isJudged) return;
      for (const heard of before) heard.isJudged = true;
      const on = describe(click.target);
      const isDoubted = !press.isByMouse || click.detail > 1;
      if (isDoubted ? isHurried(click, on, press) : isUnread(click, on, press)) {
        click.preventDefault();
        click.stopImmediatePropagation();
        return;
      }
      const { clientX: x, clientY: y } = click;
      const { at } = press;
      const changedAt = Number.NEGATIVE_INFINITY;
      remember({ x, y, at, took: on, lies: on, changedAt });
    },
    true,
  );
  new MutationObserver((changes) => {
    for (const { target } of changes) openedAt.set(target, performance.now());
  }).observe(document, { subtree: true, attributeFilter: ["open"] });
}

const isNear = (tap: { x: number; y: number }, x: number, y: number) =>
  Math.hypot(x - tap.x, y - tap.y) < NEAR;
const isDeed = ({ element }: Thing) => element?.matches(DEEDS) === true;
