/*
 * Shows a signed-in guest his loyalty card, profile, orders, offers, coupons, points history and,
 * while there is one, his car. One portal query feeds the card and the lists; the restaurant id in
 * its answer then starts the car lookup. Until the answer comes, the screen works from the `guest`
 * prop and default values. Each new answer is also passed up through `onSeen`, so the rest of the
 * app learns the fresh customer data. A signed-out error replaces the whole screen with a way back
 * to the login.
 */
import { useEffect, useEffectEvent, useState } from "react";
import type { Row } from "../../../backend/schema";
import { withCount } from "../../core/counted";
import { formatMoney } from "../../core/money";
import { Modal } from "../../core/ui/Modal";
import { Tabs } from "../../core/ui/Tabs";
import { MyCar } from "../valet/MyCar";
import { useActiveCar } from "../valet/queries";
import { CouponList, OfferList, OrderList, PointsList } from "./PortalLists";
import { ProfileForm } from "./ProfileForm";
import { programTitle } from "./portal";
import { type CustomerPortalData, type GuestCustomer, isSignedOut, usePortalData } from "./queries";

type Props = {
  /**
   * Also goes to the portal query, and while false it withholds the restaurant id from the car
   * lookup.
   */
  open: boolean;
  guest: GuestCustomer;
  onClose: () => void;
  /** What this phone may see of the guest by now. */
  onSeen: (guest: GuestCustomer) => void;
  /**
   * Called by the profile form with the guest as saved.
   */
  onProfileUpdated: (guest: GuestCustomer) => void;
  onLogout: () => void;
  onExpired: () => void;
  /** The guest wants to show that the account is his. */
  onProve: () => void;
};
/**
 * "mycar" is offered as a tab only while a car is found; its panel checks for the car once more.
 */
type Tab = "profile" | "orders" | "offers" | "coupons" | "ledger" | "mycar";

/** Seen from any other tab: the car waits at the door, or was called. */
const CAR_NEWS: Partial<
  Record<Row<"valet_tickets">["status"], { badge: string; badgeTone: string }>
> = {
  ready_at_door: { badge: "✨", badgeTone: "tone-success pulse-soft" },
  retrieval_requested: { badge: "🔔", badgeTone: "tone-danger pulse-soft" },
};

/**
 * The remaining handlers are gathered in `on`, which keeps names such as `on.onSeen` apart from
 * local ones.
 */
export function CustomerAccountPortal({ open, guest, onClose, ...on }: Props) {
  const [tab, setTab] = useState<Tab>("profile");
  const { data, error } = usePortalData(guest, open);
  // Empty lists stand in until data arrives, so the panels can draw at once. The tab counts look
  // at `data` first and thus get undefined, not 0, while loading.
  const { orders = [], offers = [], coupons = [], ledger = [] } = data ?? {};
  const { currency = "USD", locale = "en-US", timezone = "UTC" } = data?.restaurant ?? {};
  const money = (amount: number) => formatMoney(amount, currency, locale);
  const car = useActiveCar(open ? data?.restaurant.id : undefined, guest);

  // An effect event reads the latest `guest` and handler without making them dependencies. In the
  // merge, `seen` wins over `guest`, and fields that the answer lacks keep the guest's value.
  const tell = useEffectEvent((seen: CustomerPortalData["customer"]) =>
    on.onSeen({ ...guest, ...seen }),
  );
  // Depends on `data` alone. Since `onSeen` may change the guest above, listing the guest too
  // could start the effect again from its own result.
  useEffect(() => {
    if (data) tell(data.customer);
  }, [data]);

  // Only a lost session ends here. Other errors fall through to the normal screen, which draws
  // with the data or defaults it has.
  if (error && isSignedOut(error)) {
    return (
      <Modal open={open} onClose={onClose} title="Your account">
        <div className="grid gap-3 py-4 text-center">
          <p className="font-bold text-lg">Your session has expired.</p>
          <p className="text-muted">Please log in again to view your points and orders.</p>
          <button type="button" className="btn btn-primary btn-op" onClick={on.onExpired}>
            Log in again
          </button>
        </div>
      </Modal>
    );
  }
  // The profile form is hidden rather than unmounted, so half-typed changes survive a look at
  // another tab; the other panels are mounted when chosen. The car's badge is left off while its
  // own tab is open, as spreading `false` adds nothing.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Your account"
      sheet
      footer={
        <div className="grid grid-cols-[3fr_2fr] gap-2">
          <button type="button" className="btn btn-op" onClick={onClose}>
            ← Back to menu
          </button>
          <button type="button" className="btn btn-op" onClick={on.onLogout}>
            Log out
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-4 pb-2">
        {!guest.is_proven && (
          <div className="tone-info grid gap-2 rounded-2xl p-4 text-sm">
            <p>
              You see what you did on this phone. To see your saved points and past orders, show
              that the account is yours.
            </p>
            <button type="button" className="btn btn-primary" onClick={on.onProve}>
              Show my saved points
            </button>
          </div>
        )}
        <LoyaltyCard guest={guest} data={data} money={money} />
        <Tabs
          label="Your account"
          isSmall
          tabs={[
            { id: "profile", label: "👤 Profile" },
            { id: "orders", label: withCount("📜 Past Orders", data && orders.length) },
            { id: "offers", label: withCount("🏷️ Offers", data && offers.length) },
            { id: "coupons", label: withCount("🎟 Coupons", data && coupons.length) },
            { id: "ledger", label: "⭐ Points History" },
            ...(car
              ? [
                  {
                    id: "mycar" as const,
                    label: `🚗 My Car (${car.license_plate})`,
                    ...(tab !== "mycar" && CAR_NEWS[car.status]),
                  },
                ]
              : []),
          ]}
          value={tab}
          onChange={setTab}
        />
        <div hidden={tab !== "profile"}>
          <ProfileForm guest={{ ...guest, ...data?.customer }} onSaved={on.onProfileUpdated} />
        </div>
        {tab === "orders" && <OrderList orders={orders} money={money} timezone={timezone} />}
        {tab === "offers" && (
          <OfferList offers={offers} active={data?.active_offers ?? []} money={money} />
        )}
        {tab === "coupons" && <CouponList coupons={coupons} money={money} timezone={timezone} />}
        {tab === "ledger" && <PointsList entries={ledger} timezone={timezone} />}
        {tab === "mycar" && car && <MyCar car={car} />}
      </div>
    </Modal>
  );
}

/**
 * `data` stays undefined until the portal query has answered; `money` already knows the currency
 * and locale.
 */
type CardProps = {
  guest: GuestCustomer;
  data: CustomerPortalData | undefined;
  money: (amount: number) => string;
};

function LoyaltyCard({ guest, data, money }: CardProps) {
  // An empty object while loading leaves `enabled` undefined. The tests below compare with
  // `false`, so points show unless the programme is known to be off.
  const loyalty: Partial<CustomerPortalData["loyalty"]> = data?.loyalty ?? {};
  // The fetched customer is preferred as a whole; the `guest` prop fills in until then.
  const { name, email, phone, points, waiting } = data?.customer ?? guest;
  const contact = email || phone;
  // A given `worth` is used, even 0. Without it the points are multiplied: 120 points at a
  // `redeem_value` of 0.5 make 60, and with that value missing or 0 the factor is 1, making 120.
  // Missing rules show as 5 points per 100 spent and a minimum of 50.
  return (
    <section className="tone-loyalty grid gap-3 rounded-2xl p-4">
      <h3 className="font-semibold text-sm">{programTitle(loyalty)}</h3>
      <div className="flex items-start justify-between gap-3">
        <div className="min-w-0" translate="no">
          <p className="font-extrabold text-xl [overflow-wrap:anywhere]">{name}</p>
          {contact && <p className="text-sm [overflow-wrap:anywhere]">{contact}</p>}
        </div>
        {loyalty.enabled !== false && (
          <p className="grid shrink-0 rounded-xl bg-surface px-3 py-2 text-center text-ink">
            <span className="text-muted text-xs">Cash Worth</span>
            <b>{money(loyalty.worth ?? points * (loyalty.redeem_value || 1))}</b>
          </p>
        )}
      </div>
      {loyalty.enabled === false ? (
        <p className="text-sm">
          Your account works across all restaurants on the platform. This venue currently has
          loyalty point benefits turned off.
        </p>
      ) : (
        <div>
          <div className="flex items-center justify-between gap-3">
            <p className="font-extrabold text-2xl">{points.toLocaleString()} pts</p>
            {loyalty.allow_pooling && (
              <span className="chip tone-success">✨ Table Pooling Allowed</span>
            )}
          </div>
          <p className="text-sm">
            Earn {loyalty.earn_per_100 ?? 5} pts per {money(100)} spent · Min redeem{" "}
            {loyalty.min_redeem ?? 50} pts
          </p>
          {waiting > 0 && (
            <p className="text-sm">
              You can use your {waiting} welcome points from your next bill on.
            </p>
          )}
        </div>
      )}
    </section>
  );
}
