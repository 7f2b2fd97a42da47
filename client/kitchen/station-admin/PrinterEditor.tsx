/*
 * Edits a printer in a modal form, or adds one when no printer is given. The inputs live in one
 * form state, and each render derives from it the row in database columns that useRowForm receives
 * beside the original printer. Submitting runs save, which checks the name and writes the row,
 * then either shows the error above the fields or raises a toast and reports to the parent.
 * Closing after a save is up to the parent.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { Field, SelectField } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { Printer } from "../stations";
import { numberOr } from "./station-form";

/**
 * The keys are the values stored in connection_type, so they must not be reworded; the texts
 * beside them are labels for the select.
 */
const CONNECTIONS: Record<Row<"printers">["connection_type"], string> = {
  network_ip: "Network Ethernet / WiFi (TCP IP port 9100)",
  bluetooth: "Bluetooth Thermal Slip",
  usb: "USB Direct (Hardware Hub)",
  browser: "Browser Native Print Dialog",
};
const PAPER_WIDTHS = [
  { value: "80mm", label: "80 mm Standard Kitchen Receipt (3-inch)" },
  { value: "58mm", label: "58 mm Compact Thermal (2-inch)" },
];

type Props = {
  restaurantId: string;
  /**
   * Null means a new printer: the form starts from defaults, and the title, button and toast speak
   * of adding.
   */
  printer: Printer | null;
  onClose: () => void;
  onSaved: (name: string) => void;
};

export function PrinterEditor({ restaurantId, printer, onClose, onSaved }: Props) {
  // The printer is read on the first render alone, so a parent that switches to another printer
  // must remount the editor, for instance with a new key, or the old values stay in the fields.
  // The port is held as text so that the input can be empty while somebody types.
  const [form, setForm] = useState({
    name: printer?.name ?? "",
    connection: printer?.connection_type ?? "network_ip",
    address: printer?.ip_address ?? "",
    port: String(printer?.port ?? 9100),
    width: printer?.paper_width ?? "80mm",
    isActive: printer?.is_active ?? true,
  });
  const [isSaving, setIsSaving] = useState(false);
  const [error, setError] = useState("");
  // Merges into the latest state rather than the one of this render, so that two changes in a row
  // do not undo each other.
  const change = (patch: Partial<typeof form>) => setForm((current) => ({ ...current, ...patch }));
  // The printer wizard stores other widths too; they stay until somebody chooses another.
  const widths =
    PAPER_WIDTHS.some(({ value }) => value === printer?.paper_width) || !printer
      ? PAPER_WIDTHS
      : [{ value: printer.paper_width, label: printer.paper_width }, ...PAPER_WIDTHS];

  const name = form.name.trim();
  // The address and port stay in the row even while another connection hides their inputs, so
  // switching from network_ip to usb does not erase them. An address of blanks is stored as null.
  const row = {
    name,
    connection_type: form.connection,
    ip_address: form.address.trim() || null,
    port: numberOr(form.port, 9100),
    paper_width: form.width,
    is_active: form.isActive,
  };
  const saveRow = useRowForm("printers", printer, row, [["ip_address", "port"]]);

  // The saving flag goes up before the write and comes down after it, which disables the confirm
  // button in between. When the write returns an error, the form keeps its values and stays open
  // for another try. The parent hears of the save only on success, and gets the trimmed name.
  async function save() {
    if (!name) return setError("Printer name is required");
    setIsSaving(true);
    setError("");
    const { error } = await saveRow({ restaurant_id: restaurantId });
    setIsSaving(false);
    if (error) return setError(error.message);
    showToast(printer ? "Printer updated" : "Printer added");
    onSaved(name);
  }

  // The confirm button sits in the footer, outside the form element, and is tied to it by the id
  // "printer-form"; the two strings must stay equal for the button to submit.
  return (
    <Modal
      open
      onClose={onClose}
      title={printer ? `Edit Printer: ${printer.name}` : "Add Thermal Printer"}
      footer={
        <CancelOrConfirm
          onCancel={onClose}
          form="printer-form"
          disabled={isSaving || !form.name.trim()}
        >
          {isSaving ? "Saving…" : printer ? "Save Changes" : "Add Printer"}
        </CancelOrConfirm>
      }
    >
      <form id="printer-form" onSubmit={submits(save)} className="grid gap-4 sm:grid-cols-2">
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-3 py-2 font-semibold sm:col-span-2">
            {error}
          </p>
        )}
        <Field
          label="Printer Name *"
          className="sm:col-span-2"
          value={form.name}
          placeholder="e.g. Kitchen Line 1 (80mm ESC/POS)"
          onChange={({ target }) => change({ name: target.value })}
        />
        <SelectField
          label="Connection Protocol"
          className="sm:col-span-2"
          value={form.connection}
          onChange={({ target }) => change({ connection: target.value })}
          options={CONNECTIONS}
        />
        {form.connection === "network_ip" && (
          <>
            <label className="label">
              Static IP Address
              <input
                className="input font-mono"
                value={form.address}
                placeholder="e.g. 192.168.1.200"
                onChange={({ target }) => change({ address: target.value })}
              />
            </label>
            <label className="label">
              Raw Port
              <input
                className="input font-mono"
                inputMode="numeric"
                value={form.port}
                placeholder="9100"
                onChange={({ target }) => change({ port: target.value })}
              />
            </label>
          </>
        )}
        <SelectField
          label="Paper Roll Width"
          className="sm:col-span-2"
          value={form.width}
          onChange={({ target }) => change({ width: target.value })}
          options={widths}
        />
        <label className="flex items-center gap-3 py-2 font-semibold sm:col-span-2">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={form.isActive}
            onChange={({ target }) => change({ isActive: target.checked })}
          />
          Printer Enabled & Online
        </label>
      </form>
    </Modal>
  );
}
