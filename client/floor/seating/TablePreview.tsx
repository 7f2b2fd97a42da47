/*
 * Draws one table from above, with its chairs and a few lines of text, scaled to the width it is
 * given. The table's box gives the size and rotation; from these come the chair places and the
 * frame that the turned table needs. The frame is measured after layout, and one scale then
 * applies to table and chairs alike. The caller decides how each chair looks and whether it can be
 * tapped.
 */
import { useLayoutEffect, useRef, useState } from "react";
import { rotatedBounds } from "../layout/box";
import { resolveSeatLayout, type SeatMarker } from "../layout/seat-layout";
import { type DiningTable, shortTableName } from "../rows";
import { tableBox } from "../TableTile";

type Props = {
  table: DiningTable;
  tone: string;
  lines: readonly (string | false)[];
  describeSeat: (seat: SeatMarker, index: number) => { title: string; colours: string };
  /** Makes the chairs buttons. */
  onTapSeat?: (seat: SeatMarker) => void;
};

const CHAIR_ROOM = 35;

/**
 * The chairs are laid out for the table before it is turned. TablePreview turns the box around
 * them, so adding the rotation here would turn them twice.
 */
export const chairsOf = (table: DiningTable) => {
  const { w, h } = tableBox(table);
  return resolveSeatLayout(table.shape, table.seats, w, h, table.seat_layout);
};

/** One table from above, for saying who sits on which chair. */
export function TablePreview({ table, tone, lines, describeSeat, onTapSeat }: Props) {
  const { w, h, rotation } = tableBox(table);
  // The margin for chairs is added on both sides before turning: a table of 100 by 80 is measured
  // as 170 by 150.
  const bounds = rotatedBounds(0, 0, w + 2 * CHAIR_ROOM, h + 2 * CHAIR_ROOM, rotation);
  // Turns the text back by the table's angle so that it reads level.
  const level = rotation ? { rotate: `${-rotation}deg` } : undefined;
  const frameRef = useRef<HTMLDivElement>(null);
  // The layout effect replaces this first value before the browser paints. With bounds 300 wide in
  // a frame of 360, the room allows 1.2: tappable chairs get 1.2, others stop at 1.15. A frame of
  // 240 shrinks both to 0.8.
  const [scale, setScale] = useState(1);
  useLayoutEffect(() => {
    const room = frameRef.current?.clientWidth ?? bounds.width;
    // Chairs that are tapped must fit a fingertip.
    setScale(Math.min(onTapSeat ? 1.5 : 1.15, room / bounds.width));
  }, [bounds.width, onTapSeat]);

  return (
    <div ref={frameRef} className="grid justify-center">
      <div style={{ width: bounds.width * scale, height: bounds.height * scale }}>
        <div
          className="relative origin-top-left"
          style={{ width: bounds.width, height: bounds.height, scale }}
        >
          <div
            className="absolute"
            style={{
              left: (bounds.width - w) / 2,
              top: (bounds.height - h) / 2,
              width: w,
              height: h,
              rotate: rotation ? `${rotation}deg` : undefined,
            }}
          >
            <div
              className={`grid size-full place-items-center border-2 ${table.shape === "round" ? "rounded-full" : "rounded-2xl"} ${tone}`}
            >
              <div className="text-center font-bold text-[11px] leading-tight" style={level}>
                <div className="font-extrabold text-2xl">{shortTableName(table.label)}</div>
                {lines.map((line) => line && <div key={line}>{line}</div>)}
              </div>
            </div>
            {chairsOf(table).map((seat, index) => (
              <Chair
                key={seat.id}
                seat={seat}
                tableRotation={rotation}
                {...describeSeat(seat, index)}
                onTap={onTapSeat && (() => onTapSeat(seat))}
              />
            ))}
          </div>
        </div>
      </div>
    </div>
  );
}

type ChairProps = {
  seat: SeatMarker;
  tableRotation: number;
  title: string;
  colours: string;
  onTap: (() => void) | undefined;
};

function Chair({ seat, tableRotation, title, colours, onTap }: ChairProps) {
  const className = `absolute grid size-[22px] place-items-center rounded-[7px] border text-[10px] font-bold ${colours}`;
  const style = { left: seat.x, top: seat.y, rotate: `${seat.rotation}deg` };
  // The number undoes both turns, its chair's and the table's: a chair at 90° on a table at 45°
  // turns its label by -135°.
  const number = (
    <span style={{ rotate: `${-(seat.rotation + tableRotation)}deg` }}>{seat.label}</span>
  );
  if (!onTap)
    return (
      <span title={title} className={className} style={style}>
        {number}
      </span>
    );
  // The after: classes stretch the tap area beyond the small chair without changing how it looks.
  return (
    <button
      type="button"
      title={title}
      aria-label={title}
      className={`${className} after:absolute after:-inset-1.5`}
      style={style}
      onClick={onTap}
    >
      {number}
    </button>
  );
}
