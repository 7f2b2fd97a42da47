import type { ReactNode } from "react";

type Props = { picture?: ReactNode; label?: string; price: string; children: ReactNode };

/** What a row says while it is folded. The price goes below the rest where there is little room. */
export const PricedSummary = ({ picture, label, price, children }: Props) => (
  <span className="@container flex flex-wrap items-center gap-x-3 gap-y-1">
    {picture}
    <span className="grid min-w-0 flex-1 gap-1">{children}</span>
    <span
      className={`flex @md:grid @max-md:basis-full items-baseline @md:justify-items-end @md:gap-0 gap-2 ${picture ? "@max-md:ps-17" : ""}`}
    >
      {label && <span className="text-muted text-sm">{label}</span>}
      <b className="text-lg">{price}</b>
    </span>
  </span>
);
