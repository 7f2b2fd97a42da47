/*
 * Registers a device from typed details. Choosing a device type fills in protocol, port and
 * sometimes brand, and choosing a protocol fills in the port, so the order of choices matters: the
 * later one overwrites the port. Saving trims the texts, derives paper width and dialect from the
 * printer profile, and registers the device. The form closes only after the registration has
 * succeeded; an error leaves it open with everything that was typed.
 */
import { useState } from "react";
import type { Row } from "../../../../backend/schema";
import { Field, SelectField } from "../../../core/forms/Field";
import { Modal } from "../../../core/ui/Modal";
import { submits } from "../../../core/ui/submits";
import { DEFAULT_PORTS, resolvePrinterProfile } from "../../../printing";
import { ConnectHere } from "./ConnectHere";
import { tellConnected } from "./kitchen-stations";
import { type Hardware, registerHardware } from "./queries";
import {
  HARDWARE_CONNECTION_PROTOCOLS,
  HARDWARE_DEVICE_TYPES,
  type HardwareDeviceType,
} from "./vocabulary";

type Props = {
  restaurantId: string;
  defaultSubnetPrefix: string;
  onClose: () => void;
  onSuccess: () => void;
};

/**
 * What a device type fills into the form. The port is text because it goes straight into an input;
 * it becomes a number only on saving.
 */
type Suggestion = {
  protocol: Hardware["connection_protocol"];
  port: string;
  brand?: string;
  /**
   * Brands that count as an earlier suggestion and may be replaced. Any other brand is taken as
   * the user's own and stays.
   */
  insteadOf?: string[];
};
/**
 * The form starts with the values of desktop_printer, so its protocol, port and brand must match
 * the initial states in AddDeviceForm. A new device type needs an entry here, which the Record
 * type enforces.
 */
const SUGGESTIONS: Record<HardwareDeviceType, Suggestion> = {
  desktop_printer: {
    protocol: "ipp_airprint",
    port: "631",
    brand: "HP",
    insteadOf: ["Epson", "Zebra"],
  },
  barcode_printer: {
    protocol: "zpl_raw",
    port: "9100",
    brand: "Zebra",
    insteadOf: ["HP", "Epson"],
  },
  bill_printer: { protocol: "raw_tcp", port: "9100", brand: "Epson", insteadOf: ["HP", "Zebra"] },
  kitchen_printer: {
    protocol: "raw_tcp",
    port: "9100",
    brand: "Epson",
    insteadOf: ["HP", "Zebra"],
  },
  cash_drawer: { protocol: "rj11_printer_kick", port: "9100" },
  card_terminal: { protocol: "pax_poslink", port: "10009" },
};
/**
 * Ports that follow from the protocol alone. A protocol without an entry, such as pax_poslink or
 * web_usb, leaves the port field as it is.
 */
const PROTOCOL_PORTS: Partial<Record<Row<"network_hardware">["connection_protocol"], string>> = {
  ipp_airprint: "631",
  lpd_515: "515",
  zpl_raw: "9100",
  tspl_raw: "9100",
  pcl_jetdirect: "9100",
  raw_tcp: "9100",
  local_bridge: "9100",
  epos_http: "80",
  star_webprnt: "80",
};
/**
 * Protocols for which the address field may stay blank. It is then saved as null; with other
 * protocols the browser refuses to submit an empty field.
 */
const WITHOUT_ADDRESS = ["direct_usb", "web_usb", "web_bluetooth", "web_serial"];

/** For what a scan doesn't find. */
export function AddDeviceForm({ restaurantId, defaultSubnetPrefix, onClose, onSuccess }: Props) {
  const [type, setType] = useState<HardwareDeviceType>("desktop_printer");
  const [name, setName] = useState("");
  const [brand, setBrand] = useState("HP");
  const [model, setModel] = useState("");
  // A starting point for typing: with the prefix 192.168.1 the field opens on 192.168.1.100. The
  // prefix is read once, when the form mounts.
  const [address, setAddress] = useState(`${defaultSubnetPrefix}.100`);
  const [port, setPort] = useState("631");
  const [protocol, setProtocol] = useState<Hardware["connection_protocol"]>("ipp_airprint");
  const [error, setError] = useState("");
  const [isSaving, setIsSaving] = useState(false);

  // Protocol and port are overwritten on each change of type, even when they were edited by hand.
  // Name, model and address are kept.
  function chooseType(next: HardwareDeviceType) {
    const suggestion = SUGGESTIONS[next];
    setType(next);
    setProtocol(suggestion.protocol);
    setPort(suggestion.port);
    // With barcode_printer chosen, "HP" becomes "Zebra", while "Brother" stays. Cash drawers and
    // card terminals suggest no brand, so the field keeps what it has.
    if (suggestion.brand && suggestion.insteadOf?.includes(brand)) setBrand(suggestion.brand);
  }

  // Runs on submit. Errors are put on the form rather than thrown, and each early return leaves
  // the form open.
  async function save() {
    // Kept apart from the rest of the row because the printer profile is worked out from these
    // same fields before the row is registered.
    const device = {
      name: name.trim(),
      brand: brand.trim(),
      model: model.trim() || null,
      device_type: type,
      connection_protocol: protocol,
    };
    // The required attribute lets a name of spaces through; after trimming it is empty and is
    // stopped here, before the form is marked as saving.
    if (!device.name) return setError("Please enter a device name");
    setError("");
    setIsSaving(true);
    const { paperWidth, dialect } = resolvePrinterProfile(device);
    // A port of "" or "abc" parses to NaN and "0" to 0, so all three fall to the default port of
    // the protocol, and to 9100 if it has none. The paired_via mark tells a typed device from one
    // that a scan found, which carries network_scan.
    const result = await registerHardware({
      ...device,
      restaurant_id: restaurantId,
      ip_address: address.trim() || null,
      port: Number.parseInt(port, 10) || DEFAULT_PORTS[protocol] || 9100,
      status: "online",
      settings: { paper_width: paperWidth, dialect, paired_via: "manual_ip" },
    });
    // Cleared before the error check, so that after a failure the buttons work again and the user
    // can retry.
    setIsSaving(false);
    if (result.error) return setError(`Failed to add device: ${result.error.message}`);
    // The parent closes the form and reloads the list here, so the message that follows must not
    // depend on the form still being on the screen.
    onSuccess();
    await tellConnected(result.data, `✓ Added ${name}`);
  }

  return (
    <Modal open onClose={onClose} title="Add Network / USB Hardware Device">
      <form className="grid gap-3 pb-1" onSubmit={submits(save)}>
        <SelectField
          label="Device Type *"
          value={type}
          onChange={(event) => chooseType(event.target.value)}
          options={HARDWARE_DEVICE_TYPES}
        />
        <Field
          label="Device Name *"
          required
          autoFocus
          placeholder="e.g. HP DeskJet, Zebra ZD421 Barcode, or Counter Receipt Printer"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <div className="grid gap-3 sm:grid-cols-2">
          <Field
            label="Manufacturer / Brand"
            placeholder="e.g. HP, Zebra, TSC, Epson, Star, Brother"
            value={brand}
            onChange={(event) => setBrand(event.target.value)}
          />
          <Field
            label="Model"
            placeholder="e.g. DeskJet 2800, ZD421, TE244, TSP143III"
            value={model}
            onChange={(event) => setModel(event.target.value)}
          />
          <Field
            label="IP Address (or /dev/usb/lp0)"
            required={!WITHOUT_ADDRESS.includes(protocol)}
            placeholder={`${defaultSubnetPrefix}.xxx`}
            value={address}
            onChange={(event) => setAddress(event.target.value)}
          />
          <Field
            label="Port"
            inputMode="numeric"
            placeholder="631"
            value={port}
            onChange={(event) => setPort(event.target.value)}
          />
        </div>
        <SelectField
          label="Connection Protocol (Zero Host OS Setup)"
          value={protocol}
          onChange={(event) => {
            const next = event.target.value;
            setProtocol(next);
            // Choosing lpd_515 after ipp_airprint turns 631 into 515. Going on to web_usb leaves
            // 515, as that protocol has no port in the table.
            setPort(PROTOCOL_PORTS[next] ?? port);
          }}
          options={HARDWARE_CONNECTION_PROTOCOLS}
        />
        <ConnectHere protocol={protocol} />
        {error && (
          <p role="alert" className="text-danger text-sm">
            {error}
          </p>
        )}
        <div className="flex justify-end gap-2 pt-1">
          <button type="button" className="btn" disabled={isSaving} onClick={onClose}>
            Cancel
          </button>
          <button type="submit" className="btn btn-primary" disabled={isSaving}>
            {isSaving ? "Saving..." : "Add Device"}
          </button>
        </div>
      </form>
    </Modal>
  );
}
