/*
 * Carries out the test commands for printers, cash drawers and card terminals and reports each as
 * one HardwareActionResult. runHardwareAction branches into a ping, a test page or a bare control
 * job, and kickCashDrawer first works out which printer has to fire the pulse. Both await the
 * printing module and turn a refusal it reports into success: false with a message. Card terminals
 * are answered at once, without contacting anything. No state is kept between calls.
 */
import {
  buildTestPageDocument,
  DEFAULT_PORTS,
  type PrintDocument,
  type PrinterProfile,
  type PrinterRecord,
  type PrintResult,
  pingPrinter,
  printDocument,
  resolvePrinterProfile,
} from "../../../printing";
import { settingsOf } from "./device-settings";

/** A device as far as these commands need it: a row of `network_hardware`. */
export type Device = PrinterRecord & {
  id: string;
  device_type: string;
  /**
   * The id of another device's row. kickCashDrawer looks it up in the list it is given, so that
   * list has to contain the printer.
   */
  linked_printer_id?: string | null;
};

/**
 * One entry of the signal log. payloadPreview is text composed here for people to read, not a dump
 * of what went out. bytesSent is a fixed figure too, except for a test page, where the transport's
 * own count is used if there is one.
 */
export type HardwareActionResult = {
  success: boolean;
  action: string;
  deviceId: string;
  deviceName: string;
  payloadPreview: string;
  bytesSent: number;
  /**
   * Set when a ping finds no print service to ask; print jobs pass on what printDocument reports.
   */
  needsHostSetup?: boolean;
  responseMessage: string;
  timestamp: string;
};

export type PrinterAction = "cut_paper" | "buzzer" | "ping" | "test_chit";
/**
 * forceSystemPrintDialog takes effect for the test page only. The cut, the buzzer and the drawer
 * kick hand on nothing but allowSimulatedFallback.
 */
type Simulation = { allowSimulatedFallback?: boolean; forceSystemPrintDialog?: boolean };

/**
 * The timestamp is a time of day in the browser's locale, without a date, so entries cannot be
 * sorted by it. It is taken when this is called: before the job for printers, after it for a
 * drawer.
 */
const about = ({ id, name }: Device) => ({
  deviceId: id,
  deviceName: name,
  timestamp: new Date().toLocaleTimeString(),
});

/**
 * A blank address counts as none because of the trim and the ||, so a printer on a cable is
 * described by its protocol, such as direct_usb.
 */
const addressOf = (device: Device) => device.ip_address?.trim() || device.connection_protocol;

export async function runHardwareAction(
  device: Device,
  action: PrinterAction,
  title: string,
  options: Simulation = {},
): Promise<HardwareActionResult> {
  const { allowSimulatedFallback = false } = options;
  const base = about(device);
  // Both helpers return everything except the identity and time in base, so the two parts together
  // make a full result.
  if (action === "ping") return { ...base, ...(await ping(device, allowSimulatedFallback)) };
  if (action === "test_chit") return { ...base, ...(await printTestPage(device, title, options)) };

  // Only cut_paper and buzzer get this far, so one flag settles both: a cut sets cutPaper and
  // leaves the buzzer off, a buzzer does the reverse. A new action needs its own branch above, or
  // it would ring the buzzer.
  const isCut = action === "cut_paper";
  const document = { title, cutPaper: isCut, openCashDrawer: false, ringKitchenBuzzer: !isCut };
  const result = await printDocument(device, document, { allowSimulatedFallback });
  // For the message only. printDocument gets the device itself and does not see this default.
  const port = device.port || 9100;
  return {
    ...base,
    success: result.ok,
    action: isCut ? "✂️ Paper Cut Command" : "🔔 Kitchen Buzzer / Chime",
    payloadPreview: isCut
      ? "ESC/POS: [GS V 66 0] Partial Cut"
      : "ESC/POS: [ESC B 3 3] Kitchen Buzzer Alarm",
    bytesSent: result.ok ? 4 : 0,
    needsHostSetup: result.needsHostSetup,
    responseMessage: !result.ok
      ? result.error || `Could not reach ${device.name}`
      : isCut
        ? `Paper cut pulse executed successfully on ${device.name} (${addressOf(device)}:${port})`
        : `Audible chime alarm triggered on ${device.name}`,
  };
}

/** A real one, except in a demo: whoever asks wants to know whether the printer is there. */
async function ping(device: Device, isSimulated: boolean) {
  const profile = resolvePrinterProfile(device);
  const { name, connection_protocol: protocol } = device;
  const host = device.ip_address?.trim() ?? "";
  // Shared by all outcomes, failures included; each return below adds its success flag and
  // message.
  const answer = {
    action: "📡 Network Heartbeat Ping",
    payloadPreview: `Handshake Check (${protocol} • ${profile.dialect.toUpperCase()})`,
    bytesSent: 3,
  };
  // Has to come before the address check and pingPrinter: a demo answers ready even for a printer
  // that has no address.
  if (isSimulated) {
    return { ...answer, success: true, responseMessage: readyText(device, profile) };
  }
  const failure = (responseMessage: string) => ({ ...answer, success: false, responseMessage });
  // Only a host that starts with a digit is asked. An empty address, as with a USB printer, or a
  // host name ends here.
  if (!/^\d/.test(host)) {
    return failure(`${name} has no network address to ask. Print a test page instead.`);
  }
  // The row's own port wins, then the default of its protocol, then 9100. With || a port of 0
  // counts as unset.
  const port = device.port || DEFAULT_PORTS[protocol] || 9100;
  const reply = await pingPrinter(host, port);
  // No reply means that nobody could ask, which says nothing about the printer. A reply with open
  // false means that it was asked and did not answer. The two need different advice, so keep them
  // apart.
  if (!reply) {
    return {
      ...failure(`No print service can ask ${name} from here. Open “Direct Setup” to start one.`),
      needsHostSetup: true,
    };
  }
  if (!reply.open) {
    return failure(
      `${name} does not answer at ${host}:${port}. Switch it on, and check its cable or Wi-Fi and this address.`,
    );
  }
  const responseMessage = `${name} answers at ${host}:${port} (${Math.round(reply.latencyMs)} ms).`;
  return { ...answer, success: true, responseMessage };
}

/**
 * Fixed wording for simulated pings. Nothing in it is read from the printer, so it must not be
 * used for a real one.
 */
function readyText(device: Device, { category, dialect }: PrinterProfile): string {
  const { name, port } = device;
  const language = dialect.toUpperCase();
  if (category === "barcode") {
    return `Barcode / Label printer ${name} (${device.ip_address || "USB"}:${port || 9100}) is ONLINE (${language} Ready)`;
  }
  if (category === "desktop") {
    const state = dialect === "ipp" ? "IPP / AirPrint Ready" : "PCL5 Raster Ready";
    return `Desktop printer ${name} (${device.ip_address || "Local"}:${port || 631}) is ONLINE (${state})`;
  }
  return `Printer ${name} is ONLINE (ACK received, Paper Roll: OK, Head: Ready)`;
}

async function printTestPage(device: Device, title: string, options: Simulation) {
  const { category, dialect, paperWidth } = resolvePrinterProfile(device);
  const { name, connection_protocol: protocol, ip_address: ip, port } = device;
  // The category picks the label here and the action's name further down, so a new category needs
  // an entry in both lookups.
  const standardBrand = {
    barcode: "Barcode Printer",
    desktop: "Desktop Printer",
    receipt: "ESC/POS",
  }[category];
  const document = buildTestPageDocument({
    restaurantName: title,
    printerName: name,
    brand: device.brand || standardBrand,
    protocol,
    ipOrPortLabel: ip ? `${ip}:${port || (category === "desktop" ? 631 : 9100)}` : protocol,
    paperWidth,
    dialect,
    isBarcodePrinter: category === "barcode",
    barcodeValue: category === "barcode" ? "KV-TEST-2026" : undefined,
    isKitchen: device.device_type === "kitchen_printer",
  });
  const { allowSimulatedFallback = false, forceSystemPrintDialog } = options;
  const result = await printDocument(device, document, {
    allowSimulatedFallback,
    forceSystemPrintDialog,
  });
  // A successful job counts the bytes the transport reports, or 48 if it reports none or zero; a
  // failed one counts 0.
  return {
    success: result.ok,
    action: {
      barcode: "🏷️ Print Barcode Label",
      desktop: "🖨️ Send Desktop Test Page",
      receipt: "⚡ Send Test Receipt",
    }[category],
    payloadPreview: testPreview(device, title, { category, dialect, paperWidth }),
    bytesSent: result.ok ? result.bytesSent || 48 : 0,
    needsHostSetup: result.needsHostSetup,
    responseMessage: testMessage(device, category, result),
  };
}

/**
 * Describes the test page for the log only. The page itself comes from buildTestPageDocument, so a
 * change to one does not reach the other. The receipt's text has several lines, which SignalLog
 * joins into one.
 */
function testPreview(device: Device, title: string, profile: PrinterProfile): string {
  const { ip_address: ip, port, connection_protocol: protocol } = device;
  const language = profile.dialect.toUpperCase();
  if (profile.category === "barcode") {
    return `Barcode Label (${language} • Code-128 "KV-TEST-2026" • ${profile.paperWidth}) -> ${ip || "Direct USB"}:${port || 9100}`;
  }
  if (profile.category === "desktop") {
    return profile.dialect === "ipp"
      ? `IPP / AirPrint A4 Test Sheet (Direct IPP 2.0 image/pwg-raster) -> ${ip || "Direct USB"}:${port || 631} (${protocol})`
      : `Desktop A4 Test Sheet (PCL5 300-DPI Raster) -> ${ip || "Direct USB"}:${port || 9100} (${protocol})`;
  }
  return [
    `[INIT][BOLD]${title}[/BOLD]`,
    `-- TEST CHIT (${language}) --`,
    `LINK: ${ip || "Direct"}:${port || 9100}`,
    `PROTOCOL: ${protocol}`,
    "[CUT]",
  ].join("\n");
}

function testMessage(
  device: Device,
  category: PrinterProfile["category"],
  result: PrintResult,
): string {
  // Failure is settled first, then a real transport speaks for itself through transportSummary.
  // Only a simulated job reaches the sentences below, as in "Sample test receipt transmitted to
  // TM-T82 at direct_usb. Paper cutter fired." for a receipt printer without address or port.
  const { name } = device;
  if (!result.ok) return result.error || `Could not print to ${name}.`;
  const cut = category === "receipt" ? ". Paper cutter fired." : "";
  if (result.protocolUsed !== "demo_simulated") return result.transportSummary + cut;
  const place = `${name} at ${addressOf(device)}${device.port ? `:${device.port}` : ""}`;
  if (category === "barcode") {
    const language = resolvePrinterProfile(device).dialect.toUpperCase();
    return `Test Code-128 barcode label (${language}) sent to ${place}.`;
  }
  return category === "desktop"
    ? `Desktop test page sent to ${place}.`
    : `Sample test receipt transmitted to ${place}${cut}`;
}

/**
 * A drawer has no connection of its own: it hangs on a printer. Where that printer is on the list it gets the
 * kick its own way, by cable too, else whatever printer stands at the drawer's address.
 */
export async function kickCashDrawer(
  drawer: Device,
  devices: readonly Device[] = [],
  options: Simulation = {},
): Promise<HardwareActionResult> {
  const { pin_number: pin, relay_via_printer: relay } = settingsOf(drawer);
  // Undefined when the drawer names no printer or the list lacks it, and so for every call that
  // leaves out the list.
  const linked = devices.find(({ id }) => id === drawer.linked_printer_id);
  // Without a linked printer the drawer's own row stands in for one. If it has an address, the job
  // goes by local_bridge whatever protocol the row names, on port 9100 unless it has its own.
  const printer: PrinterRecord = linked ?? {
    name: drawer.name,
    brand: drawer.brand || "ESC/POS",
    connection_protocol: drawer.ip_address ? "local_bridge" : drawer.connection_protocol,
    ip_address: drawer.ip_address,
    port: drawer.port || 9100,
    settings: drawer.settings,
  };
  // Neither title nor cut is wanted on paper here; the job exists for the kick. Pin 5 is used only
  // if the setting is exactly the number 5, and a missing or other value means pin 2.
  const document: PrintDocument = {
    title: drawer.name,
    cutPaper: false,
    openCashDrawer: true,
    drawerPin: pin === 5 ? 5 : 2,
  };
  const { allowSimulatedFallback = false } = options;
  const result = await printDocument(printer, document, { allowSimulatedFallback });
  // Used in the messages only: the linked printer's name, else the name typed into the settings,
  // else a general phrase. It does not decide where the job goes.
  const via = linked?.name || relay || "Connected Network Receipt Printer";
  return {
    ...about(drawer),
    success: result.ok,
    action: "🔓 Cash Drawer Kick Pulse",
    payloadPreview:
      "ESC/POS Drawer Kick: [0x1B, 0x70, 0x00, 0x19, 0xFA] (24V 50ms solenoid pulse via RJ12 Pin 2)",
    bytesSent: result.ok ? 5 : 0,
    needsHostSetup: result.needsHostSetup,
    responseMessage: result.ok
      ? `Drawer kick solenoid pulse dispatched to ${drawer.name} via ${via}. Solenoid latch released; drawer popped open.`
      : result.error || `Could not reach ${via}.`,
  };
}

export type CardTerminalAction = "cancel" | "ping" | "test_charge";

/** No card machine can be driven yet: a demo shows what it will look like, a real restaurant is told. */
export function runCardTerminalAction(
  terminal: Device,
  action: CardTerminalAction,
  { amount = 1, currency = "INR", isSimulated = false } = {},
): HardwareActionResult {
  const { name, ip_address: ip, port } = terminal;
  const terminalId = settingsOf(terminal).terminal_id || "TID-001";
  // An amount of 0 or NaN becomes 1, so 0 gives "1.00" and 2.5 gives "2.50".
  const sum = (amount || 1).toFixed(2);
  // All three answers are built on each call and one is picked by its key, so building them must
  // stay free of side effects.
  const commands = {
    cancel: {
      action: "🔄 Terminal Abort / Cancel",
      payloadPreview: `PAX POSLink: { Command: "ABORT_TRANS", TerminalID: "${terminalId}" }`,
      bytesSent: 64,
      responseMessage: `Abort signal sent to ${name}. Screen cleared to Idle stand-by.`,
    },
    ping: {
      action: "🤝 Terminal Handshake & Ping",
      payloadPreview: `PAX / Pine Labs Handshake: { Command: "INIT", TerminalID: "${terminalId}" }`,
      bytesSent: 48,
      responseMessage: `Handshake ACK received from ${name} (${ip}:${port}) in 12ms. Contactless & Chip Readers Ready.`,
    },
    test_charge: {
      action: "💳 Terminal Payment Request",
      payloadPreview: `PAX POSLink / EDC JSON: { TransType: "SALE", Amount: "${sum}", Currency: "${currency}", ECRRef: "TEST-${String(Date.now()).slice(-6)}" }`,
      bytesSent: 128,
      responseMessage: `Charge signal for ${currency} ${sum} dispatched to terminal ${name}. Screen displaying "TAP / INSERT / SWIPE CARD".`,
    },
  };
  const command = commands[action];
  if (isSimulated) return { ...about(terminal), ...command, success: true };
  // The order of the spreads matters: success, bytesSent and responseMessage come last to replace
  // the demo's claims, while the action's name and the preview stay as they are.
  return {
    ...about(terminal),
    ...command,
    success: false,
    bytesSent: 0,
    responseMessage: `${name} is not connected: nothing was sent. Type the amount into the machine and record the payment at the till.`,
  };
}
