import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import type { PaidOrder } from "../queries";

type PaidTable = {
  table: { id: string; label: string; status?: string };
  paid: readonly PaidOrder[];
};
type Choice = "left" | "order" | undefined;
type Question = PaidTable & { mayOrder: boolean; answer: (choice: Choice) => void };

/**
 * Before a table is freed or given to others whose guests have paid and still wait for food: have they left? They
 * may also want to order more. Who opens a bill at a table that nobody has cleaned is asked in any case: those who
 * have left would read it on their phones.
 */
export function useGuestsLeft() {
  const changed = useRecordsChanged();
  const [question, setQuestion] = useState<Question>();
  const [isBusy, setIsBusy] = useState(false);

  /** A table that waits for nothing is free to take at once. */
  const ask = (place: PaidTable, { mayOrder = false, opensBill = false } = {}) =>
    place.paid.length === 0 && !(opensBill && place.table.status === "needs_cleaning")
      ? Promise.resolve<Choice>("left")
      : new Promise<Choice>((answer) => setQuestion({ ...place, mayOrder, answer }));

  function close(choice?: Choice) {
    question?.answer(choice);
    setQuestion(undefined);
  }
  async function letGo() {
    setIsBusy(true);
    const { ok } = await runWithToast(() =>
      supabase.rpc("guests_have_left", { p_table: question?.table.id ?? null }),
    );
    setIsBusy(false);
    if (!ok) return;
    changed("orders", "order_items", "dining_tables");
    close("left");
  }

  const dialog = (
    <Modal
      open={question !== undefined}
      onClose={close.bind(null, undefined)}
      title={`Table ${question?.table.label} has paid`}
    >
      {question && (
        <div className="grid gap-3 pb-2">
          {question.paid.length > 0 && (
            <p>
              Still to be served:{" "}
              <strong>{question.paid.map(({ dishes }) => dishes).join(", ")}</strong>
            </p>
          )}
          <button
            type="button"
            className="btn btn-primary btn-op"
            disabled={isBusy}
            aria-busy={isBusy}
            onClick={letGo}
          >
            Guests have left
          </button>
          {question.mayOrder && (
            <button
              type="button"
              className="btn btn-op"
              disabled={isBusy}
              onClick={() => close("order")}
            >
              They order more
            </button>
          )}
        </div>
      )}
    </Modal>
  );
  return { ask, dialog };
}
