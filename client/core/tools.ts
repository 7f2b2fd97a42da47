import { createContext, use } from "react";

/** Opens when a print finds no way to its printer. */
export const PRINTER_SETUP = "printer-setup";
export const MY_DISPLAY = "display";
/** With `{ withCapture: true }` it begins with a picture of the screen. */
export const REPORT_ISSUE = "report-issue";

/** What the frame around the staff's screens does for them. */
export type Tools = {
  /** Opens something over whatever screen is on show; `details` are the tool's own. */
  openTool: (id: string, details?: unknown) => void;
  /** Whether the navigation leads this person there. */
  isReachable: (to: string) => boolean;
};

export const ToolsContext = createContext<Tools | null>(null);

export function useTools(): Tools {
  const tools = use(ToolsContext);
  if (!tools) throw new Error("useTools must be used inside the frame around the staff's screens");
  return tools;
}
