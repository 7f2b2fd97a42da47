/*
 * Holds the rules for growing a franchise, without any drawing or writing of data. Pincodes held
 * by zones and outlets are gathered into one map; an applicant is looked up in it, and the
 * resulting conflict, or null, helps decide whether an outlet may be made. The same module builds
 * the provisioning request and grades vault documents by expiry.
 */
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import type { FranchiseConsoleData } from "../console/data";
import { outletLabel, USUAL_FEES } from "../outlets/terms";

export type Lead = FranchiseConsoleData["leads"][number];
type Territory = FranchiseConsoleData["territories"][number];

/**
 * The ids are compared as literals in the functions below, so renaming one means changing those
 * tests too.
 */
export const FRANCHISE_LEAD_STAGES = [
  { id: "new_lead", label: "1. Inbound Lead", tone: "tone-neutral" },
  { id: "kyc_vetting", label: "2. KYC & Financial Vetting", tone: "tone-warning" },
  { id: "site_inspection", label: "3. Site & Exhaust QA", tone: "tone-info" },
  { id: "agreement_signed", label: "4. LOI / Agreement Signed", tone: "tone-primary" },
  { id: "fit_out_nso", label: "5. Fit-Out & NSO Gate", tone: "tone-loyalty" },
  { id: "launched", label: "6. Store Live", tone: "tone-success" },
  { id: "rejected", label: "Rejected / Conflict", tone: "tone-danger" },
] as const;

type Zone = Pick<
  Territory,
  "exclusivity_status" | "protected_pincodes" | "territory_code" | "territory_name"
>;
type Store = Pick<Restaurant, "franchise_code" | "name" | "franchise_policies">;

/** By pincode, what protects it. A registered zone goes before what an outlet holds by its contract. */
export function protectedPincodes(territories: readonly Zone[], outlets: readonly Store[]) {
  // Zones are written first and outlets only fill gaps, so swapping the two loops would change who
  // is named. Between two zones with the same pincode the later wins; between two outlets, the
  // earlier.
  const zones = new Map<string, string>();
  for (const zone of territories) {
    if (zone.exclusivity_status === "expired") continue;
    for (const pincode of zone.protected_pincodes) {
      zones.set(pincode.trim(), `${zone.territory_code} (${zone.territory_name})`);
    }
  }
  for (const { franchise_policies: terms, franchise_code, name } of outlets) {
    // The policies are loosely typed data, so their shape is checked step by step: anything but a
    // plain object with a list gives no pincodes, and entries that aren't text are skipped.
    const own = isPlainObject(terms) ? terms.territory_pincodes : null;
    for (const pincode of Array.isArray(own) ? (own as unknown[]) : []) {
      if (typeof pincode !== "string" || zones.has(pincode)) continue;
      zones.set(pincode, outletLabel({ franchise_code, name }));
    }
  }
  return zones;
}

/** Whose territory an applicant would open in; nothing where the zone is held for him. */
export function conflictOf(
  lead: Pick<Lead, "converted_outlet_id" | "proposed_pincode" | "stage" | "application_code">,
  zones: ReadonlyMap<string, string>,
): string | null {
  // An applicant who has signed or already has an outlet is past the question, whatever the map
  // says.
  if (lead.converted_outlet_id || lead.stage === "agreement_signed") return null;
  const label = zones.get(lead.proposed_pincode.trim());
  // A zone is held for an applicant by having his application code in its label: "TER
  // (APP-2026-100 zone)" is no conflict for APP-2026-100, but is one for APP-9.
  return !label || label.includes(lead.application_code) ? null : label;
}

/**
 * Expects the result of conflictOf for the same lead. As that is null for a signed agreement, a
 * conflict can only hold back a lead at site inspection.
 */
export const canBeProvisioned = (lead: Lead, conflict: string | null) =>
  !lead.converted_outlet_id &&
  !conflict &&
  (lead.stage === "agreement_signed" || lead.stage === "site_inspection");

/** What the server makes an outlet of, from what the applicant wrote. */
export function buildOutletProvisioningRequest(lead: Lead, franchisorId: string, hqName: string) {
  const isOwn = lead.proposed_ownership === "COCO";
  // "Bengaluru" gives BEN. A city written wholly in another script loses all its characters and
  // gets OUT.
  const letters =
    lead.city
      .replace(/[^A-Za-z]/g, "")
      .slice(0, 3)
      .toUpperCase() || "OUT";
  const franchise_code = `SR-${letters}-${10 + Math.floor(Math.random() * 89)}`;
  // Only the first two words of the head office's name are used: "Saffron Street Foods HQ" gives
  // "Saffron Street — Saket (COCO)".
  const [first = "", second = ""] = hqName.split(/\s+/);
  const outlet_name =
    `${first} ${second} — ${lead.proposed_area} (${lead.proposed_ownership})`.trim();
  // Order matters here: the zero royalty for COCO must come after USUAL_FEES, or the usual rate
  // would overwrite it.
  return {
    franchisor_id: franchisorId,
    outlet_name,
    franchise_code,
    territory_name: `${lead.city} — ${lead.proposed_area}`,
    address: `${lead.proposed_area}, ${lead.city} ${lead.proposed_pincode}`,
    owner_name: lead.applicant_name,
    owner_email: lead.email,
    owner_phone: lead.phone,
    ...USUAL_FEES,
    ...(isOwn && { royalty_percent: 0 }),
    fixed_monthly_fee: isOwn ? 0 : 20_000,
    per_order_fee: 0,
    minimum_guarantee: 0,
    credit_limit: 250_000,
    copy_master_menu: true,
    ownership_model: lead.proposed_ownership,
    store_format: "qsr_counter",
    price_tier: "standard",
    can_modify_menu: false,
    can_modify_prices: false,
    can_create_local_coupons: false,
  };
}

export const FRANCHISE_VAULT_DOC_TYPES = [
  ["franchise_agreement", "📜 Master Franchise Agreement"],
  ["fssai_license", "🍽️ FSSAI Food License"],
  ["fire_noc", "🚒 Municipal Fire & Hood NOC"],
  ["gst_registration", "🧾 GST Registration Certificate"],
  ["lease_deed", "🏢 Commercial Lease Deed"],
  ["insurance_policy", "🛡️ Store Liability & Fire Insurance"],
  ["health_trade_license", "🏥 Municipal Trade / Health License"],
] as const;

type Expiring = Pick<
  FranchiseConsoleData["vaultDocs"][number],
  "expiry_date" | "renewal_notice_days"
>;
export function vaultExpiryState({ expiry_date, renewal_notice_days }: Expiring, now = Date.now()) {
  // Counts to midnight UTC at the start of the expiry date and rounds up, so at noon on that date
  // the result is still 0 and the document isn't yet expired.
  const days = Math.ceil((Date.parse(`${expiry_date}T00:00:00Z`) - now) / 86_400_000);
  if (days < 0) {
    return { badge: `🚨 Expired ${-days}d ago`, tone: "tone-danger-solid", accent: "#e11d48" };
  }
  // A notice period of null or 0 means 60 days. With 9 days left, a notice of 10 asks for renewal
  // and one of 5 doesn't.
  if (days <= (renewal_notice_days || 60)) {
    return { badge: `⏰ Renew in ${days}d`, tone: "tone-warning", accent: "#f59e0b" };
  }
  return { badge: `✓ Valid (${days}d)`, tone: "tone-success", accent: "#10b981" };
}
