export { AggregatorOrderDetail, type OnlineOrder } from "./online-orders/AggregatorOrderDetail";
