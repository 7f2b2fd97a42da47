/*
 * Offers the whole balance or an equal share of it as the amount to charge. The parent owns the
 * amount and the number of guests; a tap sends both through onPick and they come back as pay and
 * ways. Only the custom row's visibility and its typed number live here. The share is worked out
 * afresh from the balance and the payments so far, so no count of guests who have paid is stored.
 */
import { useState } from "react";
import { nextShare } from "./equal-shares";
import { parsePadAmount } from "./tender";

type Props = {
  due: number;
  /** The bill's payments so far, in their order. */
  paid: readonly number[];
  pay: string;
  /** The number of guests whose equal share is being paid. */
  ways?: number;
  currency: string;
  onPick: (pay: string, ways?: number) => void;
  money: (amount: number) => string;
};

/**
 * Larger splits belong to the custom row, which is why the initial state below compares ways with
 * 4.
 */
const SHARES = [
  { ways: 2, label: "½ (2 ways)", title: "Split 2 ways (50%)" },
  { ways: 3, label: "⅓ (3 ways)", title: "Split 3 ways" },
  { ways: 4, label: "¼ (4 ways)", title: "Split 4 ways" },
];

/** Equal shares of the bill. Once one is paid, the same button gives the next guest's. */
export function SplitBill({ due, paid, pay, ways, currency, onPick, money }: Props) {
  // Read once on mounting: a split of 6 opens the custom row at once, while later changes of ways
  // leave it as it is.
  const [isCustom, setIsCustom] = useState(ways !== undefined && ways > 4);
  // Held as text while typing. Apply brings it into 2 to 99: an empty field or 1 gives 2, and 150
  // gives 99.
  const [count, setCount] = useState(String(isCustom ? ways : 5));
  // Compared with due to light up Full, and a preset share is lit only when the two differ, so
  // those never light together.
  const amount = parsePadAmount(pay);
  // With 66.67 due, 3 guests and 33.33 paid, the payment is recognised as the first share of 100,
  // so the next is 33.34 at place 2.
  const shareOf = (guests: number) => nextShare(due, guests, paid, currency);
  const pick = (chosen: number) => onPick(String(shareOf(chosen).amount), chosen);

  return (
    <section className="flex flex-col gap-2">
      <p className="flex justify-between gap-2 text-muted text-sm">
        Bill Split:
        {amount > 0 && amount < due && (
          <span className="text-right">
            {ways && `Guest ${shareOf(ways).place} of ${ways} · `}
            Charging {money(amount)} of {money(due)}
          </span>
        )}
      </p>
      <div className="kv-pill-rail kv-pill-rail-md-wrap gap-1.5">
        <ShareButton
          title="Pay the whole balance"
          isChosen={!isCustom && amount === due}
          onPick={() => {
            setIsCustom(false);
            // Leaving out ways ends the split, as the whole balance is no guest's share.
            onPick(String(due));
          }}
        >
          Full
        </ShareButton>
        {SHARES.map(({ label, title, ...share }) => (
          <ShareButton
            key={share.ways}
            title={title}
            isChosen={!isCustom && amount !== due && share.ways === ways}
            onPick={() => {
              setIsCustom(false);
              pick(share.ways);
            }}
          >
            {label}
          </ShareButton>
        ))}
        <button
          type="button"
          title="Custom N-way split"
          className={`btn btn-sm px-2 ${isCustom ? "btn-primary" : ""}`}
          aria-expanded={isCustom}
          onClick={() => setIsCustom(!isCustom)}
        >
          ÷ Custom N
        </button>
      </div>
      {isCustom && (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-muted text-sm">Split by:</span>
          {[5, 6, 8, 10].map((guests) => (
            <ShareButton
              key={guests}
              title={`Split ${guests} ways`}
              isChosen={guests === ways}
              onPick={() => pick(guests)}
            >
              {guests}
            </ShareButton>
          ))}
          <input
            type="number"
            className="input w-20"
            aria-label="Number of shares"
            min={2}
            max={99}
            value={count}
            onChange={(event) => setCount(event.target.value)}
          />
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => pick(Math.min(99, Math.max(2, Number.parseInt(count, 10) || 2)))}
          >
            Apply
          </button>
        </div>
      )}
    </section>
  );
}

type ShareButtonProps = {
  title: string;
  isChosen: boolean;
  onPick: () => void;
  children: React.ReactNode;
};

const ShareButton = ({ title, isChosen, onPick, children }: ShareButtonProps) => (
  <button
    type="button"
    title={title}
    className={`btn btn-sm px-2 ${isChosen ? "btn-primary" : ""}`}
    aria-pressed={isChosen}
    onClick={onPick}
  >
    {children}
  </button>
);
