/*
 * Collects one protected zone for a franchisor and stores it as a row in franchise_territories.
 * The fields write their text into a single form object; confirming trims and checks that text,
 * makes a territory code and hands the insert to write. The dialog closes itself only after a
 * successful save, so a refused or failed one leaves the typed values in place for another try.
 */
import { useState } from "react";
import { addRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import type { HqInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { outletChoice } from "../outlets/terms";

export function TerritoryDialog(props: HqInputs & { onClose: () => void }) {
  const { franchisorId, outlets, onRefresh, onClose } = props;
  const { isBusy, write } = useWrite(onRefresh);
  // The first outlet is preselected, so a zone is tied to it unless the user picks another or the
  // unassigned option.
  const [form, setForm] = useState({
    name: "",
    city: "",
    radius: "3.5",
    pincodes: "",
    outletId: outlets[0]?.id ?? "",
  });
  // Spreads over the form of the current render, so a handler with several changes must pass them
  // in one call: of two calls in a row, the second would undo the first.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });

  async function registerProtectedTerritory() {
    const name = form.name.trim();
    const city = form.city.trim();
    // "560024, 560045," becomes ["560024", "560045"]. The blank piece after the last comma is
    // dropped, so a field of commas alone fails the check below.
    const pincodes = form.pincodes
      .split(",")
      .map((pincode) => pincode.trim())
      .filter(Boolean);
    if (!name || !city || pincodes.length === 0) {
      return notify("Territory Name, City, and Pincodes are required", "err");
    }
    // The number runs from 10 to 98, as in TER-BEN-10, and is drawn again at each confirm, so a
    // retry after a failed save carries a new code.
    const code = `TER-${form.city.slice(0, 3).toUpperCase()}-${10 + Math.floor(Math.random() * 89)}`;
    // A radius that is blank or not a number is stored as 3 km, and a zone without an outlet gets
    // null.
    const isSaved = await write(async () => {
      await done(
        addRow("franchise_territories", {
          territory_code: code,
          franchisor_id: franchisorId,
          outlet_id: form.outletId || null,
          territory_name: name,
          city,
          protected_pincodes: pincodes,
          radius_km: Number(form.radius) || 3,
          exclusivity_status: "active_protected",
        }),
      );
      return `Protected Territory ${code} registered!`;
    }, "Could not save territory");
    if (isSaved) onClose();
  }

  return (
    <Modal
      open
      onClose={onClose}
      title="🛡️ Register Protected Territory Zone"
      footer={
        <CancelOrConfirm
          onCancel={onClose}
          onConfirm={registerProtectedTerritory}
          disabled={isBusy}
        >
          🛡️ Lock Territory
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3">
        <Field
          label="Territory Cluster Name *"
          placeholder="e.g. Bengaluru North — Hebbal & Manyata"
          value={form.name}
          onChange={(event) => set({ name: event.target.value })}
        />
        <Field
          label="City *"
          value={form.city}
          onChange={(event) => set({ city: event.target.value })}
        />
        <NumberField
          label="Exclusivity Radius (km)"
          min={0}
          value={form.radius}
          onChange={(radius) => set({ radius })}
        />
        <Field
          label="Protected Pincodes (comma-separated) *"
          placeholder="560024, 560045"
          value={form.pincodes}
          onChange={(event) => set({ pincodes: event.target.value })}
        />
        <SelectField
          label="Assigned Outlet (Optional)"
          value={form.outletId}
          onChange={(event) => set({ outletId: event.target.value })}
          options={outlets.map(outletChoice)}
        >
          <option value="">— Unassigned / LOI Hold —</option>
        </SelectField>
      </div>
    </Modal>
  );
}
