import { useEffect, useEffectEvent, useRef } from "react";
import type { IncomingMoneyRow } from "./feed";

/** Tells of each payment that arrives while the monitor is open, once. */
export function useNewMoney(
  rows: readonly IncomingMoneyRow[] | undefined,
  announce: (arrived: IncomingMoneyRow[]) => void,
) {
  const seen = useRef<Set<string> | null>(null);
  const tell = useEffectEvent(announce);
  useEffect(() => {
    if (!rows) return;
    const isFirstRead = seen.current === null;
    const known = seen.current ?? new Set();
    seen.current = known;
    const arrived = rows.filter(({ id, status }) => status === "confirmed" && !known.has(id));
    for (const { id } of arrived) known.add(id);
    if (!isFirstRead && arrived.length > 0) tell(arrived);
  }, [rows]);
}
