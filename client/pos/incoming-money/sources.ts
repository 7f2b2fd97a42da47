/**
 * Sorts a payment into a category with a label and a badge colour, using its method and whatever
 * provider, reference and verification tell. The checks run from specific to general and the first
 * match wins: SoftPOS, then other terminals, both whatever the method, and only then the method
 * itself. Texts are brought to one case before they are compared, and absent ones count as empty,
 * so callers can pass nulls. `BADGE_COLORS` holds the classes for each colour and also defines
 * which colours exist.
 */
export type SourceCategory = "softpos" | "upi" | "card" | "magicpin" | "aggregator" | "cash";
export type PaymentSource = { category: SourceCategory; label: string; badgeColor: BadgeColor };

/**
 * Tailwind finds classes by scanning the source for whole names, so they are written out and not
 * put together from the colour.
 */
export const BADGE_COLORS = {
  teal: "bg-teal-100 text-teal-900 dark:bg-teal-950 dark:text-teal-100",
  cyan: "bg-cyan-100 text-cyan-900 dark:bg-cyan-950 dark:text-cyan-100",
  emerald: "bg-emerald-100 text-emerald-900 dark:bg-emerald-950 dark:text-emerald-100",
  indigo: "bg-indigo-100 text-indigo-900 dark:bg-indigo-950 dark:text-indigo-100",
  blue: "bg-blue-100 text-blue-900 dark:bg-blue-950 dark:text-blue-100",
  fuchsia: "bg-fuchsia-100 text-fuchsia-900 dark:bg-fuchsia-950 dark:text-fuchsia-100",
  orange: "bg-orange-100 text-orange-900 dark:bg-orange-950 dark:text-orange-100",
  amber: "bg-amber-100 text-amber-900 dark:bg-amber-950 dark:text-amber-100",
};
type BadgeColor = keyof typeof BADGE_COLORS;
type Text = string | null | undefined;

/**
 * The prefixes must be in capitals, as they are compared with the reference in capitals:
 * "zomato-77" is found as "ZOMATO-77".
 */
const PARTNERS = [
  ["SWIGGY-", "Swiggy"],
  ["ZOMATO-", "Zomato"],
  ["UBEREATS-", "Uber Eats"],
] as const;

/** Where money came from. Terminals come first: a card that was tapped on one is terminal money. */
export function classifyPaymentSource(
  method: Text,
  provider: Text,
  reference: Text,
  verification: Text,
): PaymentSource {
  // The cast is needed because `map` on a list of three gives an array of unknown length.
  const [kind, from, proof] = [method, provider, verification].map((text) =>
    (text ?? "").toLowerCase(),
  ) as [string, string, string];
  const ref = (reference ?? "").toUpperCase();
  // Looks for a part of the provider, not the whole: "cashfree_softpos" contains both "softpos"
  // and "cashfree".
  const comesFrom = (...names: string[]) => names.some((name) => from.includes(name));
  const source = (category: SourceCategory, label: string, badgeColor: BadgeColor) => ({
    category,
    label,
    badgeColor,
  });

  // Stands before the switch, so UPI taken through "cashfree_softpos" is terminal money and never
  // reaches the "upi" case.
  if (comesFrom("softpos") || /^(CFSP|SOFTPOS)-/.test(ref) || proof.includes("softpos")) {
    const isCashfree = comesFrom("cashfree") || ref.startsWith("CFSP-");
    const label = isCashfree ? "Cashfree SoftPOS (NFC/QR)" : "SoftPOS Tap-to-Pay";
    return source("softpos", label, "teal");
  }
  // The label keeps the provider as it was written. A card with only the reference "EDC-1" becomes
  // "Counter EDC (Terminal)".
  if (comesFrom("pinelabs", "pine_labs", "pax", "edc", "terminal") || ref.startsWith("EDC-")) {
    return source("softpos", `Counter EDC (${provider || "Terminal"})`, "cyan");
  }
  switch (kind) {
    case "upi":
      // A reference or verification is enough here, so Cashfree is recognised even when the
      // provider is absent.
      if (comesFrom("cashfree") || ref.startsWith("CF-") || proof.includes("cashfree")) {
        return source("upi", "Cashfree UPI Dynamic QR", "emerald");
      }
      if (comesFrom("razorpay")) return source("upi", "Razorpay UPI", "indigo");
      // The label takes the whole provider and not the part that matched: "PhonePe" gives "UPI
      // (PHONEPE)".
      if (comesFrom("gpay", "phonepe", "paytm", "bhim")) {
        return source("upi", `UPI (${from.toUpperCase()})`, "emerald");
      }
      return source("upi", "Direct UPI QR (VPA)", "emerald");
    case "card":
      if (comesFrom("cashfree")) return source("card", "Cashfree Card Gateway", "blue");
      // A verification of "bank_webhook" contains "bank" and so ends here.
      if (comesFrom("direct_bank") || proof.includes("bank")) {
        return source("card", "Card → Direct Bank Settlement", "blue");
      }
      return source("card", provider ? `Card (${provider})` : "POS Card Payment", "blue");
    case "magicpin":
      return source("magicpin", "Magicpin Voucher", "fuchsia");
    case "aggregator": {
      // With no known prefix the label is "Aggregator Prepaid Settlement".
      const [, partner] = PARTNERS.find(([start]) => ref.startsWith(start)) ?? ["", "Aggregator"];
      return source("aggregator", `${partner} Prepaid Settlement`, "orange");
    }
    // Takes each method not named above, an absent one included.
    default:
      return source("cash", "POS Cash Counter", "amber");
  }
}
