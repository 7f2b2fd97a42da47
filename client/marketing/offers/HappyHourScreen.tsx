/*
 * Runs the offers page: it loads the offers, the running ones and the menu, and shows the offers
 * as a week matrix or as a list. Two pieces of state steer it: the chosen view, and the offer
 * being edited, whose presence opens the editor. The matrix, the list, the live banner and the add
 * buttons all open the editor through that same state. After a successful save or pause the screen
 * announces that the offer records changed. Weekday and minutes are worked out in the venue's time
 * zone, not the browser's.
 */
import { useState } from "react";
import { changeRow } from "../../core/backend/write";
import { withCount } from "../../core/counted";
import { formatMoney } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import { useRestaurant } from "../../core/session/app-context";
import { offerStackingMode } from "../../core/session/settings-sections";
import { runWithToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { SettingsLink } from "../../core/ui/SettingsLink";
import { formatVenueDateTime } from "../../core/venue-time";
import { HqPolicyBanner } from "../../franchise";
import { useMenuData } from "../../menu";
import { HappyHourEditor } from "./HappyHourEditor";
import { HappyHourList } from "./HappyHourList";
import { HappyHourMatrix } from "./HappyHourMatrix";
import { useOffers, useRunningOffers } from "./queries";
import { hhmmToMinutes, type Offer, usualBanner, windowText } from "./schedule";

/**
 * Starting values for the editor, Monday to Friday. There is no id, as no row exists yet. The
 * banner repeats the discount and the end time as text, here "20% off until 7:00 PM", so the three
 * values have to be changed together.
 */
const NEW_OFFER: Partial<Offer> = {
  name: "Special Discount Offer",
  days: [1, 2, 3, 4, 5],
  start_time: "17:00",
  end_time: "19:00",
  discount_type: "percent",
  discount_value: 20,
  applies_to: "all",
  active: true,
  allow_coupons: false,
  allow_loyalty_points: false,
  banner_message: usualBanner("20%", "19:00"),
  description: "Special seasonal discount offer.",
};

/** The scheduled offers of a restaurant, and which of them runs now. */
export function HappyHourScreen() {
  const restaurant = useRestaurant();
  const { id, timezone, currency, locale } = restaurant;
  // The empty default lets the page draw before the rows arrive; isPending and error, not the
  // length, tell a list that is still loading or has failed from one that is really empty.
  const { data: offers = [], isPending, error, refetch } = useOffers(id);
  const { data: running = [] } = useRunningOffers(id);
  const { data: menu } = useMenuData(id);
  const changed = useRecordsChanged();
  const [view, setView] = useState<"schedule" | "list">("schedule");
  // Undefined means the editor is closed. A saved row or the template without an id opens it.
  const [edited, edit] = useState<Partial<Offer>>();

  // Time and date are both taken from this one instant, so they can't fall on different sides of
  // midnight.
  const now = new Date();
  const time = formatVenueDateTime(now, timezone, "HH:mm");
  const date = formatVenueDateTime(now, timezone, "yyyy-MM-dd");
  // The venue's date is read as midnight UTC and asked for its UTC weekday, so the browser's own
  // zone can't shift the day: "2026-05-31" gives 0, a Sunday. A time of "17:30" gives 1050
  // minutes.
  const clock = { dow: new Date(`${date}T00:00Z`).getUTCDay(), minutes: hhmmToMinutes(time) };
  const money = (amount: number) => formatMoney(amount, currency, locale);
  const add = () => edit(NEW_OFFER);

  // Writes the opposite of the state in the row it was given, and the toast is worded from the old
  // state: an active offer is reported as paused. The id here is the offer's and hides the
  // restaurant's id of the outer scope.
  async function toggleActive({ id, active }: Offer) {
    const { ok } = await runWithToast(
      () => changeRow("happy_hours", id, { active: !active }),
      active ? "Offer paused" : "Offer activated",
    );
    // Announced only once the write has succeeded, since after a failure there is nothing new to
    // show.
    if (ok) changed("happy_hours");
  }

  // The banner shows just the first running offer, while the matrix gets the ids of them all. Its
  // Edit button looks up the row with the same id among the loaded offers and falls back to the
  // running row itself when that list doesn't have it. Loading is tested before the error, and
  // both before the view, so neither view is drawn without an answer.
  return (
    <div className="grid grid-cols-1 gap-4">
      <HqPolicyBanner policyKey="marketing" />
      <OverlapMode isMulti={offerStackingMode(restaurant.settings) === "stack"} />
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="kv-section-title">🏷️ Discount Offers & Scheduled Pricing</h2>
          <p className="text-muted text-sm max-sm:hidden">
            Create scheduled discount offers for date ranges, specific days, and hours with
            automatic menu price updates.
          </p>
        </div>
        <SegmentedButtons
          label="View of the offers"
          value={view}
          onChange={setView}
          options={[
            { value: "schedule", label: "📅 Schedule View" },
            { value: "list", label: withCount("📋 List", isPending ? undefined : offers.length) },
          ]}
        />
        <button type="button" className="btn btn-primary max-sm:w-full" onClick={add}>
          ＋ New Happy Hour
        </button>
      </header>
      {running[0] ? (
        <LiveOffer
          offer={running[0]}
          time={time}
          money={money}
          onEdit={() => edit(offers.find((offer) => offer.id === running[0]?.id) ?? running[0])}
        />
      ) : (
        <p className="tone-neutral rounded-2xl px-4 py-3 text-sm">
          ⚪ No Happy Hour is active right now (Current local time: {time} in {timezone}).{" "}
          {offers.length > 0 &&
            `${offers.filter(({ active }) => active).length} active rule(s) configured`}
        </p>
      )}
      {isPending ? (
        <LoadingRows rows={3} className="h-24" />
      ) : error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : view === "schedule" ? (
        <HappyHourMatrix
          happyHours={offers}
          runningIds={running.map(({ id }) => id)}
          now={clock}
          money={money}
          onEdit={edit}
          onAdd={add}
        />
      ) : (
        <HappyHourList
          happyHours={offers}
          money={money}
          onEdit={edit}
          onToggleActive={toggleActive}
          onAdd={add}
        />
      )}
      {edited && (
        <HappyHourEditor
          initial={edited}
          existingOffers={offers}
          categories={menu?.categories ?? []}
          items={menu?.items ?? []}
          onClose={() => edit(undefined)}
          onSaved={() => {
            // Clearing the state takes the editor off the page; the change is then announced as it
            // is for a pause.
            edit(undefined);
            changed("happy_hours");
          }}
        />
      )}
    </div>
  );
}

/**
 * Only puts the restaurant's setting into words; nothing here decides which offers apply. The mode
 * counts as multi when offerStackingMode gives "stack", and any other value reads as single.
 */
function OverlapMode({ isMulti }: { isMulti: boolean }) {
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm">
      <span className={`chip ${isMulti ? "tone-loyalty" : "tone-success"}`}>
        {isMulti ? "⚡ Multi-Offer Mode (Overlaps Allowed)" : "🛡️ Single-Offer Mode (No Overlap)"}
      </span>
      <span className="min-w-0 flex-1 basis-64 text-muted max-sm:hidden">
        {isMulti
          ? "Multiple discount offers can run concurrently during the same times."
          : "Strict single-offer rule active: exactly one offer is applied at any given time (best discount wins)."}
      </span>
      <SettingsLink className="btn btn-ghost btn-sm" to="/settings/sales-payments/offers">
        ⚙️ Change Overlap Setting in Settings →
      </SettingsLink>
    </div>
  );
}

type LiveProps = {
  offer: Offer;
  /**
   * Already formatted as HH:mm in the venue's zone, and shown as it is.
   */
  time: string;
  money: (amount: number) => string;
  onEdit: () => void;
};

/**
 * An empty banner message gets the standard sentence just as a missing one does, because the
 * fallback uses || and not ??.
 */
function LiveOffer({ offer, time, money, onEdit }: LiveProps) {
  const { name, discount_type, discount_value, banner_message } = offer;
  // A percentage is printed as a bare number, "20% OFF"; any other type is taken as an amount of
  // money and goes through the formatter.
  const discount =
    discount_type === "percent" ? `${discount_value}% OFF` : `−${money(discount_value)} OFF`;
  return (
    <section
      aria-label="Running offer"
      className="tone-success flex flex-wrap items-center gap-x-4 gap-y-2 rounded-2xl px-4 py-3"
    >
      <div className="min-w-0 flex-1 basis-72">
        <strong>
          🟢 LIVE NOW ({time}) {name}
        </strong>
        <p className="text-sm">
          {discount} · Active {windowText(offer)} ·{" "}
          {banner_message || "Special happy hour pricing is active!"}
        </p>
      </div>
      <span className="chip">{offer.allow_coupons ? "🎟 Coupons Allowed" : "🚫 No Coupons"}</span>
      <span className="chip">
        {offer.allow_loyalty_points ? "⭐ Loyalty Allowed" : "🚫 Loyalty Paused"}
      </span>
      <button type="button" className="btn btn-sm" onClick={onEdit}>
        Edit
      </button>
    </section>
  );
}
