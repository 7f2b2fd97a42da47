/*
 * Collects the data of a machine in a modal form and stores it as one row of
 * franchise_store_assets. Form values are kept as strings, as the inputs deliver them, and are
 * trimmed, defaulted or turned into null only on saving. The save handler checks the required
 * fields, writes through the shared write hook, which also supplies the busy flag for the button,
 * and closes the dialog only after a successful write.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { addRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { utcDay } from "../billing/fees";
import type { ConsoleInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { outletChoice } from "../outlets/terms";
import { STORE_ASSET_CATEGORIES } from "./equipment";

/**
 * Each pair holds a label and a placeholder. The keys double as keys of the form state and their
 * order is the order of the fields on screen, so a key added here needs a string field of the same
 * name in the form.
 */
const TEXTS = {
  tag: ["Asset Tag", "EQP-BLR01-TD02"],
  name: ["Equipment Name *", "e.g. Commercial High-Recovery Digital Fryer 24L"],
  serial: ["Serial Number *", "SN-FRY24-2026-0102"],
  model: ["Model #", "SR-FRY24-PRO"],
  vendor: ["AMC Vendor", "e.g. City Kitchen Services"],
} as const;

export type RegisterInputs = Pick<
  ConsoleInputs,
  "mode" | "franchisorId" | "outlets" | "catalog" | "sops" | "courses" | "onRefresh"
>;

export function RegisterEquipmentDialog(props: RegisterInputs & { onClose: () => void }) {
  const { mode, franchisorId, outlets, catalog, sops, courses, onRefresh, onClose } = props;
  const { isBusy, write } = useWrite(onRefresh);
  // The first outlet is preselected. Outside "hq" mode the outlet selector isn't rendered, so that
  // first outlet is the one saved. With no outlets the id is an empty string, which the check in
  // registerStoreAsset turns away.
  const [form, setForm] = useState(() => ({
    outletId: outlets[0]?.id ?? "",
    category: "cooking" as Row<"franchise_store_assets">["category"],
    tag: "",
    name: "",
    serial: "",
    model: "",
    vendor: "",
    days: "30",
    warranty: utcDay(365),
    sku: "",
    sop: "",
    course: "",
  }));
  // Merges into the form of the current render. Fields that change in the same event belong in one
  // call, since a second call would start from the same old form and drop the first change.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  // Optional texts are stored as null when blank: "  " gives null, " SR-1 " gives "SR-1".
  const text = (value: string) => value.trim() || null;

  async function registerStoreAsset() {
    const name = form.name.trim();
    const serial = form.serial.trim();
    // The check runs on trimmed values, so spaces alone don't count as a name or a serial number,
    // and nothing is written when it fails.
    if (!form.outletId || !name || !serial) {
      return notify("Equipment Name and Serial Number are required", "err");
    }
    // A blank tag is replaced by a generated one with a number from 1000 to 9999; a random value
    // of 0.5 gives EQP-5500.
    const tag = form.tag.trim() || `EQP-${1000 + Math.floor(Math.random() * 9000)}`;
    // Empty, non-numeric or zero input falls back to 30 days, and anything lower than a week is
    // raised to 7: "" gives 30, "3" gives 7, "45.6" gives 46.
    const days = Math.max(7, Math.round(Number(form.days)) || 30);
    // The service cycle starts on the day of registration: with 30 days, last_serviced_at is today
    // and next_service_due is utcDay(30). Unchosen links and an emptied warranty date go in as
    // null rather than as empty strings.
    const isSaved = await write(async () => {
      await done(
        addRow("franchise_store_assets", {
          asset_tag: tag,
          franchisor_id: franchisorId,
          outlet_id: form.outletId,
          catalog_item_id: form.sku || null,
          linked_sop_id: form.sop || null,
          linked_course_id: form.course || null,
          equipment_name: name,
          category: form.category,
          model_number: text(form.model),
          serial_number: serial,
          warranty_expires_at: form.warranty || null,
          amc_provider: text(form.vendor),
          service_interval_days: days,
          last_serviced_at: utcDay(),
          next_service_due: utcDay(days),
          status: "operational",
        }),
      );
      return `Registered equipment ${tag}!`;
    }, "Could not register equipment");
    // After a failed write the dialog stays open, so the entries are kept for another try.
    if (isSaved) onClose();
  }

  // Builds the three optional selectors alike. The key names the form field to read and set, and
  // the empty first option lets a user take a link back, which is then saved as null.
  const link = (
    key: "sku" | "sop" | "course",
    label: string,
    options: { id: string; text: string }[],
  ) => (
    <SelectField
      label={label}
      value={form[key]}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options.map((option) => [option.id, option.text])}
    >
      <option value="">— Optional —</option>
    </SelectField>
  );
  return (
    <Modal
      open
      onClose={onClose}
      title="🔧 Register Store Equipment & AMC Schedule"
      wide
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={registerStoreAsset} disabled={isBusy}>
          {isBusy ? "Registering…" : "🔧 Save Store Machine"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3 sm:grid-cols-2">
        {mode === "hq" && (
          <SelectField
            label="Assign to Outlet *"
            className="sm:col-span-2"
            value={form.outletId}
            onChange={(event) => set({ outletId: event.target.value })}
            options={outlets.map(outletChoice)}
          />
        )}
        <SelectField
          label="Category"
          value={form.category}
          onChange={(event) => set({ category: event.target.value })}
          options={STORE_ASSET_CATEGORIES.map(({ id, icon, label }) => [id, `${icon} ${label}`])}
        />
        {(Object.keys(TEXTS) as (keyof typeof TEXTS)[]).map((key) => (
          <Field
            key={key}
            label={TEXTS[key][0]}
            placeholder={TEXTS[key][1]}
            value={form[key]}
            onChange={(event) => set({ [key]: event.target.value })}
          />
        ))}
        <NumberField
          label="Service Cycle (Days)"
          min={7}
          value={form.days}
          onChange={(days) => set({ days })}
        />
        <Field
          label="Warranty Expiry"
          type="date"
          value={form.warranty}
          onChange={(event) => set({ warranty: event.target.value })}
        />
        {link(
          "sku",
          "HQ Catalog SKU",
          catalog.map(({ id, sku, name }) => ({ id, text: `${sku} · ${name}` })),
        )}
        {link(
          "sop",
          "Linked SOP Manual",
          sops.map(({ id, code, title }) => ({ id, text: `${code} · ${title}` })),
        )}
        {link(
          "course",
          "Linked Video Course",
          courses.map(({ id, code, title }) => ({ id, text: `${code} · ${title}` })),
        )}
      </div>
    </Modal>
  );
}
