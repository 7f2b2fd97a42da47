/*
 * Draws a full-window dialog for editing one receipt template, and lets the user add a cropped
 * picture to it. useDesigner holds the working state, and the one object it returns is handed to
 * the header, palette, canvas and inspector, so a change made in one of them shows in the others.
 * The only state kept here is whether the logo cropper is open. The palette opens the cropper,
 * which hands the finished picture to insertLogo, and from there it goes back into the designer as
 * an ordinary image element.
 */
import { useState } from "react";
import { createPortal } from "react-dom";
import { useCloseOnBack } from "../../../../core/ui/back-button";
import { BUILTIN_RECEIPT_TEMPLATES, RECEIPT_PAPER_FORMATS } from "../../../../receipts";
import { DesignerCanvas } from "./DesignerCanvas";
import { DesignerInspector } from "./DesignerInspector";
import { DesignerPalette } from "./DesignerPalette";
import { ReceiptLogoCropper } from "./ReceiptLogoCropper";
import { type Designer, type DesignerProps, useDesigner } from "./use-designer";

/**
 * The loose key type lets a missing label pass the type check, so a paper format added to
 * RECEIPT_PAPER_FORMATS needs an entry here too, or its button in the header stays without text.
 */
const FORMAT_LABELS: Record<string, string> = {
  thermal_80mm: "🧾 80mm",
  thermal_58mm: "📱 58mm",
  invoice_a4: "📄 A4 Invoice",
  digital_slip: "🌐 Mobile Slip",
};

/** The full-screen editor of a receipt template. */
export function ReceiptDesigner(props: DesignerProps) {
  // Called once, here. A second call in a child would give that child a state of its own, cut off
  // from the others.
  const designer = useDesigner(props);
  const [isCropping, setIsCropping] = useState(false);
  useCloseOnBack(true, props.onClose);
  const { template, message } = designer;

  // Sizes the cropped picture for the paper and centres it. On paper 560 wide, a picture of 360 ×
  // 180 keeps its size and lies at x 100. On paper 300 wide it shrinks to 260 × 130 and lies at x
  // 20.
  function insertLogo(picture: string, pictureWidth: number, pictureHeight: number) {
    const paper = template.canvasWidthPx;
    // Taking off 40 leaves at least 20 pixels free on both sides once the picture is centred. A
    // smaller picture isn't enlarged.
    const width = Math.min(pictureWidth, paper - 40);
    // The height follows from the width actually used, so the proportions hold after shrinking. No
    // y is given, as only the horizontal place is decided here.
    designer.addReceiptElement({
      type: "image",
      content: picture,
      width,
      height: Math.round((pictureHeight * width) / pictureWidth),
      x: Math.round((paper - width) / 2),
    });
  }

  // Rendering into the body keeps the fixed layer clear of ancestors that clip or transform their
  // content. React events still bubble to the components around ReceiptDesigner, not just to the
  // body.
  return createPortal(
    <div
      role="dialog"
      aria-modal="true"
      aria-label="Receipt designer"
      className="fixed inset-0 z-40 flex flex-col bg-app text-ink"
    >
      <DesignerHeader designer={designer} onClose={props.onClose} />
      <div className="grid min-h-0 flex-1 grid-cols-2 grid-rows-[minmax(0,1fr)_minmax(0,42%)] md:grid-cols-[15rem_minmax(0,1fr)_15rem] md:grid-rows-[minmax(0,1fr)] xl:grid-cols-[19rem_minmax(0,1fr)_18rem]">
        <aside
          aria-label="Palette"
          className="no-print scroll-y order-2 border-line border-t border-r bg-surface p-3 md:order-1"
        >
          <DesignerPalette designer={designer} onUploadLogo={() => setIsCropping(true)} />
        </aside>
        <DesignerCanvas designer={designer} />
        <aside
          aria-label="Inspector"
          className="no-print scroll-y order-3 border-line border-t border-l bg-surface p-3"
        >
          <DesignerInspector designer={designer} />
        </aside>
      </div>
      {message && (
        <output className="no-print card fixed right-4 bottom-4 z-50 max-w-sm px-4 py-3 font-semibold shadow-lg">
          {message}
        </output>
      )}
      <ReceiptLogoCropper
        open={isCropping}
        onClose={() => setIsCropping(false)}
        onCropComplete={insertLogo}
      />
      {designer.confirmDialog}
    </div>,
    document.body,
  );
}

/**
 * Keeps no state: what it shows is read from the designer, and its controls call back into it.
 * Paper formats and presets appear only on large screens, the zoom buttons from medium width up.
 */
function DesignerHeader({ designer, onClose }: { designer: Designer; onClose: () => void }) {
  // A grid of 0 means that snapping is off, which the button shows as "Free". Zoom is a factor, so
  // 1 reads as 100%, and rounding hides the fractions that steps of 0.1 leave behind.
  const { template, grid, zoom, isLive, isSaving } = designer;
  return (
    <header className="no-print flex flex-wrap items-center gap-2 border-line border-b bg-surface px-3 py-2 pt-[max(0.5rem,env(safe-area-inset-top))]">
      <button type="button" className="btn btn-sm" title="Exit WYSIWYG Editor" onClick={onClose}>
        ← Back
      </button>
      <div className="min-w-0 flex-1 basis-52">
        <div className="flex items-center gap-2">
          <input
            className="input min-w-0 font-semibold"
            aria-label="Template name"
            placeholder="Template Name..."
            value={template.name}
            onChange={(event) => designer.change({ name: event.target.value })}
          />
          <span className="chip tone-info shrink-0">{template.paperWidthMm}mm</span>
        </div>
        <p className="truncate text-muted text-xs">
          Interactive Receipt WYSIWYG Builder · {template.elements.length} elements
        </p>
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
      <div role="group" aria-label="Paper format" className="hidden flex-wrap gap-1 lg:flex">
        {RECEIPT_PAPER_FORMATS.map(({ format, desc }) => (
          <button
            key={format}
            type="button"
            className={`btn btn-sm ${template.format === format ? "tone-primary-solid" : ""}`}
            title={desc}
            aria-pressed={template.format === format}
            onClick={() => designer.switchPaperFormat(format)}
          >
            {FORMAT_LABELS[format]}
          </button>
        ))}
      </div>
      <select
        className="input hidden w-44 lg:block"
        aria-label="Load Industry Preset"
        value=""
        onChange={({ target }) => {
          // The select's own value never changes, so it works as a menu: it falls back to its
          // placeholder after a choice, and the same preset can be loaded twice in a row.
          const preset = BUILTIN_RECEIPT_TEMPLATES.find(({ id }) => id === target.value);
          if (preset) designer.loadPresetTemplate(preset);
        }}
      >
        <option value="" disabled>
          Load Industry Preset...
        </option>
        {BUILTIN_RECEIPT_TEMPLATES.map(({ id, name }) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </select>
      <div className="ml-auto flex flex-wrap items-center gap-2">
        <div className="hidden items-center gap-1 md:flex">
          <button
            type="button"
            className="btn btn-sm"
            aria-label="Zoom out"
            onClick={() => designer.zoomBy(-0.1)}
          >
            -
          </button>
          <output className="w-12 text-center text-sm">{Math.round(zoom * 100)}%</output>
          <button
            type="button"
            className="btn btn-sm"
            aria-label="Zoom in"
            onClick={() => designer.zoomBy(0.1)}
          >
            +
          </button>
        </div>
        <button
          type="button"
          className={`btn btn-sm ${grid > 0 ? "tone-info" : ""}`}
          title={`Snap to Grid (${grid > 0 ? `${grid}px` : "Off"})`}
          data-meaning="movement"
          onClick={designer.stepGrid}
        >
          🧲 {grid > 0 ? `${grid}px` : "Free"}
        </button>
        <button
          type="button"
          className={`btn btn-sm ${isLive ? "tone-warning-solid" : ""}`}
          aria-pressed={isLive}
          onClick={designer.toggleLive}
        >
          {isLive ? "🛠️ Edit Mode" : "👁️ Live Data"}
        </button>
        <button
          type="button"
          className="btn btn-sm"
          title="Open physical printer print dialog"
          onClick={designer.testPrintTemplate}
        >
          🖨️ Test Print
        </button>
        <button
          type="button"
          className="btn btn-primary btn-sm"
          disabled={isSaving}
          onClick={designer.saveDesignerTemplate}
        >
          {isSaving ? "Saving..." : "💾 Save"}
        </button>
      </div>
    </header>
  );
}
