/*
 * Collects a shift handover note and saves it through a database function. The texts live in local
 * state, and the summary is the one that must be filled in. `onDone` is called after a successful
 * save and also by Cancel, so it tells the parent to close, not that something was saved.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";

type Props = { restaurantId: string; onDone: () => void };

export function ShiftHandoverForm({ restaurantId, onDone }: Props) {
  const [summary, setSummary] = useState("");
  const [cash, setCash] = useState("");
  const [stock, setStock] = useState("");
  const [issues, setIssues] = useState("");
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    // The `required` attribute accepts a text made of spaces, so the trimmed value is checked here
    // as well. Optional notes that are blank after trimming are sent as null.
    if (!summary.trim()) return;
    setIsSaving(true);
    const { error } = await supabase.rpc("create_shift_handover", {
      p_restaurant_id: restaurantId,
      p_summary: summary.trim(),
      p_cash_notes: cash.trim() || null,
      p_stock_notes: stock.trim() || null,
      p_open_issues: issues.trim() || null,
    });
    // Cleared before the error is looked at, so that the buttons work again after a failure. The
    // form then stays open with its texts kept for another try.
    setIsSaving(false);
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast("Shift handover recorded");
    onDone();
  }
  // A plain function that returns an element, not a component. A component defined in here would
  // be a new type on every render, and React would remount the input and lose the focus while
  // typing.
  const field = (
    label: string,
    value: string,
    set: (text: string) => void,
    placeholder: string,
  ) => (
    <Field
      label={label}
      placeholder={placeholder}
      value={value}
      onChange={({ target }) => set(target.value)}
    />
  );

  return (
    <form className="grid gap-4" onSubmit={submits(save)}>
      <label className="label">
        Shift Overview *
        <textarea
          required
          rows={2}
          className="input"
          placeholder="e.g. Lunch service was steady with 46 covers served."
          value={summary}
          onChange={({ target }) => setSummary(target.value)}
        />
      </label>
      {field("Cash & Register Notes", cash, setCash, "e.g. Float balanced, safe drop completed.")}
      {field(
        "Stock & Prep Alerts",
        stock,
        setStock,
        "e.g. Low on fresh mint; delivery scheduled at 9 AM.",
      )}
      {field(
        "Open Issues & Guest Notes",
        issues,
        setIssues,
        "e.g. Table 4 booking at 8 PM has nut allergy.",
      )}
      <div className="flex justify-end gap-2">
        <button type="button" className="btn" disabled={isSaving} onClick={onDone}>
          Cancel
        </button>
        <button type="submit" className="btn btn-primary" disabled={isSaving || !summary.trim()}>
          {isSaving ? "Saving…" : "Submit handover"}
        </button>
      </div>
    </form>
  );
}
