/*
 * Lays out the week as a table with a row for each person and a column for each day, where every
 * cell draws its shifts on the same range of hours. That range is computed once from the whole
 * plan, so equal hours line up across the table. Head and foot take their totals from the plan by
 * day, the rows by person. Drag state, drop target and the current time are narrowed down for each
 * cell, so that a change reaches as few of them as possible.
 */
import { useMemo } from "react";
import { Icon } from "../../core/ui/Icon";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { SideScroll } from "../../core/ui/SideScroll";
import { PersonLabel } from "./PersonLabel";
import { countText, hoursText } from "./roster";
import { ShiftDayTimeline } from "./ShiftDayTimeline";
import type { LayoutProps } from "./ShiftRoster";
import { formatDay } from "./shift-time";
import { computeTimelineRange, nowMarker, RUSH_HOURS, rushBackground } from "./timeline";

/**
 * Minimum column widths by scale. The table fills its container, so columns may come out wider;
 * when they don't fit, the table scrolls sideways.
 */
export const SCALES = { compact: "105px", standard: "112px", wide: "240px" } as const;
/**
 * Derived from the keys, so a new width extends the type by itself, but it also needs an entry in
 * the options below to be selectable.
 */
export type Scale = keyof typeof SCALES;
const SCALE_OPTIONS = [
  { value: "compact", label: "Compact" },
  { value: "standard", label: "Standard" },
  { value: "wide", label: "Wide" },
] as const;

type Props = LayoutProps & {
  scale: Scale;
  setScale: (scale: Scale) => void;
  rangeText: string;
  /**
   * Receives the day whose search button was pressed; the roster selects it and switches to the
   * timeline view.
   */
  zoomTo: (day: string) => void;
};

/** People by days; every cell is a small timeline on one scale. */
export function WeekGrid(props: Props) {
  const { days, today, people, plan, timezone, manage, target, activeDrag, actions } = props;
  // The same range in every frame of a drag, or all cells would be drawn again.
  const range = useMemo(() => computeTimelineRange(plan.placed, timezone), [plan, timezone]);
  // Computed once for the shared range. Only cells of today receive it, the others get null.
  const nowLeftPct = nowMarker(range, props.minuteNow);
  const background = rushBackground(range);
  // Hours may run past midnight: 26 becomes "02h", 24 becomes "00h" and 6 becomes "06h".
  const twoDigits = (hour: number) => `${String(hour % 24).padStart(2, "0")}h`;

  // The legend turns minutes into hours: a rush that starts at minute 720 and lasts 180 reads
  // "12–15h". Head row, foot row and name column are sticky, and their z-indexes decide which one
  // covers the other where they meet: head and foot at 30 pass over the names at 20.
  return (
    <section className="card overflow-hidden p-0">
      <header className="flex flex-wrap items-center gap-x-3 gap-y-1 border-line border-b px-3 py-1.5 text-sm">
        <h2 className="font-bold">🔎 Full Week Timeline · {props.rangeText}</h2>
        {RUSH_HOURS.map((rush) => (
          <span
            key={rush.name}
            className="rounded px-2 text-xs"
            style={{ background: rush.colour }}
          >
            {rush.icon} {rush.name} ({rush.startMin / 60}–{(rush.startMin + rush.minutes) / 60}h)
          </span>
        ))}
        <span className="flex items-center gap-2 text-muted text-xs">
          Scale:
          <SegmentedButtons
            label="Scale"
            options={SCALE_OPTIONS}
            value={props.scale}
            onChange={props.setScale}
          />
        </span>
        <span className="text-muted text-xs max-xl:hidden">
          {manage
            ? "💡 Grab handles ◄ ► to enlarge/adjust shift hours · Drag card to reassign · Click track to add"
            : "👀 Weekly team schedule overview"}
        </span>
      </header>
      <SideScroll
        label="Full Week Timeline"
        className="max-h-[calc(100dvh-9rem)] overscroll-contain"
      >
        <table className="w-full border-separate border-spacing-0">
          <thead className="sticky top-0 z-30 bg-surface">
            <tr>
              <th className="sticky left-0 z-10 w-44 min-w-44 border-line border-r border-b bg-surface px-3 text-start text-sm">
                Team Member
              </th>
              {days.map((day) => {
                // Counts everybody's shifts on that day, including people whom the role filter has
                // taken out of the rows.
                const shifts = plan.ofDay(day);
                return (
                  <th
                    key={day}
                    className="border-line border-r border-b px-1.5 pt-1.5 text-start align-top font-normal text-xs"
                    style={{ minWidth: SCALES[props.scale] }}
                  >
                    <span className="flex items-center gap-1 whitespace-nowrap">
                      <strong>{formatDay(day, "EEE d MMM")}</strong>
                      {day === today && (
                        <span
                          className="rounded bg-brand px-1 font-semibold text-[0.5625rem] text-on-brand"
                          data-meaning="date"
                        >
                          Today
                        </span>
                      )}
                    </span>
                    <span className="flex items-center justify-between gap-1 whitespace-nowrap text-muted">
                      {countText(shifts)} · {hoursText(shifts)}
                      <button
                        type="button"
                        className="-my-1 rounded p-1 hover:text-ink"
                        title={`Zoom in to view detailed hourly day timeline for ${formatDay(day, "EEE d")}`}
                        onClick={() => props.zoomTo(day)}
                      >
                        <Icon name="search" size={12} label={`Show ${formatDay(day, "EEE d")}`} />
                      </button>
                    </span>
                    <span aria-hidden className="flex justify-between text-[0.625rem] text-muted">
                      <span>{twoDigits(range.startHour)}</span>
                      <span>12h</span>
                      <span>18h</span>
                      <span>{twoDigits(range.endHour)}</span>
                    </span>
                  </th>
                );
              })}
            </tr>
          </thead>
          <tbody>
            {people.map((person) => (
              <tr key={person.id} className="h-px">
                <th className="sticky left-0 z-20 border-line border-r border-b bg-surface px-2 py-1 text-start">
                  <span className="flex items-center justify-between gap-1">
                    <PersonLabel
                      person={person}
                      isSelf={person.id === props.ownId}
                      hours={hoursText(plan.ofPerson(person.id))}
                    />
                    {manage && <AddButton {...props} person={person} />}
                  </span>
                </th>
                {days.map((day) => {
                  // With a day, `ofPerson` narrows to this cell; the call without one, in the
                  // row's head, covers the person's whole week for the hours beside the name.
                  const shifts = plan.ofPerson(person.id, day);
                  // Without a drag the compared id is undefined and matches no shift. During one,
                  // only the cell that holds the shift is given the drag; the rest keep receiving
                  // null, so pointer moves don't change that prop for them.
                  const isDragged = shifts.some(({ id }) => id === activeDrag?.shiftId);
                  // A cell is the drop target only when both day and person match, otherwise a
                  // whole row or column would light up. The row's tiny `h-px` height gives the
                  // `h-full` of the cells something to resolve against, while the row still grows
                  // with its content.
                  return (
                    <td
                      key={day}
                      className="h-full border-line border-r border-b p-0 align-top"
                      style={{ backgroundImage: background }}
                    >
                      <ShiftDayTimeline
                        person={person}
                        day={day}
                        shifts={shifts}
                        timezone={timezone}
                        range={range}
                        isToday={day === today}
                        isTarget={target?.day === day && target.person === person.id}
                        manage={manage}
                        activeDrag={isDragged ? activeDrag : null}
                        nowLeftPct={day === today ? nowLeftPct : null}
                        actions={actions}
                      />
                    </td>
                  );
                })}
              </tr>
            ))}
          </tbody>
          <tfoot className="sticky bottom-0 z-30 bg-surface">
            <tr>
              <th className="sticky left-0 z-10 border-line border-t border-r bg-surface px-3 py-2 text-start text-sm">
                Weekly Coverage
                <span className="block font-normal text-muted text-xs">
                  Headcount & total hours
                </span>
              </th>
              {days.map((day) => {
                // The same list as in the column's head, so both ends of a column show the same
                // count and hours.
                const shifts = plan.ofDay(day);
                // The length is a number of shifts: one person with two shifts on a day adds two.
                const { tone, text } = weeklyCoverage(shifts.length);
                return (
                  <td key={day} className="border-line border-t border-r p-1.5 text-xs">
                    <span className="block font-semibold">
                      {countText(shifts)} · {hoursText(shifts)}
                    </span>
                    <span className={tone}>{text}</span>
                  </td>
                );
              })}
            </tr>
          </tfoot>
        </table>
      </SideScroll>
    </section>
  );
}

/**
 * No shift gives the danger tone, 1 or 2 the warning, 3 or more the success tone. The zero case
 * has to be tested first, because 0 is also below 3.
 */
const weeklyCoverage = (count: number) =>
  count === 0
    ? { tone: "text-danger", text: "⚠️ Understaffed" }
    : count < 3
      ? { tone: "text-warning", text: "⚡ Light coverage" }
      : { tone: "text-success", text: "✅ Optimal team" };

/**
 * Adds to the selected day, since the button belongs to the row and not to one column. It proposes
 * no hours, so the dialog opens with its defaults, 10:00–18:00.
 */
export function AddButton({
  person,
  selectedDay,
  actions,
}: Pick<LayoutProps, "selectedDay" | "actions"> & { person: LayoutProps["people"][number] }) {
  // Serves both as the tooltip and as the label of the icon, as the button has no text of its own.
  const name = `Add shift for ${person.name}`;
  return (
    <button
      type="button"
      className="btn btn-ghost btn-xs shrink-0 px-2"
      title={name}
      onClick={() => actions.propose({ person, day: selectedDay })}
    >
      <Icon name="plus" size={16} label={name} />
    </button>
  );
}
