/*
 * Offers the payment timings of one service type as a grid of buttons of which one can be chosen.
 * The choice lives with the parent: a click only reports the option's id, and the mark moves once
 * that id comes back as the value.
 */
import { Icon } from "../../../core/ui/Icon";
import { PAYMENT_TIMING_OPTIONS } from "../../../core/workflows/journeys";
import type { ServiceType } from "../../../core/workflows/steps";

/**
 * The value is a plain string compared with the option ids. If it matches none of the service's
 * options, no button is marked.
 */
type Props = { service: ServiceType; value: string; onChoose: (timing: string) => void };

/**
 * The chosen option is shown by aria-pressed, which also drives the border colour, and by the
 * check icon. Both test the same equality, so they have to change together.
 */
export function PaymentTimings({ service, value, onChoose }: Props) {
  return (
    <div className="grid gap-2 sm:grid-cols-2">
      {PAYMENT_TIMING_OPTIONS[service].map(({ id, label, detail }) => (
        <button
          key={id}
          type="button"
          aria-pressed={id === value}
          onClick={() => onChoose(id)}
          className="focus-ring flex items-start gap-2 rounded-xl border-2 border-line bg-surface p-3 text-start text-sm disabled:opacity-60 aria-pressed:border-brand-600"
        >
          <span className="min-w-0 flex-1">
            <strong className="block text-base">{label}</strong>
            <span className="text-muted">{detail}</span>
          </span>
          {id === value && <Icon name="check-circle" className="text-success" />}
        </button>
      ))}
    </div>
  );
}
