/*
 * Draws one person's shifts for a day as bars on a track, with positions in percent of the given
 * range. A bar normally sits at its stored minutes; while it is dragged, the minutes of
 * `activeDrag` replace them, so the preview needs no change to the shift itself. Clicks and
 * presses go to `actions`, which finds the track, the bar and the handles by the `data-track`,
 * `data-shift` and `data-edge` marks set here. Removing a mark breaks that handling without a type
 * error.
 */
import { memo } from "react";
import { Icon } from "../../core/ui/Icon";
import type { Person, Shift } from "./roster";
import { barStyle } from "./roster-roles";
import type { RosterActions } from "./ShiftRoster";
import { formatDurationMinutes, formatMinuteOfDay, shiftByClock } from "./shift-time";
import { hourLines, percentAt, percentWide, rushBackground, type TimelineRange } from "./timeline";
import { dropPlace } from "./use-drag-and-drop";
import type { ActiveDrag } from "./use-shift-drag";

type Props = {
  person: Person;
  shifts: readonly Shift[];
  activeDay: string;
  timezone: string;
  range: TimelineRange;
  manage: boolean;
  /** Only while one of these shifts is dragged. */
  activeDrag: ActiveDrag | null;
  /**
   * Position in percent of the track width; null draws no line.
   */
  nowLeftPct: number | null;
  actions: RosterActions;
};

/** One person's day as a strip of hours. */
export const ShiftTimelineBar = memo(function ShiftTimelineBar(props: Props) {
  const { person, shifts, activeDay, timezone, range, manage, activeDrag, nowLeftPct, actions } =
    props;
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a shortcut; the row's button adds a shift too
    // biome-ignore lint/a11y/useKeyWithClickEvents: see above
    <div
      data-track
      className={`relative h-14 ${manage ? "cursor-copy" : ""}`}
      style={{ backgroundImage: `${rushBackground(range)}, ${hourLines(range)}` }}
      title={manage ? `Click to add shift for ${person.name}` : undefined}
      onClick={(event) => actions.tapTrack(event, person, activeDay, range)}
      {...dropPlace(activeDay, person.id)}
    >
      {shifts.map((shift) => {
        // Minutes counted on the clock of `activeDay`, the scale on which the range and the drag
        // are measured too.
        const stored = shiftByClock(shift, activeDay, timezone);
        const drag = activeDrag?.shiftId === shift.id ? activeDrag : null;
        // Position, width and text all come from this pair. A drag that stands at 600 and 900
        // shows the bar from 10:00 to 15:00 at once, while the other bars keep their stored
        // minutes.
        const { startMin, endMin } = drag ?? stored;
        const time = `${formatMinuteOfDay(startMin)}–${formatMinuteOfDay(endMin)}`;
        // A resting bar shows the duration that `shiftByClock` supplies; during a drag there are
        // only the two minutes to subtract, 900 − 600 = 300 in that case.
        const length = formatDurationMinutes(drag ? endMin - startMin : stored.durationMin);
        // The left side never goes below 0% and the width never below 2%, so a very short shift
        // can still be seen and grabbed. The press passes the stored minutes as the drag's
        // starting point. The edit and remove buttons give way to the hint during a drag.
        return (
          <div
            key={shift.id}
            data-shift
            className={`group absolute inset-y-1 touch-pan-y select-none ${drag ? "z-20" : "z-10"} ${manage ? "cursor-grab" : ""}`}
            style={{
              left: `${Math.max(0, percentAt(range, startMin))}%`,
              width: `${Math.max(2, percentWide(range, endMin - startMin))}%`,
            }}
            onPointerDown={(event) =>
              actions.press(event, { shift, day: activeDay, ...stored, range })
            }
          >
            <button
              type="button"
              disabled={!manage}
              className={`grid size-full content-center overflow-hidden rounded-lg border px-3 text-start text-xs ${barStyle(person.role).colour} ${drag ? "shadow-lg ring-2 ring-brand" : ""} ${manage ? "cursor-[inherit]" : ""}`}
              onClick={() => actions.edit(shift)}
            >
              <span className="flex items-center gap-2 whitespace-nowrap font-semibold">
                {time}
                <span className="rounded bg-white/50 px-1 font-normal dark:bg-black/30">
                  {length}
                </span>
              </span>
              {shift.label && <span className="truncate">{shift.label}</span>}
            </button>
            {manage && (
              <>
                <Edge side="left" hint="Drag left or right to enlarge or adjust shift start time" />
                <Edge side="right" hint="Drag left or right to enlarge or adjust shift end time" />
              </>
            )}
            {manage && !drag && <BarButtons shift={shift} actions={actions} />}
            {drag && <DragHint drag={drag} text={`${time.replace("–", " – ")} (${length})`} />}
          </div>
        );
      })}
      {nowLeftPct !== null && <NowLine left={nowLeftPct} />}
    </div>
  );
});

/** The mark tells the drag which side it holds. */
export function Edge({ side, hint }: { side: "left" | "right"; hint: string }) {
  // `touch-none` keeps the browser from scrolling when a finger drags the handle, whereas the bar
  // itself still lets vertical scrolling through. For coarse pointers the strip is wider and
  // reaches past the bar's end, because 2.5 units are too narrow for a finger.
  return (
    <span
      data-edge={side}
      title={hint}
      className={`absolute inset-y-0 z-10 flex w-2.5 cursor-ew-resize touch-none items-center p-px pointer-coarse:w-6 pointer-coarse:justify-center ${side === "left" ? "left-0 pointer-coarse:-left-3" : "right-0 justify-end pointer-coarse:-right-3"}`}
    >
      <span
        aria-hidden
        className="h-1/2 w-0.5 rounded bg-current opacity-50 pointer-fine:opacity-0 pointer-fine:group-hover:opacity-60"
      />
    </span>
  );
}

/**
 * Stopping the pointer press here keeps the bar beneath from starting a drag. The click still
 * bubbles to the track, which ignores it because the buttons lie inside a `data-shift` element.
 */
export function BarButtons({ shift, actions }: { shift: Shift; actions: RosterActions }) {
  const button = (name: string, icon: string, act: (shift: Shift) => void) => (
    <button
      type="button"
      className="rounded-full border border-line bg-surface p-0.5 text-ink hover:text-brand-text"
      title={name}
      onClick={() => act(shift)}
    >
      <Icon name={icon} size={12} label={name} />
    </button>
  );
  // On the corner, so that most of the bar can still be dragged. Fingers don't hover: their tap opens the same choices.
  return (
    <span
      className="pointer-events-auto absolute -top-2 right-2.5 z-20 hidden gap-1 pointer-fine:group-hover:flex"
      onPointerDown={(event) => event.stopPropagation()}
    >
      {button("Edit shift details", "edit", actions.edit)}
      {button("Remove shift", "close", actions.remove)}
    </span>
  );
}

export function DragHint({ drag, text }: { drag: ActiveDrag; text: string }) {
  // Keyed by the drag mode, so a new mode needs an entry here. Resizing the left side gives "◀
  // Start: " followed by the text that the bar has already formatted.
  const side = { "resize-left": "◀ Start: ", "resize-right": "End ▶: ", move: "⏱ " }[drag.mode];
  return (
    <output className="absolute bottom-full left-1/2 z-30 mb-1 -translate-x-1/2 whitespace-nowrap rounded-md bg-ink px-2 py-1 font-semibold text-surface text-xs">
      {side}
      {text}
    </output>
  );
}

/**
 * Needs a positioned parent to measure its percentage against. It lets pointer events through, so
 * a click on the line still reaches the track or bar below.
 */
export function NowLine({ left }: { left: number }) {
  return (
    <span
      aria-hidden
      className="pointer-events-none absolute inset-y-0 w-0.5 bg-danger/70"
      style={{ left: `${left}%` }}
    />
  );
}
