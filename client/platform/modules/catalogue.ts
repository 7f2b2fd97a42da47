/*
 * Lists the optional parts of the platform as plain data, one record each, with the key that
 * identifies it, the texts and icon that describe it, and the category it falls under. The
 * category names are declared once, and the record type is derived from them, so a record can't
 * use a category that isn't in that list. Nothing here runs or holds state.
 */
import type { PlatformModule } from "../../core/session/platform-modules";

/**
 * "as const" keeps the three literal strings in the type. Without it this would be a plain string
 * array, and the category field below would accept any text.
 */
export const PLATFORM_MODULE_CATEGORIES = ["Operations", "Growth & Revenue", "Workforce"] as const;

type ModuleRecord = {
  /**
   * The compiler refuses a key outside PlatformModule, but it notices neither a key used twice nor
   * a member of PlatformModule that has no record.
   */
  key: PlatformModule;
  name: string;
  tagline: string;
  description: string;
  icon: string;
  /**
   * Indexing the tuple type by number gives the union of its entries, so renaming a category above
   * makes each record that still has the old name fail to compile.
   */
  category: (typeof PLATFORM_MODULE_CATEGORIES)[number];
};

/**
 * Records aren't grouped by category: loyalty, the last one, shares "Growth & Revenue" with the
 * first two. Code that shows them by category has to filter on the field rather than rely on
 * position.
 */
export const PLATFORM_MODULES: readonly ModuleRecord[] = [
  {
    key: "marketplace",
    name: "B2B Wholesale Marketplace",
    tagline: "Farm-to-fork raw materials, grocery & dairy bulk procurement",
    description:
      "Enables verified suppliers, competitive bids, bulk ingredient auctions, and live PO tracking for all restaurant managers.",
    icon: "🏪",
    category: "Growth & Revenue",
  },
  {
    key: "placements",
    name: "Sponsored Placements & Brand Partnerships",
    tagline: "High-visibility sponsor slots on guest digital menus & table cards",
    description:
      "Monetize digital menu surfaces with brand sponsorships, sponsored brewery listings, and FMCG campaign placements across the network.",
    icon: "📢",
    category: "Growth & Revenue",
  },
  {
    key: "payroll",
    name: "Staff Payroll, Advances & Deductions",
    tagline: "Automated salary register, shift wage tracking & payslips",
    description:
      "Calculates base salaries, overtime, advance deductions, and crockery breakage recoveries with downloadable payslips.",
    icon: "💼",
    category: "Workforce",
  },
  {
    key: "attendance",
    name: "100m GPS Geofenced Attendance",
    tagline: "Automated proximity clock-in/out with GPS boundary enforcement",
    description:
      "Enforces physical presence within 100m of restaurant coordinates before staff can clock in or record shift hours.",
    icon: "📍",
    category: "Workforce",
  },
  {
    key: "kds",
    name: "Kitchen Display System (KDS)",
    tagline: "Live multi-station routing for tandoor, curry, pantry & bar",
    description:
      "Replaces paper kitchen tickets with low-latency interactive cook screens and prep-time timers.",
    icon: "👨‍🍳",
    category: "Operations",
  },
  {
    key: "qr_ordering",
    name: "Contactless Dine-In QR Ordering",
    tagline: "Self-ordering guest digital menu with instant UPI checkout",
    description:
      "Empowers dining guests to scan table QR codes, view high-res dish photos, split bills, and request waiter service.",
    icon: "📱",
    category: "Operations",
  },
  {
    key: "entry_register",
    name: "Waitlist & Split Group Table Allocation",
    tagline: "Walk-in queue management, party splitting & temp over-capacity",
    description:
      "Manages walk-in guest arrivals, party grouping, split-seating, and automated table status updates.",
    icon: "📋",
    category: "Operations",
  },
  {
    key: "inventory",
    name: "Inventory & Recipe Costing",
    tagline: "Real-time stock deduction, reorder alerts & recipe wastage",
    description:
      "Tracks ingredient depletion per dish sold, manages batch expiry dates, and generates purchase alerts.",
    icon: "📦",
    category: "Operations",
  },
  {
    key: "loyalty",
    name: "Multi-Outlet Loyalty & CRM",
    tagline: "Points engine, automated birthday perks & cashback vouchers",
    description:
      "Builds customer retention with customizable cashback tiers, SMS/WhatsApp visit prompts, and targeted offers.",
    icon: "🎁",
    category: "Growth & Revenue",
  },
];
