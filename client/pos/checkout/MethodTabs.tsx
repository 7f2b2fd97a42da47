/*
 * Draws one toggle button for each offered tender and passes the id of a tapped one to onChoose.
 * It keeps no state, so the highlight moves only when the parent hands back a new chosen.
 */
import type { PaymentWay } from "../../core/payments/ways";
import type { Tender } from "./tender-methods";

type Props = {
  offered: readonly Tender[];
  chosen: PaymentWay;
  onChoose: (method: PaymentWay) => void;
};

export const MethodTabs = ({ offered, chosen, onChoose }: Props) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
  <div role="group" aria-label="Payment method" className="grid auto-cols-fr grid-flow-col gap-2">
    {offered.map(({ id, label, icon }) => (
      <button
        key={id}
        type="button"
        className={`btn h-auto flex-col gap-0 px-1 py-2 ${id === chosen ? "btn-primary" : ""}`}
        aria-pressed={id === chosen}
        onClick={() => onChoose(id)}
      >
        <span className="text-2xl" aria-hidden="true">
          {icon}
        </span>
        {label}
      </button>
    ))}
  </div>
);
