import { useEffect, useRef } from "react";

/**
 * For a list that opens over the page: closes it with a press outside of it, or with Escape. To go by the focus would
 * close it under the finger in Safari, where a pressed button takes none.
 */
export function useClosesOutside<Root extends HTMLElement>(isOpen: boolean, close: () => void) {
  const rootRef = useRef<Root>(null);
  const closeRef = useRef(close);
  closeRef.current = close;
  useEffect(() => {
    if (!isOpen) return;
    const listening = new AbortController();
    const { signal } = listening;
    const onPress = ({ target }: Event) =>
      rootRef.current?.contains(target as Node) || closeRef.current();
    const onKey = ({ key }: KeyboardEvent) => key === "Escape" && closeRef.current();
    document.addEventListener("pointerdown", onPress, { signal });
    document.addEventListener("keydown", onKey, { signal });
    return () => listening.abort();
  }, [isOpen]);
  return rootRef;
}
