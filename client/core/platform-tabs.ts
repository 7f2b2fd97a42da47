/**
 * Lays out the tabs of a platform console and turns a text from outside into the id of one of
 * them. The sections hold the tabs in order, and a flat list is derived from them, so a tab is
 * written down once. `resolvePlatformTab` looks at the aliases first, then at that flat list, and
 * falls back to `overview`. This union ties the table, the aliases and the result together: the
 * compiler rejects an id outside it, but doesn't notice one that no section lists.
 */
export type PlatformTabId =
  | "overview"
  | "reports"
  | "audit"
  | "restaurants"
  | "support"
  | "rewards"
  | "incoming_payments"
  | "financials"
  | "marketplaces"
  | "ads"
  | "modules"
  | "team"
  | "prompts"
  | "smtp"
  | "architecture";

/**
 * The `id` is what `resolvePlatformTab` compares with, so after a renaming the old address opens
 * `overview` unless it is added to `ALIASES`.
 */
export type PlatformTab = {
  id: PlatformTabId;
  label: string;
  icon: string;
  hint: string;
  /**
   * Left out means no; `ads`, `modules` and `prompts` set it.
   */
  supportsViewMode?: boolean;
};

/**
 * A group of tabs. Its `id` isn't an address: `money` opens `overview`, and `system` opens `smtp`
 * only because it is an alias too.
 */
type PlatformSection = {
  id: string;
  label: string;
  icon: string;
  description: string;
  /** Of the active button, and of the icon while another section is active. */
  tone: string;
  /**
   * The tuple demands at least one tab, so an empty section doesn't compile and `tabs[0]` needs no
   * check for undefined.
   */
  tabs: readonly [PlatformTab, ...PlatformTab[]];
};

export const PLATFORM_CONSOLE_VIEW_KEY = "platform-admin";

/**
 * The order here is also that of `PLATFORM_CONSOLE_TABS`. A tab id must stand in one section only,
 * since the lookup stops at the first match.
 */
export const PLATFORM_CONSOLE_SECTIONS: readonly PlatformSection[] = [
  {
    id: "home",
    label: "Overview",
    icon: "shield",
    description: "Dashboard, reports & audit history",
    tone: "tone-primary",
    tabs: [
      {
        id: "overview",
        label: "Dashboard",
        icon: "shield",
        hint: "Platform-wide numbers, pending work and system health at a glance.",
      },
      {
        id: "reports",
        label: "Analytics & Reports",
        icon: "reports",
        hint: "Revenue, growth and usage reports across all restaurants.",
      },
      {
        id: "audit",
        label: "Audit Trail",
        icon: "history",
        hint: "Who changed what, and when — across every tenant.",
      },
    ],
  },
  {
    id: "customers",
    label: "Customers",
    icon: "hq",
    description: "Restaurants, staff, support & rewards",
    tone: "tone-info",
    tabs: [
      {
        id: "restaurants",
        label: "Restaurants & Staff",
        icon: "hq",
        hint: "Create, edit and support restaurant accounts, outlets and their users.",
      },
      {
        id: "support",
        label: "Support Desk",
        icon: "support",
        hint: "Answer support tickets raised by restaurants.",
      },
      {
        id: "rewards",
        label: "Global Rewards",
        icon: "loyalty",
        hint: "Network-wide diner rewards shared across participating restaurants.",
      },
    ],
  },
  {
    id: "money",
    label: "Money",
    icon: "payments",
    description: "Incoming payments & seller payouts",
    tone: "tone-success",
    tabs: [
      {
        id: "incoming_payments",
        label: "Payment Confirmations",
        icon: "check-circle",
        hint: "Approve manual UPI payments (UTR numbers) and watch incoming money live.",
      },
      {
        id: "financials",
        label: "Seller Payouts & Fees",
        icon: "payments",
        hint: "Marketplace escrow, seller payouts, and ad and listing fees.",
      },
    ],
  },
  {
    id: "growth",
    label: "Marketplace & Ads",
    icon: "market",
    description: "Suppliers, auctions & ad placements",
    tone: "tone-warning",
    tabs: [
      {
        id: "marketplaces",
        label: "Marketplaces",
        icon: "market",
        hint: "Wholesale suppliers, equipment listings and auctions.",
      },
      {
        id: "ads",
        label: "Placements & Ads",
        icon: "ads",
        hint: "Ad slots shown on guest menus, bills, POS and staff screens.",
        supportsViewMode: true,
      },
    ],
  },
  {
    id: "system",
    label: "System",
    icon: "settings",
    description: "Features, team, AI, email & database",
    tone: "tone-neutral",
    tabs: [
      {
        id: "modules",
        label: "Global Modules",
        icon: "plug",
        hint: "Turn platform features on or off for every restaurant.",
        supportsViewMode: true,
      },
      {
        id: "team",
        label: "Platform Team",
        icon: "team",
        hint: "People who can access this admin console and what they may do.",
      },
      {
        id: "prompts",
        label: "AI Prompts",
        icon: "ai",
        hint: "Shared AI prompt templates used by restaurant AI tools.",
        supportsViewMode: true,
      },
      {
        id: "smtp",
        label: "Email, Branding & Database",
        icon: "mail",
        hint: "Outgoing email server, platform branding, database status and backups.",
      },
      {
        id: "architecture",
        label: "System Map",
        icon: "map",
        hint: "Visual map of how restaurants, franchises, marketplaces and data connect.",
      },
    ],
  },
];

/**
 * Sections in their order, each with its tabs in theirs: `overview`, `reports`, `audit`, then
 * `restaurants`. The entries are the same objects as above, not copies.
 */
export const PLATFORM_CONSOLE_TABS = PLATFORM_CONSOLE_SECTIONS.flatMap(({ tabs }) => tabs);

/** Other names that stand in bookmarks and messages. */
const ALIASES: Partial<Record<string, PlatformTabId>> = {
  clients: "restaurants",
  market: "marketplaces",
  system: "smtp",
  settings: "smtp",
  database: "smtp",
  structure: "architecture",
  topology: "architecture",
  features: "modules",
  confirmations: "incoming_payments",
  incoming: "incoming_payments",
};

/**
 * Gives a tab for whatever text comes in: `confirmations` becomes `incoming_payments` by its
 * alias, `team` is found in the list. Case and spaces count, so `Clients` opens `overview`.
 */
export function resolvePlatformTab(typed?: string | null): PlatformTabId {
  // Covers null, undefined and the empty text.
  if (!typed) return "overview";
  // The check for own keys keeps inherited names out: `ALIASES["toString"]` is a function, which
  // `??` would let through. An alias wins over a tab of the same id, so a new tab must not take a
  // name from that table.
  if (Object.hasOwn(ALIASES, typed)) return ALIASES[typed] ?? "overview";
  // Returns the `id` of the tab that was found and not `typed`, which is a plain string to the
  // compiler.
  return PLATFORM_CONSOLE_TABS.find(({ id }) => id === typed)?.id ?? "overview";
}
