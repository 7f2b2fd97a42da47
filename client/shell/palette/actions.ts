/*
 * Lists the commands that the palette can offer beside pages and settings. Each entry is plain
 * data: `findPaletteRows` in `rows.ts` wraps it in a row, searches its title, subtitle and
 * keywords, and hands the whole entry back as what the row opens. Nothing here runs an action or
 * checks a condition, so a list of actions has to be narrowed by `tool`, `onSharedTerminal` and
 * `withWorkspaces` before it goes into a search.
 */
import { MY_DISPLAY } from "../../core/tools";

/** A row that opens one of the shell's tools, or locks the terminal. */
export type PaletteAction = {
  /**
   * Becomes the row's id behind "act:", so "lock" turns into "act:lock". It must stay unique,
   * while `tool` may repeat.
   */
  id: string;
  title: string;
  subtitle: string;
  /**
   * Matched but not ranked: a word found only here makes the row "mentioned", since the fit of an
   * action looks at its title alone.
   */
  keywords: string;
  icon: string;
  /** Its id in `tools.ts`; the row shows while the installed version has the tool. */
  tool?: string;
  /**
   * Tells apart entries that share a tool: "help" and "help-ai" both name "help", and only the
   * second carries "ai".
   */
  details?: unknown;
  /** Only on a device that colleagues share. */
  onSharedTerminal?: boolean;
  /** Only for people who have more than one view. */
  withWorkspaces?: boolean;
};

/**
 * The order here is the order on screen, because `rows.ts` filters and maps the actions without
 * sorting them among themselves.
 */
export const PALETTE_ACTIONS: readonly PaletteAction[] = [
  {
    id: "customize-nav",
    title: "Customize navigation",
    subtitle: "Reorder sidebar & mobile bottom bar icons or reset to default",
    keywords: "customize rearrange sort navigation sidebar bottom bar menu icons",
    icon: "layout",
    tool: "customize-nav",
  },
  {
    id: "display",
    title: "My Display (colours, dark mode & density)",
    subtitle: "Personal theme, accent colour, bar contrast and compact density",
    // Who can't read the screen asks in his own words.
    keywords:
      "display dark mode light theme accent colour contrast compact density text size change language english hindi korean भाषा हिन्दी 언어 한국어",
    icon: "palette",
    tool: MY_DISPLAY,
  },
  {
    id: "help",
    title: "Help & walkthroughs for this page",
    subtitle: "Open step-by-step guides and FAQs",
    keywords: "help guide walkthrough faq documentation how to",
    icon: "help",
    tool: "help",
  },
  {
    id: "help-ai",
    title: "Help: AI Features & API Key Setup Guide",
    subtitle: "How to activate AI, create Gemini/OpenAI/Grok keys, and use all AI tools",
    keywords: "ai features api key gemini openai grok minimax openrouter menu scan ocr help guide",
    icon: "ai",
    tool: "help",
    details: "ai",
  },
  {
    id: "report-issue",
    title: "Report an issue / Create support ticket",
    subtitle: "Capture or upload a screenshot, attach system trace and submit a support ticket",
    keywords: "support ticket bug issue screenshot capture feedback problem report",
    icon: "support",
    tool: "report-issue",
  },
  {
    id: "pin-switch",
    title: "Switch staff member (PIN)",
    subtitle: "Hand terminal to another staff member with a 4-digit PIN",
    keywords: "pin switch user staff employee station",
    icon: "team",
    tool: "pin-switch",
    onSharedTerminal: true,
  },
  {
    id: "workspace-dialog",
    title: "Switch workspace view…",
    subtitle: "Choose between All functions, Waiter, Kitchen, Cashier, Manager…",
    keywords: "workspace switcher layout view",
    icon: "eye",
    tool: "workspace",
    withWorkspaces: true,
  },
  {
    id: "lock",
    title: "Lock terminal screen",
    subtitle: "Immediately lock this shared terminal until a staff PIN is entered",
    keywords: "lock screen terminal security logout log out sign out",
    icon: "lock",
    onSharedTerminal: true,
  },
];
