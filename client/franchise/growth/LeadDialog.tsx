/*
 * Takes in a new franchise applicant through a modal form and adds a lead in the stage "new_lead".
 * The typed pincode is looked up in the map of protected zones on each render, and that one result
 * feeds the warning on screen as well as the score and note that are saved. An overlap warns but
 * doesn't stop the saving. The dialog closes only after a successful write.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { addRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";

type Props = HqInputs & { zones: ReadonlyMap<string, string>; onClose: () => void };
/**
 * The keys are also keys of the form state, and their order is the order of the text fields, so
 * each one needs a matching string field in the form.
 */
const TEXTS = {
  name: "Applicant Name *",
  company: "Company / Entity",
  phone: "Phone",
  email: "Email",
  city: "City *",
  area: "Locality / Area",
  pincode: "Pincode *",
} as const;
/** Stands where an applicant left no number. */
const NO_PHONE = "+91 90000 00000";

export function LeadDialog({ franchisorId, currency, zones, onRefresh, onClose }: Props) {
  const { isBusy, write } = useWrite(onRefresh);
  // Numbers are held as strings, as typed, and are converted only on saving. That lets a user
  // empty a number field while editing.
  const [form, setForm] = useState({
    name: "",
    company: "",
    phone: "",
    email: "",
    city: "",
    area: "",
    pincode: "",
    model: "FOFO" as Row<"franchise_leads">["proposed_ownership"],
    capital: "5000000",
    sqft: "1200",
  });
  // Spreads the form of the current render, so fields changed in the same event belong in a single
  // call.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  const text = (value: string) => value.trim() || null;
  const pincode = form.pincode.trim();
  // The match is exact after trimming: " 560038 " finds a zone stored under "560038", while a
  // half-typed "5600" finds none unless that very key exists.
  const taken = zones.get(pincode);

  async function createFranchiseLead() {
    const name = text(form.name);
    const city = text(form.city);
    // The values are trimmed by now, so a field with only spaces is refused just like an empty
    // one, and no write starts.
    if (!name || !city || !pincode) {
      return notify("Applicant Name, City, and Pincode are required", "err");
    }
    // The number runs from 100 to 999; a random value of 0.25 in 2030 gives APP-2030-325.
    const code = `APP-${new Date().getFullYear()}-${100 + Math.floor(Math.random() * 900)}`;
    // Empty or non-numeric input counts as 0. The net worth is not asked for but derived as three
    // times this figure: 5000000 is saved with 15000000.
    const capital = Number(form.capital) || 0;
    // Blank optional fields get stand-by values: the area falls back to the city, the phone to
    // NO_PHONE, and a site area that is empty or 0 to 1200. A protected pincode lowers the score
    // from 84 to 45 and puts the zone into the notes.
    const isSaved = await write(async () => {
      await done(
        addRow("franchise_leads", {
          application_code: code,
          franchisor_id: franchisorId,
          applicant_name: name,
          company_name: text(form.company),
          phone: text(form.phone) ?? NO_PHONE,
          email: text(form.email),
          city,
          proposed_area: text(form.area) ?? city,
          proposed_pincode: pincode,
          proposed_ownership: form.model,
          liquid_capital: capital,
          net_worth: 3 * capital,
          property_sqft: Number(form.sqft) || 1200,
          stage: "new_lead",
          vetting_score: taken ? 45 : 84,
          notes: taken ? `TERRITORY CONFLICT: Overlaps ${taken}` : null,
        }),
      );
      return `Franchise application ${code} added to pipeline!`;
    }, "Could not create lead");
    // If the write fails, the form stays open with everything that was typed.
    if (isSaved) onClose();
  }

  return (
    <Modal
      open
      onClose={onClose}
      title="🗺️ Add Prospective Franchisee Application"
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={createFranchiseLead} disabled={isBusy}>
          {isBusy ? "Saving…" : "Add to Expansion Pipeline"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3 sm:grid-cols-2">
        {(Object.keys(TEXTS) as (keyof typeof TEXTS)[]).map((key) => (
          <Field
            key={key}
            label={TEXTS[key]}
            placeholder={key === "pincode" ? "560038" : undefined}
            value={form[key]}
            onChange={(event) => set({ [key]: event.target.value })}
          />
        ))}
        <SelectField
          label="Model"
          value={form.model}
          onChange={(event) => set({ model: event.target.value })}
        >
          <option value="FOFO">FOFO (Franchisee)</option>
          <option value="FOCO">FOCO</option>
          <option value="COCO">COCO (Company)</option>
        </SelectField>
        <NumberField
          label={`Liquid Capital (${currency})`}
          min={0}
          value={form.capital}
          onChange={(capital) => set({ capital })}
        />
        <NumberField
          label="Site Area (sq.ft)"
          min={0}
          value={form.sqft}
          onChange={(sqft) => set({ sqft })}
        />
        {taken && (
          <p role="alert" className="tone-warning rounded-xl p-3 text-sm sm:col-span-2">
            {`⚠️ Territory Overlap Detected: Pincode ${pincode} is already protected under ${taken}!`}
          </p>
        )}
      </div>
    </Modal>
  );
}
