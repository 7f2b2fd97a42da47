/*
 * Turns a percentage or a fixed sum into one money amount and hands it to onApply together with a
 * reason from a set list. The amount is worked out anew on each render from what is typed, so the
 * preview, the limit check and the submitted figure agree.
 */
import { useState } from "react";
import { SelectField } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { roundMoney } from "../../core/money";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";

const DISCOUNT_REASONS = [
  "Loyalty / regular guest",
  "Service recovery",
  "Staff meal",
  "Promotion",
  "Manager discretion",
] as const;
const MODES = [
  { value: "percent", label: "Percent %" },
  { value: "fixed", label: "Fixed amount" },
] as const;

type Props = {
  gross: number;
  isBusy: boolean;
  money: (amount: number) => string;
  onApply: (amount: number, reason: string) => void;
};

export function ManagerDiscountForm({ gross, isBusy, money, onApply }: Props) {
  const [mode, setMode] = useState<"percent" | "fixed">("percent");
  const [entry, setEntry] = useState("10");
  // Widened to string because the select's change event delivers a plain string.
  const [reason, setReason] = useState<string>(DISCOUNT_REASONS[0]);
  // An empty or unreadable entry counts as 0 instead of spreading NaN into the preview.
  const value = Number(entry) || 0;
  // With a gross of 80, an entry of 10 gives 8 in percent mode and 10 in fixed mode.
  const discount = roundMoney(mode === "percent" ? (gross * value) / 100 : value);
  // Gates the submit handler as well as the button: 110 percent of 80 is 88, more than the bill,
  // and is held back.
  const fits = discount >= 0 && discount <= gross;

  return (
    <form className="grid gap-4" onSubmit={submits(() => fits && onApply(discount, reason))}>
      <div className="flex flex-wrap items-end gap-3">
        <SegmentedButtons label="Kind" options={MODES} value={mode} onChange={setMode} />
        <NumberInput
          min={0}
          className="input w-32"
          aria-label={mode === "percent" ? "Discount in percent" : "Discount amount"}
          value={entry}
          onChange={setEntry}
        />
      </div>
      <SelectField
        label="Reason (required, logged)"
        value={reason}
        onChange={(event) => setReason(event.target.value)}
        options={DISCOUNT_REASONS}
      />
      <p className={fits ? "" : "text-danger"}>
        Discount: <strong>{money(discount)}</strong> of {money(gross)}
      </p>
      <button type="submit" className="btn btn-primary btn-op" disabled={!fits || isBusy}>
        Apply
      </button>
    </form>
  );
}
