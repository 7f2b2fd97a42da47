/*
 * Walks through the start of a new order: first its type, then a table for dine-in or an address
 * for delivery, while takeaway starts at once. The step decides both the title and the body of one
 * modal. The three ways of starting an order meet in start, which locks the buttons until the
 * caller's onStart settles. A table that already has a bill leaves this path and goes to
 * onOpenExisting instead.
 */
import { useState } from "react";
import { useRestaurant } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import {
  isPayFirst,
  PAYMENT_TIMING_OPTIONS,
  paymentTiming,
  useServiceWorkflows,
} from "../../core/workflows/journeys";
import type { OrderStart } from "../order/start-order";
import { DeliveryForm } from "./DeliveryForm";
import { TablePicker } from "./TablePicker";

type Props = {
  open: boolean;
  onClose: () => void;
  onStart: (start: OrderStart) => Promise<void>;
  onOpenExisting: (orderId: string) => void;
  /** What happens to a dish that was tapped before there was an order. */
  hint?: string;
};

/**
 * The keys double as the names of the steps, since the step state is typed by them; a new step
 * needs a title here.
 */
const TITLES = { type: "New order", table: "Pick a table", delivery: "Delivery details" };

export function NewOrderDialog({ open, onClose, onStart, onOpenExisting, hint }: Props) {
  const workflows = useServiceWorkflows(useRestaurant());
  const [step, setStep] = useState<keyof typeof TITLES>("type");
  // Kept here and not in TablePicker, which is unmounted when the step changes, so the chosen
  // floor plan survives a trip back to the first step.
  const [planId, setPlanId] = useState<string>();
  const [isBusy, setIsBusy] = useState(false);

  // Looks up the label of the payment timing set for a service, in lower case for the small line
  // of its button. An id without a matching option gives undefined, and that line stays empty.
  const timing = (service: "takeaway" | "delivery") => {
    const id = paymentTiming(workflows, service);
    const option = PAYMENT_TIMING_OPTIONS[service].find((known) => known.id === id);
    return option?.label.toLowerCase();
  };

  async function start(request: OrderStart) {
    // Ignores a second request while the first is still running.
    if (isBusy) return;
    setIsBusy(true);
    try {
      await onStart(request);
      // Reached only when onStart resolves. A rejection skips it, so the guest details or the
      // table list stay on screen, while the finally block still unlocks the buttons.
      setStep("type");
    } finally {
      setIsBusy(false);
    }
  }

  // The step lives outside the Modal, so while this component stays mounted a reopened dialog
  // would otherwise begin where the last one was left.
  function close() {
    setStep("type");
    onClose();
  }

  return (
    <Modal open={open} wide onClose={close} title={TITLES[step]}>
      {step === "type" && (
        <div className="grid gap-4">
          {hint && <p className="tone-primary rounded-xl px-4 py-3 font-semibold">➕ {hint}</p>}
          <div className="grid gap-3 sm:grid-cols-3">
            <TypeButton
              icon="🪑"
              name="Dine‑in"
              detail={isPayFirst(workflows, "dine_in") ? "table · pay first" : "choose a table"}
              disabled={isBusy}
              onClick={() => setStep("table")}
            />
            <TypeButton
              icon="🥡"
              name="Takeaway"
              detail={timing("takeaway")}
              disabled={isBusy}
              onClick={() => start({ channel: "takeaway" })}
            />
            <TypeButton
              icon="🛵"
              name="Delivery"
              detail={timing("delivery")}
              disabled={isBusy}
              onClick={() => setStep("delivery")}
            />
          </div>
        </div>
      )}
      {step === "table" && (
        <TablePicker
          planId={planId}
          onChoosePlan={setPlanId}
          isBusy={isBusy}
          onBack={() => setStep("type")}
          onPick={(table_id) => start({ channel: "dine_in", table_id })}
          onOpenExisting={(orderId) => {
            // Opening an existing bill goes through neither start nor close, so the step has to be
            // reset here as well.
            setStep("type");
            onOpenExisting(orderId);
          }}
        />
      )}
      {step === "delivery" && (
        <DeliveryForm
          isBusy={isBusy}
          onBack={() => setStep("type")}
          onStart={(meta) => start({ channel: "delivery", meta })}
        />
      )}
    </Modal>
  );
}

type TypeButtonProps = {
  icon: string;
  name: string;
  detail?: string;
  disabled: boolean;
  onClick: () => void;
};

function TypeButton({ icon, name, detail, disabled, onClick }: TypeButtonProps) {
  return (
    <button
      type="button"
      className="btn min-h-20 justify-start gap-4 px-5 py-4 text-start sm:min-h-40 sm:flex-col sm:justify-center sm:text-center"
      disabled={disabled}
      onClick={onClick}
    >
      <span className="text-4xl">{icon}</span>
      <span className="grid">
        <span className="font-extrabold text-xl">{name}</span>
        <span className="font-medium text-muted text-sm">{detail}</span>
      </span>
    </button>
  );
}
