import { type PointerEvent, type ReactNode, useRef, useState } from "react";
import { type Box, clampRotatedPosition, uprightAt } from "../layout/box";
import {
  buildSeatLayout,
  rescaleSeatLayout,
  resolveSeatLayout,
  type SeatMarker,
} from "../layout/seat-layout";
import type { DiningTable, OpenOrder } from "../rows";
import { TableTop, tableBox } from "../TableTile";
import { SelectionFrame } from "./SelectionFrame";
import { type Delta, type DragHooks, useCanvasDrag } from "./use-canvas-drag";

export type TableTransform = Box & { seat_layout?: SeatMarker[] };

type Props = DragHooks & {
  t: DiningTable;
  tableOrders?: readonly OpenOrder[];
  isSelected?: boolean;
  /** False while several things are selected. */
  showHandles?: boolean;
  scale?: number;
  snapStep?: number;
  externalDragDelta?: Delta;
  now?: number;
  currency?: string;
  locale?: string;
  onSelect?: (event: PointerEvent) => void;
  onMove?: (x: number, y: number) => void;
  onTransformTable?: (transform: TableTransform) => void;
  onRotateTable?: (angle: number) => void;
  onUpdateSeats?: (seats: SeatMarker[]) => void;
  onDelete?: () => void;
};

const stop = (event: { stopPropagation: () => void }) => event.stopPropagation();

/** A table on the drawing board: it moves, grows and turns, and so do its chairs. */
export function EditableTable({
  t,
  tableOrders = [],
  isSelected = false,
  showHandles = true,
  scale = 1,
  snapStep = 10,
  externalDragDelta,
  now,
  currency,
  locale,
  onSelect,
  onMove,
  onTransformTable,
  onRotateTable,
  onUpdateSeats,
  onDelete,
  ...hooks
}: Props) {
  const ref = useRef<HTMLDivElement>(null);
  const stored = tableBox(t);
  const [preview, setPreview] = useState<Box | null>(null);
  const [previewAngle, setPreviewAngle] = useState<number | null>(null);
  const rotation = previewAngle ?? stored.rotation;
  const drag = useCanvasDrag({
    box: stored,
    rotation,
    scale,
    snapStep,
    isKeptPositive: true,
    onSelect,
    onMove: (x, y) => onMove?.(x, y),
    ...hooks,
  });

  const { dx, dy } = externalDragDelta ?? { dx: 0, dy: 0 };
  const box = preview ?? { ...stored, x: stored.x + dx, y: stored.y + dy, ...drag.position };
  const placed = Array.isArray(t.seat_layout) ? (t.seat_layout as SeatMarker[]) : [];
  const rescaled = (to: Box) => rescaleSeatLayout(placed, t.shape, stored.w, stored.h, to.w, to.h);
  const seats =
    placed.length > 0 ? rescaled(box) : resolveSeatLayout(t.shape, t.seats, box.w, box.h);

  function commitTransform(to: Box) {
    const { x, y } = clampRotatedPosition(to.x, to.y, to.w, to.h, rotation);
    onTransformTable?.({
      ...to,
      x: Math.max(0, x),
      y: Math.max(0, y),
      ...(placed.length > 0 && { seat_layout: rescaled(to) }),
    });
  }
  const setSeatCount = (count: number) =>
    count > 0 && onUpdateSeats?.(buildSeatLayout(t.shape, count, box.w, box.h));

  return (
    <div
      ref={ref}
      className="floor-table cursor-move touch-none"
      data-shape={t.shape}
      style={{
        left: box.x,
        top: box.y,
        width: box.w,
        height: box.h,
        rotate: `${rotation}deg`,
        zIndex: isSelected ? 35 : undefined,
      }}
      {...drag.handlers}
    >
      {seats.map((seat) => (
        <EditableSeat
          key={seat.id}
          seat={seat}
          tableRotation={rotation}
          scale={scale}
          onChange={(changed) =>
            onUpdateSeats?.(seats.map((other) => (other.id === seat.id ? changed : other)))
          }
        />
      ))}
      <TableTop
        t={t}
        orders={tableOrders}
        rotation={rotation}
        now={now}
        currency={currency}
        locale={locale}
      />
      {isSelected && (
        <SelectionFrame
          boxRef={ref}
          {...box}
          rotation={rotation}
          scale={scale}
          snapStep={snapStep}
          minW={48}
          minH={48}
          rotateStemOffset={40}
          showHandles={showHandles}
          onPreviewTransform={setPreview}
          onCommitTransform={commitTransform}
          onPreviewRotation={setPreviewAngle}
          onCommitRotation={(angle) => onRotateTable?.(angle)}
        />
      )}
      {isSelected && showHandles && !preview && previewAngle === null && (
        // biome-ignore lint/a11y/noStaticElementInteractions: keeps presses off the table below
        // biome-ignore lint/a11y/useKeyWithClickEvents: as above
        <div
          className="absolute flex items-center gap-1 rounded-xl bg-slate-900 p-1 text-sm text-white shadow-xl"
          style={uprightAt({ ...box, rotation }, "below", 44)}
          onPointerDown={stop}
          onClick={stop}
        >
          <Tool title="Remove one seat" onClick={() => setSeatCount(t.seats - 1)}>
            −
          </Tool>
          <span className="whitespace-nowrap font-bold">{t.seats} seats</span>
          <Tool title="Add one seat" onClick={() => setSeatCount(t.seats + 1)}>
            +
          </Tool>
          <Tool
            title="Reset seats to default perimeter"
            onClick={() => setSeatCount(Math.max(1, t.seats))}
          >
            Reset
          </Tool>
          <Tool title="Delete table (Del)" label={`Delete table ${t.label}`} onClick={onDelete}>
            🗑
          </Tool>
        </div>
      )}
    </div>
  );
}

type ToolProps = { title: string; label?: string; onClick?: () => void; children: ReactNode };

export function Tool({ title, label, onClick, children }: ToolProps) {
  return (
    <button
      type="button"
      title={title}
      aria-label={label ?? title}
      className="min-h-9 min-w-9 rounded-lg px-2 font-bold hover:bg-white/15"
      onClick={onClick}
    >
      {children}
    </button>
  );
}

type SeatProps = {
  seat: SeatMarker;
  tableRotation: number;
  scale: number;
  onChange: (seat: SeatMarker) => void;
};

/** Dragged anywhere around its table; a click turns it. */
function EditableSeat({ seat, tableRotation, scale, onChange }: SeatProps) {
  const press = useRef<{ x: number; y: number; to?: { x: number; y: number } } | null>(null);
  const [place, setPlace] = useState<{ x: number; y: number } | null>(null);

  function move(event: PointerEvent<HTMLElement>) {
    const start = press.current;
    if (!start) return;
    const zoom = scale > 0 ? scale : 1;
    const dx = (event.clientX - start.x) / zoom;
    const dy = (event.clientY - start.y) / zoom;
    if (!start.to && Math.abs(dx) <= 1.5 && Math.abs(dy) <= 1.5) return;
    // The pointer moves over the canvas, the chair within its turned table.
    const radians = (-tableRotation * Math.PI) / 180;
    const [cos, sin] = [Math.cos(radians), Math.sin(radians)];
    start.to = {
      x: Math.round(seat.x + dx * cos - dy * sin),
      y: Math.round(seat.y + dx * sin + dy * cos),
    };
    setPlace(start.to);
  }

  function end(isDropped: boolean) {
    const ended = press.current;
    press.current = null;
    setPlace(null);
    if (!ended || !isDropped) return;
    onChange({ ...seat, ...(ended.to ?? { rotation: ((seat.rotation || 0) + 45) % 360 }) });
  }

  const turn = (tableRotation + (seat.rotation || 0)) % 360;
  return (
    <button
      type="button"
      title="Drag to reposition seat or click to rotate +45°"
      aria-label={`Seat ${seat.label}`}
      className="floor-seat cursor-grab touch-none"
      style={{
        left: place?.x ?? seat.x,
        top: place?.y ?? seat.y,
        rotate: `${seat.rotation || 0}deg`,
      }}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        event.stopPropagation();
        event.currentTarget.setPointerCapture(event.pointerId);
        press.current = { x: event.clientX, y: event.clientY };
      }}
      onPointerMove={move}
      onPointerUp={() => end(true)}
      onLostPointerCapture={() => end(false)}
    >
      <span className="block" style={{ rotate: `${-turn}deg` }}>
        {seat.label}
      </span>
    </button>
  );
}
