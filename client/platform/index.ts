export { PLATFORM_CONSOLE_TABS } from "./console/sections";
