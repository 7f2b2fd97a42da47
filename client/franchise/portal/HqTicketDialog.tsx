/*
 * Lets an outlet send a support request to its head office. The form is held in one state object,
 * checked on submit, and stored as an open ticket under a number made up on the client. The dialog
 * closes only after a successful write, so a failed one leaves what was typed in place.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { addRow } from "../../core/backend/write";
import { Field, SelectField } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import type { OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";

/**
 * The first item of each pair is what gets stored on the ticket, the second is what the reader
 * sees. Rewording a label is harmless, while changing a key changes the data.
 */
const HQ_TICKET_CATEGORIES = [
  ["equipment_asset", "🏗️ Kitchen Equipment / Asset Repair"],
  ["supply_claim", "📦 Commissary Supply / Damage Claim"],
  ["menu_price_request", "🍔 Local Menu / Price Variance Request"],
  ["marketing_promo", "🎁 Local Marketing / Promo Request"],
  ["it_pos_support", "🖥️ POS / Digital Menu Board Support"],
] as const;
const HQ_TICKET_PRIORITIES = [
  ["low", "Low"],
  ["normal", "Normal"],
  ["high", "High"],
  ["urgent", "Urgent"],
] as const;

type Ticket = Row<"franchise_support_tickets">;

export function HqTicketDialog(props: OutletInputs & { onClose: () => void }) {
  const { outlet, franchisorId, onRefresh, onClose } = props;
  const { isBusy, write } = useWrite(onRefresh);
  // The category and priority start on real choices, so only the subject can be left unfilled. The
  // casts widen the two literals to the column types, without which no other option could be
  // assigned.
  const [form, setForm] = useState({
    category: "equipment_asset" as Ticket["category"],
    priority: "normal" as Ticket["priority"],
    subject: "",
    details: "",
  });
  // Merges a partial change into the form as it was at this render. Two calls within one event
  // would both start from the same form, and the later would undo the earlier, so related fields
  // belong in one call.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });

  async function raiseHqTicket() {
    const subject = form.subject.trim();
    // Nothing is sent without a subject that has more than spaces in it, nor without a head office
    // to address.
    if (!subject || !franchisorId) return notify("Enter a subject for your HQ request", "err");
    // Gives four digits every time: the random part runs from 0 to 8999, so the result runs from
    // 1000 to 9999.
    const digits = 1000 + Math.floor(Math.random() * 9000);
    // An outlet with the code "B7" and the digits 4821 gets TKT-B7-4821; one without a code gets
    // TKT-OUT-4821.
    const number = `TKT-${outlet.franchise_code ?? "OUT"}-${digits}`;
    const isSent = await write(async () => {
      await done(
        addRow("franchise_support_tickets", {
          ticket_number: number,
          franchisor_id: franchisorId,
          franchisee_id: outlet.id,
          category: form.category,
          priority: form.priority,
          subject,
          description: form.details.trim() || null,
          status: "open",
        }),
      );
      return `Submitted Ticket ${number} to Brand HQ!`;
    }, "Could not raise ticket");
    if (isSent) onClose();
  }

  // Builds both select fields. NoInfer makes the type follow from the current value alone, so an
  // option that the column doesn't allow fails to compile instead of widening the type.
  const choice = <Value extends string>(
    key: "category" | "priority",
    value: Value,
    label: string,
    options: readonly (readonly [NoInfer<Value>, string])[],
  ) => (
    <SelectField
      label={label}
      value={value}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options}
    />
  );
  return (
    <Modal
      open
      onClose={onClose}
      title="🎫 Raise Brand HQ Support / Equipment / Menu Variance Request"
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={raiseHqTicket} disabled={isBusy}>
          Send to Brand HQ
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3">
        {choice("category", form.category, "Category", HQ_TICKET_CATEGORIES)}
        {choice("priority", form.priority, "Priority", HQ_TICKET_PRIORITIES)}
        <Field
          label="Subject *"
          placeholder="e.g. Request approval to add regional Jain Paneer dish"
          value={form.subject}
          onChange={(event) => set({ subject: event.target.value })}
        />
        <label className="label">
          Details
          <textarea
            className="input"
            rows={3}
            placeholder="Provide details, asset serial number, or business justification…"
            value={form.details}
            onChange={(event) => set({ details: event.target.value })}
          />
        </label>
      </div>
    </Modal>
  );
}
