import { useCallback, useEffect, useRef } from "react";

const CONTROLS = "button, a[href], input, select, textarea, [tabindex='0']";

/**
 * For a part of the screen whose buttons come and go with what one does there. Who works by keyboard would start at the
 * top of the page again when the button he has just pressed is gone: he finds himself at its neighbour instead.
 * `<section ref={useKeptFocus()}>`
 */
export function useKeptFocus<Region extends HTMLElement = HTMLDivElement>() {
  const region = useRef<Region>(null);
  const last = useRef<{ control: HTMLElement; spot: Spot }>(undefined);

  const watch = useCallback((element: Region) => {
    region.current = element;
    const listening = new AbortController();
    const options = { signal: listening.signal };
    element.addEventListener(
      "focusin",
      ({ target }) => {
        const control = target as HTMLElement;
        if (control.closest("dialog")) return;
        last.current = { control, spot: spotOf(control) };
      },
      options,
    );
    element.addEventListener(
      "focusout",
      ({ relatedTarget: next }) => {
        // Nobody gets it when a button is switched off or taken away, and a dialog gives it back.
        if (next instanceof Element && !next.closest("dialog")) last.current = undefined;
      },
      options,
    );
    const forget = ({ target }: PointerEvent) => {
      if (!(target as Element).closest("dialog")) last.current = undefined;
    };
    window.addEventListener("pointerdown", forget, { capture: true, ...options });
    return () => {
      listening.abort();
      region.current = null;
    };
  }, []);

  useEffect(() => {
    // After a dialog that closes now, and once more after the browser has noticed what is gone.
    const timers = [50, 300].map((pause) => setTimeout(restore, pause));
    return () => timers.forEach(clearTimeout);
  });

  function restore() {
    const here = region.current;
    const isLost = document.activeElement === document.body;
    if (!here || !last.current || !isLost || here.querySelector("[aria-busy='true']")) return;
    const { control, spot } = last.current;
    const next = isUsable(control) ? control : nearest(here, spot);
    next?.focus({ preventScroll: true });
    if (next !== control) ignoreHurriedKeys(here);
  }
  return watch;
}

/** A second press was meant for the button that is gone. */
function ignoreHurriedKeys(region: HTMLElement) {
  const quiet = new AbortController();
  setTimeout(() => quiet.abort(), 500);
  for (const kind of ["keydown", "keyup"] as const) {
    const ignore = (press: KeyboardEvent) =>
      /^( |Enter)$/.test(press.key) && press.preventDefault();
    region.addEventListener(kind, ignore, { signal: quiet.signal });
  }
}

type Spot = { x: number; y: number };

function spotOf(control: HTMLElement): Spot {
  const { left, top, width, height } = control.getBoundingClientRect();
  return { x: left + width / 2, y: top + height / 2 };
}

function nearest(region: HTMLElement, { x, y }: Spot) {
  const controls = [...region.querySelectorAll<HTMLElement>(CONTROLS)].filter(isUsable);
  const away = controls.map((control) => {
    const spot = spotOf(control);
    return Math.hypot(spot.x - x, spot.y - y);
  });
  return controls[away.indexOf(Math.min(...away))];
}

const isUsable = (control: HTMLElement) =>
  control.isConnected && !control.matches(":disabled, [tabindex='-1'], dialog *");
