/** The PINs in the demo's data, shown only where the page runs on demo data. */
export const DEMO_PINS = { manager: "9393", staff: "5807" };
