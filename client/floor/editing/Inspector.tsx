/*
 * Shows and edits in figures what is selected on the board: one table, one object or a group. With
 * nothing selected it lists everything on the floor to pick from. Values come from the studio's
 * stored items and the controls send patches straight back, so there is no save button; only text
 * half typed is held locally. Tables and objects have their own sections but share Geometry,
 * Rotation and Ending, which know nothing of the studio and take each kind's rules from their
 * callers.
 */
import { type ReactNode, useState } from "react";
import { Field } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { clampRotatedPosition, normaliseAngle } from "../layout/box";
import { FLOOR_OBJECT_LOOKS, type FloorElement, lookOf } from "../layout/floor-objects";
import { defaultTableSize } from "../layout/placement";
import { buildSeatLayout } from "../layout/seat-layout";
import type { DiningTable } from "../rows";
import { FLOOR_OBJECT_ICONS } from "./palette";
import { boxOf } from "./selection";
import { ShapeButtons } from "./TablesPanel";
import type { Tool } from "./ToolDock";
import { items, type Studio } from "./use-studio";

/**
 * Ceiling for the + Seat button: 23 gives 24, and at 24 the button asks for 24 again, which lays
 * the chairs out afresh without adding one.
 */
const MOST_SEATS = 24;

type Props = {
  studio: Studio;
  snapStep: number;
  onClose: () => void;
  onOpenTool: (tool: Tool) => void;
};

/**
 * The sections are keyed by id, so picking another table mounts new fields. Without the key React
 * would reuse the fields, and with them any text half typed for the table before.
 */
export function Inspector({ studio, snapStep, onClose, onOpenTool }: Props) {
  const { count, selectedTable, selectedObject, floor } = studio;
  const [title, subtitle] = headingOf(studio);
  return (
    <aside
      aria-label="CAD Properties & Layers Inspector"
      className="studio-inspector flex w-72 shrink-0 flex-col border-line border-s bg-surface"
    >
      <header className="flex items-start gap-1 p-3 pb-2">
        <div className="min-w-0 flex-1">
          <h2 className="line-clamp-2 font-bold leading-tight">{title}</h2>
          <p className="text-muted text-sm leading-tight">{subtitle}</p>
        </div>
        {count > 0 && (
          <button
            type="button"
            className="btn btn-sm"
            title="Deselect and view all layers"
            onClick={studio.clearSelection}
          >
            Layers
          </button>
        )}
        <button
          type="button"
          className="btn btn-sm btn-ghost"
          aria-label="Close CAD inspector"
          onClick={onClose}
        >
          ✕
        </button>
      </header>
      <div className="scroll-y grid min-h-0 flex-1 content-start gap-4 p-3 pt-1">
        {count > 1 && <GroupSection studio={studio} />}
        {selectedTable && (
          <TableSection
            key={selectedTable.id}
            table={selectedTable}
            studio={studio}
            snapStep={snapStep}
          />
        )}
        {selectedObject && (
          <ObjectSection
            key={selectedObject.id}
            object={selectedObject}
            studio={studio}
            snapStep={snapStep}
          />
        )}
        {count === 0 && (
          <>
            <Layers
              title={`Tables (${floor.tables.length})`}
              addLabel="+ Add Table"
              onAdd={() => onOpenTool("tables")}
              emptyText="No tables on this floor yet."
              rows={floor.tables.map(({ id, label, seats, shape, x, y }) => ({
                id,
                text: `Table ${label} · ${seats}s · ${shape}`,
                place: `${Math.round(x ?? 0)},${Math.round(y ?? 0)}`,
              }))}
              onPick={(id) => studio.selectOnly("table", id)}
            />
            <Layers
              title={`Architectural Objects (${floor.elements.length})`}
              addLabel="+ Add Object"
              onAdd={() => onOpenTool("objects")}
              emptyText="No architectural objects yet."
              rows={floor.elements.map(({ id, icon, label, type, x, y }) => ({
                id,
                text: `${icon || "▭"} ${label || type}`,
                place: `${Math.round(x)},${Math.round(y)}`,
              }))}
              onPick={(id) => studio.selectOnly("object", id)}
            />
          </>
        )}
      </div>
    </aside>
  );
}

/**
 * A group is looked for first, then a single table, then a single object; what is left is the
 * empty selection, which gets the floor's totals.
 */
function headingOf({ count, selectedTable, selectedObject, floor }: Studio): [string, string] {
  if (count > 1) return [`📦 ${count} Selected Items`, "Group copy, cut, rotate or delete"];
  if (selectedTable) return [`🪑 Table ${selectedTable.label}`, "Dimensions, seats & rotation"];
  if (selectedObject) return ["🧱 Object Properties", "Style, label & exact geometry"];
  const counts = `${floor.tables.length} tables · ${floor.elements.length} objects`;
  return ["📑 Floor Layers & Items", counts];
}

/**
 * The buttons hand over no ids: the studio applies each one to its own current selection. The hint
 * on Delete gives the total, the line at the top the two kinds apart.
 */
function GroupSection({ studio }: { studio: Studio }) {
  const { selection } = studio;
  return (
    <section className="grid grid-cols-2 gap-2">
      <p className="col-span-2 font-semibold">
        {selection.tables.length} table(s) & {selection.objects.length} object(s)
      </p>
      <p className="col-span-2 text-muted text-sm">
        Drag any selected item on the canvas to move the entire group together.
      </p>
      <button type="button" className="btn btn-sm" onClick={studio.copySelection}>
        📋 Copy
      </button>
      <button type="button" className="btn btn-sm" onClick={studio.cutSelection}>
        ✂️ Cut
      </button>
      <button type="button" className="btn btn-sm" onClick={studio.duplicateSelection}>
        <Icon name="copy" size={16} /> Duplicate
      </button>
      <button type="button" className="btn btn-sm" onClick={() => studio.rotateSelection(45)}>
        ↻ Rotate +45°
      </button>
      <button
        type="button"
        className="btn btn-sm btn-danger col-span-2"
        title={`Delete ${items(studio.count)}`}
        onClick={studio.deleteSelection}
      >
        🗑 Delete Selected
      </button>
    </section>
  );
}

type TableProps = { table: DiningTable; studio: Studio; snapStep: number };

function TableSection({ table, studio, snapStep }: TableProps) {
  const { patchTable } = studio;
  // A table's measures go through boxOf, as its own x and y may be missing; the fields below need
  // plain numbers.
  const box = boxOf(table);
  // A table with open orders cannot be deleted from here. Its size, place, chairs and label stay
  // editable during service.
  const isInUse = studio.ordersAt.has(table.id);
  // Borrows the patch type from patchTable itself, so it cannot drift from what the studio
  // accepts.
  const change = (patch: Parameters<typeof patchTable>[1]) => patchTable(table.id, patch);
  // Replaces all chairs with a fresh layout for the current box, and sends list and count together
  // so that they match. Called with the present count it serves as Reset chairs.
  const setSeats = (count: number) =>
    change({ seat_layout: buildSeatLayout(table.shape, count, box.w, box.h), seats: count });

  // Gives false for a blank or unchanged name and otherwise the studio's answer, which the Enter
  // handler uses to decide on the toast. Once the label has changed, leaving the field with the
  // same text sends nothing more.
  function rename(typed: string) {
    const label = typed.trim();
    return label !== "" && label !== table.label && studio.renameTable(table.id, label);
  }
  return (
    <section className="grid gap-3">
      <label className="label">
        Table Label / Number
        <input
          // A change made elsewhere fills the field anew.
          key={table.label}
          className="input"
          maxLength={40}
          defaultValue={table.label}
          onBlur={(event) => rename(event.target.value)}
          onKeyDown={(event) => {
            if (event.key !== "Enter") return;
            const typed = event.currentTarget.value;
            if (rename(typed)) showToast(`Renamed table to ${typed.trim()}`);
          }}
        />
      </label>
      <div>
        <span className="label">Shape</span>
        <ShapeButtons
          value={table.shape}
          onChange={(shape) => {
            // A new shape brings its default size for the seat count, and the chairs are built for
            // that size, not the old box. All of it goes in one patch; a size or chair arrangement
            // set by hand is given up.
            const { w, h } = defaultTableSize(shape, table.seats);
            change({ shape, w, h, seat_layout: buildSeatLayout(shape, table.seats, w, h) });
          }}
        />
      </div>
      <div>
        <div className="mb-1 flex items-center justify-between">
          <span className="font-semibold">Perimeter Seats: {table.seats}</span>
          <button
            type="button"
            className="btn btn-xs btn-ghost underline"
            onClick={() => setSeats(table.seats)}
          >
            Reset chairs
          </button>
        </div>
        <div className="grid grid-cols-2 gap-2">
          <button
            type="button"
            className="btn btn-sm"
            disabled={table.seats <= 1}
            onClick={() => setSeats(table.seats - 1)}
          >
            − Seat
          </button>
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => setSeats(Math.min(MOST_SEATS, table.seats + 1))}
          >
            + Seat
          </button>
        </div>
      </div>
      <Geometry
        box={box}
        step={snapStep}
        leastSize={48}
        onChange={(side, value) =>
          change({ [side]: side === "x" || side === "y" ? Math.max(0, value) : value })
        }
      />
      <Rotation
        value={box.rotation}
        onTurn={(rotation) => change({ rotation })}
        onSlide={(rotation) => patchTable(table.id, { rotation }, true)}
      />
      <Ending
        onDuplicate={studio.duplicateSelection}
        onDelete={() => studio.deleteTable(table)}
        isKept={isInUse}
        deleteHint={isInUse ? "Close active order before deleting table" : "Delete table"}
      />
    </section>
  );
}

type ObjectProps = { object: FloorElement; studio: Studio; snapStep: number };

/**
 * The label is written on each keystroke, unlike a table's name, which waits for Enter or blur.
 */
function ObjectSection({ object, studio, snapStep }: ObjectProps) {
  // Objects may lack a rotation; 0 stands in so that the clamp and the slider get a number.
  const { x, y, w, h, rotation = 0 } = object;
  const change = (patch: Partial<FloorElement>) => studio.patchFloorObject(object.id, patch);
  return (
    <section className="grid gap-3">
      <label className="label">
        Label / Text
        <textarea
          className="input field-sizing-content min-h-0 resize-none"
          rows={1}
          placeholder="e.g. KITCHEN, RESTROOM, 1.2m…"
          maxLength={200}
          value={object.label ?? ""}
          onChange={(event) => change({ label: event.target.value })}
        />
      </label>
      <div>
        <span className="label">Icon (Optional)</span>
        <div className="grid grid-cols-8 gap-1">
          {FLOOR_OBJECT_ICONS.map(({ icon, name }) => {
            // Pressing the chosen icon again sends undefined and so takes the icon off.
            const isChosen = object.icon === icon;
            return (
              <button
                key={icon}
                type="button"
                title={name}
                aria-label={name}
                aria-pressed={isChosen}
                className={`aspect-square rounded-lg border text-lg ${isChosen ? "border-brand-600 bg-brand-soft" : "border-line"}`}
                onClick={() => change({ icon: isChosen ? undefined : icon })}
              >
                {icon}
              </button>
            );
          })}
        </div>
      </div>
      <div>
        <span className="label">Material / Color</span>
        <div className="grid gap-1">
          {FLOOR_OBJECT_LOOKS.map(({ key, label }) => {
            // Compared through lookOf, the same call that sets the object's look on the board, so
            // the marked button agrees with what is drawn there.
            const isChosen = lookOf(object) === key;
            return (
              <button
                key={key}
                type="button"
                aria-pressed={isChosen}
                className={`flex min-h-9 items-center gap-2 rounded-lg border px-2 text-start text-sm ${isChosen ? "border-brand-600 bg-brand-soft font-bold" : "border-line"}`}
                onClick={() => change({ color: key })}
              >
                <span
                  className="floor-object static! size-5 rounded border-2 border-(--line) bg-(--fill)"
                  data-look={key}
                />
                {label}
              </button>
            );
          })}
        </div>
      </div>
      {object.type === "label" && (
        <label className="label">
          Font Size: {object.fontSize ?? 14}px
          <input
            type="range"
            className="w-full"
            min={10}
            max={32}
            value={object.fontSize ?? 14}
            onChange={(event) => change({ fontSize: event.target.valueAsNumber })}
          />
        </label>
      )}
      <Geometry
        box={object}
        step={snapStep}
        leastSize={8}
        onChange={(side, value) => {
          // Sizes need no clamp here: Geometry has already raised them to at least 8.
          if (side === "w" || side === "h") return change({ [side]: value });
          // The clamp needs both coordinates and the size, so the typed one is put over the stored
          // pair.
          const place = { x, y, [side]: value };
          // Only the typed side is taken from the clamped result. Typing X never moves Y, even if
          // the clamp would shift both.
          change({ [side]: clampRotatedPosition(place.x, place.y, w, h, rotation)[side] });
        }}
      />
      <Rotation
        value={rotation}
        onTurn={(angle) => change({ rotation: angle })}
        onSlide={(angle) => studio.patchFloorObject(object.id, { rotation: angle }, true)}
      />
      <Ending
        onDuplicate={() => studio.duplicateFloorObject(object)}
        onDelete={() => studio.removeFloorObject(object.id)}
        deleteHint="Delete object"
      />
    </section>
  );
}

type Side = "x" | "y" | "w" | "h";
const SIDES: readonly [Side, string][] = [
  ["x", "X"],
  ["y", "Y"],
  ["w", "Width"],
  ["h", "Height"],
];

type GeometryProps = {
  box: Record<Side, number>;
  step: number;
  /**
   * Lower bound for width and height alone, 48 for tables and 8 for objects, the same figures the
   * frames on the board are given.
   */
  leastSize: number;
  /**
   * Sizes arrive within bounds, but x and y can be negative, so the caller has to deal with that:
   * tables use 0 as the least, objects the rotation clamp.
   */
  onChange: (side: Side, value: number) => void;
};

function Geometry({ box, step, leastSize, onChange }: GeometryProps) {
  return (
    <fieldset className="grid grid-cols-2 gap-2">
      <legend className="mb-1 font-semibold">Geometry (px)</legend>
      {SIDES.map(([side, name]) => (
        <PixelField
          key={side}
          name={name}
          value={Math.round(box[side])}
          step={step}
          onChange={(typed) =>
            onChange(side, side === "w" || side === "h" ? Math.max(leastSize, typed) : typed)
          }
        />
      ))}
    </fieldset>
  );
}

/** No room is larger. */
const FARTHEST = 20_000;

type PixelProps = { name: string; value: number; step: number; onChange: (value: number) => void };

/**
 * Reports on every keystroke while showing the text as typed. Clearing the field gives NaN, sent
 * on as 0, which for a table's width becomes 48; 25000 is sent as 20000. Lower limits belong to
 * the callers.
 */
function PixelField({ name, value, step, onChange }: PixelProps) {
  // What is being typed stands as typed: on its way to 120 a width of 1 would turn into the least one.
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <Field
      label={name}
      type="number"
      step={step}
      value={typed ?? value}
      onChange={(event) => {
        // The typed text outranks value until blur, when the field falls back to the stored figure
        // with its limits applied.
        setTyped(event.target.value);
        onChange(Math.min(FARTHEST, event.target.valueAsNumber || 0));
      }}
      onBlur={() => setTyped(null)}
    />
  );
}

type RotationProps = {
  value: number;
  onTurn: (angle: number) => void;
  /**
   * Called again and again while the slider moves. Both sections pass true as a third argument to
   * the patch call here and leave it out for onTurn.
   */
  onSlide: (angle: number) => void;
};

/**
 * The button hands normaliseAngle the raw sum, 375 from 330, since the slider has no place beyond
 * 359.
 */
function Rotation({ value, onTurn, onSlide }: RotationProps) {
  return (
    <div>
      <div className="mb-1 flex items-center justify-between">
        <span className="font-semibold">Rotation: {Math.round(value)}°</span>
        <button
          type="button"
          className="btn btn-sm"
          onClick={() => onTurn(normaliseAngle(value + 45))}
        >
          ↻ +45°
        </button>
      </div>
      <input
        type="range"
        aria-label="Rotation"
        className="w-full"
        min={0}
        max={359}
        value={value}
        onChange={(event) => onSlide(event.target.valueAsNumber)}
      />
    </div>
  );
}

type EndingProps = {
  /**
   * The unknown result lets a caller pass a handler whatever it returns; nothing here uses it.
   */
  onDuplicate: () => unknown;
  onDelete: () => unknown;
  deleteHint: string;
  /**
   * Set for a table with open orders. Objects leave it out, so their Delete button stays enabled.
   */
  isKept?: boolean;
};

function Ending({ onDuplicate, onDelete, deleteHint, isKept = false }: EndingProps) {
  return (
    <div className="grid grid-cols-2 gap-2">
      <button type="button" className="btn btn-sm" onClick={onDuplicate}>
        <Icon name="copy" size={16} /> Duplicate
      </button>
      <button
        type="button"
        className="btn btn-sm btn-danger"
        title={deleteHint}
        disabled={isKept}
        onClick={onDelete}
      >
        🗑 Delete
      </button>
    </div>
  );
}

type LayersProps = {
  title: string;
  addLabel: string;
  emptyText: string;
  /**
   * Ready-made texts, so one list serves tables and objects alike; the id is the only part that
   * goes back, through onPick.
   */
  rows: readonly { id: string; text: string; place: string }[];
  onAdd: () => void;
  onPick: (id: string) => void;
};

/**
 * An empty list is replaced by emptyText while the heading and its add button remain, so a bare
 * floor still offers a way on. The list scrolls within its own height, which keeps the objects
 * below a long list of tables in reach.
 */
function Layers({ title, addLabel, emptyText, rows, onAdd, onPick }: LayersProps): ReactNode {
  return (
    <section>
      <div className="mb-1 flex items-center justify-between gap-2">
        <h3 className="font-semibold">{title}</h3>
        <button type="button" className="btn btn-xs" onClick={onAdd}>
          {addLabel}
        </button>
      </div>
      {rows.length === 0 ? (
        <p className="text-muted text-sm">{emptyText}</p>
      ) : (
        <ul className="scroll-y max-h-64 rounded-xl border border-line">
          {rows.map(({ id, text, place }) => (
            <li key={id}>
              <button
                type="button"
                className="flex min-h-9 w-full items-center justify-between gap-2 px-2 text-start text-sm hover:bg-sunk"
                onClick={() => onPick(id)}
              >
                <span className="truncate">{text}</span>
                <span className="shrink-0 text-muted text-xs">{place}</span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
