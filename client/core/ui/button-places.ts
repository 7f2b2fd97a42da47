import { describe, isSame, type Thing } from "./pressable";

/** Where a button is, and where it was before its last move, which began at `leftAt` and was seen at `movedAt`. */
type Place = {
  thing: Thing;
  now: DOMRect;
  before: DOMRect;
  leftAt: number;
  movedAt: number;
  renamedAt: number;
};

/** Here things come and go by themselves, and what one presses has to be read first. */
export const RESTLESS = "[data-restless]";
const NEVER = Number.NEGATIVE_INFINITY;
/** A move that is still going on goes on from where it began. */
const ONE_MOVE_MS = 300;
/** So often one learns what has come into view. For each frame it would hold up a slow tablet. */
const VIEW_MS = 100;
/** What a busy tablet has drawn after scrolling is told by then. */
const LATEST_VIEW_MS = 1000;

/**
 * Knows which buttons have just moved or been renamed. Colleagues, guests and late answers change lists all the time:
 * the finger on its way to table 4 must not serve table 5.
 */
export function watchButtons() {
  let places = new Map<Element, Place>();
  /** Those in view: a long menu has hundreds, and to ask for the place of each holds up the next tap. */
  const near = new Set<Element>();
  const known = new WeakSet<Element>();
  const wasFar = new WeakSet<Element>();
  /** When a change, and no scrolling, brought one into view. */
  const cameAt = new WeakMap<Element, number>();
  let scrolledAt = NEVER;
  const view = new IntersectionObserver(
    (buttons) => {
      const time = performance.now();
      for (const { target, isIntersecting } of buttons) {
        if (!isIntersecting) {
          near.delete(target);
          wasFar.add(target);
          continue;
        }
        near.add(target);
        // It may have come right after the last time: whoever knows his menu by heart taps a third of a second later.
        if (wasFar.has(target) && time - scrolledAt > ONE_MOVE_MS)
          cameAt.set(target, time - VIEW_MS);
      }
      if (near.size > places.size) lookSoon();
    },
    { delay: VIEW_MS } as IntersectionObserverInit,
  );
  /** What is new on a restless screen. A ticket that goes to another column is, too. */
  const bornAt = new WeakMap<Element, number>();
  let hasScrolled = false;
  let isWaiting = false;
  let restlessSince = NEVER;

  function look() {
    isWaiting = false;
    const time = performance.now();
    const seen = new Map<Element, Place>();
    let isMoving = false;
    for (const button of document.querySelectorAll("button, a")) {
      if (known.has(button)) continue;
      known.add(button);
      view.observe(button);
      if (button.closest(RESTLESS)) bornAt.set(button, restlessSince);
    }
    for (const button of near) {
      if (!button.isConnected) near.delete(button);
      // Far from view a long board isn't laid out yet. Asking for a place there would do it for all of it.
      if (!near.has(button) || button.checkVisibility?.({ contentVisibilityAuto: true }) === false)
        continue;
      const now = button.getBoundingClientRect();
      const thing = describe(button);
      const old = places.get(button);
      const never = { leftAt: NEVER, movedAt: NEVER, renamedAt: NEVER };
      const place = { thing, now, before: now, ...never, ...old };
      if (old && !hasScrolled && (old.now.x !== now.x || old.now.y !== now.y)) {
        isMoving = true;
        if (time - old.movedAt > ONE_MOVE_MS) place.before = old.now;
        place.leftAt = restlessSince;
        place.movedAt = time;
      }
      if (old && !isSame(old.thing, thing)) place.renamedAt = time;
      seen.set(button, { ...place, thing, now });
    }
    places = seen;
    hasScrolled = false;
    if (isMoving) lookSoon();
  }

  /**
   * Once for all changes of a moment, and when they have been drawn: then the places are known, where a look before that
   * has a slow tablet lay out a whole board once more.
   */
  function lookSoon() {
    if (isWaiting) return;
    isWaiting = true;
    restlessSince = performance.now();
    setTimeout(() => isWaiting && look(), 100);
  }

  new MutationObserver(lookSoon).observe(document.body, {
    subtree: true,
    childList: true,
    characterData: true,
  });
  // Who scrolls knows that everything moves.
  addEventListener(
    "scroll",
    () => {
      hasScrolled = true;
      scrolledAt = performance.now();
      lookSoon();
    },
    true,
  );
  look();

  const hasLain = ({ before }: Place, x: number, y: number) =>
    x >= before.left && x <= before.right && y >= before.top && y <= before.bottom;

  return {
    /** When this set out for a point where it didn't lie, or came into being there. */
    leftFor({ element }: Thing, x: number, y: number): number {
      if (isWaiting) look();
      const place = element && places.get(element);
      const left = place && !hasLain(place, x, y) ? place.leftAt : NEVER;
      return Math.max(left, (element && bornAt.get(element)) ?? NEVER);
    },
    /** When this came to lie at a point, or got its name. */
    changedAt({ element }: Thing, x: number, y: number): number | undefined {
      if (isWaiting) look();
      if (!element) return;
      const place = places.get(element);
      const came = Math.max(cameAt.get(element) ?? NEVER, bornAt.get(element) ?? NEVER);
      const time = performance.now();
      // Out of view when last told of, it has come under the finger since.
      if (wasFar.has(element) && !near.has(element) && time - scrolledAt > LATEST_VIEW_MS)
        return time;
      if (!place) return came;
      return Math.max(came, place.renamedAt, hasLain(place, x, y) ? NEVER : place.movedAt);
    },
  };
}
