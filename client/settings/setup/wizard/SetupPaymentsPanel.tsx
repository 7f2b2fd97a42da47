/*
 * Takes the UPI ID and payee name for the payments step, and offers cash alone as the other way
 * on. Both buttons end in `onSave`, which differs just by its flag, and the typed values travel
 * through the shared draft. A link leads to the full payment settings for the same restaurant.
 */
import { Link } from "react-router";
import { Field } from "../../../core/forms/Field";
import { Icon } from "../../../core/ui/Icon";
import { withRestaurantParam } from "../../areas/entries";
import type { StepProps } from "./draft";
import { SaveButton, StepForm } from "./StepForm";

/**
 * `onSave` gets true when the fields are to be ignored and cash is enough. `restParam` may be
 * null; it is handed to `withRestaurantParam` for the settings link.
 */
type Props = StepProps & { restParam: string | null; onSave: (isCashOnly: boolean) => void };

/**
 * The cash button has type "button", so a click on it doesn't also submit the form and save a
 * second time with false.
 */
export function SetupPaymentsPanel({ draft, set, isBusy, restParam, onSave }: Props) {
  return (
    <StepForm
      onSubmit={() => onSave(false)}
      buttons={
        <>
          <Link
            className="btn sm:mr-auto"
            to={withRestaurantParam("/settings/sales-payments/payments", restParam)}
          >
            <Icon name="payments" size={18} /> Full Payment Gateways
          </Link>
          <button type="button" className="btn" disabled={isBusy} onClick={() => onSave(true)}>
            Use Cash only for now
          </button>
          <SaveButton isBusy={isBusy} busyText="Saving…">
            Save Payments & Continue
          </SaveButton>
        </>
      }
    >
      <p>
        Cash is active out of the box. Add your UPI VPA below for instant scannable QR payments, or
        open Payment Methods to connect Cashfree, Razorpay, Stripe or counter card terminals.
      </p>
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Merchant UPI ID (VPA)"
          placeholder="e.g. yourcafe@bank"
          style={{ fontFamily: "monospace" }}
          autoCapitalize="none"
          spellCheck={false}
          value={draft.upiId}
          onChange={(event) => set({ upiId: event.target.value })}
        />
        <Field
          label="Payee display name"
          value={draft.payee}
          onChange={(event) => set({ payee: event.target.value })}
        />
      </div>
    </StepForm>
  );
}
