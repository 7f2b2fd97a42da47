/*
 * Gathers the option lists, labels and tones for the advertising, equipment and grocery markets,
 * along with a few helpers for them. The tables are plain constants: lists "as const" give exact
 * ids to types, while those typed as Record<string, string> accept any stored value as a key. The
 * helpers word the copy status, read the grocery cart from session storage, ask the server for a
 * manual UPI payment and format a local date. Only the copy status holders change while the page
 * runs.
 */
import { useQuery } from "@tanstack/react-query";
import type { Json } from "../../backend/schema";
import { modeStorageKey } from "../core/backend/app-mode";
import { supabase } from "../core/backend/supabase";
import { fetchManualUpiConfig } from "../core/payments/manual-upi";
import { isPlainObject } from "../core/plain-object";
import { describeRpcError } from "../core/toast";

/**
 * Kept "as const" so that a type can be drawn from the exact names; a plain array would widen them
 * to string.
 */
export const DAILY_MARKET_TABS = ["catalog", "orders", "seller"] as const;
export const AD_MARKET_TABS = ["listings", "placements", "my_ads"] as const;
export const MY_ADS_SECTIONS = ["campaigns", "bids"] as const;

// Advertising ------------------------------------------------------------------------------------

/** The surfaces that can show a campaign, and how the slot looks there. */
export const AD_PLACEMENTS = {
  marketplace: {
    route: "/marketplace",
    pageName: "Marketplace Deals",
    locationDesc: "Featured supplier deal banner on top of Marketplace directory (/marketplace)",
    variant: "card",
  },
  pos_sidebar: {
    route: "/pos",
    pageName: "POS Order Pad",
    locationDesc: "Right-hand order ticket sidebar on POS order pad (/pos)",
    variant: "sidebar",
  },
  pos_footer: {
    route: "/floor",
    pageName: "Floor Plan Status Bar",
    locationDesc: "Discreet bottom status bar under dining room tables layout (/floor)",
    variant: "footer_bar",
  },
  guest_footer: {
    route: "/t/demo-table-1",
    pageName: "Guest QR Menu Footer",
    locationDesc: "Bottom banner on mobile guest ordering menu (/t/demo-table-1)",
    variant: "card",
  },
  guest_bill: {
    route: "/t/demo-table-1",
    pageName: "Guest Bill & Receipt",
    locationDesc:
      "Diner perk card on Bill review screen & digital payment receipt (/t/demo-table-1)",
    variant: "bill_receipt",
  },
  staff_announcements: {
    route: "/team",
    pageName: "Staff Noticeboard",
    locationDesc: "Hospitality bulletin header inside Shift Handovers tab (/team)",
    variant: "announcement",
  },
} as const;
/**
 * Grows and shrinks with the keys of the table above, whereas the labels below take any string as
 * a key.
 */
export type AdPlacement = keyof typeof AD_PLACEMENTS;

/** For a value that has no row here, screens show the value itself; so with all the tables below. */
export const AD_PLACEMENT_LABELS: Record<string, string> = {
  guest_footer: "Guest menu footer",
  guest_bill: "Guest bill / receipt",
  marketplace: "Marketplace banner",
  pos_footer: "POS footer strip",
  pos_sidebar: "POS sidebar",
  staff_announcements: "Staff announcements",
};

/**
 * Has the same keys as the tones below. A new status needs a row in both, or it has a label
 * without a colour or the reverse.
 */
export const FEE_STATUS_LABELS: Record<string, string> = {
  unpaid: "Unpaid",
  invoiced: "Invoiced",
  paid: "Paid (recorded)",
  waived: "Fee waived",
};
export const FEE_STATUS_TONES: Record<string, string> = {
  unpaid: "tone-warning",
  invoiced: "tone-info",
  paid: "tone-success",
  waived: "tone-neutral",
};

/**
 * The labels say more than the stored words: "active" reads as the leading bid, and "paid" as one
 * that was won and settled.
 */
export const AD_BID_STATUS_LABELS: Record<string, string> = {
  active: "Leading bid",
  won: "Won",
  lost: "Outbid / lost",
  paid: "Won & settled",
};

// Equipment --------------------------------------------------------------------------------------

export const EQUIPMENT_CATEGORIES = [
  { id: "all", label: "All Equipment" },
  { id: "equipment", label: "Kitchen Machinery" },
  { id: "furniture", label: "Furniture & Decor" },
  { id: "tableware", label: "Tableware & Glass" },
  { id: "supplies", label: "Storage & Packaging" },
  { id: "other", label: "Other" },
] as const;

/**
 * Label and tone share a row here, so one look-up gives both and neither can be forgotten for a
 * new condition.
 */
export const EQUIPMENT_CONDITIONS: Record<string, { label: string; tone: string }> = {
  brand_new: { label: "Brand New", tone: "tone-success" },
  like_new: { label: "Like New", tone: "tone-active" },
  good: { label: "Good Condition", tone: "tone-info" },
  fair: { label: "Fair Condition", tone: "tone-warning" },
};

// Daily goods ------------------------------------------------------------------------------------

/** What a seller can choose for a product. */
export const GROCERY_CATEGORIES = [
  "vegetables",
  "fruits",
  "dairy",
  "meat",
  "seafood",
  "spices",
  "grains",
  "bakery",
  "packaging",
  "beverages",
  "other",
] as const;

/**
 * The id "all" belongs to the filter alone; it isn't among the categories that a product can have.
 */
export const GROCERY_CATEGORY_FILTERS = [
  { id: "all", label: "All Items" },
  { id: "vegetables", label: "Vegetables" },
  { id: "fruits", label: "Fruits" },
  { id: "dairy", label: "Dairy & Cheese" },
  { id: "meat", label: "Meat & Poultry" },
  { id: "seafood", label: "Seafood" },
  { id: "spices", label: "Spices & Herbs" },
  { id: "grains", label: "Grains & Flour" },
  { id: "bakery", label: "Bakery & Dough" },
  { id: "packaging", label: "Eco Packaging" },
  { id: "beverages", label: "Beverages" },
] as const;

/**
 * The rows stand in the order in which a delivery goes through them, so a new step belongs at its
 * place in the sequence and not simply at the end.
 */
export const GROCERY_DELIVERY_STEPS = [
  { id: "confirmed", label: "Order Confirmed" },
  { id: "packed", label: "Packed & Weighed" },
  { id: "out_for_delivery", label: "Out for Delivery" },
  { id: "delivered", label: "Delivered" },
] as const;

/** In paise, for each seller whose part comes by express. */
export const EXPRESS_DELIVERY_SURCHARGE = 20_000;

// Paying -----------------------------------------------------------------------------------------

export const MARKET_CHECKOUT_METHODS = [
  { id: "upi", label: "UPI (Gateway)" },
  { id: "card", label: "Card (Stripe / Razorpay)" },
  { id: "bank_escrow", label: "Bank transfer (escrow)" },
  { id: "manual_upi", label: "Manual UPI (Dynamic QR + 12-Digit UTR)" },
] as const;
/**
 * The union of the ids above, so adding or removing a method there changes what the type allows.
 */
export type MarketCheckoutMethod = (typeof MARKET_CHECKOUT_METHODS)[number]["id"];

/**
 * Shares its keys with the tones below, where a void invoice is also dimmed.
 */
export const INVOICE_STATUS_LABELS: Record<string, string> = {
  issued: "Payment due",
  recorded_paid: "Paid (recorded)",
  void: "Void",
};
export const INVOICE_STATUS_TONES: Record<string, string> = {
  issued: "tone-warning",
  recorded_paid: "tone-success",
  void: "tone-neutral opacity-70",
};

/** How the platform's operators read the kinds of invoices. */
export const PLATFORM_INVOICE_KIND_LABELS: Record<string, string> = {
  ad_placement_fee: "Ad placement fee",
  listing_fee: "Listing fee",
  auction_final_value: "Auction final value fee",
  seller_monthly_fee: "Seller monthly fee",
  grocery_commission: "Grocery commission",
};
/** How those who pay them do. */
export const PARTICIPANT_INVOICE_KIND_LABELS: Record<string, string> = {
  ...PLATFORM_INVOICE_KIND_LABELS,
  grocery_commission: "Marketplace commission",
};

// The platform's money desks ---------------------------------------------------------------------

export const MARKET_TRANSACTION_TYPE_LABELS: Record<string, string> = {
  grocery_order: "Grocery Order",
  listing_fee_fixed: "Listing Fee (Fixed)",
  listing_fee_auction: "Listing Fee (Auction)",
  auction_settlement: "Auction Settlement",
  subscription_fee: "Seller Monthly Fee",
  ad_placement_fee: "Ad Placement Fee",
  other: "Other",
};

/**
 * Apart from "all", the ids are keys of the type labels above and have to stay equal to them; just
 * the wording differs, being plural here.
 */
export const MARKET_TRANSACTION_FILTERS = [
  { id: "all", label: "All Transactions" },
  { id: "grocery_order", label: "Grocery Orders" },
  { id: "listing_fee_fixed", label: "Fixed Listing Fees" },
  { id: "listing_fee_auction", label: "Auction Listing Fees" },
  { id: "auction_settlement", label: "Auction Settlements" },
  { id: "subscription_fee", label: "Seller Monthly Fees" },
  { id: "ad_placement_fee", label: "Ad Placement Fees" },
] as const;

/**
 * The ids identify the tabs and the labels are what is read, so a label can be reworded without
 * touching the id.
 */
export const PLATFORM_FINANCIALS_TABS = [
  { id: "providers", label: "Payment Gateways" },
  { id: "transactions", label: "Inbound Transactions" },
  { id: "payouts", label: "Seller Payouts" },
  { id: "income", label: "Platform Revenue" },
  { id: "billing", label: "Seller Billing" },
  { id: "fees", label: "Fee Rates" },
] as const;

/**
 * Covers each kind in ManualUpiPaymentKind below and some further types. A cart and a single
 * grocery order read the same on purpose of the table's rows, so the label alone doesn't tell them
 * apart.
 */
export const INCOMING_PAYMENT_TYPE_LABELS: Record<string, string> = {
  ad_placement_fee: "Ad Placement Campaign",
  seller_invoice: "Seller / Platform Invoice",
  subscription_fee: "Seller Monthly Fee",
  grocery_cart: "Wholesale Grocery Order",
  grocery_order: "Wholesale Grocery Order",
  listing_fee_fixed: "Equipment Listing Fee",
  listing_fee_auction: "Auction Listing Fee",
  auction_settlement: "Auction Settlement",
};

// Copying ----------------------------------------------------------------------------------------

/** What a copy button said last, for as long as the page lives. */
export const lastCopyStatusText = { current: "" };
/**
 * A holder of its own, so that copying a UPI detail and copying something else don't alter each
 * other's alternation.
 */
export const lastUpiCopyStatusText = { current: "" };

/** A screen reader stays silent on a text that doesn't change, so every second "Copied" ends in a no-break space. */
export function nextCopyStatusText(last: { current: string }, hasCopied: boolean) {
  // The comparison below is with the plain text, which is what makes the result alternate: after
  // "Copied" comes the variant with the space, and as that differs from "Copied", the third call
  // gives the plain text again. Repeated failures alternate in the same way.
  const text = hasCopied ? "Copied" : "Copy failed";
  last.current = text === last.current ? `${text}\u00a0` : text;
  // The holder has been updated in place, so callers must pass the same object each time; a fresh
  // one would give the plain text on every call.
  return last.current;
}

// The cart ---------------------------------------------------------------------------------------

/** Quantities by the product's id. */
export type GroceryCart = Record<string, number>;

/**
 * Null, undefined and an empty id all lead to the "guest" cart. A signed-in user has a key of his
 * own, so signing in switches to another cart instead of merging the two.
 */
export const groceryCartKey = (userId: string | null | undefined) =>
  modeStorageKey(`dizodad_grocery_cart_${userId || "guest"}`);

/**
 * Takes the finished key, as groceryCartKey builds it, and gives an empty cart for whatever it
 * can't use, so callers need no null check.
 */
export function readGroceryCart(key: string): GroceryCart {
  try {
    // A key that was never written reads as "{}" and so as an empty cart. Both a storage that
    // refuses access and text that isn't JSON throw here and end in the catch below.
    const stored: unknown = JSON.parse(sessionStorage.getItem(key) ?? "{}");
    // Valid JSON can still be the wrong shape: "[3]" and "null" parse without an error and are
    // turned away here.
    if (!isPlainObject(stored)) return {};
    // Drops single entries and keeps the rest. From {"a":2,"b":0,"d":"3","e":0.5} remain a and e:
    // zero isn't above zero, and "3" is a text, which isn't converted. Fractions are allowed.
    return Object.fromEntries(
      Object.entries(stored).filter(
        (entry): entry is [string, number] => typeof entry[1] === "number" && entry[1] > 0,
      ),
    );
  } catch {
    // Damaged contents cost the stored cart, but the screen that reads it still opens.
    return {};
  }
}

// Paying the platform by UPI ---------------------------------------------------------------------

export type ManualUpiPaymentKind =
  | "grocery_cart"
  | "ad_placement_fee"
  | "listing_fee_fixed"
  | "listing_fee_auction"
  | "auction_settlement"
  | "seller_invoice";

/**
 * What the database function is expected to return. Nothing checks it at run time, so a field
 * renamed there has to be renamed here as well.
 */
export type ManualUpiPaymentRequest = {
  request_id: string;
  request_ref: string;
  upi_uri: string;
  upi_vpa: string;
  upi_merchant_name: string;
  amount_cents: number;
  currency: string;
};

/** The server works out the amount from what is bought. */
export async function createManualUpiPaymentRequest(
  kind: ManualUpiPaymentKind,
  payload: { [key: string]: Json | undefined },
) {
  const { data, error } = await supabase.rpc("create_manual_upi_payment_request", {
    p_kind: kind,
    p_payload: payload,
  });
  // The Supabase client hands back a database error as a value. Throwing it here means that
  // callers get either a payment request or an exception, with the message already worded by
  // describeRpcError.
  if (error) throw new Error(describeRpcError(error));
  return data as ManualUpiPaymentRequest;
}

export const usePublicManualUpiConfig = () =>
  useQuery({
    queryKey: ["public_manual_upi_config"],
    // Wrapped in a function of its own so that React Query's context object isn't passed on as an
    // argument.
    queryFn: () => fetchManualUpiConfig(),
    staleTime: 30_000,
  });

/** The day on this device's calendar, which can be another one than in Greenwich. */
export function formatLocalYmd(date: Date) {
  // getMonth counts from 0, hence the 1 added; the day already counts from 1. The 5th of March
  // 2024 gives "03" and "05", and so "2024-03-05".
  const [month, day] = [date.getMonth() + 1, date.getDate()].map((n) => String(n).padStart(2, "0"));
  // With each part at a fixed width, dates with years up to 9999 sort correctly as plain text.
  return `${String(date.getFullYear()).padStart(4, "0")}-${month}-${day}`;
}
