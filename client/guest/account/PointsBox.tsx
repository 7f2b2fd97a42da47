/*
 * Shows who sits at a table with an account, and below that at most one loyalty box, chosen from
 * the order, the running offer and the signed-in guest. PointsBox makes that choice and hands over
 * to Redeem once the guest is signed in, loyalty is enabled and the guest is in the table's list.
 * Redeem works out what can be spent, asks pointsOffer for the limits and sends the chosen amount
 * through the account's redeem. Results are not kept here: figures are read from the state and
 * account props, so a change shows when the parent passes new ones.
 */
import { useState } from "react";
import { NumberInput } from "../../core/forms/NumberInput";
import { submits } from "../../core/ui/submits";
import type { TableState } from "../table/queries";
import { pointsOffer } from "./points";
import type { GuestAccount } from "./use-guest-account";

type Props = { state: TableState; account: GuestAccount; money: (amount: number) => string };

/** Who sits here with an account, and what points can do for the bill. */
export function PointsBox({ state, account, money }: Props) {
  const { table, table_customers: guests, loyalty, order, happy_hour: offer } = state;
  const { guest, isBusy, openDialog } = account;
  // Without an order there is no bill to pay with points, so even the guest chips stay hidden.
  if (!order) return null;
  // Used points are tested before the balance. A bill that points have covered completely still
  // shows what was saved, only without the Remove button, which needs a balance above 0.
  const used = order.loyalty_points_used;
  // The order of the cases matters. A balance of 0 or less ends the choice before any offer to
  // redeem, and a pause by the running offer comes before collecting, redeeming and signing in. A
  // guest who is missing from the table's list must collect first; only then does Redeem appear. A
  // signed-in guest with loyalty switched off falls through to nothing.
  return (
    <>
      {guests.length > 0 && (
        <div className="flex flex-wrap items-center gap-2 text-sm">
          At Table {table.label}:
          {guests.map(({ id, name, points }) => (
            <span key={id} className={`chip ${id === guest?.id ? "tone-loyalty" : ""}`}>
              {name} · {points} pts
            </span>
          ))}
          {loyalty.allow_pooling && guests.length > 1 && (
            <span className="chip tone-success">Pooling on</span>
          )}
        </div>
      )}
      {used > 0 ? (
        <Box title={`${used} Loyalty Points Applied`}>
          <div className="flex items-center justify-between gap-3">
            <p>Saving {money(order.loyalty_discount)} on this bill</p>
            {guest && order.balance > 0 && (
              <button type="button" className="btn" disabled={isBusy} onClick={account.clear}>
                Remove
              </button>
            )}
          </div>
        </Box>
      ) : order.balance <= 0 ? null : offer && !offer.allow_loyalty_points ? (
        <Box title="Loyalty Points Redemption" chip="Paused">
          <p>
            Points redemption is paused while {offer.name} is active (as per restaurant policy). You
            will still earn points on your final spend!
          </p>
        </Box>
      ) : guest && loyalty.enabled && !guests.some(({ id }) => id === guest.id) ? (
        <Box title="Your points">
          <button type="button" className="btn" disabled={isBusy} onClick={account.collect}>
            Collect points on this bill
          </button>
        </Box>
      ) : guest && loyalty.enabled ? (
        <Redeem state={state} order={order} account={account} money={money} />
      ) : (
        !guest && (
          <Box title="Have loyalty points or want to earn on this bill?">
            <p>
              Sign in to redeem your balance, or create an account in 30 seconds to earn points
              today!
            </p>
            <div className="grid grid-cols-2 gap-2">
              <button type="button" className="btn" onClick={() => openDialog("login")}>
                Log in
              </button>
              <button type="button" className="btn" onClick={() => openDialog("join")}>
                Create Account
              </button>
            </div>
          </Box>
        )
      )}
    </>
  );
}

/**
 * Keyed by the effective scope of the loyalty program; a scope that is not listed gets the local
 * label in Redeem.
 */
const SCOPES: Record<string, string> = {
  global: "🌐 Global Benefits",
  restaurant_group: "🏢 Group Benefits",
};

/** Points that were taken away by hand leave the waiting ones as they were. */
const spendable = ({ points, waiting }: { points: number; waiting: number }) =>
  Math.max(0, points - waiting);

/**
 * Only the checkbox and the typed amount are state; the rest is derived on each render, so new
 * table data changes the limits at once. The order is typed as non-null because PointsBox has
 * already returned for null. Keep the hooks above the early return for unproven guests, as React
 * needs them in the same order on each render.
 */
function Redeem({
  state,
  order,
  account,
  money,
}: Props & { order: NonNullable<TableState["order"]> }) {
  const { loyalty, table_customers: guests } = state;
  const [isPooled, setIsPooled] = useState(false);
  const [text, setText] = useState("");
  const { guest, isBusy, redeem } = account;

  // Friends who gave a number only keep their points: nobody has proven that they are theirs.
  const sharing = guests.filter(({ id, is_proven }) => is_proven || id === guest?.id);
  // Waiting points are taken off guest by guest before adding up, so one shortfall cannot eat
  // another's points: 100 points with 20 waiting and 10 points with 30 waiting give 80 + 0 = 80,
  // not 60.
  const pool = sharing.reduce((sum, one) => sum + spendable(one), 0);
  // A pool needs at least two sharing guests. The checkbox state can outlive that, for example
  // when a friend leaves, so isPooled counts only together with canPool.
  const canPool = Boolean(loyalty.allow_pooling) && sharing.length > 1;
  const here = guests.find(({ id }) => id === guest?.id);
  // The table's row for this guest goes before the signed-in record, and with neither both numbers
  // are 0.
  const { points = 0, waiting = 0 } = here ?? guest ?? {};
  // Alone, a guest with 120 points of which 50 are waiting has 70 available.
  const available = canPool && isPooled ? pool : spendable({ points, waiting });
  // The cap is the smaller of the available points and what the bill can take: 300 points at a
  // value of 1 on a bill of 60 give 60.
  const { most, minimum, choices, worth } = pointsOffer(loyalty, available, order);
  // An empty field becomes 0, which keeps Apply disabled; a fraction such as 12.7 counts as 12.
  const typed = Math.floor(Number(text));
  // The quick buttons and the typed amount both go through here, so they follow the same pooling
  // rule.
  const use = (points: number) => redeem(points, canPool && isPooled);

  // Whoever knows the number could have signed in with it.
  if (!guest?.is_proven) {
    return (
      <Box title="Your points">
        <p>
          You collect points on this bill. To see and use the points that you have saved, show that
          the account is yours.
        </p>
        <button type="button" className="btn" onClick={() => account.openDialog("prove")}>
          Show my saved points
        </button>
      </Box>
    );
  }

  // A guest whose points are all waiting sees only the note about the next bill, not the minimum.
  // The minimum is compared with the points available, not with the amount chosen: at a minimum of
  // 50, a guest with 40 gets the message and no buttons. The cap is tested last, so a bill that
  // can take no points is named as covered only to those who have enough.
  return (
    <Box
      title="Redeem Loyalty Points"
      chip={SCOPES[loyalty.effective_scope] ?? "🏪 Local Benefits"}
    >
      <p className="text-muted">
        {loyalty.program_name && `${loyalty.program_name} · `}1 pt = {money(worth(1))}
      </p>
      {canPool && (
        <label className="flex min-h-11 items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={isPooled}
            onChange={({ target }) => setIsPooled(target.checked)}
          />
          Pool points with table guests ({pool} pts total across {sharing.length} guests)
        </label>
      )}
      <p>
        Available to redeem:{" "}
        <strong>
          {available} pts ({money(worth(available))})
        </strong>
      </p>
      {waiting > 0 && <p>You can use your {waiting} welcome points from your next bill on.</p>}
      {available === 0 && waiting > 0 ? null : available < minimum ? (
        <p>Minimum {minimum} points required in account to redeem.</p>
      ) : most <= 0 ? (
        <p>Bill is already covered.</p>
      ) : (
        <>
          <div className="flex flex-wrap gap-2">
            {choices.map((points) => (
              <button
                key={points}
                type="button"
                className="btn flex-1"
                disabled={isBusy}
                onClick={() => use(points)}
              >
                {points === most
                  ? `All (${points} pts · ${money(worth(points))})`
                  : `${points} pts (${money(worth(points))})`}
              </button>
            ))}
          </div>
          <form
            className="flex gap-2"
            onSubmit={submits(async () => {
              // The field is emptied only after redeem has resolved; if it rejects, the typed
              // amount stays.
              await use(typed);
              setText("");
            })}
          >
            <NumberInput
              min={0}
              decimals={0}
              className="input min-w-0 flex-1"
              aria-label="Points to redeem"
              placeholder={most === 1 ? "1 pt" : `Custom pts (1–${most})`}
              value={text}
              onChange={setText}
            />
            <button type="submit" className="btn" disabled={isBusy || typed < 1 || typed > most}>
              Apply
            </button>
          </form>
        </>
      )}
    </Box>
  );
}

type BoxProps = { title: string; chip?: string; children: React.ReactNode };

/**
 * The common frame for the cases above; the chip is left out when there is no text for it.
 */
const Box = ({ title, chip, children }: BoxProps) => (
  <section className="kv-menu-card grid gap-2 rounded-2xl border border-line p-4 text-sm">
    <h3 className="flex flex-wrap items-center justify-between gap-2 font-bold text-base">
      <span>⭐ {title}</span>
      {chip && <span className="chip tone-loyalty">{chip}</span>}
    </h3>
    {children}
  </section>
);
