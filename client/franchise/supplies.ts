/** Where an ingredient of a dish must be bought. */
export const BOM_SOURCING_TYPES = [
  {
    id: "hq",
    label: "Brand HQ / Central Commissary",
    short: "🏢 HQ Supplied",
    icon: "🏢",
    description: "Mandatory purchase from Brand HQ Central Supply Catalog",
    tone: "tone-primary",
  },
  {
    id: "approved_supplier",
    label: "Specific Designated Supplier",
    short: "🚚 Specific Supplier",
    icon: "🚚",
    description: "Must be purchased from HQ-designated vendor & SKU specification",
    tone: "tone-warning",
  },
  {
    id: "outlet_local",
    label: "Outlet Self-Defined (Local Vendor)",
    short: "🏪 Outlet Choice",
    icon: "🏪",
    description: "Outlet selects its own local supplier & enters local purchase cost",
    tone: "tone-success",
  },
] as const;
/**
 * Null and unknown ids both fall back to the first entry, head office supply, so callers can read
 * tone and icon without a check. HqBomRecipes does so for each component chip. The fallback goes
 * by position, so the hq entry has to stay first in the list.
 */
export const sourcingOf = (id: string | null) =>
  BOM_SOURCING_TYPES.find((type) => type.id === id) ?? BOM_SOURCING_TYPES[0];

/** What a head office sells to its outlets, in the order of its catalogue. */
export const SUPPLY_CATALOG_CATEGORIES = [
  {
    id: "ingredient",
    label: "Secret Ingredients, Sauces & Spice Premixes",
    short: "Ingredients",
    icon: "🥫",
    tone: "tone-warning",
  },
  {
    id: "packaging",
    label: "Branded Packaging, Cups, Bags & Tamper Seals",
    short: "Packaging",
    icon: "📦",
    tone: "tone-primary",
  },
  {
    id: "semi_finished",
    label: "Frozen / IQF Patties, Dough & Semi-Finished Prep",
    short: "IQF / Prep",
    icon: "🥟",
    tone: "tone-success",
  },
  {
    id: "beverage_merch",
    label: "Beverage Syrups, Crew Uniforms & Promo Toys",
    short: "Uniforms & Merch",
    icon: "👕",
    tone: "tone-loyalty",
  },
  {
    id: "store_asset",
    label: "Store Assets & Heavy Kitchen Equipment (Fryers, Grills)",
    short: "Store Assets",
    icon: "🏗️",
    tone: "tone-danger",
  },
  {
    id: "signage_it",
    label: "POS Terminals, Digital Menu Boards & Brand Signage",
    short: "POS & Signage",
    icon: "🖥️",
    tone: "tone-info",
  },
  {
    id: "equipment",
    label: "Smallwares, Scoops, Timers & Calibrated Tools",
    short: "Smallwares",
    icon: "🔧",
    tone: "tone-neutral",
  },
] as const;
/**
 * Unlike sourcingOf this has no fallback: an id that is null or not in the list gives undefined,
 * and the caller decides what to show. HqSupplyCatalog puts a plain box icon there.
 */
export const supplyCategoryOf = (id: string | null) =>
  SUPPLY_CATALOG_CATEGORIES.find((category) => category.id === id);

/**
 * The keys are the status ids, and SupplyOrderStatus is derived from them, so a status added here
 * widens that type by itself.
 */
export const SUPPLY_ORDER_STATUSES = {
  draft: { label: "Draft", tone: "tone-neutral" },
  submitted: { label: "Submitted to HQ", tone: "tone-warning" },
  approved: { label: "Approved", tone: "tone-info" },
  preparing: { label: "Packing / Staging", tone: "tone-loyalty" },
  dispatched: { label: "In Transit", tone: "tone-primary" },
  delivered: { label: "Delivered", tone: "tone-success" },
  cancelled: { label: "Cancelled", tone: "tone-danger" },
} as const;
export type SupplyOrderStatus = keyof typeof SUPPLY_ORDER_STATUSES;
/**
 * The cast lets any string be looked up, though it may not be a listed status. One that is missing
 * keeps its own id as the label in a neutral tone: "returned" would show as "returned". An
 * unfamiliar status thus stays visible and does not pass for a known one.
 */
export const supplyStatusOf = (id: string) =>
  SUPPLY_ORDER_STATUSES[id as SupplyOrderStatus] ?? { label: id, tone: "tone-neutral" };
