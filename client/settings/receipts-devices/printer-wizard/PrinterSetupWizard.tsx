/*
 * Leads through up to four steps in a dialog, from the start mode to a saved printer.
 * usePrinterWizard holds the step and the choices, and each step component gets that one object to
 * read and change. The footer buttons and the progress chips follow the same step number, so
 * moving the wizard on changes all of them together. Saving belongs to this component: it stores
 * the candidate, refreshes the hardware, tells the outcome, closes the dialog and last looks for a
 * print service if the printer needs one.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { showToast } from "../../../core/toast";
import { Modal } from "../../../core/ui/Modal";
import { openPrinterProvisioning, probePrintServices, reachesPrinters } from "../../../printing";
import { tellConnected } from "../hardware/kitchen-stations";
import { type Hardware, refreshHardware } from "../hardware/queries";
import { needsPrintService } from "../hardware/vocabulary";
import { FindPrinterStep } from "./FindPrinterStep";
import { HardwareListStep } from "./HardwareListStep";
import { StartStep } from "./StartStep";
import { savePrinter } from "./save-printer";
import { TestAndSaveStep } from "./TestAndSaveStep";
import { usePrinterWizard, type WizardStep } from "./use-printer-wizard";

type Props = {
  open: boolean;
  /** May run twice for one closing. */
  onClose: () => void;
  restaurantId: string;
  restaurantName: string;
  /** Lets printers be found and test pages be printed that don't exist. */
  isDemo: boolean;
  /**
   * An empty list stands in when this is left out.
   */
  existingDevices?: readonly Hardware[];
  /**
   * Called once the printer is stored and the hardware has been refreshed, just before onClose. It
   * isn't called when the save yields no printer.
   */
  onPaired?: (printer: Hardware) => void;
};

/**
 * The step is the wizard's own number and the label carries the number people see. The two may
 * differ.
 */
type Progress = readonly { step: WizardStep; label: string }[];
/**
 * Step 2, the hardware list, isn't on this route, so the wizard's step 3 is shown as "2." and its
 * step 4 as "3.".
 */
const SEARCH: Progress = [
  { step: 1, label: "1. Start Mode" },
  { step: 3, label: "2. Find Printer" },
  { step: 4, label: "3. Test & Save" },
];
/**
 * Also shown for any mode other than "auto_search".
 */
const LIST: Progress = [
  { step: 1, label: "1. Start Mode" },
  { step: 2, label: "2. Select Hardware" },
  { step: 3, label: "3. Search & Pair" },
  { step: 4, label: "4. Test & Save" },
];

/** From a box with a cable to a printer that has printed its first page. */
export function PrinterSetupWizard(props: Props) {
  const { open, onClose, restaurantId, restaurantName, isDemo, onPaired } = props;
  const { existingDevices = [] } = props;
  const cache = useQueryClient();
  const wizard = usePrinterWizard({ open, restaurantName, isDemo, existingDevices });
  const [isSaving, setIsSaving] = useState(false);
  // Step 4 needs a candidate too: without one, neither its content nor the save button is
  // rendered, and the footer offers just Back.
  const { step, mode, candidate, hasDrawer } = wizard;

  const body = useRef<HTMLDivElement>(null);
  // Moves the focus to the step's heading on opening and on each change of step. It takes the
  // first h3 in the body, so a step must not put another h3 before its StepHeading.
  useEffect(() => {
    if (!open || !step) return;
    // The heading is there a moment after the step has changed.
    const timer = setTimeout(() => body.current?.querySelector("h3")?.focus(), 30);
    // A step left within the 30 ms, or a dialog closed by then, cancels the pending focus.
    return () => clearTimeout(timer);
  }, [open, step]);

  async function save() {
    // The button is disabled during a save as well; this check keeps the function itself from
    // starting a second one.
    if (!candidate || isSaving) return;
    setIsSaving(true);
    const { name, role, paper } = wizard;
    // There are three outcomes: a printer alone, a printer with a problem, or no printer. Just the
    // last one stops here and leaves the dialog open for another try.
    const { printer, problem } = await savePrinter({
      restaurantId,
      candidate,
      name,
      role,
      paper,
      hasDrawer,
    });
    if (!printer) {
      setIsSaving(false);
      return showToast(problem, "err");
    }
    // Awaited so that the messages and onPaired come after the refresh.
    await refreshHardware(cache, restaurantId);
    setIsSaving(false);
    // The printer is stored even when there is a problem to tell, so the problem takes the place
    // of the success message and the dialog still closes.
    if (problem) showToast(problem, "err");
    else if (hasDrawer) showToast(`Connected ${printer.name} + Cash Drawer!`);
    else await tellConnected(printer, `Connected ${printer.name}! Ready to print.`);
    onPaired?.(printer);
    onClose();
    // From here on the dialog has been asked to close, so the probe doesn't keep anyone waiting in
    // it. A demo never probes, and neither does a printer that needs no print service.
    if (isDemo || !needsPrintService(printer)) return;
    if (!reachesPrinters(await probePrintServices())) {
      openPrinterProvisioning({ device: printer, reason: "connect" });
    }
  }

  return (
    <Modal
      wide
      open={open}
      onClose={onClose}
      title="Connect Printer & Hardware"
      closeLabel="Close hardware connection wizard"
      footer={
        <div className="flex flex-wrap justify-between gap-2">
          {step === 1 ? (
            <button type="button" className="btn" onClick={onClose}>
              Cancel
            </button>
          ) : (
            <button type="button" className="btn" onClick={wizard.goBack}>
              ← Back
            </button>
          )}
          {step === 2 && (
            <button type="button" className="btn btn-primary" onClick={wizard.goToSearch}>
              Next: Search Network →
            </button>
          )}
          {step === 4 && candidate && (
            <button
              type="button"
              className="btn btn-success"
              disabled={isSaving}
              aria-busy={isSaving}
              onClick={save}
            >
              {isSaving
                ? "Saving Printer…"
                : hasDrawer
                  ? "✅ Save Printer & Cash Drawer"
                  : "✅ Save & Activate Printer"}
            </button>
          )}
        </div>
      }
    >
      <div ref={body} className="grid gap-4">
        <p className="text-muted text-sm">
          Works on Desktop, Mobile & Tablets • Using {wizard.device.osLabel}
        </p>
        <StepProgress entries={mode === "auto_search" ? SEARCH : LIST} step={step} />
        {step === 1 && <StartStep wizard={wizard} />}
        {step === 2 && <HardwareListStep wizard={wizard} />}
        {step === 3 && <FindPrinterStep wizard={wizard} />}
        {step === 4 && candidate && (
          <TestAndSaveStep wizard={wizard} candidate={candidate} restaurantName={restaurantName} />
        )}
      </div>
    </Modal>
  );
}

function StepProgress({ entries, step }: { entries: Progress; step: WizardStep }) {
  return (
    <ol aria-label="Hardware setup progress" className="flex flex-wrap gap-2 text-sm">
      {entries.map((entry) => {
        const isNow = entry.step === step;
        // Compared by the wizard's numbers: on the search route at step 3, step 1 is ticked, 3 is
        // current and 4 is still neutral.
        const isDone = entry.step < step;
        return (
          <li
            key={entry.step}
            aria-current={isNow ? "step" : undefined}
            className={`chip ${isNow ? "tone-primary-solid" : isDone ? "tone-success" : "tone-neutral"}`}
          >
            {isDone && "✓ "}
            {entry.label}
          </li>
        );
      })}
    </ol>
  );
}
