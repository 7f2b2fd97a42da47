/*
 * Shows two buttons on an open bill, one for the customer and one for offers, and opens the
 * matching dialog through show. The first button's text, colour and target all follow from two
 * lookups: the bill's customer and the guests signed in at the table. The customer comes first;
 * the number of guests is shown only when the bill has none.
 */
import { useMenuData } from "../../menu";
import { OffersDialog } from "../offers/OffersDialog";
import type { OrderProps } from "../till/capability";
import { CustomerSearchDialog } from "./CustomerSearchDialog";
import { GuestsDialog } from "./GuestsDialog";
import { useBillCustomer, useTableGuests } from "./queries";
import { suggestedDish } from "./suggestion";

/** Whose bill it is, and what it gets off: one tap each, because both are asked while guests stand at the till. */
export function GuestOfBill({ order, view, restaurant, show }: OrderProps) {
  const customer = useBillCustomer(order.customer_id);
  const guests = useTableGuests(order);
  const { data: menu } = useMenuData(restaurant.id);
  // Must stay below the hooks: a bill that closes while on screen would otherwise change how many
  // of them run.
  if (view.isClosed) return null;
  // Without a customer there is no tip. While the menu is still loading, the empty list yields no
  // dish either.
  const dish = customer && suggestedDish(menu?.items ?? [], view.live);
  const hint = dish ? ` · Suggestion available: ${dish.name}` : "";
  // With nobody to show, the button skips the overview of guests and goes straight to the search.
  const hasNobody = !customer && guests.length === 0;

  return (
    <div className="flex gap-1.5">
      <button
        type="button"
        className={`btn btn-sm min-w-0 flex-1 justify-start ${toneOf(Boolean(customer), guests.length)}`}
        title={`Customer, guests & loyalty${hint}`}
        onClick={() => show(hasNobody ? CustomerSearchDialog : GuestsDialog)}
      >
        👤
        {customer ? (
          <>
            <span translate="no" className="truncate">
              {customer.name}
            </span>
            <span className="chip tone-loyalty">⭐ {customer.points}</span>
          </>
        ) : (
          <span className="truncate">
            {hasNobody
              ? "Customer & loyalty"
              : `${guests.length} ${guests.length > 1 ? "guests" : "guest"} at table`}
          </span>
        )}
        {dish && <span className="chip tone-success">Tip</span>}
      </button>
      <button
        type="button"
        className="btn btn-sm shrink-0"
        title="Coupons, points & discounts"
        disabled={view.gross <= 0}
        onClick={() => show(OffersDialog)}
      >
        🎟 Offers
      </button>
    </div>
  );
}

/**
 * A customer on the bill outweighs guests at the table, whatever their number; with neither, the
 * button keeps its plain look.
 */
function toneOf(hasCustomer: boolean, guestCount: number) {
  if (hasCustomer) return "tone-warning";
  return guestCount > 0 ? "tone-primary" : "";
}
