/*
 * Offers a button that connects a USB, Bluetooth or serial printer to the browser in use. The
 * protocol picks the label and the connect function from one table, and a protocol that isn't in
 * it renders nothing, so callers can place the button without checking. The outcome is told by a
 * toast alone; nothing is stored or passed back.
 */
import type { Row } from "../../../../backend/schema";
import { showToast } from "../../../core/toast";
import { openSerialPrinter, pairBluetoothPrinter, pairWebUsbPrinter } from "../../../printing";

/**
 * The keys decide where the button appears. A new protocol that needs the browser's own chooser
 * only has to be added here.
 */
const WAYS: Partial<
  Record<
    Row<"network_hardware">["connection_protocol"],
    { label: string; connect: () => Promise<Connected> }
  >
> = {
  web_usb: { label: "🔌 Connect USB on this device", connect: pairWebUsbPrinter },
  web_bluetooth: { label: "🔌 Connect Bluetooth on this device", connect: pairBluetoothPrinter },
  web_serial: { label: "🔌 Choose serial port on this device", connect: () => openSerialPrinter() },
};
type Connected = { ok: true; label: string } | { ok: false; error: string };

/** A printer that hangs on a till is known to that till's browser alone, which asks for it after a click. */
export function ConnectHere({
  protocol,
}: {
  protocol: Row<"network_hardware">["connection_protocol"];
}) {
  const way = WAYS[protocol];
  if (!way) return null;
  async function connect() {
    // Nothing may be awaited before this call: browsers open their device choosers only in direct
    // answer to a click. The optional call is for the type checker, since the null check above
    // doesn't carry into a hoisted function.
    const connected = await way?.connect();
    if (connected?.ok) showToast(`✓ ${connected.label} connected`);
    else showToast(connected?.error ?? "", "err");
  }
  return (
    <button type="button" className="btn btn-sm" onClick={connect}>
      {way.label}
    </button>
  );
}
