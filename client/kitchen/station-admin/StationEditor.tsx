/*
 * Edits a kitchen station in a modal form, or creates one when no station is given. All inputs,
 * the ticked printers and devices among them, patch one form state, from which each render derives
 * the row for useRowForm. Nothing is written until the form is submitted; save then checks name
 * and code, writes the row, and shows either an error in the form or a toast. The parent is told
 * of the success and decides whether to close.
 */
import { type ReactNode, useState } from "react";
import { Field } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import type { Device } from "../../core/terminal/devices";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import {
  DEFAULT_STATION_COLOUR,
  DEFAULT_STATION_ICON,
  type Printer,
  type Station,
} from "../stations";
import {
  normaliseStationCode,
  numberOr,
  STATION_COLOURS,
  STATION_ICONS,
  suggestStationCode,
} from "./station-form";

type Props = {
  restaurantId: string;
  /**
   * Null means a new station, and only then does typing the name also fill in the code.
   */
  station: Station | null;
  printers: readonly Printer[];
  devices: readonly Device[];
  onClose: () => void;
  onSaved: (name: string) => void;
};

export function StationEditor({
  restaurantId,
  station,
  printers,
  devices,
  onClose,
  onSaved,
}: Props) {
  // Filled from the station on the first render alone, so a parent that switches stations must
  // remount the editor. Icon and colour use || because an empty string is no usable choice, while
  // ?? keeps values that mean something though they are falsy: a sort order of 0 stays 0 and an
  // inactive station stays inactive.
  const [form, setForm] = useState({
    name: station?.name ?? "",
    code: station?.code ?? "",
    icon: station?.icon || DEFAULT_STATION_ICON,
    color: station?.color || DEFAULT_STATION_COLOUR,
    description: station?.description ?? "",
    sortOrder: String(station?.sort_order ?? 0),
    isActive: station?.is_active ?? true,
    printerIds: station?.assigned_printer_ids ?? [],
    deviceIds: station?.assigned_device_ids ?? [],
  });
  const [isSaving, setIsSaving] = useState(false);
  const [error, setError] = useState("");
  // Patches the latest state, so a change of one field leaves the others as they are, even when
  // several changes come before the next render.
  const change = (patch: Partial<typeof form>) => setForm((current) => ({ ...current, ...patch }));

  const name = form.name.trim();
  // The input goes on showing what was typed, while the normalised code is what gets checked and
  // saved. The two can therefore differ until the station is opened again.
  const code = normaliseStationCode(form.code);
  // Rebuilt at each render, so the row matches the fields on screen. A blank description is stored
  // as null, and updated_at comes from this device's clock.
  const saveRow = useRowForm("kitchen_stations", station, {
    name,
    code,
    description: form.description.trim() || null,
    icon: form.icon,
    color: form.color,
    sort_order: numberOr(form.sortOrder, 0),
    is_active: form.isActive,
    assigned_printer_ids: form.printerIds,
    assigned_device_ids: form.deviceIds,
    updated_at: new Date().toISOString(),
  });

  // Checks the normalised code, whereas the confirm button looks at the raw text: input of which
  // normalising leaves nothing enables the button and is stopped here. While the write runs the
  // button is disabled. A returned error keeps the form open with its values, and onSaved is
  // called on success alone.
  async function save() {
    if (!name || !code) return setError("Station name and unique code are required");
    setIsSaving(true);
    setError("");
    const { error } = await saveRow({ restaurant_id: restaurantId });
    setIsSaving(false);
    if (error) return setError(error.message);
    showToast(station ? "Station updated" : "Station created");
    onSaved(name);
  }

  // The footer button belongs to the form through the id "station-form", so both strings must stay
  // equal. For a new station each change of the name replaces the code, even one typed by hand
  // before, so the code is best adjusted last. An existing station keeps its code when renamed,
  // because links such as /kds?station=grill refer to it.
  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={station ? `Edit Station: ${station.name}` : "New Kitchen Station"}
      footer={
        <CancelOrConfirm
          onCancel={onClose}
          form="station-form"
          disabled={isSaving || !form.name.trim() || !form.code.trim()}
        >
          {isSaving ? "Saving…" : station ? "Save Changes" : "Create Station"}
        </CancelOrConfirm>
      }
    >
      <form id="station-form" onSubmit={submits(save)} className="grid gap-4 sm:grid-cols-2">
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-3 py-2 font-semibold sm:col-span-2">
            {error}
          </p>
        )}
        <Field
          label="Station Name *"
          value={form.name}
          placeholder="e.g. Grill & Rotisserie"
          onChange={({ target: { value: name } }) =>
            change(station ? { name } : { name, code: suggestStationCode(name) })
          }
        />
        <label className="label">
          <span>
            Routing Code * <small className="text-muted">(lowercase slug)</small>
          </span>
          <input
            className="input font-mono"
            value={form.code}
            placeholder="e.g. grill"
            autoCapitalize="none"
            onChange={({ target }) => change({ code: target.value })}
          />
        </label>
        <Choices label="Station Icon">
          {STATION_ICONS.map((icon) => (
            <button
              key={icon}
              type="button"
              className={`btn px-0 text-2xl ${icon === form.icon ? "btn-primary" : ""}`}
              style={{ width: "2.75rem" }}
              aria-label={`Select icon ${icon}`}
              aria-pressed={icon === form.icon}
              onClick={() => change({ icon })}
            >
              {icon}
            </button>
          ))}
        </Choices>
        <Choices label="Theme Color">
          {STATION_COLOURS.map(({ name, value }) => (
            <button
              key={value}
              type="button"
              className={`size-11 rounded-full border-4 ${value === form.color ? "border-ink" : "border-surface"}`}
              style={{ background: value }}
              title={name}
              aria-label={`Color ${name}`}
              aria-pressed={value === form.color}
              onClick={() => change({ color: value })}
            />
          ))}
        </Choices>
        <Field
          label="Description / Kitchen Instructions"
          className="sm:col-span-2"
          value={form.description}
          placeholder="e.g. Cook line responsible for burgers, steaks, fries and hot sides."
          onChange={({ target }) => change({ description: target.value })}
        />
        <Field
          label="Sort Order"
          type="number"
          step={1}
          value={form.sortOrder}
          onChange={({ target }) => change({ sortOrder: target.value })}
        />
        <label className="flex items-center gap-3 self-end py-2.5 font-semibold">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={form.isActive}
            onChange={({ target }) => change({ isActive: target.checked })}
          />
          Active Station (items route to this station)
        </label>
        <Assignments
          title="🖨️ Assigned Thermal Printers"
          hint="Select which printers should auto-print ticket chits when orders arrive at this station."
          emptyText="No printers configured yet."
          options={printers.map((printer) => ({
            id: printer.id,
            name: printer.name,
            detail: `${printer.ip_address ? `${printer.ip_address}:${printer.port}` : printer.connection_type} (${printer.paper_width})`,
          }))}
          chosen={form.printerIds}
          onChange={(printerIds) => change({ printerIds })}
        />
        <Assignments
          title="📱 Assigned Tablets / KDS Devices"
          hint="Assign paired touch monitors or kitchen tablets locked directly to this station's view."
          emptyText="No paired devices found."
          options={devices.map((device) => ({
            id: device.id,
            name: device.name,
            detail: `${device.role.toUpperCase()} · status: ${device.status}`,
          }))}
          chosen={form.deviceIds}
          onChange={(deviceIds) => change({ deviceIds })}
        />
      </form>
    </Modal>
  );
}

/**
 * A fieldset with a legend, so that assistive technology announces the label for the whole group
 * of buttons. It knows nothing of the choice: the buttons passed in mark the chosen one with
 * aria-pressed and patch the form themselves.
 */
function Choices({ label, children }: { label: string; children: ReactNode }) {
  return (
    <fieldset className="label content-start">
      <legend className="mb-1.5">{label}</legend>
      <div className="flex flex-wrap gap-1.5">{children}</div>
    </fieldset>
  );
}

type AssignmentsProps = {
  title: string;
  hint: string;
  emptyText: string;
  /**
   * What can be ticked, with the id as the value kept and the name and detail for reading. An
   * empty list shows emptyText in place of the checkboxes.
   */
  options: { id: string; name: string; detail: string }[];
  /** May hold ids that have no option any more; they stay. */
  chosen: string[];
  /**
   * Receives the complete new list, not just the id that was ticked or cleared.
   */
  onChange: (chosen: string[]) => void;
};

/**
 * Keeps no state of its own: the ticks follow chosen, and a change is passed up as a new array,
 * since the old one is still React state. Ids without an option pass through untouched. With
 * options a and b and chosen [a, x], ticking b gives [a, x, b], and clearing a after that gives
 * [x, b]. A newly ticked id goes to the end, so the list is in the order of ticking, not of the
 * options.
 */
function Assignments({ title, hint, emptyText, options, chosen, onChange }: AssignmentsProps) {
  return (
    <fieldset className="grid content-start gap-2">
      <legend className="font-semibold">{title}</legend>
      <p className="text-muted text-sm">{hint}</p>
      {options.length === 0 && <p className="text-muted">{emptyText}</p>}
      {options.map(({ id, name, detail }) => (
        <label
          key={id}
          className="flex min-h-12 items-center gap-3 rounded-xl border border-line px-3 py-1.5"
        >
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={chosen.includes(id)}
            onChange={({ target }) =>
              onChange(target.checked ? [...chosen, id] : chosen.filter((other) => other !== id))
            }
          />
          <span className="min-w-0">
            <strong className="block truncate">{name}</strong>
            <small className="text-muted">{detail}</small>
          </span>
        </label>
      ))}
    </fieldset>
  );
}
