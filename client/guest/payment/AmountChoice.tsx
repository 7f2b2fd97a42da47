/*
 * Lets a guest decide how much of a bill to pay: the split, a sum of one's own and a tip. The
 * choice and the computed amounts belong to the caller; a tap goes out through onShare or onTip,
 * and the new figures come back as props. Only the part for a sum of one's own keeps state, namely
 * the typed text and the ticked lines, and it reports a plain number upwards. Ticking lines fills
 * the text, and typing clears the ticks, so the two never compete for the amount.
 */
import { useState } from "react";
import { NumberInput } from "../../core/forms/NumberInput";
import { roundMoney } from "../../core/money";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { priceOfDishes, type Share, SPLITS } from "./amounts";
import { Facts } from "./Disclosure";

/**
 * Everything shown is handed in, including the way to write money, so the caller must update
 * choice, tipPercent and amounts together after a callback or the screen contradicts itself.
 */
type Props = {
  order: {
    order_no: number;
    balance: number;
    paid: number;
    total: number;
    items: readonly { name: string; qty: number; line_total: number }[];
  };
  /**
   * A ways of 0 means a sum of one's own, held in own; 1 leaves out the share's figure, and above
   * 1 the bill is split by that number.
   */
  choice: Share;
  tips: readonly number[];
  tipPercent: number;
  /**
   * Ready for display: nothing here adds share and tip together or checks them against the
   * balance.
   */
  amounts: { share: number; tip: number; total: number };
  currency: string;
  money: (amount: number) => string;
  /**
   * Gets a whole Share each time. A new split sets own back to 0 and notes order.paid as
   * paidBefore; a new sum of one's own spreads the current choice, so that ways and paidBefore
   * stay as they were.
   */
  onShare: (share: Share) => void;
  onTip: (percent: number) => void;
};

/**
 * The field for one's own sum exists only while ways is 0, so moving to another split discards its
 * text and ticks. The tip row is left out when tips is empty; otherwise a 0 labelled "No tip" goes
 * in front. One row is asked for with up to four tips, which makes five buttons.
 */
export function AmountChoice({
  order,
  choice,
  tips,
  tipPercent,
  amounts,
  currency,
  money,
  ...on
}: Props) {
  const { share, tip, total } = amounts;
  // With ways at 3 this reads "Your share (1/3)". For 0 and 1 a fraction would make no sense, so
  // the plain words stay.
  const name = choice.ways > 1 ? `Your share (1/${choice.ways})` : "Your share";
  return (
    <section className="grid gap-3">
      <div className="rounded-2xl bg-sunk p-4">
        <Facts
          facts={[
            [`Order #${order.order_no} balance`, money(order.balance)],
            [name, choice.ways !== 1 && money(share)],
            ["Tip", tip > 0 && `+${money(tip)}`],
          ]}
        />
        <p className="mt-2 flex flex-wrap items-baseline justify-between gap-x-4 font-bold">
          Amount to pay <strong className="text-2xl">{money(total)}</strong>
        </p>
      </div>
      <Row title="Split bill">
        <SegmentedButtons
          isOneRow
          label="Split bill"
          options={SPLITS}
          value={choice.ways}
          onChange={(ways) => on.onShare({ ways, own: 0, paidBefore: order.paid })}
        />
      </Row>
      {choice.ways === 0 && (
        <OwnPart
          order={order}
          currency={currency}
          money={money}
          onChange={(own) => on.onShare({ ...choice, own })}
        />
      )}
      {tips.length > 0 && (
        <Row title="Add a tip">
          <SegmentedButtons
            isOneRow={tips.length < 5}
            label="Add a tip"
            options={[0, ...tips].map((value) => ({
              value,
              label: value ? `${value}%` : "No tip",
            }))}
            value={tipPercent}
            onChange={on.onTip}
          />
        </Row>
      )}
    </section>
  );
}

/**
 * The title is hidden from screen readers because the buttons inside carry the same words as their
 * label, which would otherwise be read twice.
 */
const Row = ({ title, children }: { title: string; children: React.ReactNode }) => (
  <div className="grid gap-1">
    <p className="font-semibold text-sm" aria-hidden="true">
      {title}
    </p>
    {children}
  </div>
);

/**
 * Takes the order's type from Props, so both stay in step; onChange here carries the bare amount,
 * which the parent wraps into a Share.
 */
type OwnProps = Pick<Props, "order" | "currency" | "money"> & { onChange: (own: number) => void };

/** A sum of one's own, typed or put together from what one had. */
function OwnPart({ order, currency, money, onChange }: OwnProps) {
  // Holds places in order.items, not names, since two lines of a bill may have the same name. This
  // relies on the lines keeping their order.
  const [chosen, setChosen] = useState<ReadonlySet<number>>(new Set());
  // Kept as text so that the field can be empty, which the number 0 couldn't express.
  const [text, setText] = useState("");

  // Adds or removes one line, then brings ticks, text and the parent's amount to the same state.
  function toggle(place: number) {
    // A copy, because React compares by identity: changing the old set in place would not count as
    // new state.
    const next = new Set(chosen);
    // delete answers false when the place wasn't in the set, and only then is it added. With 0 and
    // 2 ticked, tapping 2 leaves 0, while tapping 1 gives all three.
    if (!next.delete(place)) next.add(place);
    // Works from next, since chosen still holds the old ticks until the next render. The sum is
    // rounded for the currency before it is shown or reported, so both are the same figure.
    const price = roundMoney(priceOfDishes(order.items, next, order.total), currency);
    setChosen(next);
    // With nothing left to pay for, the field goes empty and shows its placeholder, while the
    // parent still hears 0.
    setText(price > 0 ? String(price) : "");
    onChange(price);
  }

  return (
    <div className="grid gap-2 rounded-2xl border border-line p-3">
      <label className="label">
        Amount
        <NumberInput
          min={0}
          currency={currency}
          placeholder="0"
          value={text}
          onChange={(amount) => {
            setText(amount);
            // A typed sum no longer stands for particular dishes, so the ticks go. The next tick
            // then starts from an empty set and replaces what was typed instead of adding to it.
            setChosen(new Set());
            // An emptied field reports 0, because Number turns an empty text into 0.
            onChange(Number(amount));
          }}
        />
      </label>
      <fieldset className="grid">
        <legend className="text-muted text-sm">Or tap what you had</legend>
        {order.items.map((line, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: lines of a bill only ever follow the last one
          <label key={place} className="flex min-h-11 items-center gap-3">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={chosen.has(place)}
              onChange={() => toggle(place)}
            />
            <span translate="no" className="min-w-0 flex-1 [overflow-wrap:anywhere]">
              {line.qty}× {line.name}
            </span>
            {money(line.line_total)}
          </label>
        ))}
      </fieldset>
    </div>
  );
}
