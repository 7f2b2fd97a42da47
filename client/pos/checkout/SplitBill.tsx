import { useState } from "react";
import { equalShare, parsePadAmount } from "./tender";

type Props = {
  due: number;
  pay: string;
  onPick: (pay: string) => void;
  money: (amount: number) => string;
};

const SHARES = [
  { ways: 1, label: "Full", title: "Pay the whole balance" },
  { ways: 2, label: "½ (2 ways)", title: "Split 2 ways (50%)" },
  { ways: 3, label: "⅓ (3 ways)", title: "Split 3 ways" },
  { ways: 4, label: "¼ (4 ways)", title: "Split 4 ways" },
];

/** Equal shares of what is left to pay: after each one the rest is split anew. */
export function SplitBill({ due, pay, onPick, money }: Props) {
  const [isCustom, setIsCustom] = useState(false);
  const [count, setCount] = useState("5");
  const share = (ways: number) => String(ways === 1 ? due : equalShare(due, ways));
  const amount = parsePadAmount(pay);

  return (
    <section className="flex flex-col gap-2">
      <p className="flex justify-between text-muted text-sm">
        Bill Split:
        {amount > 0 && amount < due && (
          <span>
            Charging {money(amount)} of {money(due)}
          </span>
        )}
      </p>
      <div className="kv-pill-rail kv-pill-rail-md-wrap gap-1.5">
        {SHARES.map(({ ways, label, title }) => {
          const isChosen = !isCustom && pay === share(ways);
          return (
            <button
              key={ways}
              type="button"
              title={title}
              className={`btn btn-sm px-2 ${isChosen ? "btn-primary" : ""}`}
              aria-pressed={isChosen}
              onClick={() => {
                setIsCustom(false);
                onPick(share(ways));
              }}
            >
              {label}
            </button>
          );
        })}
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
          {[5, 6, 8, 10].map((ways) => (
            <button
              key={ways}
              type="button"
              className={`btn btn-sm ${pay === share(ways) ? "btn-primary" : ""}`}
              aria-pressed={pay === share(ways)}
              onClick={() => onPick(share(ways))}
            >
              {ways}
            </button>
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
            onClick={() => onPick(share(Math.max(2, Number.parseInt(count, 10) || 2)))}
          >
            Apply
          </button>
        </div>
      )}
    </section>
  );
}
