import { parsePackSize } from "../../core/units";

/** Lines that were read from paper, until somebody has checked them. */
export type CountDraftLine = {
  id: number;
  included: boolean;
  writtenName: string;
  stockItemId: string;
  countedQty: string;
};

/** Two lines of one item are one count: the later one. */
export function countPayload(lines: readonly CountDraftLine[]): { id: string; qty: number }[] {
  const counts = new Map<string, number>();
  for (const { included, stockItemId, countedQty } of lines) {
    const qty = Number(countedQty);
    if (included && stockItemId && countedQty !== "" && Number.isFinite(qty) && qty >= 0) {
      counts.set(stockItemId, qty);
    }
  }
  return [...counts].map(([id, qty]) => ({ id, qty }));
}

type PrintedLine = {
  name: string;
  qty: number | null;
  unit: string | null;
  unit_price: number | null;
};

export type InvoiceDraftLine = {
  /** Sent with the booking, so that a line is never booked twice. */
  id: string;
  included: boolean;
  printed: PrintedLine;
  stockItemId: string;
  qty: string;
  unitCost: string;
};

const textOf = (value: number | null) => (value === null ? "" : String(Number(value.toFixed(4))));

/** A printed line in the unit that the item is counted in: four packets of 500 g are 2 kg. Else somebody has to measure. */
export function matchedTo(
  { name, qty, unit, unit_price }: PrintedLine,
  item: { id: string; unit: string; cost: number } | undefined,
): Pick<InvoiceDraftLine, "stockItemId" | "qty" | "unitCost" | "included"> {
  const size = item && unit ? parsePackSize({ name, unit }, item.unit) : 1;
  const received = qty === null || size === null ? null : qty * size;
  const price = unit_price === null || size === null ? null : unit_price / size;
  return {
    stockItemId: item?.id ?? "",
    qty: textOf(received),
    unitCost: textOf(price ?? (item?.cost || null)),
    included: item !== undefined && (received ?? 0) > 0,
  };
}

export const linesToBook = (lines: readonly InvoiceDraftLine[]) =>
  lines.filter(({ included, stockItemId, qty }) => included && stockItemId && Number(qty) > 0);

export const invoiceNote = ({ supplier, invoiceNo }: { supplier: string; invoiceNo: string }) =>
  [
    supplier.trim() && `Supplier: ${supplier.trim()}`,
    invoiceNo.trim() && `Invoice #${invoiceNo.trim()}`,
  ]
    .filter(Boolean)
    .join(" · ") || "Supplier invoice (verified)";
