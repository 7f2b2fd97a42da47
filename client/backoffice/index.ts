export { handOverOrder } from "./stock/hand-over";
export { purchaseOrderText } from "./stock/stock";
