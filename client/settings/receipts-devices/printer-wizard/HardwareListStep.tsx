/*
 * Shows the second step of the list route, where a brand, a connection type, a nickname and a cash
 * drawer are chosen. The search text and the category are state of this component and only narrow
 * the catalogue that is shown. The choices themselves live in the wizard object, are read from it
 * on each render and are changed through its functions. So leaving the step drops the filters,
 * while the choices stay with the wizard for the steps that follow.
 */
import { useState } from "react";
import { Field } from "../../../core/forms/Field";
import { SegmentedButtons } from "../../../core/ui/SegmentedButtons";
import { PRINTER_BRAND_CATALOGUE } from "../../../printing";
import type { SearchMedium } from "./candidate";
import { StepHeading } from "./StepHeading";
import type { PrinterWizard } from "./use-printer-wizard";

/**
 * Apart from "all", each value is compared with the category of a catalogue brand by strict
 * equality. A value that no brand carries would leave the list empty.
 */
const HARDWARE_CATEGORY_FILTERS = [
  { value: "all", label: "All Hardware" },
  { value: "office_universal", label: "Desktop / Office (HP, Canon, Brother, Epson)" },
  { value: "label_specialty", label: "Barcode & Label (Zebra, TSC, Honeywell)" },
  { value: "pos_thermal", label: "POS Receipt / Kitchen (80mm / 58mm)" },
  { value: "generic_universal", label: "Generic / Any Brand" },
];

/**
 * Typing the values as SearchMedium lets the compiler refuse a medium that the search type doesn't
 * know. A medium missing here would go unnoticed, though.
 */
const MEDIA: { value: SearchMedium; label: string }[] = [
  { value: "all", label: "🔍 Auto (All)" },
  { value: "wifi", label: "📶 Wi-Fi" },
  { value: "lan", label: "🌐 LAN Cable" },
  { value: "bluetooth", label: "🔵 Bluetooth" },
  { value: "usb", label: "🔌 USB Cable" },
];

export function HardwareListStep({ wizard }: { wizard: PrinterWizard }) {
  const [text, setText] = useState("");
  const [category, setCategory] = useState("all");
  // When no brand is set, brand?.isSheetOfficePrinter is undefined, so the drawer checkbox is
  // shown. Only a known sheet printer hides it.
  const { brand, brandId, name, medium, hasDrawer } = wizard;
  // Trimmed and in lower case, so "  HP " looks for "hp". An empty box gives "", which every text
  // includes, and so filters nothing out.
  const wanted = text.trim().toLowerCase();
  // Both filters must agree. The text is sought as one unbroken piece in the name, region note and
  // models joined by spaces, so two words match only when they stand next to each other in that
  // order. Filtering doesn't touch brandId: a chosen brand stays chosen while it is hidden.
  const brands = PRINTER_BRAND_CATALOGUE.filter(
    (one) =>
      (category === "all" || one.category === category) &&
      `${one.name} ${one.popularRegionNote} ${one.models.join(" ")}`.toLowerCase().includes(wanted),
  );

  return (
    <>
      <StepHeading title="Select your printer or hardware from the list">
        Choose the brand, or "Generic Printer" when it is not listed. Then click "Next: Search
        Network".
      </StepHeading>
      <input
        className="input"
        aria-label="Filter hardware by brand or model"
        placeholder="🔍 Filter hardware — e.g. HP, DeskJet, LaserJet, Canon, Brother, Epson, TVS, Generic…"
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <SegmentedButtons
        label="Filter hardware category"
        options={HARDWARE_CATEGORY_FILTERS}
        value={category}
        onChange={setCategory}
      />
      <section className="grid gap-2">
        <h4 className="font-semibold">Available Printers & Hardware ({brands.length})</h4>
        <div className="grid max-h-[40dvh] gap-2 overflow-y-auto p-1 sm:grid-cols-2">
          {brands.map((one) => {
            const isChosen = one.id === brandId;
            return (
              <button
                key={one.id}
                type="button"
                aria-pressed={isChosen}
                className={`focus-ring card grid content-start gap-1 p-3 text-left text-sm ${isChosen ? "border-brand bg-brand-soft" : ""}`}
                onClick={() => wizard.chooseBrand(one.id)}
              >
                <span className="flex items-start justify-between gap-2">
                  <span className="min-w-0 font-semibold">{one.name}</span>
                  <span className={`chip shrink-0 ${isChosen ? "tone-success" : "tone-neutral"}`}>
                    {isChosen ? "Selected ✓" : one.defaultPaperWidth.toUpperCase()}
                  </span>
                </span>
                <span className="text-muted">{one.popularRegionNote}</span>
              </button>
            );
          })}
          {brands.length === 0 && (
            <p className="text-muted text-sm">
              No such printer is listed. Clear the filter and choose a generic one: it works, too.
            </p>
          )}
        </div>
      </section>
      <section className="grid gap-2">
        <h4 className="font-semibold">Connection Type to Search</h4>
        <SegmentedButtons
          label="Connection Type to Search"
          options={MEDIA}
          value={medium}
          onChange={wizard.setMedium}
        />
      </section>
      <Field
        label="Printer Nickname (optional)"
        placeholder="e.g. Counter HP Printer"
        value={name}
        onChange={(event) => wizard.setName(event.target.value)}
      />
      {!brand?.isSheetOfficePrinter && (
        <label className="flex min-h-11 items-center gap-3">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={hasDrawer}
            onChange={(event) => wizard.setHasDrawer(event.target.checked)}
          />
          💵 Cash Drawer cable is plugged into this printer
        </label>
      )}
    </>
  );
}
