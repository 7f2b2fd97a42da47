import type { ComponentType } from "react";
import type { AppContextValue } from "../core/session/app-context";
import { MY_DISPLAY, PRINTER_SETUP, REPORT_ISSUE } from "../core/tools";
import { lazyScreen } from "../core/ui/lazy-screen";

export type ToolProps = { open: boolean; onClose: () => void; details?: unknown };

export type ShellTool = {
  id: string;
  icon: string;
  dialog: ComponentType<ToolProps>;
  /** Who is offered the tool; without it, everybody. */
  isOffered?: (app: AppContextValue) => boolean;
  /** The letter that opens and closes it together with Ctrl or Cmd. */
  shortcut?: string;
  /** Its button in the top bar. A `leading` one shows on every screen, the others on wide ones. */
  bar?: { label: string; name: string; hint: string; leading?: boolean };
  /** What its button says in "Tools & account" and in the phone's list of all modules. */
  menu?: string;
  sheet?: string;
};

export const PIN_SWITCH = "pin-switch";

/**
 * What opens over any screen. A new tool is one entry here; its buttons, its shortcut and its
 * dialog come from it, and `useTools().openTool(id)` opens it from anywhere inside the frame.
 */
export const SHELL_TOOLS: readonly ShellTool[] = [
  {
    id: "palette",
    icon: "search",
    dialog: lazyScreen(() => import("./palette/CommandPalette"), "CommandPalette"),
    shortcut: "k",
    bar: {
      label: "Search",
      name: "Search pages, settings and actions",
      hint: "Jump to page, setting or action (Ctrl+K)",
      leading: true,
    },
    sheet: "Search",
  },
  {
    id: "menu",
    icon: "person",
    dialog: lazyScreen(() => import("./top-bar/ToolsAccountMenu"), "ToolsAccountMenu"),
  },
  {
    id: "workspace",
    icon: "layout",
    dialog: lazyScreen(() => import("./dialogs/WorkspaceViewDialog"), "WorkspaceViewDialog"),
  },
  {
    id: MY_DISPLAY,
    icon: "palette",
    dialog: lazyScreen(() => import("./display/MyDisplayDialog"), "MyDisplayDialog"),
    bar: {
      label: "Display",
      name: "My Display preferences",
      hint: "My Display — theme, colours and density",
    },
    menu: "My Display",
  },
  {
    id: "help",
    icon: "help",
    dialog: lazyScreen(() => import("./help/HelpCenterModal"), "HelpCenterModal"),
    bar: {
      label: "Help",
      name: "Help and walkthroughs",
      hint: "Help & module guides",
    },
    menu: "Help & guides",
  },
  {
    id: "chat",
    icon: "chat",
    dialog: lazyScreen(() => import("./chat/TeamChatPanel"), "TeamChatPanel"),
    isOffered: ({ restaurant }) => Boolean(restaurant),
    bar: { label: "Chat", name: "Open staff chat", hint: "Team Chat" },
    menu: "Team Chat",
  },
  {
    id: REPORT_ISSUE,
    icon: "support",
    dialog: lazyScreen(() => import("./support/ReportIssueTool"), "ReportIssueTool"),
    isOffered: ({ session }) => Boolean(session),
    bar: {
      label: "Support",
      name: "Create support ticket or report issue",
      hint: "Report an issue / Create support ticket (capture or upload screenshot)",
    },
    sheet: "Report issue",
  },
  {
    id: "customize-nav",
    icon: "grip",
    dialog: lazyScreen(() => import("./navigation/CustomizeNavDialog"), "CustomizeNavDialog"),
  },
  {
    id: PIN_SWITCH,
    icon: "lock",
    dialog: lazyScreen(
      () => import("../core/terminal/StaffPinSwitchDialog"),
      "StaffPinSwitchDialog",
    ),
  },
  {
    id: "own-pin",
    icon: "lock",
    dialog: lazyScreen(() => import("./terminal/OwnPinDialog"), "OwnPinDialog"),
  },
  {
    id: PRINTER_SETUP,
    icon: "printer",
    dialog: lazyScreen(
      () => import("../printing/setup/PrinterProvisionModal"),
      "PrinterProvisionModal",
    ),
  },
];
