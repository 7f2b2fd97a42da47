import { useEffect, useRef, useState } from "react";

/** A screen reader stays silent on a text that doesn't change, so every second "Copied" ends in a no-break space. */
export function nextCopyStatusText(last: { current: string }, hasCopied: boolean) {
  const text = hasCopied ? "Copied" : "Copy failed";
  last.current = text === last.current ? `${text}\u00a0` : text;
  return last.current;
}

const STATUS_MS = 2000;

type Status = { text: string; hasCopied: boolean };
const IDLE: Status = { text: "", hasCopied: false };

/** Says for two seconds how copying went. `last` is shared by all buttons of a kind, so that each is read aloud. */
export function useCopyStatus(
  last: { current: string },
  copy: (value: string) => Promise<boolean>,
): [Status, (value: string) => Promise<void>] {
  const [status, setStatus] = useState(IDLE);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  return [
    status,
    async (value) => {
      if (!value) return;
      clearTimeout(timer.current);
      const hasCopied = await copy(value);
      clearTimeout(timer.current);
      setStatus({ text: nextCopyStatusText(last, hasCopied), hasCopied });
      timer.current = setTimeout(() => setStatus(IDLE), STATUS_MS);
    },
  ];
}
