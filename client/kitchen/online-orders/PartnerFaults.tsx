/*
 * Turns the partner_faults entries in an order's meta into a warning list for staff. The meta is
 * untyped, so what is not an array counts as no faults and entries that are not plain objects are
 * dropped. Each entry left becomes one sentence in faultText, with money and times in the
 * restaurant's own format, and nothing is drawn when no entry is left.
 */
import { formatMoney } from "../../core/money";
import { metaOf } from "../../core/orders/order-meta";
import { isPlainObject } from "../../core/plain-object";
import { formatVenueDateTime } from "../../core/venue-time";

type Restaurant = { currency: string; locale: string; timezone: string };
type Props = { order: { meta: unknown }; restaurant: Restaurant; className?: string };

/** What staff must look at in an order that a delivery partner has sent: it came all the same, because it is paid. */
export function PartnerFaults({ order, restaurant, className = "" }: Props) {
  const { partner_faults } = metaOf(order);
  const faults = Array.isArray(partner_faults) ? partner_faults.filter(isPlainObject) : [];
  if (faults.length === 0) return null;
  // The sentence is also the React key of its list item, so equal ones must be merged first: two
  // sold_out faults for the same dish give one line.
  const texts = new Set(faults.map((fault) => faultText(fault, restaurant)));
  return (
    <ul className={`tone-warning grid gap-1 rounded-xl px-3 py-2 text-sm ${className}`}>
      {[...texts].map((text) => (
        <li key={text}>{text}</li>
      ))}
    </ul>
  );
}

function faultText(fault: Record<string, unknown>, { currency, locale, timezone }: Restaurant) {
  const dish = String(fault.dish ?? "?");
  // A missing amount has to be caught before Number(), which would turn null into 0 and show it as
  // a real price.
  const money = (amount: unknown) =>
    amount == null ? "?" : formatMoney(Number(amount), currency, locale);
  switch (fault.reason) {
    case "unknown":
      return `⚠ “${dish}” isn't on your menu`;
    case "sold_out":
      return `⚠ “${dish}” is sold out here`;
    case "quantity":
      return `⚠ How many of “${dish}”? Check in the partner's app`;
    case "price":
      return `⚠ “${dish}” costs ${money(fault.theirs)} there, ${money(fault.ours)} here`;
    case "later":
      return `⏰ Wanted later: ${formatVenueDateTime(String(fault.at), timezone, "EEE h:mm a")}`;
    case "not_cooked":
      return `⚠ The kitchen hasn't got it yet: ${fault.why}`;
    case "cancelled_late":
      return "⚠ Cancelled after it was handed over: settle it with the partner";
    default:
      return "⚠ Its dishes couldn't be read: look them up in the partner's app";
  }
}
