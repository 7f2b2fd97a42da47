/*
 * Sends sample orders and bookings to the backend for a demo restaurant and reports each result as
 * a toast. Every button takes one entry of DEMO_ORDERS or DEMO_BOOKINGS, and its handler calls the
 * matching Supabase function with that entry's guest details. Preparation time and offer text come
 * from the partner form instead, so a demo can try out its own entries. The button waits for the
 * handler's promise before it can be pressed again.
 */
import { useState } from "react";
import { supabase } from "../../../core/backend/supabase";
import { showToast } from "../../../core/toast";
import { DEMO_BOOKINGS, DEMO_ORDERS } from "./demo-guests";
import { ResultLinks } from "./ResultLinks";
import type { PartnersState } from "./use-partners";

/**
 * Orders look up their label by partner, bookings by source. The two need separate keys because a
 * partner such as "swiggy" occurs in both lists. A new entry there needs a key here as well.
 */
const LABELS = {
  swiggy: "Swiggy Order",
  zomato: "Zomato Order",
  magicpin: "Magicpin Order",
  swiggy_dineout: "Dineout Booking",
  zomato_dining: "Zomato Dining",
  magicpin_dining: "Magicpin Booking",
};

/** Lets a demo restaurant see partners' orders and bookings arrive, without a partner. */
export function AggregatorSimulationStudio({ partners }: { partners: PartnersState }) {
  const { restaurant, text } = partners;
  // Supabase matches function arguments by name, so this variable carries the parameter's exact
  // name and can be passed in shorthand.
  const p_restaurant_id = restaurant.id;

  // The preparation time is the text now in the partner's field. An empty or non-numeric entry is
  // sent as 0: "30" gives 30, while "soon" becomes NaN and then 0.
  async function sendOrder(order: (typeof DEMO_ORDERS)[number]) {
    const { data, error } = await supabase.rpc("simulate_aggregator_order", {
      p_restaurant_id,
      p_aggregator: order.partner,
      p_customer_name: order.guest,
      p_customer_phone: order.phone,
      p_delivery_address: order.address,
      p_notes: order.notes,
      p_prep_time_min: Number(text(order.partner, "default_prep_time_min")) || 0,
    });
    // Supabase returns a failed call in error instead of throwing, so this check must come before
    // the success toast.
    if (error) return showToast(`Simulation failed: ${error.message}`, "err");
    // The first eight characters are enough to recognise an order. Without an id in the reply, the
    // toast reads "Created" in its place.
    const id = data?.slice(0, 8) || "Created";
    showToast(
      `${order.icon} ${order.name} order incoming! Order ID: ${id}. Check POS and KDS right corner!`,
    );
  }

  // An entry names its channel twice: source goes to the backend, while partner finds the form
  // field. For Dineout these are "swiggy_dineout" and "swiggy", whose dineout_offer is read. The
  // entry's own offer is sent if that field is empty.
  async function sendBooking(booking: (typeof DEMO_BOOKINGS)[number]) {
    const { data, error } = await supabase.rpc("simulate_aggregator_booking", {
      p_restaurant_id,
      p_aggregator: booking.source,
      p_guest_name: booking.guest,
      p_phone: booking.phone,
      p_party_size: booking.guests,
      p_offer_text: text(booking.partner, booking.offerField) || booking.offer,
    });
    if (error) return showToast(`Booking failed: ${error.message}`, "err");
    const received = `📅 ${booking.name} reservation #${data?.slice(0, 6) ?? ""} received!`;
    const isOnBothTabs = booking.partner === "magicpin";
    showToast(`${received} ${isOnBothTabs ? "Check Bookings & Guests tab." : "Check Guests tab."}`);
  }

  return (
    <section className="grid gap-3 rounded-2xl border-2 border-line border-dashed p-4 text-sm">
      <h4 className="font-bold">
        ⚡ <span>Instant Order & Reservation Simulation Studio (Demo Mode)</span>
      </h4>
      <p className="text-muted">
        Dispatch realistic test orders and table bookings to test your demo kitchen display and POS
        workflows.
      </p>
      <ResultLinks />
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
        {DEMO_ORDERS.map((order) => (
          <SimulationButton
            key={order.partner}
            icon={order.icon}
            label={LABELS[order.partner]}
            busyLabel="Sending…"
            onSend={() => sendOrder(order)}
          />
        ))}
        {DEMO_BOOKINGS.map((booking) => (
          <SimulationButton
            key={booking.source}
            icon={booking.icon}
            label={LABELS[booking.source]}
            busyLabel="Booking…"
            onSend={() => sendBooking(booking)}
          />
        ))}
      </div>
    </section>
  );
}

type ButtonProps = {
  icon: string;
  label: string;
  busyLabel: string;
  onSend: () => Promise<void>;
};

function SimulationButton({ icon, label, busyLabel, onSend }: ButtonProps) {
  // Each button keeps its own flag, so waiting for one simulated order doesn't block the others.
  const [isBusy, setIsBusy] = useState(false);
  async function send() {
    setIsBusy(true);
    // onSend has to return the promise of the whole request. If it returned early, the button
    // would be enabled again while the call was still running.
    await onSend();
    setIsBusy(false);
  }
  return (
    <button type="button" className="btn" disabled={isBusy} onClick={send}>
      {icon} <span>{isBusy ? busyLabel : label}</span>
    </button>
  );
}
