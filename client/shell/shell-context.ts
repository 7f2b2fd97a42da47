/*
 * Shares the frame's tools, navigation and layout through a React context.
 */
import { createContext, use } from "react";
import type { Tools } from "../core/tools";
import type { NavLayoutControls } from "./navigation/use-nav-layout";
import type { Navigation } from "./navigation/use-navigation";

/** What the parts of the frame share; screens ask `useTools`. */
export type Shell = Tools & {
  navigation: Navigation;
  layout: NavLayoutControls;
};

/**
 * Null marks the lack of a provider, which lets `useShell` throw instead of handing out empty
 * values.
 */
export const ShellContext = createContext<Shell | null>(null);

export function useShell(): Shell {
  const shell = use(ShellContext);
  if (!shell) throw new Error("useShell must be used inside the shell's frame");
  return shell;
}
