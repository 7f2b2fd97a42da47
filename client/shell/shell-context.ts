import { createContext, use } from "react";
import type { NavLayoutControls } from "./navigation/use-nav-layout";
import type { Navigation } from "./navigation/use-navigation";

export type Shell = {
  navigation: Navigation;
  layout: NavLayoutControls;
  /** Opens a tool of `tools.ts` over whatever screen is on show; `details` are the tool's own. */
  openTool: (id: string, details?: unknown) => void;
  isBuilt: (path: string) => boolean;
};

export const ShellContext = createContext<Shell | null>(null);

export function useShell(): Shell {
  const shell = use(ShellContext);
  if (!shell) throw new Error("useShell must be used inside the shell's frame");
  return shell;
}
