export { useShell } from "./shell-context";
export { ManagerPinDialog } from "./terminal/ManagerPinDialog";
export { StaffPinSwitchDialog } from "./terminal/StaffPinSwitchDialog";
export { MY_DISPLAY } from "./tools";
