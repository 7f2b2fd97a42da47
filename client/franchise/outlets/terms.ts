import type { Json } from "../../../backend/schema";
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";

/** Who owns and who runs an outlet. */
export const FRANCHISE_OWNERSHIP_MODELS = [
  {
    id: "COCO",
    label: "COCO · Company-Owned Outlet",
    short: "🏢 COCO (Company)",
    description: "Owned & operated directly by the Franchise Company (0% external royalty).",
    accent: "#0284c7",
    tone: "tone-info",
  },
  {
    id: "FOFO",
    label: "FOFO · Franchisee-Owned & Operated",
    short: "🤝 FOFO (Franchisee)",
    description:
      "Independent franchise partner pays Royalty %, Ad-Fund %, and buys HQ supplies/assets.",
    accent: "#4f46e5",
    tone: "tone-primary",
  },
  {
    id: "FOCO",
    label: "FOCO · Franchise-Owned Company-Operated",
    short: "🏛️ FOCO (Managed)",
    description: "Investor funds capex/store assets while HQ manages daily store operations.",
    accent: "#7c3aed",
    tone: "tone-loyalty",
  },
] as const;
export type OwnershipModel = (typeof FRANCHISE_OWNERSHIP_MODELS)[number]["id"];

/** What the master menu's prices are multiplied by. */
export const FRANCHISE_PRICE_TIERS = [
  {
    id: "standard",
    label: "Standard High-Street (1.00×)",
    multiplier: 1,
    tone: "tone-neutral",
  },
  {
    id: "premium_hub",
    label: "Airport / Mall / Metro Hub (+15%)",
    multiplier: 1.15,
    tone: "tone-warning",
  },
  {
    id: "tier2_value",
    label: "Tier-2 / Value Market (-10%)",
    multiplier: 0.9,
    tone: "tone-success",
  },
] as const;

export const FRANCHISE_STORE_FORMATS = [
  { id: "flagship_dinein", label: "🍽️ Flagship Dine-In" },
  { id: "qsr_counter", label: "🍔 QSR Order Counter" },
  { id: "drive_thru", label: "🚗 Drive-Thru" },
  { id: "mall_food_court", label: "🏬 Mall Food Court" },
  { id: "express_kiosk", label: "⚡ Express Kiosk" },
  { id: "cloud_kitchen", label: "🛵 Delivery Cloud Kitchen" },
] as const;

export type OutletPolicies = {
  ownership_model: OwnershipModel;
  store_format: string;
  price_tier: string;
  price_multiplier: number;
  can_modify_menu: boolean;
  allow_local_specials: boolean;
  can_modify_prices: boolean;
  max_price_variance_pct: number;
  can_create_local_coupons: boolean;
  mandatory_hq_supply: boolean;
  enforce_brand_receipt: boolean;
};
export type OutletContract = {
  royalty_percent: number;
  marketing_fund_percent: number;
  fixed_monthly_fee: number;
  per_order_fee: number;
  minimum_guarantee: number;
  /** The tax on all of these. */
  fee_tax_percent: number;
  credit_limit: number;
  contract_status: string;
  owner_name: string;
  owner_email: string;
  owner_phone: string;
  agreement_end?: string;
  /** From which day on the saved terms hold, when not from today: the server keeps what held before, and not this. */
  terms_since?: string;
  /** The account of whoever has the store from that day on, an old one or a new one. The server keeps it elsewhere. */
  store_goes_to?: string;
};

/** What a contract asks for that says nothing else, in percent. The server's `franchise_terms` bills the same. */
export const USUAL_FEES = { royalty_percent: 6, marketing_fund_percent: 2 };

type Outlet = Pick<Restaurant, "franchise_policies" | "franchise_contract">;
const recordOf = (value: unknown) => (isPlainObject(value) ? value : {});

type NamedOutlet = Pick<Restaurant, "id" | "franchise_code" | "name">;

/** What an outlet is called wherever several stand side by side. */
export const outletLabel = ({ franchise_code, name }: Omit<NamedOutlet, "id">) =>
  `${franchise_code ?? "OUT"} · ${name}`;

export const outletChoice = (outlet: NamedOutlet) => [outlet.id, outletLabel(outlet)] as const;

export const ownershipOf = ({ franchise_policies }: Outlet) => {
  const id = recordOf(franchise_policies).ownership_model;
  return (
    FRANCHISE_OWNERSHIP_MODELS.find((model) => model.id === id) ?? FRANCHISE_OWNERSHIP_MODELS[1]
  );
};
export const priceTierOf = ({ franchise_policies }: Outlet) => {
  const id = recordOf(franchise_policies).price_tier;
  return FRANCHISE_PRICE_TIERS.find((tier) => tier.id === id) ?? FRANCHISE_PRICE_TIERS[0];
};
export const storeFormatLabel = (id: string) =>
  FRANCHISE_STORE_FORMATS.find((format) => format.id === id)?.label ?? id;

/** What the form of an outlet's terms writes, as it is stored. */
export const storedTerms = ({
  id,
  franchise_code,
  territory_name,
  franchise_policies,
  franchise_contract,
}: Restaurant) => ({
  id,
  franchise_code,
  territory_name,
  franchise_policies: franchise_policies as Json,
  franchise_contract: franchise_contract as Json,
});

/** Since when an outlet is in its chain: nothing was agreed before. */
export const firstDayOf = ({ franchise_policies }: Outlet) => {
  const day = recordOf(franchise_policies)._joined_on;
  return typeof day === "string" ? day : undefined;
};

/** What an outlet may do, with what holds where nothing was said. */
export function policiesOf(outlet: Outlet): OutletPolicies {
  const stored = recordOf(outlet.franchise_policies);
  const tier = priceTierOf(outlet);
  return {
    ownership_model: ownershipOf(outlet).id,
    store_format: String(stored.store_format || "qsr_counter"),
    price_tier: String(stored.price_tier || "standard"),
    price_multiplier: Number(stored.price_multiplier ?? tier.multiplier),
    can_modify_menu: stored.can_modify_menu === true,
    allow_local_specials: stored.allow_local_specials === true,
    can_modify_prices: stored.can_modify_prices === true,
    max_price_variance_pct: Number(stored.max_price_variance_pct ?? 0),
    can_create_local_coupons: stored.can_create_local_coupons === true,
    mandatory_hq_supply: stored.mandatory_hq_supply !== false,
    enforce_brand_receipt: stored.enforce_brand_receipt !== false,
  };
}

/** What the form begins with: the contract as it is, and usual terms where it says nothing. */
export function contractDraft(outlet: Outlet): OutletContract {
  const stored = recordOf(outlet.franchise_contract);
  return {
    ...stored,
    ...feesFrom(stored),
    credit_limit: Number(stored.credit_limit ?? 200000),
    contract_status: String(stored.contract_status || "active"),
    owner_name: String(stored.owner_name || ""),
    owner_email: String(stored.owner_email || ""),
    owner_phone: String(stored.owner_phone || ""),
  };
}

/** The fees of a partner's contract, and the usual ones for who has none yet. */
export function feesFrom(contract: unknown) {
  const stored = recordOf(contract);
  const fee = (key: keyof OutletContract, usual: number) => Number(stored[key] ?? usual);
  return {
    royalty_percent: fee("royalty_percent", USUAL_FEES.royalty_percent),
    marketing_fund_percent: fee("marketing_fund_percent", USUAL_FEES.marketing_fund_percent),
    fixed_monthly_fee: fee("fixed_monthly_fee", 15000),
    per_order_fee: fee("per_order_fee", 0),
    minimum_guarantee: fee("minimum_guarantee", 20000),
    fee_tax_percent: fee("fee_tax_percent", 18),
  };
}

/** The terms to store: a company pays itself no fees, and keys that no form shows stay as they are. */
export function termsToStore(outlet: Outlet, policies: OutletPolicies, contract: OutletContract) {
  const isOwn = policies.ownership_model === "COCO";
  const tier = FRANCHISE_PRICE_TIERS.find(({ id }) => id === policies.price_tier);
  return {
    franchise_policies: {
      ...recordOf(outlet.franchise_policies),
      ...policies,
      price_multiplier: tier?.multiplier ?? 1,
    },
    franchise_contract: {
      ...contract,
      royalty_percent: isOwn ? 0 : Number(contract.royalty_percent) || 0,
      fixed_monthly_fee: isOwn ? 0 : Number(contract.fixed_monthly_fee) || 0,
      minimum_guarantee: isOwn ? 0 : Number(contract.minimum_guarantee) || 0,
    },
  };
}
