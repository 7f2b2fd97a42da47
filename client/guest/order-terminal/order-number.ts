/** The number that guests listen for: two digits at least. */
export const padOrderNumber = (orderNo: number) =>
  orderNo > 0 && Number.isFinite(orderNo) ? String(orderNo).padStart(2, "0") : "01";
