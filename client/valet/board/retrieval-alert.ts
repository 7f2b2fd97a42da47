/*
 * Compares the number of called cars with the last one seen and, when it has risen, plays a
 * two-tone chime and shows a toast.
 */
import { useEffect, useRef } from "react";
import { showToast } from "../../core/toast";

/** Rings when a guest calls his car. Who called before the board was opened stands there already. */
export function useRetrievalAlert(called: number | undefined) {
  const known = useRef<number>(undefined);
  const context = useRef<AudioContext>(null);

  useEffect(() => {
    if (called === undefined) return;
    // The first number only sets the mark: opening with 2 is silent, going from 2 to 3 rings,
    // falling back to 2 does not.
    if (known.current !== undefined && called > known.current) {
      playRetrievalChime(context);
      showToast("Guest requested vehicle retrieval!");
    }
    known.current = called;
  }, [called]);

  useEffect(
    () => () => {
      context.current?.close().catch(() => undefined);
      context.current = null;
    },
    [],
  );
}

function playRetrievalChime(kept: { current: AudioContext | null }) {
  try {
    // One context is kept for all chimes and closed on unmount.
    kept.current ??= new AudioContext();
    const context = kept.current;
    const start = context.currentTime;
    const tone = context.createOscillator();
    const gain = context.createGain();
    tone.type = "sine";
    tone.frequency.setValueAtTime(587.33, start);
    tone.frequency.setValueAtTime(880, start + 0.15);
    gain.gain.setValueAtTime(0.3, start);
    // An exponential ramp cannot end at zero, so it fades to 0.01 just as the tone stops.
    gain.gain.exponentialRampToValueAtTime(0.01, start + 0.6);
    tone.connect(gain).connect(context.destination);
    tone.start(start);
    tone.stop(start + 0.6);
  } catch {
    // Whoever looks at the board sees the call.
  }
}
