import { useState } from "react";
import { useApp } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";

/** The order that a colleague opened at a table which still looked free here. */
export type TakenTable = {
  order_id: string;
  order_no: number;
  table: string;
  opened_by: string | null;
  guest_count: number;
  customer_name: string | null;
  /** Whoever is being seated here from a list of the host's may be the party of this order. */
  may_be_theirs?: boolean;
};

/** Reads from a refusal who was faster at the table; nothing when it was refused for another reason. */
export function readTakenTable(error: object | null): TakenTable | undefined {
  if (!error || !("code" in error) || error.code !== "PT409" || !("details" in error)) return;
  const details: object = JSON.parse(String(error.details));
  return "order_id" in details ? (details as TakenTable) : undefined;
}

function whom({ customer_name, guest_count }: TakenTable) {
  const party = `${guest_count} ${guest_count === 1 ? "guest" : "guests"}`;
  return customer_name ? `${customer_name} (${party})` : party;
}

type Choice = "open" | "share" | "theirs" | undefined;
type Question = TakenTable & { answer: (choice: Choice) => void };

/** Tells who was faster, and asks whether to go on with their order or to seat one more party. */
export function useTakenTable() {
  const [question, setQuestion] = useState<Question>();
  const { can } = useApp();

  const ask = (taken: TakenTable) =>
    new Promise<Choice>((answer) => setQuestion({ ...taken, answer }));
  function close(choice?: Choice) {
    question?.answer(choice);
    setQuestion(undefined);
  }

  const dialog = (
    <Modal
      open={question !== undefined}
      onClose={close.bind(null, undefined)}
      title={`Table ${question?.table} is taken`}
    >
      {question && (
        <div className="grid gap-3 pb-2">
          <p>
            {question.opened_by ?? "A colleague"} has just opened order #{question.order_no} there,
            for {whom(question)}.
          </p>
          {can("pos") && (
            <button type="button" className="btn btn-primary btn-op" onClick={() => close("open")}>
              Open order #{question.order_no}
            </button>
          )}
          {question.may_be_theirs && (
            <button type="button" className="btn btn-op" onClick={() => close("theirs")}>
              They sit here already
            </button>
          )}
          <button type="button" className="btn btn-op" onClick={() => close("share")}>
            Seat as a second party
          </button>
        </div>
      )}
    </Modal>
  );
  return { ask, dialog };
}
