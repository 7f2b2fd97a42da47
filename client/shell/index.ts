export { ManagerPinDialog } from "./terminal/ManagerPinDialog";
export { StaffPinSwitchDialog } from "./terminal/StaffPinSwitchDialog";
