import { describe, isSame, type Thing } from "./pressable";

/** Where a button is, and where it was before its last move. */
type Place = { thing: Thing; now: DOMRect; before: DOMRect; movedAt: number; renamedAt: number };

const NEVER = Number.NEGATIVE_INFINITY;
/** A move that is still going on goes on from where it began. */
const ONE_MOVE_MS = 300;

/**
 * Knows which buttons have just moved or been renamed. Colleagues, guests and late answers change lists all the time:
 * the finger on its way to table 4 must not serve table 5.
 */
export function watchButtons() {
  let places = new Map<Element, Place>();
  let hasScrolled = false;
  let isWaiting = false;

  function look() {
    isWaiting = false;
    const time = performance.now();
    const seen = new Map<Element, Place>();
    let isMoving = false;
    for (const button of document.querySelectorAll("button, a")) {
      // Far from view a long board isn't laid out yet. Asking for a place there would do it for all of it.
      if (button.checkVisibility?.({ contentVisibilityAuto: true }) === false) continue;
      const now = button.getBoundingClientRect();
      const thing = describe(button);
      const old = places.get(button);
      const place = { thing, now, before: now, movedAt: NEVER, renamedAt: NEVER, ...old };
      if (old && !hasScrolled && (old.now.x !== now.x || old.now.y !== now.y)) {
        isMoving = true;
        if (time - old.movedAt > ONE_MOVE_MS) place.before = old.now;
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
   * Once for all changes of a moment, and when they have just been drawn: then the places are known, where a look at any
   * other time has a slow tablet lay out a whole board once more.
   */
  function lookSoon() {
    if (isWaiting) return;
    isWaiting = true;
    setTimeout(() => requestAnimationFrame(() => setTimeout(() => isWaiting && look())), 100);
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
      lookSoon();
    },
    true,
  );
  look();

  return {
    /** When this came to lie at a point, or got its name. */
    changedAt({ element }: Thing, x: number, y: number): number | undefined {
      if (isWaiting) look();
      const place = element && places.get(element);
      if (!place) return undefined;
      const { left, right, top, bottom } = place.before;
      const wasThere = x >= left && x <= right && y >= top && y <= bottom;
      return Math.max(place.renamedAt, wasThere ? NEVER : place.movedAt);
    },
  };
}
