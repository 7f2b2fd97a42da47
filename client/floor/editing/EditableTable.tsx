/*
 * Draws one table with its chairs and, while it alone is selected, makes both editable. Previews
 * from SelectionFrame live in local state and reshape the chairs at once; a commit writes through
 * patchTable. A chair follows the pointer by itself and reports only when released, upon which the
 * whole chair list is written anew. Chair positions are relative to the unturned table, so pointer
 * movement is turned back before it is added.
 */
import { memo, type PointerEvent, useRef, useState } from "react";
import { type Box, clampRotatedPosition } from "../layout/box";
import {
  buildSeatLayout,
  rescaleSeatLayout,
  resolveSeatLayout,
  type SeatMarker,
} from "../layout/seat-layout";
import type { DiningTable, OpenOrder } from "../rows";
import { SeatNumber, Seats, seatTurn } from "../Seats";
import { TableTop, tableBox } from "../TableTile";
import { tableFacts } from "../table-facts";
import { ItemTools, Tool } from "./ItemTools";
import type { TableChange } from "./room-edit";
import { SelectionFrame } from "./SelectionFrame";

export type TableActions = {
  patchTable: (id: string, change: TableChange) => void;
  deleteTable: (table: DiningTable) => void;
  editProperties: () => void;
};

type Props = {
  t: DiningTable;
  orders: readonly OpenOrder[];
  isSelected: boolean;
  /** Only for what alone is selected; everything else needs no redraw when the canvas is zoomed. */
  handles?: { scale: number; snapStep: number };
  now: number;
  currency: string;
  locale: string;
  actions: TableActions;
};

/** A table on the drawing board: it grows and turns, and so do its chairs. */
export const EditableTable = memo(function EditableTable(props: Props) {
  const { t, orders, isSelected, handles, now, currency, locale, actions } = props;
  const ref = useRef<HTMLDivElement>(null);
  const stored = tableBox(t);
  const [preview, setPreview] = useState<Box | null>(null);
  const [previewAngle, setPreviewAngle] = useState<number | null>(null);
  const rotation = previewAngle ?? stored.rotation;
  const box = preview ?? stored;
  const isRound = t.shape === "round";

  // Chairs stored by an earlier edit. An empty or missing list means the chairs are worked out
  // from shape and seat count instead.
  const placed = Array.isArray(t.seat_layout) ? (t.seat_layout as SeatMarker[]) : [];
  const rescaled = (to: Box) => rescaleSeatLayout(placed, t.shape, stored.w, stored.h, to.w, to.h);
  const seats =
    placed.length > 0 ? rescaled(box) : resolveSeatLayout(t.shape, t.seats, box.w, box.h);
  // A headcount, not a choice of chairs: with 3 seated, the chairs at index 0, 1 and 2 are marked
  // taken.
  const taken = orders.length > 0 ? tableFacts(t, orders, now).seated : 0;

  // The clamped x and y must come after the spread of to, or the raw values would win. Both are
  // floored at 0 on top of the clamp. seat_layout is sent only for stored chairs, since computed
  // ones follow the new box by themselves.
  function commitTransform(to: Box) {
    const { x, y } = clampRotatedPosition(to.x, to.y, to.w, to.h, rotation);
    actions.patchTable(t.id, {
      ...to,
      x: Math.max(0, x),
      y: Math.max(0, y),
      ...(placed.length > 0 && { seat_layout: rescaled(to) }),
    });
  }
  // List and count go out in one patch so they cannot disagree. Moving a single chair of a table
  // without a stored layout therefore stores the whole computed layout.
  const setSeats = (layout: readonly SeatMarker[]) =>
    actions.patchTable(t.id, { seat_layout: layout, seats: layout.length });
  // Lays the chairs out afresh around the box, dropping places chosen by hand. A count of 0 does
  // nothing, so the minus button has no effect at one seat.
  const setSeatCount = (count: number) =>
    count > 0 && setSeats(buildSeatLayout(t.shape, count, box.w, box.h));

  return (
    <div
      ref={ref}
      className="floor-table studio-item"
      data-item="table"
      data-id={t.id}
      data-selected={isSelected ? (handles ? "alone" : "grouped") : undefined}
      data-shape={t.shape}
      style={{
        left: box.x,
        top: box.y,
        width: box.w,
        height: box.h,
        rotate: rotation ? `${rotation}deg` : undefined,
        zIndex: isSelected ? 35 : undefined,
      }}
    >
      {handles ? (
        seats.map((seat, index) => (
          <EditableSeat
            key={seat.id}
            seat={seat}
            isTaken={index < taken}
            isRound={isRound}
            tableRotation={rotation}
            scale={handles.scale}
            onChange={(changed) =>
              setSeats(seats.map((other) => (other.id === seat.id ? changed : other)))
            }
          />
        ))
      ) : (
        <Seats seats={seats} taken={taken} isRound={isRound} tableRotation={rotation} />
      )}
      <TableTop
        t={t}
        orders={orders}
        rotation={rotation}
        now={now}
        currency={currency}
        locale={locale}
      />
      {handles && (
        <SelectionFrame
          boxRef={ref}
          {...box}
          rotation={rotation}
          scale={handles.scale}
          snapStep={handles.snapStep}
          minW={48}
          minH={48}
          rotateStemOffset={40}
          onPreviewTransform={setPreview}
          onCommitTransform={commitTransform}
          onPreviewRotation={setPreviewAngle}
          onCommitRotation={(angle) => actions.patchTable(t.id, { rotation: angle })}
        />
      )}
      {handles && !preview && previewAngle === null && (
        <ItemTools>
          <Tool title="Remove one seat" onClick={() => setSeatCount(t.seats - 1)}>
            −
          </Tool>
          <span className="whitespace-nowrap px-1 font-bold">{t.seats} seats</span>
          <Tool title="Add one seat" onClick={() => setSeatCount(t.seats + 1)}>
            +
          </Tool>
          <Tool
            title="Reset seats to default perimeter"
            onClick={() => setSeatCount(Math.max(1, t.seats))}
          >
            Reset
          </Tool>
          <Tool title="Edit properties" onClick={actions.editProperties}>
            ✏️
          </Tool>
          <Tool
            title="Delete table (Del)"
            label={`Delete table ${t.label}`}
            onClick={() => actions.deleteTable(t)}
          >
            🗑
          </Tool>
        </ItemTools>
      )}
    </div>
  );
});

type SeatProps = {
  seat: SeatMarker;
  isTaken: boolean;
  isRound: boolean;
  tableRotation: number;
  scale: number;
  onChange: (seat: SeatMarker) => void;
};

/** Dragged anywhere around its table; a click turns it. */
function EditableSeat(props: SeatProps) {
  const { seat, isTaken, isRound, tableRotation, scale, onChange } = props;
  // Where the press began, in screen pixels, plus the chair's latest place once it counts as a
  // drag. A ref, so that end reads the newest value without waiting for a render.
  const press = useRef<{ x: number; y: number; to?: { x: number; y: number } } | null>(null);
  const [place, setPlace] = useState<{ x: number; y: number } | null>(null);

  function move(event: PointerEvent<HTMLElement>) {
    const start = press.current;
    if (!start) return;
    const dx = (event.clientX - start.x) / scale;
    const dy = (event.clientY - start.y) / scale;
    // Up to 1.5 canvas units either way is still a click. Once to is set the test is skipped, so a
    // chair dragged back near its start is not turned by mistake.
    if (!start.to && Math.abs(dx) <= 1.5 && Math.abs(dy) <= 1.5) return;
    // The pointer moves over the canvas, the chair within its turned table.
    const radians = (-tableRotation * Math.PI) / 180;
    // At a table turned 90° cos is 0 and sin is -1: a pull of 10 to the right becomes y - 10 for
    // the chair, which points right again once the table's turn is applied.
    const [cos, sin] = [Math.cos(radians), Math.sin(radians)];
    start.to = {
      x: Math.round(seat.x + dx * cos - dy * sin),
      y: Math.round(seat.y + dx * sin + dy * cos),
    };
    setPlace(start.to);
  }

  function end(isDropped: boolean) {
    // The press is cleared first because releasing the button also ends pointer capture: the
    // second call, with false, then finds nothing to do. Capture lost without a release drops the
    // move.
    const ended = press.current;
    press.current = null;
    setPlace(null);
    if (!ended || !isDropped) return;
    // A press that never became a drag turns the chair instead: 0 goes to 45, and 315 + 45 = 360
    // comes back to 0.
    onChange({ ...seat, ...(ended.to ?? { rotation: ((seat.rotation || 0) + 45) % 360 }) });
  }

  const { shaded, rotate, turn } = seatTurn(seat, isRound);
  return (
    <button
      type="button"
      title="Drag to reposition seat or click to rotate +45°"
      aria-label={`Seat ${seat.label}`}
      className="floor-seat cursor-grab touch-none"
      data-taken={isTaken || undefined}
      data-turn={shaded}
      style={{ left: place?.x ?? seat.x, top: place?.y ?? seat.y, rotate }}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        event.stopPropagation();
        // Capture keeps the moves coming when the pointer slips off the chair.
        event.currentTarget.setPointerCapture(event.pointerId);
        press.current = { x: event.clientX, y: event.clientY };
      }}
      onPointerMove={move}
      onPointerUp={() => end(true)}
      onLostPointerCapture={() => end(false)}
    >
      <SeatNumber seat={seat} turn={tableRotation + turn} />
    </button>
  );
}
