/*
 * Shows what a stock count found: the expected and counted quantity of each item, the difference
 * and its value, with the sum in the footer. The parent decides through `rows` whether it is open:
 * null closes it, and a list opens it, even an empty one. Closing only calls `onClose`, so the
 * parent has to set `rows` back to null.
 */
import { formatMoney, roundMoney } from "../../core/money";
import { useRestaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import type { CountResult } from "./queries";
import { formatStockQty } from "./stock";

type Props = { rows: readonly CountResult[] | null; onClose: () => void };

/**
 * Zero takes the success colour, as nothing is missing then.
 */
const inkOf = (value: number) => (value < 0 ? "text-danger" : "text-success");

export function CountResultsDialog({ rows, onClose }: Props) {
  const { currency, locale } = useRestaurant();
  const money = (amount: number) => formatMoney(amount, currency, locale);
  // Also runs while the dialog is closed, when null counts as an empty list. Losses and surpluses
  // offset each other: -120 and 20 make -100.
  const total = roundMoney((rows ?? []).reduce((sum, { value }) => sum + value, 0));
  return (
    <Modal
      open={rows !== null}
      onClose={onClose}
      title="Count results"
      footer={
        <div className="flex items-center justify-between gap-3">
          <p className="font-bold">
            Total difference <span className={inkOf(total)}>{money(total)}</span>
          </p>
          <button type="button" className="btn btn-primary" onClick={onClose}>
            Done
          </button>
        </div>
      }
    >
      <ul className="divide-y divide-line">
        {rows?.map(({ name, unit, expected, counted, diff, value }) => (
          <li key={name} className="flex justify-between gap-3 py-3">
            <div className="min-w-0">
              <p className="font-bold">{name}</p>
              <p className="text-muted text-sm">
                expected {formatStockQty(expected)} → counted {formatStockQty(counted)} {unit}
              </p>
            </div>
            <div className="shrink-0 text-right">
              <p className={`font-bold ${inkOf(diff)}`}>
                {diff > 0 && "+"}
                {formatStockQty(diff)}
              </p>
              <p className="text-muted text-sm">{money(value)}</p>
            </div>
          </li>
        ))}
      </ul>
    </Modal>
  );
}
