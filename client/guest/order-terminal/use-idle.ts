/*
 * Watches the whole page for touches and key presses and calls back once they have stopped for a
 * given time. One timer runs while watching is on, and each touch or key replaces it with a fresh
 * one. After it has fired, nothing more happens until the next touch or key starts a new wait.
 */
import { useEffect, useEffectEvent } from "react";

/** Calls when nobody has touched the page for so long. */
export function useIdle(isWatching: boolean, ms: number, onIdle: () => void) {
  // The effect event runs the latest onIdle without being a dependency of the effect. A caller may
  // therefore pass a new function on every render and the wait goes on; as a dependency it would
  // start the time afresh each time.
  const end = useEffectEvent(onIdle);
  useEffect(() => {
    // While nobody watches there is neither timer nor listener; switching it on starts with the
    // full time.
    if (!isWatching) return;
    // The first wait starts without any touch, so a page that is never used counts as idle too.
    // With ms at 60000 and a touch after 50000, the call comes at 110000.
    let timer = setTimeout(() => end(), ms);
    // Writes to the same variable that the cleanup reads, so the cleanup stops the latest timer
    // and not just the first.
    const restart = () => {
      clearTimeout(timer);
      timer = setTimeout(() => end(), ms);
    };
    // The last argument listens in the capture phase, so a touch still counts when an element
    // inside the page stops the event from bubbling.
    addEventListener("pointerdown", restart, true);
    addEventListener("keydown", restart, true);
    // Runs on unmount and before the effect starts again with another isWatching or ms, so no old
    // timer can fire late. The listeners go only if the same function and the same capture flag
    // are given as when they were added.
    return () => {
      clearTimeout(timer);
      removeEventListener("pointerdown", restart, true);
      removeEventListener("keydown", restart, true);
    };
  }, [isWatching, ms]);
}
