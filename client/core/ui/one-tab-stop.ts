import { type KeyboardEvent, useLayoutEffect, useRef } from "react";

/**
 * For a row of many buttons: the Tab key enters it once, at the chosen one, and the arrow keys go from one to the next.
 * `<div role="tablist" {...useOneTabStop()}>`
 */
export function useOneTabStop<Row extends HTMLElement = HTMLDivElement>(
  onMove?: (button: HTMLButtonElement) => void,
) {
  const ref = useRef<Row>(null);
  useLayoutEffect(() => {
    const all = buttonsIn(ref.current);
    const stop =
      all.find((button) => button === document.activeElement) ??
      all.find((button) => button.matches("[aria-selected='true'], [aria-pressed='true']")) ??
      all[0];
    for (const button of all) {
      const tabIndex = button === stop ? 0 : -1;
      // To write costs more than to look, and some rows have hundreds.
      if (button.tabIndex !== tabIndex) button.tabIndex = tabIndex;
    }
  });

  function onKeyDown(event: KeyboardEvent) {
    const all = buttonsIn(ref.current).filter((button) => button.offsetParent !== null);
    const here = all.indexOf(event.target as HTMLButtonElement);
    const isMirrored = getComputedStyle(event.currentTarget).direction === "rtl";
    const onward = isMirrored ? -1 : 1;
    const next = {
      ArrowRight: here + onward,
      ArrowLeft: here - onward,
      ArrowDown: here + 1,
      ArrowUp: here - 1,
      Home: 0,
      End: all.length - 1,
    }[event.key];
    if (here < 0 || next === undefined) return;
    event.preventDefault();
    event.stopPropagation();
    const button = all.at(next % all.length);
    for (const other of all) other.tabIndex = other === button ? 0 : -1;
    button?.focus();
    if (button) onMove?.(button);
  }
  return { ref, onKeyDown };
}

const buttonsIn = (row: HTMLElement | null) => [
  ...(row?.querySelectorAll<HTMLButtonElement>("button:enabled") ?? []),
];
