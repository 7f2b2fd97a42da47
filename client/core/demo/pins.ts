/** The PINs in the demo's data, shown only where the page runs on demo data. */
export const DEMO_PINS = { manager: "9393", staff: "5807" };

/** Everybody whose role a visitor may try can lock a terminal and come back to it. */
const PINS: Record<string, string> = {
  "demo.owner": "4104",
  "demo.manager": DEMO_PINS.manager,
  "demo.cashier": "6172",
  "demo.waiter": DEMO_PINS.staff,
  "demo.kitchen": "3865",
  "demo.franchisor": "4104",
  "demo.franchisee": DEMO_PINS.manager,
  "demo.seller": DEMO_PINS.manager,
};

export const demoPinOf = (email = "") => PINS[email.split("@")[0] ?? ""];
