/*
 * Shows the three texts of a payout account and leaves keeping them to the parent.
 */
import { Field } from "../../../core/forms/Field";

export type PayoutAccount = { upiId: string; bank: string; account: string };
type Props = { value: PayoutAccount; onChange: (account: PayoutAccount) => void };

export function PayoutAccountFields({ value, onChange }: Props) {
  // Ties a field to one key of the account. A change passes on a copy with that key replaced, so
  // the other two texts survive.
  const text = (key: keyof PayoutAccount) => ({
    value: value[key],
    maxLength: 150,
    onChange: (event: { target: { value: string } }) =>
      onChange({ ...value, [key]: event.target.value }),
  });
  return (
    <>
      <Field label="UPI ID" placeholder="yourfarm@bank" {...text("upiId")} />
      <Field label="Bank Name" placeholder="Your bank" {...text("bank")} />
      <Field
        label="Account Number / IFSC"
        placeholder="Account number / IFSC"
        {...text("account")}
      />
    </>
  );
}
