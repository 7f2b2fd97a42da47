export { IncomingMoneyDialog } from "./incoming-money/IncomingMoneyDialog";
export { AggregatorOrderDetail, type OnlineOrder } from "./online-orders/AggregatorOrderDetail";
