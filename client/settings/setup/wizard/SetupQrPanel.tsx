/*
 * Offers the two switches for ordering from a table's QR code and saves them with one submit. Each
 * switch changes just its own key of the shared draft; nothing is written until `onSave` runs. A
 * link leads to the printable codes.
 */
import { Link } from "react-router";
import { Icon } from "../../../core/ui/Icon";
import { SwitchRow } from "../../kit/SwitchRow";
import type { StepProps } from "./draft";
import { SaveButton, StepForm } from "./StepForm";

/**
 * The switches are independent: turning orders off leaves the waiter setting as it was, so it is
 * still there when orders are turned on again.
 */
export function SetupQrPanel({ draft, set, isBusy, onSave }: StepProps & { onSave: () => void }) {
  return (
    <StepForm
      onSubmit={onSave}
      buttons={
        <>
          <Link className="btn sm:mr-auto" to="/qr-codes">
            <Icon name="qr" size={18} /> Print Table QR Standees
          </Link>
          <SaveButton isBusy={isBusy} busyText="Saving…">
            Save QR Rules & Continue
          </SaveButton>
        </>
      }
    >
      <div className="grid gap-4 rounded-xl bg-sunk p-3">
        <SwitchRow
          title="Allow guests to place orders from table QR"
          note="When off, scanning the QR shows a browse-only digital menu."
          checked={draft.allowsQrOrders}
          onChange={(allowsQrOrders) => set({ allowsQrOrders })}
        />
        <SwitchRow
          title="Require waiter confirmation before kitchen"
          note="Waiters verify guest QR orders before they fire to KDS."
          checked={draft.asksWaiter}
          onChange={(asksWaiter) => set({ asksWaiter })}
        />
      </div>
    </StepForm>
  );
}
