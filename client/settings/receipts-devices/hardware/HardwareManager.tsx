/*
 * Holds the state of the whole hardware screen and connects its parts. The scanner fills the
 * discovered list, pairing turns an entry of it into a registered device, and the paired cards
 * send their commands back through one object. Signals to a device pass through run, which marks
 * it busy, logs the answer and shows a toast. Adding, pairing and removing devices are followed by
 * a reload of the paired list. Demo mode is worked out once and passed down to the queries, the
 * scan and the device actions.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isDemoEnvironment } from "../../../core/backend/app-mode";
import type { Restaurant } from "../../../core/session/app-context";
import { runWithToast, showToast } from "../../../core/toast";
import { EmptyState } from "../../../core/ui/EmptyState";
import { LoadingRows } from "../../../core/ui/LoadingRows";
import { useConfirm } from "../../../core/ui/use-confirm";
import {
  openPrinterProvisioning,
  probePrintServices,
  reachesPrinters,
  resolvePrinterProfile,
} from "../../../printing";
import { PrinterSetupWizard } from "../printer-wizard/PrinterSetupWizard";
import { AddDeviceForm } from "./AddDeviceForm";
import {
  type HardwareActionResult,
  kickCashDrawer,
  runCardTerminalAction,
  runHardwareAction,
} from "./actions";
import { DiscoveredDeviceCard } from "./DiscoveredDeviceCard";
import { tellConnected, useStationsOfDevices } from "./kitchen-stations";
import { NetworkScanner } from "./NetworkScanner";
import { type DeviceCommands, PairedDeviceCard } from "./PairedDeviceCard";
import { ProtocolGuide } from "./ProtocolGuide";
import {
  type Hardware,
  refreshHardware,
  registerHardware,
  removeHardware,
  useHardware,
  useReachability,
} from "./queries";
import { SignalLog } from "./SignalLog";
import type { DiscoveredHardware } from "./scan";
import { TestChargeDialog } from "./TestChargeDialog";
import { isPrinterType, needsPrintService } from "./vocabulary";

/** Nobody sees a mark that a page prints only when paper comes out, so answers are kept on the screen. */
const LOG_LENGTH = 20;

export function HardwareManager({ restaurant }: { restaurant: Restaurant }) {
  const { id: restaurantId, name: restaurantName } = restaurant;
  const currency = restaurant.currency || "USD";
  // Either the restaurant or the whole environment can be a demo. Both must lead to the same
  // simulated behaviour, so use this value and not one of its two sources.
  const isDemo = restaurant.is_demo || isDemoEnvironment();
  const cache = useQueryClient();
  const { data: paired = [], isPending } = useHardware(restaurantId, isDemo);
  // Looked up by device id. A missing entry leaves the card without a mark, and in a demo each
  // device counts as answering.
  const reachability = useReachability(paired, isDemo);
  // Undefined until the stations are known. Once they are, a device without an entry is given an
  // empty list, so that "not known yet" and "serves no station" stay apart on the card.
  const served = useStationsOfDevices(restaurantId);
  const [discovered, setDiscovered] = useState<DiscoveredHardware[]>([]);
  const [log, setLog] = useState<HardwareActionResult[]>([]);
  // Ids of devices with a signal under way. It is a list because several devices can be working at
  // once.
  const [busy, setBusy] = useState<readonly string[]>([]);
  const [isWizardOpen, setIsWizardOpen] = useState(false);
  // Doubles as the open state of the form for adding by hand: undefined means closed, and any
  // string opens it with that prefix.
  const [formPrefix, setFormPrefix] = useState<string>();
  // The terminal whose test charge is being entered; null keeps the dialog closed.
  const [charged, setCharged] = useState<Hardware | null>(null);
  const [amount, setAmount] = useState("1.00");
  // While one device is being paired, the buttons of all the found ones are disabled, so two
  // pairings can't overlap.
  const [pairing, setPairing] = useState<DiscoveredHardware>();
  const { confirm, dialog } = useConfirm();
  const refresh = () => refreshHardware(cache, restaurantId);

  // Wraps each signal to a device. The action is passed as a function, so that it starts only
  // after the device is marked busy.
  async function run(
    device: Hardware,
    action: () => HardwareActionResult | Promise<HardwareActionResult>,
  ) {
    // Uses the previous list rather than the one of this render; otherwise two devices started
    // close together would wipe out each other's mark.
    setBusy((ids) => [...ids, device.id]);
    const result = await action();
    setBusy((ids) => ids.filter((id) => id !== device.id));
    // Newest first, and cut to LOG_LENGTH: with 20 entries present, a new one pushes out the
    // oldest. Failures are logged just like successes.
    setLog((entries) => [result, ...entries].slice(0, LOG_LENGTH));
    if (result.success) showToast(`${result.action}: ${result.responseMessage}`);
    else showToast(`Signal error: ${result.responseMessage}`, "err");
  }

  // The cards know only these functions; the demo flag, the restaurant's name and the list of
  // paired devices are added here.
  const commands: DeviceCommands = {
    print: (device, action) =>
      run(device, () =>
        runHardwareAction(device, action, restaurantName, { allowSimulatedFallback: isDemo }),
      ),
    // The whole paired list goes along, not just the drawer, because a drawer can hang on the
    // cable of a printer.
    kick: (device) =>
      run(device, () => kickCashDrawer(device, paired, { allowSimulatedFallback: isDemo })),
    // Sends no signal, so it doesn't pass through run and leaves no entry in the log. Outside a
    // demo it tells the user to look at the drawer.
    checkSensor: ({ name }) =>
      isDemo
        ? showToast("Drawer Sensor Status: Micro-switch reports CLOSED")
        : showToast(`${name} can't be asked whether it is open. Look at it.`, "err"),
    charge: setCharged,
    terminal: (device, action) =>
      run(device, () => runCardTerminalAction(device, action, { isSimulated: isDemo })),
    remove: async (device) => {
      // A declined question ends the command before anything is changed.
      if (!(await confirm(`Unpair and disconnect ${device.name}?`, "Unpair"))) return;
      const { ok } = await runWithToast(
        () => removeHardware(device.id),
        `Disconnected ${device.name}`,
      );
      // A failed removal leaves the list as it was, with the device still in it.
      if (ok) refresh();
    },
  };

  // Registers a found device, marks it in the scan results and reloads the paired list. For
  // printers that need the print service it goes on to check whether that service reaches them.
  // The order matters: the later steps use the stored row, which exists only once registering has
  // succeeded.
  async function pair(device: DiscoveredHardware) {
    setPairing(device);
    const { ip_address: ip, device_type, brand, model } = device;
    const profile = resolvePrinterProfile({ ...device, name: model });
    // With brand "HP", the model "HP DeskJet — Office" gives "HP DeskJet": the brand isn't
    // repeated and the part after the dash is dropped. The model "DeskJet" gives "HP DeskJet".
    const name = model.includes(brand)
      ? (model.split("—")[0] ?? model).trim()
      : `${brand} ${model}`.trim();
    const address = /^\d+\./.test(ip) ? ip : null;
    // What the scan reported goes before what the profile derives, for paper width as for dialect.
    // The device's own settings are spread first, so the keys named after them win. A dash in
    // place of a MAC address is stored as null.
    const { ok, data } = await runWithToast(() =>
      registerHardware({
        restaurant_id: restaurantId,
        device_type,
        name,
        brand,
        model,
        connection_protocol: device.connection_protocol,
        ip_address: address,
        port: device.port,
        mac_address: device.mac_address === "—" ? null : device.mac_address || null,
        status: "online",
        settings: {
          ...device.settings,
          paired_via: "network_scan",
          paper_width: device.paper_width ?? profile.paperWidth,
          dialect: device.settings?.dialect ?? profile.dialect,
          signal_strength: device.signal_strength,
        },
      }),
    );
    // Cleared on failure too, so the other cards can be used again before the remaining steps run.
    setPairing(undefined);
    if (!ok || !data) return;
    await tellConnected(data, `Paired ${name}${address ? ` at ${address}` : ""}`);
    // One device can be found more than once, say on ports 9100 and 631. Entries with the same
    // address and type are marked together, so that it isn't offered again. Without an IP only the
    // very entry that was clicked is marked, as a shared text in that field proves nothing.
    setDiscovered((devices) =>
      devices.map((one) =>
        one === device || (address && one.ip_address === ip && one.device_type === device_type)
          ? { ...one, is_paired: true }
          : one,
      ),
    );
    await refresh();
    // Demo devices, drawers, card terminals and printers that do without the print service are
    // finished at this point.
    if (isDemo || !isPrinterType(device_type) || !needsPrintService(data)) return;
    // The probe runs after pairing, so a printer stays paired even if no service reaches it; the
    // setup dialog then opens for the stored row.
    if (reachesPrinters(await probePrintServices())) {
      await tellConnected(
        data,
        `✓ ${name} ready for Direct Printing (zero host OS printer configuration required)!`,
      );
    } else {
      openPrinterProvisioning({ device: data, reason: "connect" });
    }
  }

  // Paired entries stay in the discovered list and are only hidden here. The scanner still counts
  // them, so its "nothing found" advice doesn't appear after the last one is paired.
  const unpaired = discovered.filter((device) => !device.is_paired);

  return (
    <div className="grid gap-4">
      <section className="tone-info grid gap-2 rounded-xl p-4 text-sm">
        <h4 className="font-bold text-base">
          🖨️ Connect Any Desktop, Barcode, or Receipt Printer — Zero OS Config Needed
        </h4>
        <span className="chip tone-primary h-auto justify-self-start whitespace-normal">
          Desktop A4 • Barcode ZPL/TSPL • Receipt ESC/POS & Star • LAN • Wi-Fi • Direct USB • BT
        </span>
        <p>
          Office printers by IPP (631), PCL5 (9100) and LPD (515), barcode and label printers by ZPL
          II and TSPL2, and the receipt and kitchen printers of a restaurant.
        </p>
        <button
          type="button"
          className="btn btn-primary justify-self-start"
          onClick={() => setIsWizardOpen(true)}
        >
          ✨ Connect New Printer (Easy Wizard)
        </button>
      </section>

      <ProtocolGuide />
      <NetworkScanner
        paired={paired}
        isDemo={isDemo}
        discovered={discovered}
        onDiscovered={setDiscovered}
        onAddByHand={setFormPrefix}
      />

      {unpaired.length > 0 && (
        <section className="grid gap-3">
          <h4 className="flex flex-wrap items-center gap-2 font-bold text-base">
            Discovered Hardware Visible on Network ({unpaired.length})
            <span className="chip tone-success">Ready to Pair & Connect</span>
          </h4>
          <ul className="grid gap-3 sm:grid-cols-2 2xl:grid-cols-3">
            {unpaired.map((device) => (
              <DiscoveredDeviceCard
                key={`${device.ip_address}:${device.port} ${device.device_type} ${device.model}`}
                device={device}
                isPairing={pairing !== undefined}
                onPair={() => pair(device)}
              />
            ))}
          </ul>
        </section>
      )}

      <section className="grid gap-3">
        <div>
          <h4 className="font-bold text-base">
            Paired Network Devices & Peripherals ({paired.length})
          </h4>
          <p className="text-muted text-sm">
            Send test pages, barcode labels, chits, kick cash drawers, or push terminal transactions
          </p>
        </div>
        {isPending ? (
          <LoadingRows />
        ) : paired.length === 0 ? (
          <EmptyState
            icon="🖨️"
            title="No hardware devices paired yet"
            hint='Press "Search Local Network" above, or connect a printer with the wizard.'
          />
        ) : (
          <ul className="grid gap-3 2xl:grid-cols-2">
            {paired.map((device) => (
              <PairedDeviceCard
                key={device.id}
                device={device}
                answers={isDemo || reachability[device.id]}
                stations={served && (served[device.id] ?? [])}
                isBusy={busy.includes(device.id)}
                commands={commands}
              />
            ))}
          </ul>
        )}
      </section>

      <SignalLog entries={log} onClear={() => setLog([])} />

      <PrinterSetupWizard
        open={isWizardOpen}
        onClose={() => setIsWizardOpen(false)}
        restaurantId={restaurantId}
        restaurantName={restaurantName}
        isDemo={isDemo}
        existingDevices={paired}
      />
      {formPrefix !== undefined && (
        <AddDeviceForm
          restaurantId={restaurantId}
          defaultSubnetPrefix={formPrefix}
          onClose={() => setFormPrefix(undefined)}
          onSuccess={() => {
            setFormPrefix(undefined);
            refresh();
          }}
        />
      )}
      <TestChargeDialog
        terminal={charged}
        currency={currency}
        amount={amount}
        onAmount={setAmount}
        onClose={() => setCharged(null)}
        onCharge={() => {
          // The dialog closes before the charge is sent; the answer appears in the log and as a
          // toast. The amount is left alone, so the next test opens with the same one.
          const terminal = charged;
          setCharged(null);
          if (!terminal) return;
          // The amount is kept as text while it is typed and becomes a number here: "1.00" is sent
          // as 1.
          const options = { amount: Number(amount), currency, isSimulated: isDemo };
          run(terminal, () => runCardTerminalAction(terminal, "test_charge", options));
        }}
      />
      {dialog}
    </div>
  );
}
