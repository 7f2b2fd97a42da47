import { isDemoEnvironment } from "../../core/backend/app-mode";
import {
  columnsOf,
  hasWayTo,
  legible,
  type OtherDevice,
  openBrowserPrint,
  type PrinterRecord,
  type PrintServiceStatus,
  printDocument,
  probePrintServices,
  resolvePrinterProfile,
  writtenOut,
} from "../../printing";
import { type Chit, chitDocument } from "./chit-document";
import { claimChit, type OpenChit, reportChit } from "./queries";

/** Printers that open a dialog are left to somebody who can answer it. */
export const needsPerson = ({ printer }: Pick<OpenChit, "printer">) =>
  printer.connection_protocol === "airprint_os";

const busy = new Set<string>();
let services: { askedAt: number; status: Promise<PrintServiceStatus> } | undefined;
const ASK_AGAIN_MS = 15_000;

/** What this device knows of the ways to printers, by where they are: a new address is asked at once. */
const ways = new Map<string, { askedAt: number; way: boolean | OtherDevice }>();
const placeOf = (printer: PrinterRecord) => JSON.stringify(printer);

/** Which device this one found at the printer's address, where that isn't the printer. */
export function deviceInPlaceOf(printer: PrinterRecord): string | undefined {
  const way = ways.get(placeOf(printer))?.way;
  return typeof way === "object" ? way.mac_address : undefined;
}

async function isReached(printer: PrinterRecord): Promise<boolean> {
  // A demo's tickets go nowhere: a real kitchen would cook them, and a visitor's browser would ask him whether this
  // page may look around in his network.
  if (isDemoEnvironment()) return true;
  const known = ways.get(placeOf(printer));
  if (known && performance.now() - known.askedAt < ASK_AGAIN_MS) return known.way === true;
  return note(printer, await hasWayTo(printer, await reachableServices()));
}

function note(printer: PrinterRecord, way: boolean | OtherDevice): boolean {
  ways.set(placeOf(printer), { askedAt: performance.now(), way });
  return way === true;
}

/** Asked only while something waits: most devices never need a print service, and none should be sought there. */
function reachableServices() {
  if (!services || performance.now() - services.askedAt > ASK_AGAIN_MS) {
    services = { askedAt: performance.now(), status: probePrintServices() };
  }
  return services.status;
}

/** Prints what waits for printers that this device reaches; each printer takes its tickets one after the other. */
export async function printWaitingChits(chits: readonly OpenChit[]) {
  const printers = new Map(
    chits
      .filter((chit) => chit.state === "waiting" && !needsPerson(chit))
      .map((chit) => [chit.printer_id, chit.printer]),
  );
  await Promise.all([...printers].map(([id, printer]) => printQueueOf(id, printer)));
}

async function printQueueOf(printerId: string, printer: PrinterRecord) {
  if (busy.has(printerId)) return;
  busy.add(printerId);
  try {
    if (!(await isReached(printer))) return;
    for (;;) {
      const chit = await claimChit(printerId);
      if (!chit) return;
      const state = await printChit(chit, printer);
      await reportChit(chit, state);
      if (state === "waiting") {
        // Other devices take it meanwhile.
        note(printer, false);
        services = undefined;
        return;
      }
    }
  } finally {
    busy.delete(printerId);
  }
}

async function printChit(chit: Chit, printer: PrinterRecord) {
  if (isDemoEnvironment()) return "printed";
  const result = await printDocument(printer, documentFor(chit, printer), {
    suppressProvisionModal: true,
  });
  if (result.ok) return "printed";
  if (result.outcomeUnknown) return "unsure";
  // Nothing has come out. Another device may reach the printer, or this one when it is on again.
  return result.isUnprintable ? "failed" : "waiting";
}

function documentFor(chit: Chit, printer: PrinterRecord) {
  const settings = printer.settings as { buzzer?: unknown } | null | undefined;
  const columns = columnsOf(resolvePrinterProfile(printer));
  // A drawn ticket breaks its lines itself, by the width of its letters.
  const paper = legible(
    printer,
    chitDocument(writtenOut(chit), columns),
    chitDocument(chit, Number.POSITIVE_INFINITY),
  );
  return { ...paper, ringKitchenBuzzer: settings?.buzzer === true };
}

/** The next ticket of a printer that this device knows only through its print dialog. */
export async function printByHand({ printer_id, printer }: OpenChit) {
  const chit = await claimChit(printer_id);
  if (!chit) return;
  const { paperWidth } = resolvePrinterProfile(printer);
  openBrowserPrint({ ...documentFor(chit, printer), paperWidth });
  await reportChit(chit, "printed");
}
