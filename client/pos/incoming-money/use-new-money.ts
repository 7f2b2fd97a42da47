import { useEffect, useEffectEvent, useRef } from "react";
import type { IncomingMoneyRow } from "./money-row";
import { PAGE_SIZE } from "./queries";

/** Tells of each payment that arrives while the monitor is open, once. `rows` are the latest of today. */
export function useNewMoney(
  rows: readonly IncomingMoneyRow[] | undefined,
  announce: (arrived: IncomingMoneyRow[]) => void,
) {
  const last = useRef<{ seen: Set<string>; since: number } | null>(null);
  const tell = useEffectEvent(announce);
  useEffect(() => {
    if (!rows) return;
    const { seen, since } = last.current ?? { seen: new Set<string>(), since: Number.NaN };
    const arrived = rows.filter(
      (row) =>
        row.status === "confirmed" && !seen.has(row.id) && Date.parse(row.received_at) >= since,
    );
    for (const { id, status } of rows) if (status === "confirmed") seen.add(id);
    // Older ones only move up when another leaves the list.
    const end = rows.length < PAGE_SIZE ? undefined : rows.at(-1);
    last.current = { seen, since: end ? Date.parse(end.received_at) : Number.NEGATIVE_INFINITY };
    if (arrived.length > 0) tell(arrived);
  }, [rows]);
}
