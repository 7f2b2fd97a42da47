/*
 * Shows an order's status as a chip in its matching colour.
 */
import { PURCHASE_ORDER_STATUS_COLOURS, type PurchaseOrder } from "./stock";

export const StatusChip = ({ status }: { status: PurchaseOrder["status"] }) => (
  <span className={`chip ${PURCHASE_ORDER_STATUS_COLOURS[status]}`}>{status}</span>
);
