/*
 * Decides what staff see when a guest wants to pay with loyalty points, and lets them choose how
 * many to spend. A chain of early returns picks one view: a happy hour ban, a switched-off
 * program, points already in use, the redemption form, or a way to put a guest on the bill. The
 * redemption form takes its limit from usablePoints and its shortcuts from quickPoints. Spending
 * and returning are left to the callbacks of the parent, which owns the server calls.
 */
import { useState } from "react";
import { NumberInput } from "../../core/forms/NumberInput";
import { type Loyalty, useActiveLoyalty } from "../../core/guests/loyalty";
import { roundMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { submits } from "../../core/ui/submits";
import type { HappyHour } from "../../floor";
import { setOrderCustomer, useBillCustomer, useTableGuests } from "../guests/queries";
import type { TillOrder } from "../order/queries";
import { HappyHourBan } from "./HappyHourBan";
import { quickPoints, usablePoints } from "./points";

type Props = {
  order: TillOrder;
  gross: number;
  restaurant: Restaurant;
  happyHour: HappyHour | null;
  isBusy: boolean;
  money: (amount: number) => string;
  onUse: (points: number) => void;
  onReturn: () => void;
  /** After the bill got a guest. */
  onCustomer: () => void;
};

/**
 * The order of the returns carries meaning, as each later case relies on the earlier ones having
 * been ruled out. The hooks stand above them because React needs the same hooks to run on every
 * render.
 */
export function PointsTab(props: Props) {
  const { order, restaurant, happyHour, isBusy, money } = props;
  const loyalty = useActiveLoyalty(restaurant);
  const customer = useBillCustomer(order.customer_id);
  const guests = useTableGuests(order);

  // Comes first, so a happy hour that forbids points wins over the remaining cases, whoever the
  // guest is.
  if (happyHour && !happyHour.allow_loyalty_points) {
    return (
      <HappyHourBan happyHour={happyHour}>
        Loyalty points redemption is paused while Happy Hour is active as per restaurant policy.
      </HappyHourBan>
    );
  }
  // Asked only when a customer is known; without one, the cases below decide what to show.
  if (customer && !loyalty.enabled) {
    return (
      <div className="tone-neutral rounded-xl px-4 py-3">
        <strong>🚫 No Loyalty Program Active for This Restaurant</strong>
        <p className="text-sm">
          This restaurant currently has loyalty benefits turned off. An admin can choose Local,
          Group, or Global Loyalty in <strong>Settings → Loyalty</strong>.
        </p>
      </div>
    );
  }
  // Has to precede the redemption form: a bill that already carries points offers their return,
  // not a second redemption on top.
  if (order.loyalty_points_used > 0) {
    return (
      <div className="tone-success flex flex-wrap items-center justify-between gap-3 rounded-xl px-4 py-3">
        <strong>
          ⭐ Using {order.loyalty_points_used} points = −{money(order.loyalty_discount)} (
          {loyalty.program_name})
        </strong>
        <button type="button" className="btn" disabled={isBusy} onClick={props.onReturn}>
          Give the points back
        </button>
      </div>
    );
  }
  if (customer) return <Redemption {...props} guest={customer} loyalty={loyalty} />;
  // From here on no customer is known for the bill, so the guests at the table are the remaining
  // source. With none there, staff are sent to the ticket's own button.
  if (guests.length === 0) {
    return (
      <p className="py-3 text-muted">
        Add the customer to this bill first (👤 button on the ticket) to use their points.
      </p>
    );
  }
  return (
    <div className="grid gap-2">
      <strong>👥 Guests logged in at Table ({guests.length}):</strong>
      <p className="text-muted text-sm">Select a customer to redeem points on this bill:</p>
      <div className="flex flex-wrap gap-2">
        {guests.map(({ id, name, points }) => (
          <button
            key={id}
            type="button"
            className="btn"
            disabled={isBusy}
            onClick={async () => {
              // The parent hears of it only if the assignment succeeded. OffersDialog passes its
              // refresh here, so unlike spending or returning points this step leaves the dialog
              // open, and staff can go on to choose an amount.
              if (await setOrderCustomer(order.id, id, "")) props.onCustomer();
            }}
          >
            👤 {name} · ⭐ {points} pts
          </button>
        ))}
      </div>
    </div>
  );
}

type RedemptionProps = Props & { guest: { name: string; points: number }; loyalty: Loyalty };

/**
 * Partial on purpose of the lookup: a scope without an entry falls back to the local wording where
 * the chip is drawn.
 */
const SCOPES: Partial<Record<Loyalty["effective_scope"], string>> = {
  global: "🌐 Global Program Benefits Applied",
  restaurant_group: "🏢 Group Program Benefits Applied",
};

function Redemption({ order, gross, guest, loyalty, isBusy, money, onUse }: RedemptionProps) {
  // Starts empty, which reads as 0 below and keeps the Use button disabled until something is
  // typed.
  const [entry, setEntry] = useState("");
  // The order supplies the discounts, and gross is written last so that the figure from the view
  // is the one that counts. A guest with 250 points, worth 1 each, on a bill of 300 with a 10
  // percent limit can use 30.
  const most = usablePoints({ ...order, gross }, guest.points, loyalty);
  const typed = Number(entry);
  // The program's minimum is held against the guest's balance further down, not against the typed
  // number. With 30 usable points, 1 to 30 are accepted, while 0, 2.5 and 31 are refused.
  const canUse = Number.isInteger(typed) && typed >= 1 && typed <= most;
  // Rounded before formatting because the product can carry floating-point noise: 3 * 0.1 is
  // 0.30000000000000004.
  const worth = (points: number) => money(roundMoney(points * loyalty.redeem_value));

  return (
    <div className="grid gap-3">
      <div>
        <p className="flex flex-wrap items-center gap-2 text-sm">
          <span className="chip tone-loyalty">
            {SCOPES[loyalty.effective_scope] ?? "🏪 Local Program Benefits Applied"}
          </span>
          {loyalty.program_name}
        </p>
        <p className="mt-2">
          {guest.name} has <strong>⭐ {guest.points} points</strong> · each worth {worth(1)}
        </p>
        {loyalty.max_bill_discount_pct < 100 && (
          <p className="text-muted text-sm">
            Points pay up to {loyalty.max_bill_discount_pct}% of a bill.
          </p>
        )}
      </div>
      {guest.points < loyalty.min_redeem && (
        <p className="text-warning">
          Needs at least {loyalty.min_redeem} points to qualify for redemption.
        </p>
      )}
      {guest.points >= loyalty.min_redeem && most <= 0 && (
        <p className="text-muted">The bill is already fully covered.</p>
      )}
      {guest.points >= loyalty.min_redeem && most > 0 && (
        <>
          <div className="grid grid-cols-2 gap-2">
            {quickPoints(most, loyalty.min_redeem).map((points) => (
              <button
                key={points}
                type="button"
                className="btn btn-op px-2 text-base"
                disabled={isBusy}
                onClick={() => onUse(points)}
              >
                {points === most && "Max · "}
                {points} pts (−{worth(points)})
              </button>
            ))}
          </div>
          <form className="flex gap-2" onSubmit={submits(() => canUse && onUse(typed))}>
            <NumberInput
              min={0}
              className="input flex-1"
              aria-label="Points to use"
              placeholder={`1–${most}`}
              value={entry}
              onChange={setEntry}
            />
            <button type="submit" className="btn btn-primary" disabled={!canUse || isBusy}>
              Use
            </button>
          </form>
        </>
      )}
    </div>
  );
}
