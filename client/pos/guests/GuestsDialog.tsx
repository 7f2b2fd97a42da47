/*
 * Brings together whose bill it is, who has signed in at the table, and a dish to suggest.
 * Detaching the customer or choosing one of the table's guests goes through assign, which writes
 * to the order and refreshes it while the dialog stays open. Finding somebody else is handed to
 * CustomerSearchDialog through show. The guests' section needs an order with a table, and the form
 * for vouching appears only once somebody has signed in there.
 */
import type { ComponentProps } from "react";
import { useActiveLoyalty } from "../../core/guests/loyalty";
import { formatMoney, roundMoney } from "../../core/money";
import { Modal } from "../../core/ui/Modal";
import { useMenuData } from "../../menu";
import { orderTitle } from "../order/names";
import type { OrderDialog } from "../till/capability";
import { CustomerSearchDialog } from "./CustomerSearchDialog";
import { setOrderCustomer, type TableGuest, useBillCustomer, useTableGuests } from "./queries";
import { suggestedDish } from "./suggestion";
import { VouchForm } from "./VouchForm";

export function GuestsDialog(props: ComponentProps<OrderDialog>) {
  const { open, order, view, restaurant, isBusy, whileBusy, refresh, show, addDish } = props;
  // This follows the order's customer_id, so the new customer appears only after refresh has
  // brought in the changed order.
  const customer = useBillCustomer(order.customer_id);
  // Asked again every four seconds, so a guest who signs in while the dialog is open turns up
  // without a reload. An order without a table asks nothing and gets an empty list.
  const guests = useTableGuests(order);
  const loyalty = useActiveLoyalty(restaurant);
  const { data: menu } = useMenuData(restaurant.id);
  // Becomes null, false or undefined when there is no customer, the bill is closed or the menu has
  // nothing, and the section at the bottom is then left out. The dishes in view.live count as
  // ordered; if no other available dish is left, suggestedDish falls back to the first of the
  // menu.
  const dish = customer && !view.isClosed && suggestedDish(menu?.items ?? [], view.live);
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);
  // Points times the value of one point, rounded as money before it is formatted: 120 points at a
  // redeem_value of 0.25 are worth 30.
  const worth = (points: number) => money(roundMoney(points * loyalty.redeem_value));
  // Shared by "Detach", which passes null, and "Set on Bill", which passes a guest's id. The order
  // is refreshed whether or not the change went through, so the dialog shows what the order really
  // holds. Running inside whileBusy ties the request to isBusy, which disables these buttons.
  const assign = (guestId: string | null, said: string) =>
    whileBusy(async () => {
      await setOrderCustomer(order.id, guestId, said);
      refresh();
    });

  return (
    <Modal
      open={open}
      onClose={props.onClose}
      title={`${orderTitle(order) || "Order"} · Customer, Guests & Loyalty`}
      footer={
        <button type="button" className="btn w-full" onClick={props.onClose}>
          Close
        </button>
      }
    >
      <div className="grid gap-5">
        <section className="grid gap-2">
          <h3 className="flex items-center justify-between font-bold">
            Primary Customer on Bill
            {customer && (
              <button
                type="button"
                className="btn btn-ghost btn-sm text-danger"
                disabled={isBusy}
                onClick={() => assign(null, "Customer removed")}
              >
                Detach
              </button>
            )}
          </h3>
          {customer ? (
            <div className="card flex flex-wrap items-center gap-2 p-3">
              <span className="min-w-0 flex-1">
                👤 <strong translate="no">{customer.name}</strong>{" "}
                {customer.phone && `(${customer.phone})`}
                <span className="mt-1 flex flex-wrap items-center gap-2 text-sm">
                  <span className="chip tone-loyalty">⭐ {customer.points} pts</span>
                  Worth {worth(customer.points)}
                </span>
              </span>
              <button type="button" className="btn" onClick={() => show(CustomerSearchDialog)}>
                Change
              </button>
            </div>
          ) : (
            <>
              <p className="text-muted">No customer assigned to this bill yet.</p>
              <button
                type="button"
                className="btn btn-primary"
                onClick={() => show(CustomerSearchDialog)}
              >
                ＋ Search / Add Customer
              </button>
            </>
          )}
        </section>
        {order.table_id && (
          <section className="grid gap-2">
            <h3 className="flex flex-wrap items-center gap-2 font-bold">
              👥 Guests Logged In at Table <span className="badge">{guests.length}</span>
              {loyalty.allow_pooling && guests.length > 1 && (
                <span className="chip tone-loyalty">Pooling Active</span>
              )}
            </h3>
            {guests.length === 0 && (
              <p className="text-muted text-sm">
                No diners logged in yet. When customers scan this table's QR and log in on their
                mobile phones, their profiles and loyalty points appear here.
              </p>
            )}
            <ul className="kv-list">
              {guests.map((guest) => (
                <li key={guest.id} className="kv-list-row flex items-center gap-3 px-3 py-2">
                  <GuestFacts
                    guest={guest}
                    isPrimary={guest.id === order.customer_id}
                    worth={worth(guest.points)}
                  />
                  {guest.id === order.customer_id ? (
                    <span className="text-success">✓ Assigned</span>
                  ) : (
                    <button
                      type="button"
                      className="btn btn-sm"
                      disabled={isBusy}
                      onClick={() => assign(guest.id, `Attached ${guest.name}`)}
                    >
                      Set on Bill
                    </button>
                  )}
                </li>
              ))}
            </ul>
            {guests.length > 0 && <VouchForm restaurantId={restaurant.id} />}
          </section>
        )}
        {dish && (
          <section className="tone-info flex flex-wrap items-center gap-3 rounded-xl px-4 py-3">
            <span className="min-w-0 flex-1">
              <span className="block text-sm">🤖 Smart Recommendation for Table</span>
              <strong translate="no">{dish.name}</strong>
              <span className="block text-sm">Recommended pairing · {money(dish.price)}</span>
            </span>
            <button
              type="button"
              className="btn"
              onClick={() => {
                // The dialog closes right after this call, without waiting for a result.
                addDish(dish, []);
                props.onClose();
              }}
            >
              ＋ Add to Order
            </button>
          </section>
        )}
      </div>
    </Modal>
  );
}

/**
 * The worth arrives as finished text, so that the row needs to know neither the currency nor the
 * value of a point.
 */
type FactsProps = { guest: TableGuest; isPrimary: boolean; worth: string };

/**
 * The mark "Primary" depends on the guest's id being the order's customer_id, the same test that
 * puts "✓ Assigned" in place of the button beside it. A guest without a phone gets just the
 * points.
 */
function GuestFacts({ guest, isPrimary, worth }: FactsProps) {
  return (
    <span className="min-w-0 flex-1">
      <strong translate="no">{guest.name}</strong>{" "}
      {isPrimary && <span className="chip tone-primary">Primary</span>}
      <span className="block text-muted text-sm">
        {guest.phone && `${guest.phone} • `}⭐ {guest.points} pts ({worth})
      </span>
    </span>
  );
}
