/*
 * Shows one paired device with its connection details and the buttons that suit its type. The type
 * picks the group of buttons, and for printers the category of the resolved profile picks the test
 * label and the extra ones. The card sends no signals itself: most buttons call the parent's
 * commands, and the busy state and reachability come back as props. Connecting through the browser
 * and opening the direct setup are the exceptions, as they bypass those commands.
 */
import { Link } from "react-router";
import { openPrinterProvisioning, resolvePrinterProfile } from "../../../printing";
import type { CardTerminalAction, PrinterAction } from "./actions";
import { ConnectHere } from "./ConnectHere";
import { settingsOf } from "./device-settings";
import { printsFor, STATIONS_SETTINGS } from "./kitchen-stations";
import type { Hardware } from "./queries";
import { isPrinterType } from "./vocabulary";

/**
 * The functions return nothing, so a card can't wait for an outcome or learn of it here; the
 * parent logs and announces it.
 */
export type DeviceCommands = {
  print: (device: Hardware, action: PrinterAction) => void;
  kick: (device: Hardware) => void;
  checkSensor: (device: Hardware) => void;
  /**
   * Only picks the terminal and opens the dialog for the amount. The charge is sent from there,
   * unlike ping and cancel, which go out at once.
   */
  charge: (device: Hardware) => void;
  terminal: (device: Hardware, action: CardTerminalAction) => void;
  remove: (device: Hardware) => void;
};

type Props = {
  device: Hardware;
  /** Undefined where nobody can tell. */
  answers: boolean | undefined;
  /** The stations whose orders come out of it; undefined until they are known. */
  stations: readonly string[] | undefined;
  /**
   * Disables the whole fieldset of signal buttons through its disabled attribute. Unpairing and
   * the link to the stations lie outside it.
   */
  isBusy: boolean;
  commands: DeviceCommands;
};

/**
 * Three states of answers show in the title: true gives "Online", false gives "No answer", and
 * undefined gives no mark. The comparison with false is therefore deliberate; a plain negation
 * would mark unknown devices as silent.
 */
export function PairedDeviceCard({ device, answers, stations, isBusy, commands }: Props) {
  const { name, device_type: type, connection_protocol: protocol, ip_address: ip, port } = device;
  // Type and category are separate: the type says whether it is a printer at all, the category
  // which kind of paper work it does.
  const { category, dialect } = resolvePrinterProfile(device);
  const isPrinter = isPrinterType(type);
  const settings = settingsOf(device);
  // An empty text is skipped like null. A device without an IP but with the USB path /dev/usb/lp0
  // shows that path, and one with neither shows the fixed text.
  const endpoint = ip || settings.usb_device_path || "Direct USB / Local";

  return (
    <li className="card grid content-start gap-3 p-4 text-sm">
      <div className="flex items-start gap-3">
        <span aria-hidden className="text-2xl">
          {iconOf(type, category)}
        </span>
        <div className="min-w-0 flex-1">
          <h5 className="flex flex-wrap items-center gap-2 font-bold text-base [overflow-wrap:anywhere]">
            {name}
            {answers && <span className="chip tone-success">Online</span>}
            {answers === false && <span className="chip tone-danger">No answer</span>}
          </h5>
          <p className="text-muted">
            {[device.brand, device.model].filter(Boolean).join(" ")} • {protocol}
            {isPrinter && ` (${dialect.toUpperCase()})`}
          </p>
        </div>
        <button
          type="button"
          className="btn btn-ghost btn-sm"
          title="Unpair Device"
          aria-label={`Unpair ${name}`}
          onClick={() => commands.remove(device)}
        >
          ✕
        </button>
      </div>
      <dl className="grid grid-cols-[auto_1fr] gap-x-3 text-muted [overflow-wrap:anywhere]">
        <dt>Connection Endpoint:</dt>
        <dd className="text-ink">
          {endpoint}
          {port ? `:${port}` : ""}
        </dd>
        {device.mac_address && (
          <>
            <dt>Hardware MAC:</dt>
            <dd className="text-ink">{device.mac_address}</dd>
          </>
        )}
        {type === "cash_drawer" && (
          <>
            <dt>RJ11 Trigger Relay:</dt>
            <dd className="text-ink">
              {settings.relay_via_printer || "Printer Solenoid Kick Pin 2"}
            </dd>
          </>
        )}
      </dl>
      {type === "kitchen_printer" && stations && <KitchenLine stations={stations} />}
      <fieldset className="flex flex-wrap gap-2" disabled={isBusy}>
        <legend className="sr-only">Signals & Data Exchange</legend>
        {isPrinter && <PrinterButtons device={device} category={category} print={commands.print} />}
        {type === "cash_drawer" && (
          <>
            <button type="button" className="btn btn-sm" onClick={() => commands.kick(device)}>
              🔓 Kick / Open Drawer (24V Pulse)
            </button>
            <button
              type="button"
              className="btn btn-sm btn-ghost"
              onClick={() => commands.checkSensor(device)}
            >
              🔔 Check Sensor
            </button>
          </>
        )}
        {type === "card_terminal" && (
          <>
            <button type="button" className="btn btn-sm" onClick={() => commands.charge(device)}>
              💳 Push Test Charge
            </button>
            <button
              type="button"
              className="btn btn-sm btn-ghost"
              onClick={() => commands.terminal(device, "ping")}
            >
              🤝 Handshake
            </button>
            <button
              type="button"
              className="btn btn-sm btn-ghost"
              onClick={() => commands.terminal(device, "cancel")}
            >
              🔄 Reset
            </button>
          </>
        )}
      </fieldset>
    </li>
  );
}

/**
 * Rendered for kitchen printers only, and only once the stations are known. An empty list here
 * therefore really means that no station prints to this device, and the warning isn't shown while
 * loading.
 */
function KitchenLine({ stations }: { stations: readonly string[] }) {
  const isUsed = stations.length > 0;
  return (
    <div
      className={`flex flex-wrap items-center gap-2 rounded-xl px-3 py-2 ${isUsed ? "bg-sunk" : "tone-warning"}`}
    >
      <p className="min-w-0 flex-[1_1_12rem] [overflow-wrap:anywhere]">
        <strong>{printsFor(stations)}</strong>
        {!isUsed && <span className="block">No order comes out here.</span>}
      </p>
      <Link className="btn btn-sm" to={STATIONS_SETTINGS}>
        {isUsed ? "Change" : "Choose stations"}
      </Link>
    </div>
  );
}

type PrinterButtonsProps = {
  device: Hardware;
  /**
   * Takes its type from DeviceCommands, so a change to the command reaches these buttons as well.
   */
  category: string;
  print: DeviceCommands["print"];
};

/**
 * Keyed by profile category, not by device type. The keys are plain strings, so the type checker
 * won't notice a category that is missing here, and its test button would have no text.
 */
const TEST_LABELS: Record<string, string> = {
  barcode: "🏷️ Print Test Barcode Label",
  desktop: "🖨️ Print Test Page",
  receipt: "⚡ Test Chit (ESC/POS)",
};

/**
 * Test print and ping are there for each printer, cutting and the buzzer only for the receipt
 * category. Direct setup needs something to connect to: an IP address or the direct_usb protocol.
 * A printer reached through web_bluetooth and without an address gets the connect button instead.
 */
function PrinterButtons({ device, category, print }: PrinterButtonsProps) {
  const quiet = "btn btn-sm btn-ghost";
  return (
    <>
      <ConnectHere protocol={device.connection_protocol} />
      <button type="button" className="btn btn-sm" onClick={() => print(device, "test_chit")}>
        {TEST_LABELS[category]}
      </button>
      {category === "receipt" && (
        <>
          <button type="button" className={quiet} onClick={() => print(device, "cut_paper")}>
            ✂️ Cut Paper
          </button>
          <button type="button" className={quiet} onClick={() => print(device, "buzzer")}>
            🔔 Buzzer
          </button>
        </>
      )}
      <button type="button" className={quiet} onClick={() => print(device, "ping")}>
        📡 Ping
      </button>
      {(device.ip_address || device.connection_protocol === "direct_usb") && (
        <button
          type="button"
          className={quiet}
          onClick={() => openPrinterProvisioning({ device, reason: "connect" })}
        >
          ⚡ Direct Setup
        </button>
      )}
    </>
  );
}

/**
 * The category counts only for printers: a kitchen_printer whose profile says barcode gets the
 * label icon, while a drawer keeps its own whatever the profile says.
 */
function iconOf(type: string, category: string): string {
  if (isPrinterType(type)) return category === "barcode" ? "🏷️" : "🖨️";
  // The last icon catches types that are neither printer, drawer nor card terminal, so an
  // unfamiliar type still shows something.
  return type === "cash_drawer" ? "💵" : type === "card_terminal" ? "💳" : "📟";
}
