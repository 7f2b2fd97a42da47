/*
 * Offers what can be put on the receipt, one tab at a time: variables, layout blocks, icons and
 * whole templates. A click calls the designer directly, while dragging a variable or an icon
 * stores a JSON payload that the canvas reads on drop. Only the open tab and the filters are kept
 * here as state; the template being edited belongs to the designer.
 */
import { type DragEvent, useState } from "react";
import { SegmentedButtons } from "../../../../core/ui/SegmentedButtons";
import {
  BUILTIN_RECEIPT_TEMPLATES,
  RECEIPT_ICONS,
  RECEIPT_TEMPLATE_VARIABLES,
} from "../../../../receipts";
import {
  barcodeRequest,
  type ElementRequest,
  iconRequest,
  qrRequest,
  tableRequest,
} from "./editing";
import type { Designer } from "./use-designer";

/**
 * The constant assertion keeps the values as literals, from which the type of the tab state below
 * is derived. A tab added here also needs its own branch in the palette.
 */
const TABS = [
  { value: "variables", label: "Variables" },
  { value: "elements", label: "Elements" },
  { value: "icons", label: "Icons" },
  { value: "presets", label: "Presets" },
] as const;
/**
 * The chosen value reaches VariableCards as its category and is compared with each variable's own.
 * An entry whose value no variable carries would lead to an empty list.
 */
const VARIABLE_CATEGORIES = [
  { value: "", label: "All" },
  { value: "restaurant", label: "Store" },
  { value: "order", label: "Order" },
  { value: "items", label: "Items" },
  { value: "finance", label: "Totals" },
  { value: "payment", label: "Pay" },
  { value: "loyalty", label: "Loyalty" },
] as const;
/**
 * Works like the variable categories, but the palette filters the icons itself while drawing them.
 */
const ICON_CATEGORIES = [
  { value: "", label: "All" },
  { value: "food", label: "Food & Drink" },
  { value: "commerce", label: "Commerce" },
  { value: "contact", label: "Contact" },
] as const;

/**
 * Shared with ElementButtons. The palette only reports the click on the upload button; picking and
 * cropping the picture is left to the owner of the callback.
 */
type Props = { designer: Designer; onUploadLogo: () => void };

export function DesignerPalette({ designer, onUploadLogo }: Props) {
  const [tab, setTab] = useState<(typeof TABS)[number]["value"]>("variables");
  // The search and both categories are held here and not in the tabs' contents. Those are
  // unmounted when another tab opens, and the filters would be lost with them.
  const [search, setSearch] = useState("");
  const [variableCategory, setVariableCategory] = useState("");
  const [iconCategory, setIconCategory] = useState("");

  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-3">
      <SegmentedButtons label="Palette" options={TABS} value={tab} onChange={setTab} />
      {tab === "variables" && (
        <>
          <Heading note="or click ＋">Drag & Drop Variables</Heading>
          <input
            type="search"
            className="input"
            aria-label="Search variables"
            placeholder="Search variables (e.g. order, total)..."
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
          <SegmentedButtons
            label="Kind of variable"
            options={VARIABLE_CATEGORIES}
            value={variableCategory}
            onChange={setVariableCategory}
          />
          <VariableCards designer={designer} search={search} category={variableCategory} />
        </>
      )}
      {tab === "elements" && <ElementButtons designer={designer} onUploadLogo={onUploadLogo} />}
      {tab === "icons" && (
        <>
          <Heading note="Drag or click to add">Standard Icons</Heading>
          <SegmentedButtons
            label="Kind of icon"
            options={ICON_CATEGORIES}
            value={iconCategory}
            onChange={setIconCategory}
          />
          <div className="grid grid-cols-[repeat(auto-fill,minmax(4.5rem,1fr))] gap-2">
            {RECEIPT_ICONS.filter(({ category }) => !iconCategory || category === iconCategory).map(
              ({ id, icon, label }) => (
                <button
                  key={id}
                  type="button"
                  title={label}
                  draggable
                  className="grid justify-items-center gap-1 rounded-xl border border-line p-2 text-center text-xs hover:bg-sunk"
                  onDragStart={carry({ type: "icon", icon })}
                  onClick={() => designer.addReceiptElement(iconRequest(icon))}
                >
                  <span className="text-2xl">{icon}</span>
                  {label}
                </button>
              ),
            )}
          </div>
        </>
      )}
      {tab === "presets" && (
        <>
          <Heading>Factory Presets</Heading>
          {BUILTIN_RECEIPT_TEMPLATES.map((preset) => (
            <section key={preset.id} className="grid gap-2 rounded-xl border border-line p-3">
              <p className="flex items-start justify-between gap-2 font-semibold text-sm">
                {preset.name}
                <span className="chip tone-info shrink-0">{preset.paperWidthMm}mm</span>
              </p>
              <p className="text-muted text-xs">{preset.description}</p>
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => designer.loadPresetTemplate(preset)}
              >
                Load Template
              </button>
            </section>
          ))}
          <button type="button" className="btn btn-sm" onClick={designer.startBlankTemplate}>
            ＋ Start from Blank Template
          </button>
        </>
      )}
    </div>
  );
}

/**
 * Makes a drag-start handler for one payload. The payload passes through JSON, so it may hold
 * plain data only, and its type tells the receiver what was dropped: an icon travels as its
 * symbol, a variable as the whole entry.
 */
const carry = (payload: object) => (event: DragEvent) => {
  // The format name has to be the one the canvas asks for in its drop handler, or the payload is
  // not found.
  event.dataTransfer.setData("application/json", JSON.stringify(payload));
  // Has to allow the "copy" effect that the canvas sets while the drag is above it; with a
  // mismatch the browser would refuse the drop.
  event.dataTransfer.effectAllowed = "copy";
};

function Heading({ children, note }: { children: string; note?: string }) {
  return (
    <h3 className="font-bold text-sm">
      {children} {note && <span className="font-normal text-muted text-xs">{note}</span>}
    </h3>
  );
}

type CardsProps = { designer: Designer; search: string; category: string };

/**
 * Lists the variables that pass both the search and the category. Dragging a card goes through the
 * canvas and lands where it is dropped, while its button calls insertVariableElement without a
 * position.
 */
function VariableCards({ designer, search, category }: CardsProps) {
  // Both sides are put into lower case, so "TOTAL" finds {{grand_total}}.
  const wanted = search.toLowerCase();
  // Label and token are searched as one text. The line break between them keeps a search from
  // matching across the end of one and the start of the other, as a single-line field cannot
  // contain it. An empty search matches everything, and without a category that test is skipped.
  const shown = RECEIPT_TEMPLATE_VARIABLES.filter(
    ({ label, token, category: own }) =>
      (!category || own === category) && `${label}\n${token}`.toLowerCase().includes(wanted),
  );
  // Reached when search and category together leave nothing, even if each alone would find
  // something.
  if (shown.length === 0) return <p className="text-muted text-sm">No variable is named so.</p>;
  // The token serves as the React key, so no two variables may share one.
  return shown.map((variable) => (
    // biome-ignore lint/a11y/noStaticElementInteractions: its button does the same without dragging
    <div
      key={variable.token}
      draggable
      className="flex cursor-grab items-center gap-2 rounded-xl border border-line p-2"
      onDragStart={carry({ type: "variable", variable })}
    >
      <div className="min-w-0 flex-1">
        <p className="font-semibold text-sm">{variable.label}</p>
        <p className="break-all font-mono text-brand-text text-xs">{variable.token}</p>
        <p className="truncate text-muted text-xs">e.g. {variable.sample}</p>
      </div>
      <button
        type="button"
        className="btn btn-sm px-3"
        title="Add to Canvas"
        aria-label={`Add ${variable.label} to the canvas`}
        onClick={() => designer.insertVariableElement(variable)}
      >
        ＋
      </button>
    </div>
  ));
}

/**
 * Both lists are rebuilt at each render because their widths follow the template's paper. A click
 * passes the prepared request to addReceiptElement. The labels double as React keys and must stay
 * distinct within their list.
 */
function ElementButtons({ designer, onUploadLogo }: Props) {
  // Leaves 40 pixels of the paper free: paper 300 wide gives blocks of 260. The items table adds
  // the 40 back and so is requested at the full 300.
  const width = designer.template.canvasWidthPx - 40;
  // Common base of the snippets. It is spread first, so that a snippet can add to it or override
  // it, and the constant assertion keeps "text" and "center" as the literals that a request
  // expects.
  const snippet = { type: "text", fontSize: 11, textAlign: "center", width } as const;
  const blocks: { mark: string; label: string; request: ElementRequest }[] = [
    {
      mark: "T",
      label: "Free Text",
      request: { type: "text", content: "Custom Text Notice", fontSize: 12, width: 250 },
    },
    {
      mark: "―",
      label: "Divider Line",
      request: { type: "divider", width, height: 8, borderStyle: "dashed", borderWidth: 1 },
    },
    { mark: "▦", label: "Items Table", request: tableRequest(width + 40) },
    {
      mark: "■",
      label: "Inverted Total Box",
      request: {
        type: "text",
        content: "GRAND TOTAL: {{grand_total}}",
        width,
        height: 44,
        fontSize: 18,
        fontWeight: "bold",
        textAlign: "center",
        inverted: true,
        padding: 8,
      },
    },
    { mark: "🏁", label: "QR Code", request: qrRequest() },
    { mark: "║▌║", label: "Barcode", request: barcodeRequest() },
  ];
  // The contents keep their {{...}} tokens, so what lands on the paper is still a template and not
  // finished text. The Wi-Fi entry holds sample details meant to be replaced; the inspector has a
  // notice for unprinted text that names a sample network.
  const snippets: { label: string; request: ElementRequest }[] = [
    {
      label: "🎁 Loyalty Rewards Badge",
      request: {
        ...snippet,
        content:
          "⭐ Member: {{customer_name}} · Pts: {{loyalty_points_earned}} · Bal: {{loyalty_points_balance}}",
        borderStyle: "dotted",
        borderWidth: 1,
      },
    },
    {
      label: "📶 Wi-Fi Access Credentials",
      request: {
        ...snippet,
        content: "📶 Guest Wi-Fi: {{restaurant_name}}-Guest / Pass: tastyrice",
        color: "#64748b",
      },
    },
    {
      label: "💰 Gratuity Calculator Guide",
      request: {
        ...snippet,
        content: "Suggested Gratuity:  15%: {{tip_15}}  |  18%: {{tip_18}}  |  20%: {{tip_20}}",
        fontStyle: "italic",
        color: "#64748b",
      },
    },
  ];
  return (
    <>
      <Heading>Store Logo & Pictures</Heading>
      <button type="button" className="btn btn-sm" onClick={onUploadLogo}>
        🖼️ Upload & Crop Logo (Thermal B&W)
      </button>
      <Heading>Layout Blocks</Heading>
      <div className="grid grid-cols-[repeat(auto-fill,minmax(6rem,1fr))] gap-2">
        {blocks.map(({ mark, label, request }) => (
          <button
            key={label}
            type="button"
            className="grid justify-items-center gap-1 rounded-xl border border-line p-2 text-center text-sm hover:bg-sunk"
            onClick={() => designer.addReceiptElement(request)}
          >
            <span aria-hidden="true" className="font-bold text-lg">
              {mark}
            </span>
            {label}
          </button>
        ))}
      </div>
      <Heading>Pre-styled Snippets</Heading>
      {snippets.map(({ label, request }) => (
        <button
          key={label}
          type="button"
          className="btn btn-sm justify-start text-left"
          onClick={() => designer.addReceiptElement(request)}
        >
          {label}
        </button>
      ))}
    </>
  );
}
