/*
 * Loads what can still go back for one bill and lets staff choose the amount, the reason and the
 * way before sending the refund. The dialog only loads and picks what to show; the form below it
 * holds what was entered. Ticked dishes and the amount are linked in one direction: ticking
 * rewrites the amount, while typing an amount leaves the ticks alone. The limits are worked out
 * again on each render from the loaded bill, and a change in what is left or covered mounts a
 * fresh form.
 */
import { type ReactNode, useState } from "react";
import { NumberInput } from "../../core/forms/NumberInput";
import { formatMoney, roundMoney } from "../../core/money";
import { newId } from "../../core/new-id";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { QuantityStepper } from "../../core/ui/QuantityStepper";
import { submits } from "../../core/ui/submits";
import { formatVenueDayTime } from "../../core/venue-time";
import { openDrawerForRefund } from "../cash-drawer/open-drawer";
import {
  type BillDish,
  type BillRefunds,
  gatewayName,
  type RefundWay,
  refundBill,
  useBillRefunds,
} from "./queries";

/**
 * A tap puts the exact text into the same state as the free text field, so it can still be edited
 * there, and typing the same words highlights the button.
 */
const REASONS = ["Food was not right", "Never served", "Charged by mistake", "Guest cancelled"];

type Props = {
  restaurant: Restaurant;
  order: { id: string; no: number | null };
  onClose: () => void;
};

/** Gives back all or a part of what guests paid for a bill. */
export function RefundDialog({ restaurant, order, onClose }: Props) {
  const { data, error, refetch } = useBillRefunds(order.id);
  // Data is looked at before the error, so a failed reload that still has data keeps the form and
  // its entries on screen.
  return (
    <Modal open onClose={onClose} title={`Refund · Bill #${order.no ?? ""}`}>
      {data ? (
        // What a colleague gives back meanwhile makes another question of this one.
        <RefundForm
          key={`${data.left} ${data.is_covered}`}
          restaurant={restaurant}
          orderId={order.id}
          bill={data}
          onDone={onClose}
        />
      ) : error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : (
        <LoadingRows />
      )}
    </Modal>
  );
}

type FormProps = {
  restaurant: Restaurant;
  orderId: string;
  bill: BillRefunds;
  onDone: () => void;
};

function RefundForm({ restaurant, orderId, bill, onDone }: FormProps) {
  const { currency, locale, timezone } = restaurant;
  const money = (amount: number) => formatMoney(amount, currency, locale);
  const gateways = Object.keys(bill.gateways);
  // What the gateways can take back together, 0 when there are none. With room for 120 at one and
  // 80 at another it is 200, which can be less than `bill.left` when a part was paid another way.
  const byGateway = roundMoney(Object.values(bill.gateways).reduce((sum, room) => sum + room, 0));

  // Kept as text so that the field can be empty while somebody types. It starts with everything
  // that is left.
  const [entry, setEntry] = useState(String(bill.left));
  // An id that is present means the dish is chosen; dishes that stay are absent, not 0.
  const [ticked, setTicked] = useState<Portions>({});
  const [reason, setReason] = useState("");
  // Only the first choice: the gateway if it can take anything back, otherwise cash.
  const [way, setWay] = useState<RefundWay>(byGateway > 0 ? "gateway" : "drawer");
  // Counts only while `waiting` is above 0, because the checkbox is hidden otherwise.
  const [stopsKitchen, setStopsKitchen] = useState(true);
  const [isBusy, setIsBusy] = useState(false);
  // React calls `newId` once, on mount. A second try from the same form therefore carries the same
  // key, and a newly mounted form gets another.
  const [key] = useState(newId);
  const changed = useRecordsChanged();

  // Empty or unreadable text becomes 0, which `fits` turns down unless the bill is covered.
  const amount = roundMoney(Number(entry) || 0, currency);
  const isAll = amount === bill.left;
  // A covered bill has no amount to check. Otherwise the limit depends on the way: with 500 left
  // and room for 300 at the gateways, 400 fits for the drawer or the owed list but not for the
  // gateway, so switching the way alone can disable the button.
  const fits =
    bill.is_covered || (amount > 0 && amount <= (way === "gateway" ? byGateway : bill.left));
  const dishes = Object.entries(ticked).map(([id, qty]) => ({ id, qty }));
  // How many unserved dishes this refund could take off the kitchen's list. With ticks, a waiting
  // line counts only if everything left of it goes back: of 3 portions, ticking 3 adds 3, ticking
  // 2 adds nothing. Without ticks, the bill's own count applies if the full amount goes back, and
  // a partial amount gives 0.
  const waiting =
    dishes.length > 0
      ? bill.dishes
          .filter(({ id, is_waiting, qty_left }) => is_waiting && ticked[id] === qty_left)
          .reduce((sum, { qty }) => sum + qty, 0)
      : isAll
        ? bill.waiting_dishes
        : 0;

  // Takes the whole new selection, not a change to it. The “All” button passes an empty one, which
  // clears the ticks and brings back the full amount.
  function tick(portions: Portions) {
    setTicked(portions);
    // `worth` belongs to the line's full `qty`, so each line gives its share and is rounded before
    // adding: 2 of 3 portions worth 100 make 66.67 in a currency with two decimals.
    const worth = bill.dishes.reduce(
      (sum, { id, qty, worth }) => sum + roundMoney((worth * (portions[id] ?? 0)) / qty, currency),
      0,
    );
    // A sum of 0, as when the last tick is removed, falls back to everything left. The cap matters
    // when the dishes are worth more than that: 620 ticked with 500 left enters 500.
    setEntry(String(Math.min(roundMoney(worth, currency) || bill.left, bill.left)));
  }

  // The submit handler itself checks only `fits`. A missing reason and a refund under way are held
  // back by the disabled button, which also keeps Enter from submitting the form.
  async function giveBack() {
    setIsBusy(true);
    const problem = await refundBill({
      orderId,
      // A tip that came on top stays, and can go back afterwards.
      amount: bill.is_covered ? 0 : amount,
      reason: reason.trim(),
      way,
      left: bill.left,
      cancelDishes: stopsKitchen && waiting > 0,
      key,
      dishes,
    });
    // The drawer opens only after the refund went through. The covered check is needed because
    // `way` starts as "drawer" when no gateway has room, and a covered bill hides that choice
    // although no cash moves.
    if (!problem && way === "drawer" && !bill.is_covered) {
      openDrawerForRefund(restaurant, money(amount));
    }
    // Covered comes before the ways, since `way` says nothing about such a bill.
    if (problem) showToast(problem, "err");
    else if (bill.is_covered) showToast("✓ Bill taken back");
    else if (way === "owed") showToast(`✓ ${money(amount)} is on the list of what is owed`);
    else showToast(`✓ ${money(amount)} given back`);
    // Announced after a problem too, and awaited, so the button stays busy until this is done.
    await changed("orders", "order_items", "payments", "customers", "stock_items", "menu_items");
    setIsBusy(false);
    // After a problem the dialog stays open for another try.
    if (!problem) onDone();
  }

  // This return has to stay below the hooks: React needs the same ones on each render, and
  // `is_paid` is not part of the form's key, so it can change while the form is mounted.
  if (!bill.is_paid) {
    return (
      <p className="py-4">
        This bill is still open. “Close bill” puts what was paid too much on the list of what is
        owed.
      </p>
    );
  }
  // A covered bill gets the form even with nothing left, because taking it back moves points and
  // coupons. The list of earlier refunds stands below either outcome.
  return (
    <div className="flex flex-col gap-4">
      {bill.left > 0 || bill.is_covered ? (
        <form className="flex flex-col gap-4" onSubmit={submits(() => fits && giveBack())}>
          {bill.is_covered && (
            <p>No money was paid for this bill. Points and coupons go back to the guest.</p>
          )}
          {!bill.is_covered && bill.dishes.length > 1 && (
            <DishChoice dishes={bill.dishes} ticked={ticked} onTick={tick} money={money} />
          )}
          <label className="label" hidden={bill.is_covered}>
            How much goes back
            <span className="flex gap-2">
              <NumberInput
                min={0}
                currency={currency}
                className="input min-w-0 flex-1 font-bold text-xl"
                value={entry}
                onChange={setEntry}
              />
              <button
                type="button"
                className={`btn ${isAll ? "btn-primary" : ""}`}
                aria-pressed={isAll}
                onClick={() => tick({})}
              >
                All: {money(bill.left)}
              </button>
            </span>
            {bill.tip > 0 && (
              <span className="font-normal text-muted text-sm">
                {money(bill.tip)} of it is a tip, which goes last
              </span>
            )}
          </label>
          <fieldset className="flex flex-col gap-2">
            <legend className="label mb-1">Reason (required, logged)</legend>
            <div className="flex flex-wrap gap-2">
              {REASONS.map((text) => (
                <button
                  key={text}
                  type="button"
                  className={`btn btn-sm ${text === reason ? "btn-primary" : ""}`}
                  aria-pressed={text === reason}
                  onClick={() => setReason(text)}
                >
                  {text}
                </button>
              ))}
            </div>
            <input
              className="input"
              aria-label="Reason in your own words"
              placeholder="Or in your own words"
              maxLength={200}
              value={reason}
              onChange={(event) => setReason(event.target.value)}
            />
          </fieldset>
          <fieldset className="flex flex-col gap-1" hidden={bill.is_covered}>
            <legend className="label mb-1">How it goes back</legend>
            {byGateway > 0 && (
              <Way isChosen={way === "gateway"} onChoose={() => setWay("gateway")}>
                ↩️ By {gateways.map(gatewayName).join(", ")}, to where it came from
                {byGateway < bill.left && ` (up to ${money(byGateway)})`}
              </Way>
            )}
            <Way isChosen={way === "drawer"} onChoose={() => setWay("drawer")}>
              💵 In cash, from the drawer
            </Way>
            <Way isChosen={way === "owed"} onChoose={() => setWay("owed")}>
              🕓 Later, by card machine or bank: it stays on the list of what is owed
            </Way>
          </fieldset>
          {waiting > 0 && (
            <label className="flex items-center gap-3">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={stopsKitchen}
                onChange={(event) => setStopsKitchen(event.target.checked)}
              />
              <span>Dishes not served yet: {waiting}. Take them off the kitchen's list</span>
            </label>
          )}
          <button
            type="submit"
            className="btn btn-danger btn-op"
            disabled={!fits || !reason.trim() || isBusy}
            aria-busy={isBusy}
          >
            {bill.is_covered ? "Take the bill back" : `Give back ${money(amount)}`}
          </button>
        </form>
      ) : (
        <p className="py-2">Everything that was paid for this bill has gone back.</p>
      )}
      {bill.refunds.length > 0 && (
        <section>
          <h3 className="font-bold text-sm">Given back so far</h3>
          <ul className="divide-y divide-line text-sm">
            {bill.refunds.map((refund) => (
              <li key={refund.id} className="flex justify-between gap-3 py-2">
                <span className="min-w-0">
                  <span translate="no" className="break-words">
                    {refund.reason}
                  </span>
                  {refund.dishes && (
                    <span translate="no" className="block break-words">
                      {refund.dishes}
                    </span>
                  )}
                  <span className="block text-muted text-xs">
                    {formatVenueDayTime(refund.at, timezone)}
                    {refund.by && <span translate="no">{` · ${refund.by}`}</span>}
                  </span>
                </span>
                <span className="shrink-0 text-right">
                  <strong>{money(refund.amount)}</strong>
                  {refund.method === null && (
                    <span className="block text-warning text-xs">Owed</span>
                  )}
                </span>
              </li>
            ))}
          </ul>
        </section>
      )}
    </div>
  );
}

/** How many portions of each line go back, by its id. */
type Portions = Record<string, number>;
type DishChoiceProps = {
  dishes: readonly BillDish[];
  ticked: Portions;
  /**
   * Receives the complete selection, because the form replaces its own with it.
   */
  onTick: (portions: Portions) => void;
  money: (amount: number) => string;
};

/** Whoever says which dishes go back has the tax of their rates back too. */
const DishChoice = ({ dishes, ticked, onTick, money }: DishChoiceProps) => (
  <fieldset>
    <legend className="label mb-1">For which dishes (if only for some)</legend>
    <ul className="max-h-72 divide-y divide-line overflow-y-auto">
      {dishes.map(({ id, name, qty, qty_left, worth }) => {
        // Unticking hands on `others`, which lacks this id. A 0 in its place would still show the
        // box as ticked and send the dish along.
        const { [id]: portions, ...others } = ticked;
        // Ticking starts with all portions left, and the stepper appears only if there is more
        // than one to choose from: with 2 of 3 left it starts at 2 and ends there. A line with
        // none left is shown ticked, struck through and locked. The price is that of the full
        // line, whatever the stepper says.
        return (
          <li key={id} className="flex flex-wrap items-center justify-between gap-x-3 gap-y-1 py-1">
            <label className="flex min-h-11 min-w-0 flex-1 items-center gap-3">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                disabled={qty_left === 0}
                checked={portions !== undefined || qty_left === 0}
                onChange={({ target }) =>
                  onTick(target.checked ? { ...ticked, [id]: qty_left } : others)
                }
              />
              <span className={`min-w-0 break-words ${qty_left === 0 ? "line-through" : ""}`}>
                {qty} × <span translate="no">{name}</span>
              </span>
            </label>
            {portions !== undefined && qty_left > 1 && (
              <span className="max-sm:order-last max-sm:basis-full max-sm:pl-9">
                <QuantityStepper
                  label={`Portions of ${name}`}
                  value={portions}
                  max={qty_left}
                  onChange={(value) => onTick({ ...ticked, [id]: value })}
                />
              </span>
            )}
            <span className="shrink-0">{money(worth)}</span>
          </li>
        );
      })}
    </ul>
  </fieldset>
);

type WayProps = { isChosen: boolean; onChoose: () => void; children: ReactNode };

/**
 * The shared `name` makes the browser treat the ways as one group, while `isChosen` from the form
 * decides which one is marked.
 */
const Way = ({ isChosen, onChoose, children }: WayProps) => (
  <label className="flex min-h-11 items-center gap-3">
    <input type="radio" name="way" checked={isChosen} onChange={onChoose} />
    <span>{children}</span>
  </label>
);
