/*
 * Draws the selected day as a time scale: day cards on top, then a header of hours, a line for
 * each person and a footer that counts heads per hour. One range, computed from the day's shifts,
 * sets the scale for the header, the bars and the footer, which is why they line up. Shifts come
 * from the plan and edits go out through the actions; nothing is stored here. The day cards switch
 * the selected day and also take drops.
 */
import { useMemo } from "react";
import { PersonLabel } from "./PersonLabel";
import { hoursText } from "./roster";
import type { LayoutProps } from "./ShiftRoster";
import { ShiftTimelineBar } from "./ShiftTimelineBar";
import { formatDay, shiftByClock } from "./shift-time";
import { computeTimelineRange, hoursOf, nowMarker, RUSH_HOURS, rushBackground } from "./timeline";
import { dropPlace } from "./use-drag-and-drop";
import { AddButton } from "./WeekGrid";

type Props = LayoutProps & { selectDay: (day: string) => void; zoomOut: () => void };

/**
 * Hours may run past midnight, so they are taken modulo 24: 9 gives 09:00, 24 gives 00:00 and 25
 * gives 01:00.
 */
const hourText = (hour: number) => `${String(hour % 24).padStart(2, "0")}:00`;

/** One day, hour by hour, with a line for each person. */
export function DayFocus(props: Props) {
  const { today, selectedDay, people, plan, timezone, manage, activeDrag, actions } = props;
  // The memo below compares this list by identity, so it holds only while the plan returns the
  // same array for the same day.
  const shifts = plan.ofDay(selectedDay);
  // The same range in every frame of a drag, or all lines would be drawn again.
  const range = useMemo(() => {
    // Every shift is given the selected day, so that the range is reckoned from that one day.
    const placed = shifts.map((shift) => ({ ...shift, day: selectedDay }));
    return computeTimelineRange(placed, timezone);
  }, [shifts, selectedDay, timezone]);
  const hours = hoursOf(range);
  // On another day than today there is no current time to show: null leaves out the dot in the
  // header and is handed on to the bars.
  const nowLeftPct = selectedDay === today ? nowMarker(range, props.minuteNow) : null;
  // Start and end of each shift in minutes, worked out once here and then compared with every hour
  // in the footer.
  const spans = shifts.map((shift) => shiftByClock(shift, selectedDay, timezone));
  // Header, person lines and footer are separate grids. They share this template, so the name
  // column is equally wide in each and the time scales start at the same place.
  const columns = { gridTemplateColumns: "13rem minmax(0, 1fr)" };
  // Used by the header and the footer alike, so a headcount stands under its hour. The minimum of
  // 0 keeps a long text from widening its column and shifting the scale.
  const hourColumns = { gridTemplateColumns: `repeat(${hours.length}, minmax(0, 1fr))` };

  return (
    <>
      <DayCards {...props} />
      <section className="card p-0">
        <header className="flex flex-wrap items-center gap-x-4 gap-y-1 border-line border-b px-4 py-2 text-sm">
          <h2 className="font-bold">{formatDay(selectedDay, "EEEE, d MMMM yyyy")}</h2>
          {RUSH_HOURS.map((rush) => (
            <span
              key={rush.name}
              className="rounded px-2 text-xs"
              style={{ background: rush.colour }}
            >
              {rush.icon} {rush.name} Rush ({hourText(rush.startMin / 60)}–
              {hourText((rush.startMin + rush.minutes) / 60)})
            </span>
          ))}
          <span className="flex-1 text-muted text-xs">
            {manage ? "💡 Drag shift body to move · Drag edges ⁞ to resize" : "👀 View only"}
          </span>
          <button
            type="button"
            className="btn btn-sm"
            title="Zoom out to see all 7 days of the week side-by-side"
            onClick={props.zoomOut}
          >
            🔍 Zoom Out to Full Week
          </button>
        </header>

        <div className="grid border-line border-b text-xs" style={columns}>
          <span className="border-line border-r px-3 py-2 font-bold text-sm">Team Member</span>
          <div
            className="relative grid"
            style={{ ...hourColumns, backgroundImage: rushBackground(range) }}
          >
            {hours.map((hour) => (
              <span
                key={hour}
                className="overflow-hidden border-line border-l py-2 pl-1 text-muted first:border-l-0"
              >
                {hourText(hour)}
              </span>
            ))}
            {nowLeftPct !== null && (
              <span
                aria-hidden
                className="absolute bottom-0 size-2.5 -translate-x-1/2 rounded-full bg-danger"
                style={{ left: `${nowLeftPct}%` }}
              />
            )}
          </div>
        </div>

        {people.map((person) => {
          // The person's shifts of this day give both the hours beside the name and the bars. The
          // drag is handed on only to the line that owns the dragged shift; the others get null
          // and so see no change while it moves.
          const own = plan.ofPerson(person.id, selectedDay);
          return (
            <div key={person.id} className="grid border-line border-b" style={columns}>
              <div className="flex items-center justify-between gap-1 border-line border-r px-2">
                <PersonLabel
                  person={person}
                  isSelf={person.id === props.ownId}
                  hours={hoursText(own)}
                />
                {manage && <AddButton {...props} person={person} />}
              </div>
              <ShiftTimelineBar
                person={person}
                shifts={own}
                activeDay={selectedDay}
                timezone={timezone}
                range={range}
                manage={manage}
                activeDrag={own.some(({ id }) => id === activeDrag?.shiftId) ? activeDrag : null}
                nowLeftPct={nowLeftPct}
                actions={actions}
              />
            </div>
          );
        })}

        <footer className="grid" style={columns}>
          <span className="border-line border-r px-3 py-2 font-bold text-sm">
            Hourly Coverage
            <span className="block font-normal text-muted text-xs">Scheduled team headcount</span>
          </span>
          <div className="grid" style={hourColumns}>
            {hours.map((hour) => {
              // A shift counts in each hour it overlaps, even in part. From 10:00 to 14:30 is 600
              // to 870: hour 14 counts it, as 600 < 900 and 870 > 840, but hour 15 doesn't, as 870
              // > 900 fails. A shift that ends at 14:00 sharp isn't counted in hour 14.
              const count = spans.filter(
                ({ startMin, endMin }) => startMin < (hour + 1) * 60 && endMin > hour * 60,
              ).length;
              const { tone, text } = hourlyCoverage(count);
              // A count of 0 is falsy, so the warning sign takes the place of the number.
              return (
                <span
                  key={hour}
                  className={`grid place-content-center overflow-hidden py-1 text-center text-[0.625rem] ${tone}`}
                  title={`${hourText(hour)} – ${hourText(hour + 1)}: ${count} staff scheduled`}
                >
                  <strong className="text-sm">{count || "⚠️"}</strong>
                  {text}
                </span>
              );
            })}
          </div>
        </footer>
      </section>
    </>
  );
}

/**
 * Nobody is a danger and one person a warning. Two to four are shown as success; from five on the
 * text is still "good", but the tone changes to info.
 */
const hourlyCoverage = (count: number) =>
  count === 0
    ? { tone: "tone-danger", text: "empty" }
    : count === 1
      ? { tone: "tone-warning", text: "light" }
      : { tone: count < 5 ? "tone-success" : "tone-info", text: "good" };

function DayCards({ days, today, selectedDay, plan, target, selectDay }: Props) {
  return (
    <div className="grid grid-cols-7 gap-2">
      {days.map((day) => {
        // A drag over a person's line has a person in its target as well. The card is ringed only
        // when the drag is over the day itself.
        const isTarget = target?.day === day && !target.person;
        // The whole team's shifts of that day, whoever is shown in the lines below; they feed the
        // count and the sum of hours.
        const shifts = plan.ofDay(day);
        return (
          <button
            key={day}
            type="button"
            aria-pressed={day === selectedDay}
            className={`card grid gap-0.5 p-2 text-start text-xs ${day === selectedDay ? "tone-primary-solid" : ""} ${day === today ? "outline-2 outline-brand outline-offset-1" : ""} ${isTarget ? "ring-4 ring-brand" : ""}`}
            onClick={() => selectDay(day)}
            {...dropPlace(day)}
          >
            <span className="flex items-center justify-between gap-1 font-bold text-sm">
              {formatDay(day, "EEE")}
              {day === today && (
                <span className="badge" data-meaning="date">
                  Today
                </span>
              )}
            </span>
            <span>{formatDay(day, "d MMM")}</span>
            <span>
              {shifts.length} shifts · {hoursText(shifts)}
            </span>
          </button>
        );
      })}
    </div>
  );
}
