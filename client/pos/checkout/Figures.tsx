import type { ReactNode } from "react";

type Props = {
  orderNo: number;
  due: number;
  /** What the guest hands over and gets back, for cash. */
  cash?: { received: number; change: number };
  money: (amount: number) => string;
  children?: ReactNode;
};

/** What the cashier and the guest look at. On a phone it stays in view while the rest scrolls. */
export function Figures({ orderNo, due, cash, money, children }: Props) {
  const values = [due, cash?.received ?? 0].map(money);
  // Three of a phone's lines would be lost to long amounts that don't fit beside each other.
  const size = values.some((value) => value.length > 9) ? "text-lg" : "text-2xl";
  return (
    <header className="bg-surface max-md:sticky max-md:-top-1 max-md:z-10 max-md:-mx-5 max-md:border-line max-md:border-b max-md:px-5 max-md:pb-2 md:col-span-2">
      <div
        className={`flex flex-wrap items-end justify-between gap-x-3 gap-y-1 md:grid md:grid-cols-3 ${size} sm:text-4xl`}
      >
        <Figure value={values[0]}>
          Balance due · <span className="max-sm:hidden">Order </span>#{orderNo}
        </Figure>
        {cash && <Figure value={values[1]}>Received</Figure>}
        {cash && (
          <Figure
            value={money(Math.abs(cash.change))}
            ink={cash.change < 0 ? "text-danger" : "text-success"}
          >
            {cash.change < 0 ? "Short by" : "Change due"}
          </Figure>
        )}
      </div>
      {children}
    </header>
  );
}

type FigureProps = { value?: string; ink?: string; children: ReactNode };

const Figure = ({ value, ink = "", children }: FigureProps) => (
  <div>
    <p className="text-muted text-xs sm:text-sm">{children}</p>
    <p className={`font-bold leading-tight ${ink}`}>{value}</p>
  </div>
);
