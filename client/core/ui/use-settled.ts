import { useEffect, useState } from "react";

const PAUSE_MS = 200;

/** The value once it has stood still for a moment: who types a word searches for it, and not for each of its letters. */
export function useSettled<Value>(value: Value): Value {
  const [settled, settle] = useState(value);
  useEffect(() => {
    const pause = setTimeout(() => settle(value), PAUSE_MS);
    return () => clearTimeout(pause);
  }, [value]);
  return settled;
}
