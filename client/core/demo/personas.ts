/**
 * Holds the roles a visitor can try in the demo and turns a link into one of them and a page to
 * open. A word from the link is looked up in the alias table, which gives an id, and the id finds
 * the entry in the list. The ids in both tables therefore have to agree, or a word leads to no
 * persona. The entry found is then passed on with the wanted page and the guest's table token to
 * work out the path.
 */
export type DemoPersona = {
  id: string;
  /**
   * The session start in owner.ts looks for an account whose email has this before the @, and
   * pins.ts uses the staff names as keys. Only "guest.qr" may start without an account.
   */
  username: string;
  title: string;
  badge: string;
  venue: string;
  group: "restaurant" | "franchise" | "guest" | "market";
  defaultPath: string;
  description: string;
};

// The names of the venues in the demo's data.
const restaurant = "Marigold Kitchen";
const sisterRestaurant = "Marigold Terrace";
const headOffice = "Saffron Street HQ";
const outlet = "Saffron Street Harbour";
const farmShop = "Greenfield Farm Shop";

export const DEMO_PERSONAS: DemoPersona[] = [
  {
    id: "owner",
    username: "demo.owner",
    title: "Restaurant Owner",
    badge: "Full Owner Access",
    venue: `${restaurant} & ${sisterRestaurant}`,
    group: "restaurant",
    defaultPath: "/today",
    description: "See today's trade, then change the menu, prices, team and every setting.",
  },
  {
    id: "manager",
    username: "demo.manager",
    title: "Shift Manager",
    badge: "Floor & Shift Lead",
    venue: restaurant,
    group: "restaurant",
    defaultPath: "/today",
    description: "Run the shift: floor, bookings, voids and discounts, stock and the day's close.",
  },
  {
    id: "cashier",
    username: "demo.cashier",
    title: "Cashier",
    badge: "Counter & Billing",
    venue: restaurant,
    group: "restaurant",
    defaultPath: "/pos",
    description: "Take orders at the counter, split bills, take payments and print receipts.",
  },
  {
    id: "waiter",
    username: "demo.waiter",
    title: "Waiter",
    badge: "Table Service",
    venue: restaurant,
    group: "restaurant",
    defaultPath: "/floor",
    description: "Seat guests, take orders at the table and send courses to the kitchen.",
  },
  {
    id: "kitchen",
    username: "demo.kitchen",
    title: "Kitchen (KDS)",
    badge: "Chef Pass Display",
    venue: restaurant,
    group: "restaurant",
    defaultPath: "/kds",
    description: "Work through the tickets, from new to ready, with times and allergies in sight.",
  },
  {
    id: "franchisor",
    username: "demo.franchisor",
    title: "Franchise HQ",
    badge: "Corporate Franchisor",
    venue: headOffice,
    group: "franchise",
    defaultPath: "/franchise",
    description:
      "Compare outlets, set the master menu and policies, and follow royalties and audits.",
  },
  {
    id: "franchisee",
    username: "demo.franchisee",
    title: "Franchisee Outlet",
    badge: "Store Partner",
    venue: outlet,
    group: "franchise",
    defaultPath: "/today",
    description: "Run one store of the chain with its shared menu, supplies and training.",
  },
  {
    id: "guest",
    username: "guest.qr",
    title: "Table Guest (QR)",
    badge: "Diner Smartphone View",
    venue: `${restaurant} · Table 1`,
    group: "guest",
    defaultPath: "/t/demo-local-table-1",
    description: "Order from the table by phone, call the waiter and pay the bill.",
  },
  {
    id: "seller",
    username: "demo.seller",
    title: "Wholesale Seller",
    badge: "Daily Market Vendor",
    venue: farmShop,
    group: "market",
    defaultPath: "/daily-market?tab=seller",
    description: "Offer fresh goods to restaurants and handle their orders.",
  },
];

/** The words that a link to the demo may carry. */
export const DEMO_PERSONA_ALIASES: Record<string, string> = Object.fromEntries(
  Object.entries({
    owner: ["demo.owner", "admin", "restaurant_admin"],
    manager: ["demo.manager"],
    cashier: ["demo.cashier", "pos"],
    waiter: ["demo.waiter", "floor"],
    kitchen: ["kds", "chef", "demo.kitchen"],
    franchisor: ["franchise", "franchise_hq", "hq", "demo.franchisor"],
    franchisee: ["outlet", "demo.franchisee"],
    guest: ["qr", "diner", "demo.guest"],
    seller: ["vendor", "demo.seller"],
  }).flatMap(([id, words]) => [id, ...words].map((word) => [word, id])),
);

export function findDemoPersona(word: string): DemoPersona | undefined {
  // The aliases are all in lower case, so " POS " becomes "pos" and finds the cashier. A new alias
  // with a capital would never match.
  const alias = word.trim().toLowerCase();
  // The table is an ordinary object that inherits names such as "constructor"; only its own keys
  // count as words.
  if (!Object.hasOwn(DEMO_PERSONA_ALIASES, alias)) return undefined;
  return DEMO_PERSONAS.find(({ id }) => id === DEMO_PERSONA_ALIASES[alias]);
}

/** Where a started demo opens: the page that a link asked for, if it is one of ours, else the persona's own. */
export function demoLandingPath(
  persona: DemoPersona,
  next: string | null | undefined,
  defaultGuestQrToken: string | undefined,
) {
  // A guest's wanted page is ignored: "/today" with the token "demo-local-9" still gives
  // "/t/demo-local-9". Without a token, the path in the list is used.
  if (persona.id === "guest") {
    return defaultGuestQrToken ? `/t/${defaultGuestQrToken}` : persona.defaultPath;
  }
  // One slash has to come first, and no second slash or backslash, since browsers read
  // "//elsewhere.example" as another host. The demo and login pages are refused as well, with or
  // without a query: "/demo?role=waiter" falls back, while "/pos/7?tab=bill" is kept whole.
  const isOwnPage = next && /^\/(?![/\\]|demo\b|login\b|internal-demo\b)/.test(next);
  return isOwnPage ? next : persona.defaultPath;
}

export { isPublicDemoTableToken } from "./session";
