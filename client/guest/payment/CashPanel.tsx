/*
 * Lets the guest say how much cash they will hand over, shows the change that follows, and takes a
 * note for the waiter. The chosen amount and the note live in the parent, which gets them back
 * through `onTendered` and `onNote`.
 */
import { roundMoney } from "../../core/money";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { cashTenderOptions } from "./amounts";

type Props = {
  total: number;
  currency: string;
  tendered: number;
  note: string;
  money: (amount: number) => string;
  onTendered: (amount: number) => void;
  onNote: (note: string) => void;
};

/**
 * The choices are worked out again from the total on each render. The one equal to the total is
 * labelled "Exact", and the others show only their amount.
 */
export function CashPanel({ total, currency, tendered, note, money, onTendered, onNote }: Props) {
  // With a total of 430 and 500 tendered this is 70, and the change line appears. At zero or
  // below, the line is left out.
  const change = roundMoney(tendered - total);
  return (
    <section className="grid gap-3 rounded-2xl border border-line p-4">
      <div>
        <h3 className="font-bold">Pay cash at your table</h3>
        <p className="text-muted text-sm">
          Choose the cash amount you are handing over — your waiter will come to collect it and
          bring any change.
        </p>
      </div>
      <div className="grid gap-1">
        <p className="font-semibold text-sm" aria-hidden="true">
          Amount handing over:
        </p>
        <SegmentedButtons
          label="Amount handing over"
          options={cashTenderOptions(total, currency).map((value) => ({
            value,
            label: value === total ? `Exact (${money(value)})` : money(value),
          }))}
          value={tendered}
          onChange={onTendered}
        />
      </div>
      {change > 0 && <p className="text-sm">Your waiter will bring {money(change)} in change</p>}
      <input
        className="input"
        aria-label="Note for waiter"
        maxLength={200}
        placeholder="Optional note for waiter (e.g. need smaller notes)"
        value={note}
        onChange={({ target }) => onNote(target.value)}
      />
    </section>
  );
}
