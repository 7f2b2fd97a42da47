/*
 * Shows one day of the roster as a list to be tapped, without a time scale or dragging. On top
 * stand the viewer's own shifts, then a row of days to choose from, then the people with their
 * shifts on the chosen day. Managers add and change shifts through the actions, while others see
 * the same list with its buttons disabled or left out. Shift times are written in the venue's
 * timezone, not in that of the phone.
 */
import { formatVenueDateTime, formatVenueTime } from "../../core/venue-time";
import { PersonLabel } from "./PersonLabel";
import type { LayoutProps } from "./ShiftRoster";
import { formatDay } from "./shift-time";

type Props = LayoutProps & { selectDay: (day: string) => void };

/** The roster on a phone: one day, person by person. */
export function DayList(props: Props) {
  const { days, today, selectedDay, people, plan, timezone, manage, actions, selectDay } = props;
  // Asked without a day, unlike the call for each person below, because this card covers the week.
  // If nothing is found, the card is left out altogether.
  const own = plan.ofPerson(props.ownId ?? "");
  // The row of days shows the number of shifts with an "s" after it: 4s means four shifts. These
  // counts, and the one under the heading, cover everybody's shifts of the day, so they can be
  // higher than what the listed people add up to.
  return (
    <>
      {own.length > 0 && (
        <section aria-label="Your shifts this week" className="card grid gap-1 p-3">
          <h2 className="font-bold text-sm">Your shifts this week</h2>
          {own.map((shift) => (
            <p key={shift.id} className="flex gap-3">
              <span className="w-24">
                {formatVenueDateTime(shift.starts_at, timezone, "EEE d MMM")}
              </span>
              <strong>
                {formatVenueTime(shift.starts_at, timezone)} –{" "}
                {formatVenueTime(shift.ends_at, timezone)}
              </strong>
            </p>
          ))}
        </section>
      )}
      <div className="grid grid-cols-7 gap-1">
        {days.map((day) => (
          <button
            key={day}
            type="button"
            aria-pressed={day === selectedDay}
            className={`grid justify-items-center rounded-xl border py-1.5 text-xs ${day === selectedDay ? "tone-primary-solid border-transparent" : "border-line bg-surface"} ${day === today ? "outline-2 outline-brand outline-offset-1" : ""}`}
            onClick={() => selectDay(day)}
          >
            {formatDay(day, "EEE")}
            <strong className="text-base leading-tight">{formatDay(day, "d")}</strong>
            {plan.ofDay(day).length}s
          </button>
        ))}
      </div>
      <section className="card overflow-hidden p-0">
        <header className="border-line border-b px-3 py-2">
          <h2 className="font-bold">📅 {formatDay(selectedDay, "EEEE, d MMM yyyy")}</h2>
          <p className="text-muted text-sm">{plan.ofDay(selectedDay).length} shifts scheduled</p>
        </header>
        <ul className="divide-y divide-line">
          {people.map((person) => {
            // An empty list means "Off duty". For viewers the words stand on the right, where
            // managers have the add button; for managers they move to a line of their own below
            // the name. The two conditions exclude each other, so the words appear once.
            const shifts = plan.ofPerson(person.id, selectedDay);
            // Marks the viewer's own entry twice: by the tint of the row and by the "(you)" in the
            // label.
            const isSelf = person.id === props.ownId;
            // Without the right to manage, the shift buttons are disabled, so a tap can't open the
            // editor. They keep full opacity then, because for viewers they are plain information
            // and must stay readable.
            return (
              <li
                key={person.id}
                className={`grid gap-2 px-3 py-2.5 ${isSelf ? "bg-brand-soft/50" : ""}`}
              >
                <div className="flex items-center justify-between gap-2">
                  <PersonLabel person={person} isSelf={isSelf} />
                  {manage ? (
                    <button
                      type="button"
                      className="btn btn-sm shrink-0"
                      aria-label={`Add shift for ${person.name}`}
                      onClick={() => actions.propose({ person, day: selectedDay })}
                    >
                      ＋ Shift
                    </button>
                  ) : (
                    shifts.length === 0 && <span className="text-muted text-sm">Off duty</span>
                  )}
                </div>
                {manage && shifts.length === 0 && (
                  <span className="text-muted text-sm">Off duty</span>
                )}
                {shifts.map((shift) => (
                  <button
                    key={shift.id}
                    type="button"
                    disabled={!manage}
                    className="flex flex-wrap items-baseline gap-x-2 rounded-lg bg-sunk px-3 py-2 text-start disabled:opacity-100"
                    onClick={() => actions.edit(shift)}
                  >
                    <strong className="text-lg">
                      {formatVenueTime(shift.starts_at, timezone)} –{" "}
                      {formatVenueTime(shift.ends_at, timezone)}
                    </strong>
                    {shift.label && <span className="text-muted">({shift.label})</span>}
                  </button>
                ))}
              </li>
            );
          })}
        </ul>
      </section>
    </>
  );
}
