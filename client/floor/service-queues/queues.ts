/*
 * Gathers the order lines that pass a filter into one entry for each order at a table, with the
 * line ids, the portions and the earliest moment.
 */
import type { StageItem } from "../queries";
import { type DiningTable, groupRows } from "../rows";

type Sources = {
  items: readonly StageItem[];
  tables: readonly DiningTable[];
};

export type WaitingLines = {
  order: StageItem["orders"];
  tableLabel: string;
  itemIds: string[];
  count: number;
  since: string;
};

export const labelOfTable = (tables: readonly DiningTable[], id: string | null) =>
  tables.find((table) => table.id === id)?.label ?? "?";

function byOrder(
  { items, tables }: Sources,
  isWanted: (item: StageItem) => boolean,
  timeOf: (item: StageItem) => string | null,
): WaitingLines[] {
  return [...groupRows(items.filter(isWanted), ({ orders: order }) => order.id).values()].flatMap(
    (lines) => {
      const order = lines[0]?.orders;
      // Orders without a table get no entry.
      if (!order?.table_id) return [];
      // Timestamps in one ISO format sort as text in time order, so the first is the longest wait.
      const times = lines.map((line) => timeOf(line) ?? order.opened_at).sort();
      // Portions are added up, not lines: 2 of one dish and 1 of another give two ids and a count
      // of 3.
      return {
        order,
        tableLabel: labelOfTable(tables, order.table_id),
        itemIds: lines.map(({ id }) => id),
        count: lines.reduce((sum, { qty }) => sum + qty, 0),
        since: times[0] ?? order.opened_at,
      };
    },
  );
}

/** What guests ordered from their phones and a waiter has yet to check. */
export const linesToApprove = (sources: Sources) =>
  byOrder(
    sources,
    ({ status, source }) => status === "draft" && source === "qr",
    ({ created_at }) => created_at,
  );

export const linesToServe = (sources: Sources) =>
  byOrder(
    sources,
    ({ status }) => status === "ready",
    ({ ready_at, created_at }) => ready_at ?? created_at,
  );
