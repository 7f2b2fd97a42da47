export {
  DEFAULT_TERMINAL_SUBTITLE,
  DEFAULT_TERMINAL_TITLE,
  type OrderTerminalConfig,
  readOrderTerminalConfig,
} from "./order-terminal/config";
export { registerOrderTerminalDevice, useTerminalRestaurant } from "./order-terminal/device";
export { OrderTerminalGate } from "./order-terminal/OrderTerminalGate";
export { LinksLeadNowhere } from "./qr-codes/LinksLeadNowhere";
