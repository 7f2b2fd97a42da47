import { useEffect } from "react";

const holds = new Set<object>();
const typedInto = new Set<HTMLInputElement | HTMLTextAreaElement>();
let touchedAt = Date.now();

/** Until it is released, something on the page must not be interrupted: it is unsent, being paid or waiting for the network. */
export function holdPage() {
  const hold = {};
  holds.add(hold);
  return () => void holds.delete(hold);
}

export function useHoldsPage(active: boolean) {
  useEffect(() => (active ? holdPage() : undefined), [active]);
}

/** Notes what people do at the page, until it is told to stop. */
export function watchPeople() {
  const stop = new AbortController();
  const listening = { capture: true, passive: true, signal: stop.signal };
  const touch = () => {
    touchedAt = Date.now();
  };
  for (const event of ["pointerdown", "keydown", "wheel"])
    addEventListener(event, touch, listening);
  const type = ({ target }: Event) => {
    const hasText = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
    if (hasText) typedInto.add(target);
  };
  addEventListener("input", type, listening);
  return () => stop.abort();
}

const QUIET_MS = 60_000;

/** Whether the page may load anew without anybody losing a word, a sale or a moment. */
export function isPageCalm() {
  for (const field of typedInto) if (!field.isConnected || !field.value) typedInto.delete(field);
  const isAsking = () => !dispatchEvent(new Event("beforeunload", { cancelable: true }));
  return (
    Date.now() - touchedAt > QUIET_MS &&
    holds.size === 0 &&
    typedInto.size === 0 &&
    // A page can't return to the full screen by itself.
    !document.fullscreenElement &&
    !document.querySelector("dialog[open]") &&
    !isAsking()
  );
}
