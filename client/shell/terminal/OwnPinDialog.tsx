/*
 * Lets a user without a PIN set one and then locks the terminal. The form does the saving and
 * reports back through its callbacks.
 */
import { useApp } from "../../core/session/app-context";
import { OwnPinForm } from "../../core/terminal/OwnPinForm";
import { Modal } from "../../core/ui/Modal";
import type { ToolProps } from "../tools";

/** Stands before the lock screen for whoever couldn't open it again. */
export function OwnPinDialog({ open, onClose }: ToolProps) {
  const { lockTerminal } = useApp();
  return (
    <Modal open={open} onClose={onClose} title="Set your PIN first">
      <OwnPinForm
        saved="Your PIN is saved. The screen opens with it again."
        onSaved={() => {
          // Locking follows only a saved PIN. Cancelling or closing the dialog just calls onClose
          // and leaves the terminal unlocked.
          onClose();
          lockTerminal();
        }}
        onCancel={onClose}
      >
        <p>
          A locked screen opens with a PIN, and you have none yet. Choose four digits that only you
          know: the screen is locked right after.
        </p>
      </OwnPinForm>
    </Modal>
  );
}
