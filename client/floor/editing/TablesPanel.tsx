/*
 * Offers two ways to put a table on the floor: preset stamps that place one with a single click,
 * and a form where label, shape and seat count are chosen first. Both end in studio.placeTable,
 * the stamps without a label and the form with the typed one, which may be empty. The next
 * automatic label is worked out on each render from studio.allTables and handed to the form, where
 * it serves only as the placeholder. The form keeps its choices in its own state until it is
 * submitted.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { submits } from "../../core/ui/submits";
import { defaultTableSize } from "../layout/placement";
import { nextTableLabel, TABLE_PRESETS, TABLE_SHAPES, type TableShape } from "./table-presets";
import type { Studio } from "./use-studio";

const MOST_SEATS = 20;
/**
 * A cleared number input yields NaN, which would pass straight through Math.min and Math.max, so
 * `|| 1` catches it before the clamp. 4.6 gives 5, 0 and NaN give 1, and 35 gives 20.
 */
const clampSeats = (seats: number) => Math.min(MOST_SEATS, Math.max(1, Math.round(seats) || 1));

export function TablesPanel({ studio }: { studio: Studio }) {
  const next = nextTableLabel(studio.allTables);
  return (
    <div className="grid gap-4">
      <section>
        <div className="mb-1 flex items-baseline justify-between gap-2">
          <h3 className="font-semibold">1-Click Table Stamps</h3>
          <span className="text-muted text-sm">Next: {next}</span>
        </div>
        <div className="grid grid-cols-2 gap-2">
          {TABLE_PRESETS.map(({ id, label, sub, shape, seats, badge }) => (
            <button
              key={id}
              type="button"
              className="rounded-xl border border-line p-2 text-start leading-tight hover:bg-sunk"
              disabled={!studio.plan}
              onClick={() => studio.placeTable(shape, seats)}
            >
              <span className="mb-1 flex items-center justify-between gap-1 font-bold text-sm">
                <span className="chip px-1.5">{badge}</span>
                <span className="whitespace-nowrap text-brand-text text-xs">+ Add</span>
              </span>
              <span className="block font-semibold text-sm">{label}</span>
              <span className="text-muted text-xs">{sub}</span>
            </button>
          ))}
        </div>
      </section>
      <TableBuilder studio={studio} next={next} />
    </div>
  );
}

function TableBuilder({ studio, next }: { studio: Studio; next: string }) {
  const [label, setLabel] = useState("");
  const [shape, setShape] = useState<TableShape>("rectangle");
  const [seats, setSeats] = useState(4);
  // Worked out from shape and seats on each render, so the size beside the seat count cannot lag
  // behind. It is for display only: placeTable is handed the shape and the seats, not w and h.
  const { w, h } = defaultTableSize(shape, seats);

  function chooseShape(chosen: TableShape) {
    setShape(chosen);
    // Choosing a shape can pull the seat count along: 6 seats become 4 on a square, 2 become 4 on
    // a rectangle, and other shapes keep the number. This happens only at the moment of choosing;
    // the seat controls themselves keep to 1 to 20.
    if (chosen === "square" && seats > 4) setSeats(4);
    if (chosen === "rectangle" && seats < 4) setSeats(4);
  }
  return (
    <form
      className="grid gap-2"
      onSubmit={submits(async () => {
        // Only the label is cleared afterwards. Shape and seats stay, so a row of like tables can
        // be placed by submitting again.
        studio.placeTable(shape, seats, label);
        setLabel("");
      })}
    >
      <h3 className="font-semibold">Custom Table Builder</h3>
      <Field
        label="Table Label"
        placeholder={`Auto (${next})`}
        maxLength={40}
        value={label}
        onChange={(event) => setLabel(event.target.value)}
      />
      <div>
        <span className="label">Shape</span>
        <ShapeButtons value={shape} onChange={chooseShape} />
      </div>
      <div>
        <span className="label">
          Seats ({w}×{h}px)
        </span>
        <div className="flex gap-1">
          <button
            type="button"
            className="btn btn-sm"
            aria-label="One seat fewer"
            onClick={() => setSeats(clampSeats(seats - 1))}
          >
            −
          </button>
          <input
            className="input min-w-0 flex-1 text-center"
            type="number"
            aria-label="Seats"
            min={1}
            max={MOST_SEATS}
            value={seats}
            onChange={(event) => setSeats(clampSeats(event.target.valueAsNumber))}
            onFocus={(event) => event.target.select()}
          />
          <button
            type="button"
            className="btn btn-sm"
            aria-label="One seat more"
            onClick={() => setSeats(clampSeats(seats + 1))}
          >
            +
          </button>
        </div>
      </div>
      <button type="submit" className="btn btn-primary" disabled={!studio.plan}>
        ＋ Place Table on Canvas
      </button>
    </form>
  );
}

/**
 * The value is a plain string, wider than TableShape, so a shape that is in none of the options is
 * accepted and simply leaves no button pressed.
 */
type ShapeProps = { value: string; onChange: (shape: TableShape) => void };

export function ShapeButtons({ value, onChange }: ShapeProps) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label="Shape" className="kv-view-toggle w-full">
      {TABLE_SHAPES.map((shape) => (
        <button
          key={shape.value}
          type="button"
          className="kv-view-option flex-1 whitespace-nowrap px-1!"
          aria-pressed={shape.value === value}
          onClick={() => onChange(shape.value)}
        >
          {shape.label}
        </button>
      ))}
    </div>
  );
}
