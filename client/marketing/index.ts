export { CustomerEditor } from "./customers/CustomerEditor";
