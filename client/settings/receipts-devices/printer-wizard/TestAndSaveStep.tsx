/*
 * Lets the found printer be tried out and adjusted before it is saved. Each control writes to the
 * wizard, and the new values come back through its props, so the controls, the test buttons and
 * the paper preview stay in agreement. The candidate tells which printer it is and how it is
 * spoken to; name, role, paper and drawer are read from the wizard instead. Saving isn't done here
 * but by the footer of the dialog around it.
 */
import { Field } from "../../../core/forms/Field";
import { SegmentedButtons } from "../../../core/ui/SegmentedButtons";
import type { PaperWidth } from "../../../printing";
import { isRollPaper, type PrinterCandidate, type PrinterRole } from "./candidate";
import { StepHeading } from "./StepHeading";
import type { PrinterWizard } from "./use-printer-wizard";

/**
 * The compiler checks that each value is a role, but not that all roles are listed. A new role has
 * to be added here by hand to be offered.
 */
const ROLES: { value: PrinterRole; label: string }[] = [
  { value: "bill_printer", label: "🧾 Bills & Receipts" },
  { value: "kitchen_printer", label: "🍳 Kitchen Tickets" },
  { value: "barcode_printer", label: "🏷️ Barcode & Labels" },
  { value: "desktop_printer", label: "🖨️ Desktop / Office A4" },
];

/**
 * The same holds for these sizes: they must be valid paper widths, yet a missing one isn't
 * reported.
 */
const PAPERS: { value: PaperWidth; label: string }[] = [
  { value: "a4", label: "A4 / Letter (Office)" },
  { value: "80mm", label: "80mm Thermal" },
  { value: "58mm", label: "58mm Small" },
  { value: "label_50x30", label: "50×30mm Label" },
  { value: "label_4x6", label: '4×6" Label' },
];

/**
 * Each protocol may stand here once, because it serves as the React key and decides which button
 * is pressed. The port wouldn't do for that, as four entries share 9100. A candidate may have a
 * protocol that isn't listed, such as "qz_tray"; then no button is shown as pressed.
 */
const PROTOCOLS: {
  label: string;
  protocol: PrinterCandidate["protocol"];
  /**
   * Left out when the way needs no network address. An entry with a port is hidden for a printer
   * without one.
   */
  port?: number;
}[] = [
  { label: "Direct IPP 2.0 (Port 631)", protocol: "ipp_airprint", port: 631 },
  { label: "Desktop PCL5 JetDirect (:9100)", protocol: "pcl_jetdirect", port: 9100 },
  { label: "Direct LPD (:515)", protocol: "lpd_515", port: 515 },
  { label: "Barcode ZPL II (:9100)", protocol: "zpl_raw", port: 9100 },
  { label: "Barcode TSPL2 (:9100)", protocol: "tspl_raw", port: 9100 },
  { label: "Receipt ESC/POS & Star (:9100)", protocol: "local_bridge", port: 9100 },
  { label: "Epson Smart ePOS", protocol: "epos_http", port: 80 },
  { label: "Star WebPRNT", protocol: "star_webprnt", port: 80 },
  { label: "AirPrint / Mopria / OS Driver", protocol: "airprint_os" },
];

type Props = { wizard: PrinterWizard; candidate: PrinterCandidate; restaurantName: string };

export function TestAndSaveStep({ wizard, candidate, restaurantName }: Props) {
  // The status line shows a running test first, then the message of the last one, then the
  // invitation to try. The test buttons are wrapped in arrow functions because runTestPrint takes
  // arguments of its own: given directly to onClick, it would get the click event as the first.
  // The drawer and chime tests leave the first two undefined and name their kind in the third.
  const { name, role, paper, hasDrawer, test, isSwitchOpen } = wizard;
  const { brand, model, ip_address: ip, port } = candidate;
  // Roll paper opens two extras: the chime test for a kitchen printer and the drawer checkbox for
  // a bill printer. With A4 or label paper both are gone. The drawer test button looks at
  // hasDrawer alone.
  const isRoll = isRollPaper(paper);
  // Changes just the icon and wording of the test button; the call behind it is the same for all
  // roles.
  const isLabel = role === "barcode_printer";
  // With an address all nine ways are offered. With a null address only the entry without a port
  // is left, "airprint_os", since the others have to reach the printer at an address.
  const ways = PROTOCOLS.filter((way) => ip || way.port === undefined);

  return (
    <>
      <StepHeading title="Confirm Printer Settings & Test Print">
        Selected hardware: {brand} ({model}){ip && ` at ${ip}:${port || 631}`}.
      </StepHeading>
      <div className="grid gap-5 md:grid-cols-[1fr_17rem]">
        <div className="grid content-start gap-4">
          <section className="grid gap-3 rounded-xl bg-sunk p-4">
            <p role="status" className="flex gap-3 text-sm [overflow-wrap:anywhere]">
              <span
                aria-hidden
                className={`mt-1.5 size-2.5 shrink-0 rounded-full ${test.hasPassed ? "bg-(--success-solid)" : "bg-line-strong"}`}
              />
              {test.isRunning
                ? "Sending direct test job to printer…"
                : test.message || 'Tap "Print Test Page" to test your printer!'}
            </p>
            <div className="flex flex-wrap gap-2">
              <button
                type="button"
                className="btn btn-sm"
                disabled={test.isRunning}
                onClick={() => wizard.runTestPrint()}
              >
                {isLabel ? "🏷️" : "🖨️"}{" "}
                {test.isRunning
                  ? "Printing…"
                  : isLabel
                    ? "Print Test Barcode Label"
                    : "Print Test Page"}
              </button>
              {hasDrawer && (
                <button
                  type="button"
                  className="btn btn-sm"
                  disabled={test.isRunning}
                  onClick={() => wizard.runTestPrint(undefined, undefined, "drawer")}
                >
                  🔓 Test Cash Drawer Pop
                </button>
              )}
              {role === "kitchen_printer" && isRoll && (
                <button
                  type="button"
                  className="btn btn-sm"
                  disabled={test.isRunning}
                  onClick={() => wizard.runTestPrint(undefined, undefined, "chime")}
                >
                  🔔 Test Kitchen Chime
                </button>
              )}
            </div>
          </section>
          <Field
            label="Printer Name (shown in POS & Kitchen)"
            value={name}
            onChange={(event) => wizard.setName(event.target.value)}
          />
          <section className="grid gap-2">
            <h4 className="font-semibold text-sm">What will this printer print?</h4>
            <SegmentedButtons
              label="What will this printer print?"
              options={ROLES}
              value={role}
              onChange={wizard.chooseRole}
            />
          </section>
          <section className="grid gap-2">
            <h4 className="font-semibold text-sm">Paper / Label Size</h4>
            <SegmentedButtons
              label="Paper / Label Size"
              options={PAPERS}
              value={paper}
              onChange={wizard.choosePaper}
            />
          </section>
          {role === "bill_printer" && isRoll && (
            <label className="flex min-h-11 items-center gap-3">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={hasDrawer}
                onChange={(event) => wizard.setHasDrawer(event.target.checked)}
              />
              💵 Cash Drawer plugged into printer RJ11 port
            </label>
          )}
          <section className="grid gap-2">
            <button
              type="button"
              className="btn btn-ghost btn-sm h-auto justify-self-start whitespace-normal py-2 text-left"
              aria-expanded={isSwitchOpen}
              onClick={() => wizard.setIsSwitchOpen(!isSwitchOpen)}
            >
              🤔 Switch language / protocol (IPP :631 • PCL5 :9100 • ZPL • TSPL • ESC/POS • LPD
              :515)
            </button>
            {isSwitchOpen && (
              <>
                <p className="text-muted text-sm">Switch printer dialect / transport with 1 tap:</p>
                <div className="flex flex-wrap gap-2">
                  {ways.map((way) => (
                    <button
                      key={way.protocol}
                      type="button"
                      aria-pressed={way.protocol === candidate.protocol}
                      className={`btn btn-sm ${way.protocol === candidate.protocol ? "btn-primary" : ""}`}
                      onClick={() => wizard.switchProtocol(way.protocol, way.port)}
                    >
                      {way.label}
                    </button>
                  ))}
                </div>
              </>
            )}
          </section>
        </div>
        <TestPagePreview
          restaurantName={restaurantName}
          candidate={candidate}
          name={name}
          role={role}
          paper={paper}
          hasDrawer={hasDrawer}
        />
      </div>
    </>
  );
}

/**
 * Being a Record over PrinterRole, this must have a line for each role: a role added to the type
 * won't compile until it has one here.
 */
const READY: Record<PrinterRole, string> = {
  barcode_printer: "BARCODE & LABEL PRINTER READY",
  desktop_printer: "DESKTOP PRINTER READY (ZERO OS SETUP)",
  kitchen_printer: "KITCHEN KOT PRINTER READY",
  bill_printer: "RECEIPT & BILL PRINTER READY",
};

type PreviewProps = {
  restaurantName: string;
  candidate: PrinterCandidate;
  /**
   * May be empty while it is being edited; the preview then shows the candidate's own name.
   */
  name: string;
  /**
   * The role chosen in the wizard, which is shown in place of the candidate's device_type.
   */
  role: PrinterRole;
  paper: PaperWidth;
  hasDrawer: boolean;
};

/**
 * Draws a likeness of the test page from its props, without asking the printer anything. It is
 * hidden on narrow screens, so nothing that is needed to finish the step may be shown here alone.
 */
function TestPagePreview(props: PreviewProps) {
  const { restaurantName, candidate, name, role, paper, hasDrawer } = props;
  // The link line shows address and port when there is an address, otherwise the name of the
  // protocol, for example "airprint_os".
  const { brand, ip_address: ip, port, protocol } = candidate;
  const isLabel = role === "barcode_printer";
  // These are fixed texts for the picture and don't follow the result of a test, which is shown by
  // the status line of the step. A label printer on "zpl_raw" without a drawer gives two rows, "1x
  // Code-128 Barcode PASS" and "1x Direct Protocol ZPL_RAW"; a drawer adds a third. The first part
  // of a row is its React key, so it must differ from row to row.
  const checks = [
    [isLabel ? "1x Code-128 Barcode" : "1x Connection Check", "PASS"],
    ["1x Direct Protocol", protocol.toUpperCase()],
    ...(hasDrawer ? [["1x Cash Drawer Kick", "LINKED"]] : []),
  ];
  return (
    <section
      aria-label="Preview of the test page"
      className="grid content-start gap-2 self-start rounded-lg bg-white p-4 font-mono text-slate-900 text-xs shadow max-md:hidden"
    >
      <p className="text-center font-bold text-sm">{restaurantName}</p>
      <p className="text-center">{READY[role]}</p>
      <p className="border-2 border-slate-900 p-1 text-center font-bold">
        {isLabel ? "||| |||| || ||| KV-TEST-2026" : "TEST OK #01"}
      </p>
      <p className="whitespace-pre-wrap [overflow-wrap:anywhere]">
        {[
          `Printer : ${name || candidate.name}`,
          `Brand   : ${brand}`,
          `Link    : ${ip ? `${ip}:${port || 631}` : protocol}`,
          `Media   : ${paper.toUpperCase()}`,
        ].join("\n")}
      </p>
      <ul className="border-slate-400 border-y border-dashed py-1">
        {checks.map(([check, result]) => (
          <li key={check} className="flex justify-between gap-2">
            <span>{check}</span>
            <span className="min-w-0 [overflow-wrap:anywhere]">{result}</span>
          </li>
        ))}
      </ul>
      <p className="text-center">Zero Host OS Configuration Required</p>
    </section>
  );
}
