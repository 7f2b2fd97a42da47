import type { TaxAtRate } from "../../core/taxes";
import type { Money } from "./menu-context";

/** Below the total of a receipt. */
export const IncludedTaxes = ({ taxes, money }: { taxes: readonly TaxAtRate[]; money: Money }) =>
  taxes
    .filter(({ tax }) => tax > 0)
    .map(({ rate, tax }) => (
      <p key={rate} className="flex justify-between gap-3 text-muted text-sm">
        <span>{`Tax included (${rate}%)`}</span>
        <span>{money(tax)}</span>
      </p>
    ));
