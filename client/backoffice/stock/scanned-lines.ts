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

export type InvoiceDraftLine = {
  /** Sent with the booking, so that a line is never booked twice. */
  id: string;
  included: boolean;
  printedName: string;
  stockItemId: string;
  qty: string;
  unitCost: string;
};

export const linesToBook = (lines: readonly InvoiceDraftLine[]) =>
  lines.filter(({ included, stockItemId, qty }) => included && stockItemId && Number(qty) > 0);

export const invoiceNote = ({ supplier, invoiceNo }: { supplier: string; invoiceNo: string }) =>
  [
    supplier.trim() && `Supplier: ${supplier.trim()}`,
    invoiceNo.trim() && `Invoice #${invoiceNo.trim()}`,
  ]
    .filter(Boolean)
    .join(" · ") || "Supplier invoice (verified)";
