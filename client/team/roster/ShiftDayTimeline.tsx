/*
 * Draws a cell of the week grid, with the person's shifts of that day stacked as cards on a shared
 * scale of hours. A card places its bar by the stored times or, while it is resized, by those of
 * the drag. Pointer actions go out through the roster's actions: a click on the track, a click on
 * a card, a press on an edge. Moving a card uses the browser's drag and drop instead, with the
 * shift written into the payload.
 */
import { memo } from "react";
import { staffRoleLabel } from "../../core/session/roles";
import { writePayload } from "./drag-payload";
import type { Person, Shift } from "./roster";
import { barStyle } from "./roster-roles";
import type { RosterActions } from "./ShiftRoster";
import { BarButtons, DragHint, Edge, NowLine } from "./ShiftTimelineBar";
import { formatDurationMinutes, formatMinuteOfDay, shiftByClock } from "./shift-time";
import { percentAt, percentWide, type TimelineRange } from "./timeline";
import { dragSource, dropPlace } from "./use-drag-and-drop";
import type { ActiveDrag } from "./use-shift-drag";

type Props = {
  person: Person;
  day: string;
  shifts: readonly Shift[];
  timezone: string;
  range: TimelineRange;
  isToday: boolean;
  isTarget: boolean;
  manage: boolean;
  /** Only while one of these shifts is resized. */
  activeDrag: ActiveDrag | null;
  /**
   * Position of the current time in percent of the cell; null draws no line.
   */
  nowLeftPct: number | null;
  actions: RosterActions;
};

/** One person's day in the week: all cells share one scale of hours. */
export const ShiftDayTimeline = memo(function ShiftDayTimeline(props: Props) {
  // A click on a card bubbles up to the cell too, so tapTrack also gets clicks that were meant for
  // a shift. It is called for viewers as well.
  const { person, day, shifts, range, isToday, isTarget, manage, nowLeftPct, actions } = props;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a shortcut; the row's button adds a shift too
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div
      data-track
      className={`group/cell relative grid h-full min-h-12 content-start gap-1 py-1 ${isToday ? "bg-brand-soft/40" : ""} ${isTarget ? "rounded-lg ring-2 ring-brand ring-inset" : ""} ${manage ? "cursor-copy" : ""}`}
      title={manage ? `Click to add shift for ${person.name} on ${day}` : undefined}
      onClick={(event) => actions.tapTrack(event, person, day, range)}
      {...dropPlace(day, person.id)}
    >
      {nowLeftPct !== null && <NowLine left={nowLeftPct} />}
      {shifts.map((shift) => (
        <ShiftCard key={shift.id} {...props} shift={shift} />
      ))}
      {manage && shifts.length === 0 && (
        <span className="mx-1 hidden h-10 place-items-center rounded-lg border border-line border-dashed text-muted text-xs pointer-fine:group-hover/cell:grid">
          ＋ Add Shift
        </span>
      )}
    </div>
  );
});

function ShiftCard(props: Props & { shift: Shift }) {
  const { person, day, shift, timezone, range, manage, activeDrag, actions } = props;
  // Still computed during a drag, because the press handler below passes the stored times on as
  // the starting point.
  const stored = shiftByClock(shift, day, timezone);
  // The cell may hold several shifts; only the one being resized follows the drag.
  const drag = activeDrag?.shiftId === shift.id ? activeDrag : null;
  const { startMin, endMin } = drag ?? stored;
  // Kept between 0 and 94, so that the narrowest bar of 6 percent still fits into the cell. A
  // start at 97 percent is drawn at 94.
  const left = Math.min(94, Math.max(0, percentAt(range, startMin)));
  // A short shift is widened to 6 percent so it can still be seen and gripped, and a long one is
  // cut at the right border. At left 94 both limits meet and the width is exactly 6.
  const width = Math.min(100 - left, Math.max(6, percentWide(range, endMin - startMin)));
  // While resizing, the stored duration is out of date, so the length is taken from the dragged
  // times.
  const length = formatDurationMinutes(drag ? endMin - startMin : stored.durationMin);
  const time = `${formatMinuteOfDay(startMin)}–${formatMinuteOfDay(endMin)}`;
  // A space in the text parts the hours from an addition for the next day, which is set smaller.
  // Without a space nextDay is undefined and is left out. Any change to the format of the minutes
  // must keep this in mind.
  const [hours, nextDay] = time.split(" ");
  const { colour, icon } = barStyle(person.role);
  // The bar shows the hours to scale. Its text needs more room, and takes it on the emptier side.
  const isLate = left + width / 2 > 50;
  // A bar at left 60 with width 20 has its middle at 70 and is late: its text runs from the cell's
  // left border to 20 percent from the right, ending flush with the bar. A bar at left 10 has its
  // text start at 10 percent and run to the right border.
  const text = isLate
    ? { left: 0, right: `${100 - left - width}%` }
    : { left: `${left}%`, right: 0 };
  // Built once, as managers and viewers see the same text in different wrappers.
  const card = (
    <>
      <span className="whitespace-nowrap font-semibold">
        {hours}
        {nextDay && <small className="font-normal text-[0.5625rem]"> {nextDay}</small>}
      </span>
      <span className="max-w-full truncate">
        {length} · {icon} {shift.label || (person.role ? staffRoleLabel(person.role) : "Shift")}
      </span>
    </>
  );
  const cardClass = `absolute inset-y-0 z-10 flex select-none flex-col justify-center px-1.5 text-[0.6875rem] leading-tight ${isLate ? "items-end text-end" : "items-start"}`;

  // The layer with the edges lies over the card but lets pointers through, so the middle can still
  // be clicked and dragged. Its children do take them, and their presses bubble up to the one
  // onPointerDown. The buttons are gone during a resize.
  return (
    <div data-shift className={`group relative h-10 ${drag ? "z-20" : ""}`}>
      <span
        aria-hidden
        className={`absolute inset-y-0 rounded-lg ${colour} ${drag ? "shadow-lg ring-2 ring-brand" : ""}`}
        style={{ left: `${left}%`, width: `${width}%` }}
      />
      {manage ? (
        // biome-ignore lint/a11y/useSemanticElements: Firefox doesn't drag buttons
        <div
          role="button"
          tabIndex={0}
          className={`${cardClass} cursor-grab`}
          onClick={() => actions.edit(shift)}
          onKeyDown={(event) => event.key === "Enter" && actions.edit(shift)}
          {...dragSource(
            writePayload({ type: "shift", shiftId: shift.id, userId: person.id, day }),
          )}
          style={text}
        >
          {card}
        </div>
      ) : (
        <div className={cardClass} style={text}>
          {card}
        </div>
      )}
      {manage && (
        <span
          className="pointer-events-none absolute inset-y-0 z-10 *:pointer-events-auto"
          style={{ left: `${left}%`, width: `${width}%` }}
          onPointerDown={(event) => actions.press(event, { shift, day, ...stored, range })}
        >
          <Edge side="left" hint="◄ Drag left to enlarge earlier or right to shrink" />
          <Edge side="right" hint="► Drag right to enlarge later or left to shrink" />
          {!drag && <BarButtons shift={shift} actions={actions} />}
        </span>
      )}
      {drag && <DragHint drag={drag} text={`${time.replace("–", " – ")} (${length})`} />}
    </div>
  );
}
