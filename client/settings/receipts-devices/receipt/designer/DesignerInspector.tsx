/*
 * Shows the controls for the selected element, or those for the paper when nothing is selected. It
 * keeps no state of its own: the sections read from the element or the template, and each change
 * goes straight to the designer, whose new values come back through the props. The element's type
 * decides which sections appear. Fallbacks shown for missing properties are display only and are
 * not stored until the user changes that control.
 */
import type { ReactNode } from "react";
import { SelectField } from "../../../../core/forms/Field";
import { SegmentedButtons } from "../../../../core/ui/SegmentedButtons";
import {
  RECEIPT_FONTS,
  RECEIPT_TEMPLATE_VARIABLES,
  type ReceiptElement,
} from "../../../../receipts";
import type { LayerMove } from "./editing";
import type { Designer } from "./use-designer";

/**
 * Shown for an element that names no font of its own. Merely opening the inspector does not write
 * it into the element.
 */
const DEFAULT_FONT = "'Courier Prime', monospace";
/**
 * The first of each pair is the CSS font-weight that gets stored. Values are compared as strings,
 * so an element with "700" does not count as "bold" and gets an extra option of its own in
 * StyleSection.
 */
const WEIGHTS = [
  ["normal", "Normal"],
  ["500", "Medium"],
  ["bold", "Bold (POS)"],
  ["800", "Black / Heavy"],
] as const;
const ALIGNMENTS = [
  { value: "left", label: "Left" },
  { value: "center", label: "Center" },
  { value: "right", label: "Right" },
] as const;
/**
 * The first of each pair is a CSS border style and is stored as the element's borderStyle.
 */
const PATTERNS = [
  ["solid", "Solid (―)"],
  ["dashed", "Dashed (- - -)"],
  ["dotted", "Dotted (···)"],
  ["double", "Double (═)"],
] as const;
/**
 * Keys of the element's tableColumns. A column counts as shown unless its entry is exactly false,
 * so a table without any entries shows them all. Unticking the price there writes { price: false }
 * and the other columns stay visible.
 */
const COLUMNS = [
  ["qty", "Quantity column"],
  ["name", "Item Name"],
  ["price", "Unit Price"],
  ["total", "Line Total"],
  ["modifiers", "Modifiers & Notes"],
] as const;
/**
 * The move handed to designer.moveElementLayer, then the button's text, then its tooltip.
 */
const LAYERS: [LayerMove, string, string][] = [
  ["front", "Top", "Bring to Front"],
  ["up", "▲ Up", "Bring Forward"],
  ["down", "▼ Down", "Send Backward"],
  ["back", "Bottom", "Send to Back"],
];
/** Which text of an element is written by hand. */
const CONTENT_FIELDS = {
  qr_code: ["qrValue", "QR Code Target URL / Text"],
  barcode: ["barcodeValue", "Barcode Value"],
  icon: ["iconName", "Icon Symbol"],
  text: ["content", "Content / Template String"],
  variable: ["content", "Content / Template String"],
  items_table: ["content", "Content / Template String"],
} as const;

/**
 * Reads the leading whole number: "12.9" gives 12 and "-5" gives -5. Empty or unreadable text
 * gives NaN, which becomes 0, so callers cannot tell an emptied field from a typed zero and treat
 * both alike.
 */
const wholeNumber = (text: string) => Number.parseInt(text, 10) || 0;

/**
 * The notice for an unprinted element picks its reason in order: a QR code first, then text with
 * the separate word "scan" in any case, then the sample network. "Scan me" matches the second,
 * "scanner" does not. The hint about phone and email depends on the content alone and can appear
 * beside that notice.
 */
export function DesignerInspector({ designer }: { designer: Designer }) {
  const { selected } = designer;
  // From here on an element is certain, so the sections below can take it as a required prop.
  if (!selected) return <CanvasSettings designer={designer} />;
  // Dividers and images have neither text nor typography, so they get no content or style section.
  // Dividers get the line section instead, and items tables also get the column ticks.
  const { type } = selected;
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-4" data-meaning="side">
      <header className="flex items-center gap-1">
        <h3 className="min-w-0 flex-1 font-bold">Element Inspector</h3>
        <button
          type="button"
          className="btn btn-ghost btn-sm px-2"
          title="Duplicate Element (Ctrl+D)"
          aria-label="Duplicate Element"
          onClick={designer.duplicateElement}
        >
          📋
        </button>
        <button
          type="button"
          className="btn btn-ghost btn-sm px-2"
          title="Delete Element (Del)"
          aria-label="Delete Element"
          onClick={designer.deleteSelectedElement}
        >
          🗑️
        </button>
      </header>
      {type !== "divider" && type !== "image" && (
        <ContentSection element={selected} designer={designer} />
      )}
      {designer.unprinted.includes(selected) && (
        <p className="tone-warning rounded-xl p-3 text-sm">
          {type === "qr_code"
            ? "This code is not printed: its address leads to no page that a guest can open. Enter another one, such as your website or your reviews page."
            : /\bscan\b/i.test(selected.content ?? "")
              ? "This text is not printed: it asks to scan a code that leads nowhere."
              : "This text is not printed: it names a sample network. Write your own guest Wi-Fi into it."}
        </p>
      )}
      {/\{\{restaurant_(phone|email)\}\}/.test(selected.content ?? "") && (
        <p className="tone-info rounded-xl p-3 text-sm">
          Bills leave out the restaurant's phone and email. Write yours in place of the variable.
        </p>
      )}
      <SizeSection element={selected} designer={designer} />
      {type !== "divider" && type !== "image" && (
        <StyleSection element={selected} designer={designer} />
      )}
      {type === "divider" && <LineSection element={selected} designer={designer} />}
      {type === "items_table" && (
        <Section title="Table Columns Visibility">
          {COLUMNS.map(([column, label]) => (
            <Tick
              key={column}
              label={label}
              checked={selected.tableColumns?.[column] !== false}
              onChange={(isShown) =>
                designer.updateSelectedElement({
                  tableColumns: { ...selected.tableColumns, [column]: isShown },
                })
              }
            />
          ))}
        </Section>
      )}
      <Section title="Layering & Placement">
        <div className="grid grid-cols-2 gap-1">
          {LAYERS.map(([move, label, title]) => (
            <button
              key={move}
              type="button"
              className="btn btn-sm"
              title={title}
              onClick={() => designer.moveElementLayer(move)}
            >
              {label}
            </button>
          ))}
        </div>
      </Section>
    </div>
  );
}

/**
 * The element is passed beside the designer because the designer's own selection may be absent,
 * while a section needs one.
 */
type SectionProps = { element: ReceiptElement; designer: Designer };

/**
 * Edits the one text property that belongs to the element's type. Choosing a variable appends its
 * token after a space: "Total:" becomes "Total: {{grand_total}}", and the trim drops the space
 * when there was no text before. The select's own value is held constant, so it returns to its
 * prompt and the same token can be chosen again.
 */
function ContentSection({ element, designer }: SectionProps) {
  const { type } = element;
  // The inspector already leaves these two types out. The check is repeated to narrow the type,
  // since CONTENT_FIELDS has no entry for them and the lookup below would not compile.
  if (type === "divider" || type === "image") return null;
  // For a qr_code the field is qrValue, for a barcode barcodeValue, for an icon iconName, and for
  // the remaining types content.
  const [field, label] = CONTENT_FIELDS[type];
  // A missing text becomes an empty one, so that the textarea stays controlled by React.
  const text = element[field] ?? "";
  // The computed key lets one function serve all the types. The value replaces the whole text, so
  // an insertion has to pass the old text along.
  const write = (value: string) => designer.updateSelectedElement({ [field]: value });
  return (
    <div className="grid gap-2">
      <label className="label">
        {label}
        <textarea
          className="input font-mono text-sm"
          rows={type === "items_table" ? 2 : 3}
          value={text}
          onChange={(event) => write(event.target.value)}
        />
      </label>
      {type !== "icon" && type !== "items_table" && (
        <select
          className="input"
          aria-label="Insert Variable Token"
          value=""
          onChange={(event) => write(`${text} ${event.target.value}`.trim())}
        >
          <option value="" disabled>
            ＋ Insert Variable Token...
          </option>
          {RECEIPT_TEMPLATE_VARIABLES.map((variable) => (
            <option key={variable.token} value={variable.token}>
              {variable.label} ({variable.token})
            </option>
          ))}
        </select>
      )}
    </div>
  );
}

/**
 * X and Y are written as entered, and an emptied field puts the element at 0. A height of 0 stands
 * for no fixed height: it is stored as undefined, which the canvas labels "auto", and an undefined
 * height is shown as 0 again.
 */
function SizeSection({ element, designer }: SectionProps) {
  const update = designer.updateSelectedElement;
  // Upper limit for the width. On paper 300 wide, an entry of 400 is stored as 300, and an emptied
  // or zero width as 30.
  const paperWidth = designer.template.canvasWidthPx;
  return (
    <Section
      title="Coordinates & Size"
      action={
        <button
          type="button"
          className="text-brand-text text-xs underline"
          onClick={designer.centerElementOnPaper}
        >
          Center on Paper
        </button>
      }
    >
      <div className="grid grid-cols-2 gap-2">
        <NumberField label="X (Left px)" value={element.x} onWrite={(x) => update({ x })} />
        <NumberField label="Y (Top px)" value={element.y} onWrite={(y) => update({ y })} />
        <NumberField
          label="Width (px)"
          value={element.width}
          onWrite={(width) => update({ width: Math.min(width || 30, paperWidth) })}
        />
        <NumberField
          label="Height (px)"
          value={element.height ?? 0}
          onWrite={(height) => update({ height: height || undefined })}
        />
      </div>
    </Section>
  );
}

/**
 * Each control writes only the property it stands for. Ticks that are switched off write an
 * explicit "none" or "normal" instead of removing the property.
 */
function StyleSection({ element, designer }: SectionProps) {
  const update = designer.updateSelectedElement;
  // A template may name a font that RECEIPT_FONTS lacks. An extra option is then added, because
  // the select would otherwise have none for its value. Its label is the first family without
  // quotes: "'Courier Prime', monospace" reads Courier Prime.
  const font = element.fontFamily ?? DEFAULT_FONT;
  // The fallback lies within the slider's range of 9 to 32, so an element without a size still
  // gets a fitting slider position.
  const { fontSize = 12 } = element;
  return (
    <Section title="Typography & Styling">
      <SelectField
        label="Font Family"
        value={font}
        onChange={(event) => update({ fontFamily: event.target.value })}
      >
        {!RECEIPT_FONTS.some(({ css }) => css === font) && (
          <option value={font}>{font.split(",")[0]?.replaceAll("'", "")}</option>
        )}
        {RECEIPT_FONTS.map(({ id, label, css }) => (
          <option key={id} value={css}>
            {label}
          </option>
        ))}
      </SelectField>
      <label className="label">
        Font Size ({fontSize}px)
        <input
          type="range"
          min={9}
          max={32}
          value={fontSize}
          onChange={(event) => update({ fontSize: Number(event.target.value) })}
        />
      </label>
      <SelectField
        label="Weight"
        value={element.fontWeight ?? "normal"}
        onChange={(event) => update({ fontWeight: event.target.value })}
      >
        {WEIGHTS.map(([value, label]) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
        {!WEIGHTS.some(([value]) => value === (element.fontWeight ?? "normal")) && (
          <option value={element.fontWeight}>{element.fontWeight}</option>
        )}
      </SelectField>
      <SegmentedButtons
        isOneRow
        label="Alignment"
        options={ALIGNMENTS}
        value={element.textAlign ?? "left"}
        onChange={(textAlign) => update({ textAlign })}
      />
      <div className="rounded-xl bg-sunk p-2">
        <Tick
          label="Thermal Inverted Block (White on Black)"
          checked={element.inverted === true}
          onChange={(inverted) => update({ inverted })}
        />
        <p className="text-muted text-xs">
          Typical for prominent receipt headers or Grand Total blocks.
        </p>
      </div>
      <Tick
        label="UPPERCASE"
        checked={element.textTransform === "uppercase"}
        onChange={(isOn) => update({ textTransform: isOn ? "uppercase" : "none" })}
      />
      <Tick
        label="Italic"
        checked={element.fontStyle === "italic"}
        onChange={(isOn) => update({ fontStyle: isOn ? "italic" : "normal" })}
      />
    </Section>
  );
}

/**
 * Offered for dividers only. A missing pattern shows as dashed and a missing thickness as 1; an
 * emptied or zero thickness is stored as 1, so the line does not vanish while the number is
 * retyped.
 */
function LineSection({ element, designer }: SectionProps) {
  return (
    <Section title="Divider Line Style">
      <SelectField
        label="Pattern"
        value={element.borderStyle ?? "dashed"}
        onChange={(event) =>
          designer.updateSelectedElement({
            borderStyle: event.target.value,
          })
        }
        options={PATTERNS}
      />
      <NumberField
        label="Thickness (px)"
        min={1}
        max={6}
        value={element.borderWidth ?? 1}
        onWrite={(borderWidth) => designer.updateSelectedElement({ borderWidth: borderWidth || 1 })}
      />
    </Section>
  );
}

/**
 * Stands in for the inspector while nothing is selected. Only the height can be changed here,
 * through designer.change, since it belongs to the template and not to an element. An emptied or
 * zero height is stored as 850.
 */
function CanvasSettings({ designer }: { designer: Designer }) {
  const { format, paperWidthMm, canvasWidthPx, canvasHeightPx } = designer.template;
  // Makes a readable name from the stored key: the underscore becomes a space and each lower-case
  // letter at the start of a word a capital, so "wide_roll" would read "Wide Roll".
  const formatName = format
    .replace("_", " ")
    .replace(/(^| )[a-z]/g, (letter) => letter.toUpperCase());
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-4">
      <h3 className="font-bold">Canvas Settings</h3>
      <Section title="Paper Dimensions">
        <dl className="grid grid-cols-[auto_1fr] gap-x-3 gap-y-1 text-sm">
          <dt className="text-muted">Format:</dt>
          <dd className="text-right">{formatName}</dd>
          <dt className="text-muted">Paper Width:</dt>
          <dd className="text-right">{paperWidthMm} mm</dd>
          <dt className="text-muted">Canvas Width:</dt>
          <dd className="text-right">{canvasWidthPx} px</dd>
        </dl>
        <NumberField
          label="Canvas Height:"
          min={400}
          max={2400}
          step={50}
          value={canvasHeightPx}
          onWrite={(height) => designer.change({ canvasHeightPx: height || 850 })}
        />
      </Section>
      <section className="tone-info rounded-xl p-3 text-sm">
        <h4 className="font-semibold">💡 Tips for Editing:</h4>
        <ul className="list-disc pl-4">
          <li>Click an element to edit its properties.</li>
          <li>Drag elements to place them.</li>
          <li>Drag from the corners to resize.</li>
          <li>Arrow keys move by 1 px, with Shift by 10 px.</li>
          <li>Switch on “Live Data” to see realistic output.</li>
        </ul>
      </section>
    </div>
  );
}

/**
 * The action is an optional control on the title's row, such as the link that centres an element.
 */
type FrameProps = { title: string; action?: ReactNode; children: ReactNode };

const Section = ({ title, action, children }: FrameProps) => (
  <section className="grid gap-2 border-line border-t pt-3">
    <div className="flex flex-wrap items-center justify-between gap-2">
      <h4 className="font-semibold text-sm">{title}</h4>
      {action}
    </div>
    {children}
  </section>
);

type NumberProps = {
  label: string;
  value: number;
  /**
   * Called at each change with a whole number, and with 0 for an emptied field. What 0 means is up
   * to the caller.
   */
  onWrite: (value: number) => void;
  min?: number;
  max?: number;
  step?: number;
};

/**
 * The rest of the props, which are the value and the optional limits, go to the input first. Type,
 * class and change handler come after them and so cannot be overridden.
 */
const NumberField = ({ label, onWrite, ...input }: NumberProps) => (
  <label className="label">
    {label}
    <input
      {...input}
      type="number"
      className="input"
      onChange={(event) => onWrite(wholeNumber(event.target.value))}
    />
  </label>
);

type TickProps = { label: string; checked: boolean; onChange: (isOn: boolean) => void };

/**
 * Hands on the new state as a plain boolean, so callers need not deal with the event.
 */
const Tick = ({ label, checked, onChange }: TickProps) => (
  <label className="flex items-center gap-2 text-sm">
    <input
      type="checkbox"
      className="checkbox checkbox-primary"
      checked={checked}
      onChange={(event) => onChange(event.target.checked)}
    />
    {label}
  </label>
);
