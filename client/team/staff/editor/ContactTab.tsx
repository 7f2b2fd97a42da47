/*
 * Lays out the contact, payment method and bank fields of a staff draft. It holds no state: each
 * field gets `draft` and `onChange` by spreading `form`, reads its own key and reports an edit as
 * a one-key change, which whoever owns the draft merges in.
 */
import { type DraftProps, FormBox, SelectDraftField, TextField } from "./fields";

/**
 * Pairs of stored value and caption. The first part is what lands in `draft.payment_method`, so it
 * has to match the values of that column, while the caption can be reworded freely.
 */
const PAYMENT_METHODS = [
  ["bank_transfer", "Direct Bank Transfer (NEFT / RTGS / ACH)"],
  ["upi", "UPI (Instant VPA Payout)"],
  ["wps", "WPS (UAE Ministry SIF File)"],
  ["cash", "Cash in Envelope"],
  ["cheque", "Cheque"],
] as const;

/**
 * A `className` given to `TextField` replaces its own `input` class, which is why the two bank
 * code fields repeat `input` beside `uppercase`.
 */
export function ContactTab(form: DraftProps) {
  return (
    <div className="grid gap-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...form} field="phone" label="Phone Number" type="tel" />
        <TextField {...form} field="email" label="Email Address (for payslips)" type="email" />
        <TextField {...form} field="emergency_contact_name" label="Emergency Contact Name" />
        <TextField
          {...form}
          field="emergency_contact_phone"
          label="Emergency Contact Phone"
          type="tel"
        />
      </div>
      <TextField
        {...form}
        field="residential_address"
        label="Residential Address"
        placeholder="Street address, apartment, city, postal code"
      />
      <FormBox title="🏦 Bank & Payroll Payout Information">
        <SelectDraftField
          {...form}
          field="payment_method"
          label="Payment Method"
          options={PAYMENT_METHODS}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField {...form} field="bank_name" label="Bank Name" />
          <TextField {...form} field="bank_account_no" label="Account Number" />
          <TextField
            {...form}
            field="bank_ifsc_or_routing"
            label="IFSC / Routing Code / Bank Sort Code"
            className="input uppercase"
          />
          <TextField
            {...form}
            field="bank_iban"
            label="IBAN / SWIFT Code (Optional)"
            className="input uppercase"
          />
          <TextField {...form} field="upi_id" label="UPI ID / VPA (for India)" />
        </div>
      </FormBox>
    </div>
  );
}
