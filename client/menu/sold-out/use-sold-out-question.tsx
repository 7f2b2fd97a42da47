/*
 * Turns a dialog into a promise: ask() stores the shortages along with the promise's resolve
 * function, and the buttons settle it through close(). The caller has to draw the returned dialog,
 * or an answer can never come. Only one question is held at a time, so await its answer before
 * asking the next.
 */
import { useState } from "react";
import { Modal } from "../../core/ui/Modal";
import type { Shortage } from "./sold-out";

/**
 * Undefined means the dialog was closed without a decision, which callers must tell apart from
 * "send".
 */
type Choice = "take off" | "send" | undefined;
type Question = { shortages: readonly Shortage[]; answer: (choice: Choice) => void };

/** Names what sold out between the order and its way to the kitchen, and offers to take it off. */
export function useSoldOutQuestion() {
  const [question, setQuestion] = useState<Question>();

  // Nothing missing resolves to "send" at once, without opening the dialog.
  const ask = (shortages: readonly Shortage[]) =>
    shortages.length === 0
      ? Promise.resolve<Choice>("send")
      : new Promise<Choice>((answer) => setQuestion({ shortages, answer }));
  // Answers first and then clears the question, which closes the dialog.
  function close(choice?: Choice) {
    question?.answer(choice);
    setQuestion(undefined);
  }

  // onClose is bound to undefined so that whatever Modal passes to it cannot be taken for a
  // choice.
  const dialog = (
    <Modal
      open={question !== undefined}
      onClose={close.bind(null, undefined)}
      title="Sold out meanwhile"
    >
      {question && (
        <div className="grid gap-3 pb-2">
          <ul className="grid gap-1 text-lg">
            {question.shortages.map(({ line, left }) => (
              <li key={line.id} className="flex justify-between gap-3">
                <strong translate="no">
                  {line.qty}× {line.name}
                </strong>
                <span className="text-danger">{left > 0 ? `${left} left` : "Sold out"}</span>
              </li>
            ))}
          </ul>
          <button
            type="button"
            className="btn btn-primary btn-op"
            onClick={() => close("take off")}
          >
            Take off and send the rest
          </button>
          <button type="button" className="btn btn-op" onClick={() => close("send")}>
            Send all the same
          </button>
        </div>
      )}
    </Modal>
  );
  return { ask, dialog };
}
