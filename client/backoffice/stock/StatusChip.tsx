import { PURCHASE_ORDER_STATUS_COLOURS } from "./stock";

export const StatusChip = ({ status }: { status: string }) => (
  <span className={`chip ${PURCHASE_ORDER_STATUS_COLOURS[status]}`}>{status}</span>
);
