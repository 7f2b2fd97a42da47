/*
 * Turns a dialog into a promise of yes or no. Asking stores the question together with the
 * promise's resolver, which opens the modal, and closing it resolves the promise and clears the
 * question.
 */
import { useCallback, useState } from "react";
import { Modal } from "./Modal";

type Question = { text: string; yes: string; answer: (isConfirmed: boolean) => void };

/**
 * Asks before something that can't be undone. Put the `dialog` anywhere on the screen:
 * `if (await confirm("Delete “Dal”?", "Delete")) …`
 */
export function useConfirm() {
  const [question, setQuestion] = useState<Question | null>(null);

  // The empty dependency list keeps this function the same across renders, so it can stand in
  // other hooks' dependencies.
  const confirm = useCallback(
    (text: string, yes = "Yes") =>
      new Promise<boolean>((answer) => setQuestion({ text, yes, answer })),
    [],
  );
  // Dismissing the dialog answers false, so the waiting caller goes on either way.
  function close(isConfirmed: boolean) {
    question?.answer(isConfirmed);
    setQuestion(null);
  }

  const dialog = (
    <Modal
      open={question !== null}
      onClose={() => close(false)}
      title="Are you sure?"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={() => close(false)}>
            Cancel
          </button>
          <button type="button" className="btn btn-danger" onClick={() => close(true)}>
            {question?.yes}
          </button>
        </div>
      }
    >
      <p className="whitespace-pre-line py-2">{question?.text}</p>
    </Modal>
  );
  return { confirm, dialog };
}
