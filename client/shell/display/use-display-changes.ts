import { useEffect, useRef, useState } from "react";
import { usePreferences } from "../../core/session/preferences";
import {
  type DisplayPreferences,
  readDisplayPreferences,
} from "../../core/theme/display-preferences";

/** A member that is `undefined` goes back to its default. */
type Change = { [Member in keyof DisplayPreferences]?: string | undefined };

const PAUSE_MS = 400;

/**
 * The person's display settings, as chosen a moment ago, and two ways to change them. A colour
 * picker changes many times while it is dragged: `saveSoon` writes once, after a pause.
 */
export function useDisplayChanges() {
  const { preferences, savePreferences } = usePreferences();
  const stored = readDisplayPreferences(preferences);
  const [waiting, setWaiting] = useState<Change>({});
  const timer = useRef<number>(undefined);
  // Timers write over what is stored by then, not over what was stored when they began.
  const latest = useRef({ stored, waiting });
  useEffect(() => {
    latest.current = { stored, waiting };
  });
  useEffect(() => () => clearTimeout(timer.current), []);

  function write(display: Change) {
    clearTimeout(timer.current);
    latest.current = { stored: display as DisplayPreferences, waiting: {} };
    setWaiting({});
    savePreferences({ display });
  }
  const all = (change: Change = {}): Change => ({
    ...latest.current.stored,
    ...latest.current.waiting,
    ...change,
  });

  return {
    display: readDisplayPreferences({ display: { ...stored, ...waiting } }),
    saveNow: (change: Change) => write(all(change)),
    saveSoon(change: Change) {
      latest.current.waiting = { ...latest.current.waiting, ...change };
      setWaiting(latest.current.waiting);
      clearTimeout(timer.current);
      timer.current = window.setTimeout(() => write(all()), PAUSE_MS);
    },
    reset: () => write({}),
  };
}
