/*
 * Asks for the amount of a test charge in a modal and leaves everything else to its parent, which
 * owns both the amount and the chosen terminal. Typing goes out through onAmount, submitting
 * through onCharge, and closing or cancelling through onClose.
 */
import { NumberInput } from "../../../core/forms/NumberInput";
import { Modal } from "../../../core/ui/Modal";
import { submits } from "../../../core/ui/submits";
import type { Hardware } from "./queries";

type Props = {
  /**
   * Doubles as the open flag: null closes the dialog. The modal is rendered even then, which is
   * why the terminal's fields are read with optional chaining.
   */
  terminal: Hardware | null;
  currency: string;
  /**
   * Text rather than a number, while runCardTerminalAction takes a number, so it needs converting
   * on the way there.
   */
  amount: string;
  onAmount: (amount: string) => void;
  onClose: () => void;
  onCharge: () => void;
};

export function TestChargeDialog(props: Props) {
  const { terminal, currency, amount, onAmount, onClose, onCharge } = props;
  return (
    <Modal
      open={terminal !== null}
      onClose={onClose}
      title={`Test Charge: ${terminal?.name ?? ""}`}
    >
      <form className="grid gap-3 pb-1" onSubmit={submits(onCharge)}>
        <p>
          Transmit a test purchase request to the card payment terminal at {terminal?.ip_address}:
          {terminal?.port}.
        </p>
        <label className="label">
          Charge Amount ({currency})
          <NumberInput currency={currency} min={0.01} value={amount} onChange={onAmount} />
        </label>
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Cancel
          </button>
          <button type="submit" className="btn btn-primary">
            Push to Terminal Screen →
          </button>
        </div>
      </form>
    </Modal>
  );
}
