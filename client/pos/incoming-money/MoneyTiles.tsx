import { roundMoney } from "../../core/money";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import type { MoneyTotals } from "./queries";

type Props = { totals: MoneyTotals | undefined; money: (amount: number) => string };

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
  const sum = roundMoney(all.reduce((total, each) => total + each.sum, 0));
  const waiting = totals?.waiting ? ` · ${totals.waiting} waiting` : "";
  const show = (amount: number) => (totals ? money(amount) : "…");
  return (
    <StatRow label="Incoming money" className="sm:grid-cols-2 lg:grid-cols-5">
      <StatTile
        label="💰 Total Received"
        value={show(sum)}
        hint={`${receivedCount(totals)} confirmed${waiting}`}
        accentClass="sm:col-span-2 lg:col-span-1"
      />
      <StatTile
        label="📲 UPI (QR / Apps)"
        value={show(upi.sum)}
        hint={`${upi.count} UPI payments`}
      />
      <StatTile
        label="📡 SoftPOS & EDC"
        value={show(softpos.sum)}
        hint={`${softpos.count} SoftPOS / terminal`}
      />
      <StatTile
        label="💳 Card & Bank"
        value={show(card.sum)}
        hint={`${card.count} card settlements`}
      />
      <StatTile
        label="💵 Cash & Vouchers"
        value={show(other.sum)}
        hint={`${other.count} cash / voucher`}
      />
    </StatRow>
  );
}

export const receivedCount = (totals: MoneyTotals | undefined) =>
  Object.values(totals?.received ?? {}).reduce((total, { count }) => total + count, 0);
