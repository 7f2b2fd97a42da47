export { IncomingMoneyDialog } from "./incoming-money/IncomingMoneyDialog";
