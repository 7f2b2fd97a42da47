/*
 * Lets staff take loyalty points off the bill. The guests at the table and the bill's customer are
 * merged into one list, a source (one guest or the pool) is picked from it, and the entry field
 * holds the points to spend. Redeeming and giving back both go through run, which calls the
 * server, reports the bill's change through onDiscount and announces that customer records have
 * changed. Whether points are used already is read from the order, so the panel moves between
 * entry and removal only once the parent passes a renewed order. The small components below hold
 * no state and just report taps upward.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { NumberInput } from "../../core/forms/NumberInput";
import { useActiveLoyalty } from "../../core/guests/loyalty";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { PointsRefusal } from "../guests/PointsRefusal";
import { type PartysBill, useBillCustomer, useTableGuests } from "../guests/queries";
import {
  type Diner,
  distinctDiners,
  firstSource,
  type PointsSource,
  pointsFor,
  worthOf,
} from "./points";

type Props = {
  order: PartysBill & {
    customer_id: string | null;
    loyalty_points_used: number;
    loyalty_discount: number;
  };
  due: number;
  restaurant: Restaurant;
  money: (amount: number) => string;
  /** The bill has become this much smaller, or greater when it is below zero. */
  onDiscount: (discount: number) => Promise<void>;
};
type Refusal = { message: string; details?: string };

/** Pays part of the bill with the points of one guest, or of all at the table. */
export function PointsPayment({ order, due, restaurant, money, onDiscount }: Props) {
  const loyalty = useActiveLoyalty(restaurant);
  const customer = useBillCustomer(order.customer_id);
  const guests = useTableGuests(order);
  const changed = useRecordsChanged();
  const [isOpen, setIsOpen] = useState(false);
  // Stays undefined until somebody taps a source, so that the default can still follow the guests
  // while they load.
  const [chosen, setChosen] = useState<PointsSource>();
  // Kept as text so that the field can be empty; the quick amounts write into it too.
  const [entry, setEntry] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const [success, setSuccess] = useState("");
  const [refusal, setRefusal] = useState<Refusal | null>(null);

  // The bill's customer may also sit among the guests. Duplicates go by id, and the entry with
  // more points is kept.
  const diners = distinctDiners(customer ? [...guests, customer] : guests);
  // Stands below the hooks, since React needs the same hooks in the same order on each render.
  // From here on there is at least one diner.
  if (!loyalty.enabled || diners.length === 0) return null;

  const { redeem_value: value, min_redeem: fewest } = loyalty;
  // With a single diner a pool would equal that guest's own balance, so it is not offered.
  const canPool = loyalty.allow_pooling && diners.length > 1;
  const pooled = diners.reduce((sum, { points }) => sum + points, 0);
  // A tap wins over the default, which is the bill's customer if listed, then the pool if allowed,
  // then the first diner.
  const source = chosen ?? firstSource(diners, order.customer_id, canPool);
  const diner = diners.find(({ id }) => id === source);
  // A chosen guest who is no longer in the list counts as 0 points.
  const available = source === "pool" ? pooled : (diner?.points ?? 0);
  // For 120 due and 300 points worth 1 each, most is 120 and half is 60; all is undefined because
  // the whole balance would exceed the bill.
  const offered = pointsFor(due, available, value);
  // An empty or unreadable entry becomes 0, which keeps the deduct button disabled; 12.7 becomes
  // 12.
  const points = Math.floor(Number(entry) || 0);
  // Held at zero because whole points can be worth more than the bill: 100.50 due at 1 a point
  // takes 101 points, which would leave −0.50.
  const left = Math.max(0, due - worthOf(points, value));
  const isUsed = order.loyalty_points_used > 0;

  // The shared course of both server calls. told turns a reply into the bill's change and the
  // message to show; it runs only when there is no error, so it may rely on the data. Reply is the
  // caller's claim about that data and is not checked at run time.
  async function run<Reply>(
    call: () => PromiseLike<{ error: Refusal | null; data: unknown }>,
    told: (reply: Reply) => { discount: number; text: string },
  ) {
    setIsBusy(true);
    setSuccess("");
    const { error, data } = await call();
    // A null error also takes away the refusal of an earlier attempt.
    setRefusal(error);
    if (!error) {
      const { discount, text } = told(data as Reply);
      // Both are awaited before the message appears and the buttons unlock, so no second tap can
      // work on the old bill while they run.
      await Promise.all([onDiscount(discount), changed("customers")]);
      setSuccess(text);
      setEntry("");
    }
    setIsBusy(false);
  }

  // Also handed to PointsRefusal as onAllowed, so an allowed retry sends the same kind of request,
  // built from the current source and entry. For the pool no customer id is sent, only the pooling
  // flag; a null source is turned into undefined.
  const redeem = () =>
    run(
      () =>
        supabase.rpc("pos_redeem_points", {
          p_order_id: order.id,
          p_points: points,
          p_customer_id: source === "pool" ? undefined : source || undefined,
          p_use_pooling: source === "pool",
        }),
      (reply: { discount_value: number; points_redeemed: number }) => ({
        discount: reply.discount_value,
        text: `Deducted ${money(reply.discount_value)} using ${reply.points_redeemed} points!`,
      }),
    );

  // Undoes the redemption on the order. The discount is passed with its sign turned, so 50 taken
  // off before is reported as −50 and the bill grows again. The amount comes from the order, not
  // from the reply.
  const giveBack = () =>
    run(
      () => supabase.rpc("clear_redeemed_points", { p_order: order.id }),
      () => ({
        discount: -order.loyalty_discount,
        text: "Redeemed points removed and restored to account.",
      }),
    );

  return (
    <CollapsibleSection
      title="Loyalty points"
      icon="🎁"
      subtitle={
        isUsed
          ? `${order.loyalty_points_used} pts applied (−${money(order.loyalty_discount)})`
          : `${pooled} pts available`
      }
      open={isOpen}
      onToggle={() => setIsOpen(!isOpen)}
      bodyClassName="grid gap-3 px-4 pt-1 pb-4"
    >
      <p className="text-muted text-sm">
        1 pt = {money(value)} · Min {fewest} pts
      </p>
      {isUsed ? (
        <div className="tone-success flex flex-wrap items-center justify-between gap-2 rounded-xl px-3 py-2">
          ✓ {order.loyalty_points_used} pts redeemed (−{money(order.loyalty_discount)} discount
          deducted)
          <button
            type="button"
            className="btn btn-sm"
            title="Remove points discount and restore points"
            disabled={isBusy}
            onClick={giveBack}
          >
            ✕ Remove
          </button>
        </div>
      ) : (
        <>
          <Sources
            diners={diners}
            pooled={canPool ? pooled : undefined}
            fewest={fewest}
            source={source}
            worth={(amount) => money(worthOf(amount, value))}
            onChoose={(id) => {
              setChosen(id);
              // The typed points were meant for the former source, whose balance may differ; a
              // refusal shown for it goes as well.
              setEntry("");
              setRefusal(null);
            }}
          />
          {available < fewest && (
            <p className="text-sm text-warning">
              ⚠️ {source === "pool" ? "Pooled balance" : (diner?.name ?? "Selected guest")} has{" "}
              {available} pts. Minimum {fewest} points required to qualify.
            </p>
          )}
          {available >= fewest && due > 0 && (
            <>
              <div className="flex flex-wrap gap-2">
                <Amount points={offered.most} onPick={setEntry}>
                  Max for Bill ({offered.most} pts = −{money(worthOf(offered.most, value))})
                </Amount>
                {offered.half && (
                  <Amount points={offered.half} onPick={setEntry}>
                    50% ({offered.half} pts)
                  </Amount>
                )}
                {offered.all && offered.all !== offered.most && (
                  <Amount points={offered.all} onPick={setEntry}>
                    All Points ({offered.all} pts)
                  </Amount>
                )}
              </div>
              <div className="flex items-center gap-2">
                <NumberInput
                  decimals={0}
                  className="input w-28"
                  min={1}
                  max={available}
                  aria-label="Points to deduct"
                  placeholder={`e.g. ${offered.most}`}
                  value={entry}
                  onChange={setEntry}
                />
                <button
                  type="button"
                  className="btn btn-primary flex-1"
                  disabled={isBusy || points <= 0 || points > available}
                  aria-busy={isBusy}
                  onClick={redeem}
                >
                  {isBusy ? "Applying…" : "✓ Deduct from Bill"}
                </button>
              </div>
              {points > 0 && (
                <p className="text-sm">
                  = −{money(Math.min(due, worthOf(points, value)))} off{" "}
                  {left <= 0.001 ? "(Bill fully covered!)" : `(${money(left)} left)`}
                </p>
              )}
            </>
          )}
        </>
      )}
      {refusal && <PointsRefusal refusal={refusal} orderId={order.id} onAllowed={redeem} />}
      {success && (
        <p role="status" className="text-success">
          {success}
        </p>
      )}
    </CollapsibleSection>
  );
}

type SourcesProps = {
  diners: readonly Diner[];
  /** Everybody's points, where they may be put together. */
  pooled?: number;
  /**
   * Serves here only to mark guests below the minimum; they can still be chosen, and the parent
   * then shows the warning instead of the entry field.
   */
  fewest: number;
  source?: PointsSource | null;
  worth: (points: number) => string;
  onChoose: (source: PointsSource) => void;
};

function Sources({ diners, pooled, fewest, source, worth, onChoose }: SourcesProps) {
  // A lone diner leaves nothing to choose, so plain text replaces the buttons. The length check
  // proves that the entry exists, which the cast tells the compiler.
  if (diners.length === 1) return <p>👤 {describe(diners[0] as Diner, worth)}</p>;
  return (
    <div className="flex flex-wrap gap-2">
      {pooled !== undefined && (
        <SourceButton isChosen={source === "pool"} onChoose={() => onChoose("pool")}>
          🤝 Pool All Diners ⭐ {pooled} pts ({worth(pooled)})
        </SourceButton>
      )}
      {diners.map((diner) => (
        <SourceButton
          key={diner.id}
          isChosen={source === diner.id}
          onChoose={() => onChoose(diner.id)}
        >
          👤 {describe(diner, worth)}
          {diner.points < fewest && ` (<${fewest})`}
        </SourceButton>
      ))}
    </div>
  );
}

const describe = ({ name, points }: Diner, worth: SourcesProps["worth"]) =>
  `${name} ⭐ ${points} pts (${worth(points)})`;

type ButtonProps = { isChosen: boolean; onChoose: () => void; children: React.ReactNode };

function SourceButton({ isChosen, onChoose, children }: ButtonProps) {
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      className={`btn btn-sm ${isChosen ? "tone-primary" : ""}`}
      onClick={onChoose}
    >
      <span>{children}</span>
    </button>
  );
}

type AmountProps = { points: number; onPick: (entry: string) => void; children: React.ReactNode };

/**
 * Only fills the entry field; nothing is deducted until the cashier presses the deduct button.
 */
const Amount = ({ points, onPick, children }: AmountProps) => (
  <button type="button" className="btn btn-sm" onClick={() => onPick(String(points))}>
    <span>{children}</span>
  </button>
);
