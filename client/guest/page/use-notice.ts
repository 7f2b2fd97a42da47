import { useEffect, useState } from "react";

const NOTICE_MS = 3_500;

/** A short message that leaves by itself; a new one starts the time afresh. */
export function useNotice() {
  const [notice, setNotice] = useState<{ id: number; text: string } | null>(null);
  const [showNotice] = useState(() => {
    let id = 0;
    return (text: string | null) => setNotice(text === null ? null : { id: ++id, text });
  });
  useEffect(() => {
    if (!notice) return;
    const timer = setTimeout(() => setNotice(null), NOTICE_MS);
    return () => clearTimeout(timer);
  }, [notice]);
  return { notice, showNotice };
}
