/*
 * Sums up received money in one row of tiles: a total first, then UPI, terminal, card and the
 * rest. The overall sum is added up here from those four, while the number of confirmed payments
 * comes from `receivedCount`, which goes over whatever kinds the answer holds. Until the totals
 * arrive, each value and hint shows "…", so that loading isn't taken for a day of zeros.
 */
import { roundMoney } from "../../core/money";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import type { MoneyTotals } from "./queries";

type Props = { totals: MoneyTotals | undefined; money: (amount: number) => string };

/**
 * Fills in for a kind that `received` leaves out. Several kinds can share this one object, so it
 * must not be changed.
 */
const NOTHING = { sum: 0, count: 0 };

/** What the filters find, in all and by kind of source. */
export function MoneyTiles({ totals, money }: Props) {
  const {
    upi = NOTHING,
    softpos = NOTHING,
    card = NOTHING,
    other = NOTHING,
  } = totals?.received ?? {};
  const all = [upi, softpos, card, other];
  // Rounded after adding, because binary fractions drift: 0.1 + 0.2 gives 0.30000000000000004.
  const sum = roundMoney(all.reduce((total, each) => total + each.sum, 0));
  // Left out when nothing waits, so the hint then ends at "confirmed".
  const waiting = totals?.waiting ? ` · ${totals.waiting} waiting` : "";
  /** A day whose payments are still being loaded isn't one without any. */
  const hint = (text: string) => (totals ? text : "…");
  const show = (amount: number) => (totals ? money(amount) : "…");
  return (
    <StatRow
      label="Incoming money"
      className="sm:grid-cols-6 sm:*:col-span-2 sm:*:nth-last-[-n+2]:col-span-3 lg:grid-cols-5 lg:*:col-span-1!"
    >
      <StatTile
        label="💰 Total Received"
        value={show(sum)}
        hint={hint(`${receivedCount(totals)} confirmed${waiting}`)}
      />
      <StatTile
        label="📲 UPI (QR / Apps)"
        value={show(upi.sum)}
        hint={hint(`${upi.count} UPI payments`)}
      />
      <StatTile
        label="📡 SoftPOS & EDC"
        value={show(softpos.sum)}
        hint={hint(`${softpos.count} SoftPOS / terminal`)}
      />
      <StatTile
        label="💳 Card & Bank"
        value={show(card.sum)}
        hint={hint(`${card.count} card settlements`)}
      />
      <StatTile
        label="💵 Cash & Vouchers"
        value={show(other.sum)}
        hint={hint(`${other.count} cash / voucher`)}
      />
    </StatRow>
  );
}

/**
 * Gives 0 both for totals that aren't there yet and for a day without payments.
 */
export const receivedCount = (totals: MoneyTotals | undefined) =>
  Object.values(totals?.received ?? {}).reduce((total, { count }) => total + count, 0);
