/*
 * Shows one week of a person's shifts, a card per day, with buttons to step through the weeks. The
 * hook works out the week's first day and loads its shifts, and the component draws what the hook
 * returned. They are separate so that the page above can call the hook itself: the chosen week
 * then outlives the component, and the page can count the same shifts. Week steps change a single
 * number, from which the dates and the query follow.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { ErrorState } from "../../core/ui/ErrorState";
import { Icon } from "../../core/ui/Icon";
import { addDaysToDateKey, formatVenueTime, venueBusinessDate } from "../../core/venue-time";
import { startDay, weekFrom, weekStartOf } from "../roster/shift-time";
import { dayWords } from "./own-days";
import { useMyShifts } from "./queries";

export function useMyWeek(restaurant: Restaurant, userId: string) {
  // The venue's timezone and business day start decide what today is, not the clock settings of
  // the viewer's device.
  const today = venueBusinessDate(restaurant.timezone, restaurant.business_day_start);
  // Counted in whole weeks from the current one: 0 is this week, -1 the week before. There is no
  // limit in either direction.
  const [offset, setOffset] = useState(0);
  // With the current week starting on 2026-06-01, an offset of 2 adds 14 days and gives
  // 2026-06-15.
  const monday = addDaysToDateKey(weekStartOf(today), offset * 7);
  // The empty default lets callers filter and count the shifts before the first answer has come.
  const { data: shifts = [], error, refetch } = useMyShifts(restaurant, userId, monday);
  return { today, offset, setOffset, monday, shifts, error, refetch };
}

type Props = { restaurant: Restaurant; week: ReturnType<typeof useMyWeek> };

/** When to come, and nothing else. */
export function MyWeek({ restaurant, week }: Props) {
  const { timezone, locale } = restaurant;
  const { today, offset, setOffset, monday, shifts, error, refetch } = week;
  const days = weekFrom(monday);
  const shortDay = (day: string) => dayWords(day, locale, { month: "short", day: "numeric" });

  return (
    <section className="grid gap-3">
      <div className="flex flex-wrap items-center justify-between gap-2">
        <div className="flex gap-2">
          <button
            type="button"
            className="btn"
            aria-label="Previous week"
            onClick={() => setOffset(offset - 1)}
          >
            <Icon name="arrow-left" size={18} />
            <span className="max-sm:hidden">Previous week</span>
          </button>
          <button
            type="button"
            className={`btn ${offset === 0 ? "btn-primary" : ""}`}
            onClick={() => setOffset(0)}
          >
            This week
          </button>
          <button
            type="button"
            className="btn"
            aria-label="Next week"
            onClick={() => setOffset(offset + 1)}
          >
            <span className="max-sm:hidden">Next week</span>
            <Icon name="arrow-right" size={18} />
          </button>
        </div>
        <strong>
          {shortDay(monday)} – {shortDay(addDaysToDateKey(monday, 6))}
        </strong>
      </div>
      {error && <ErrorState error={error} onRetry={refetch} />}
      <ol className="grid gap-2 xl:grid-cols-7">
        {days.map((day) => {
          // A shift belongs to the day it starts on in the venue's timezone, so one that runs past
          // midnight is listed once, under its first day. Several shifts on one day keep the
          // query's order, earliest first.
          const own = shifts.filter((shift) => startDay(shift, timezone) === day);
          const isToday = day === today;
          return (
            <li
              key={day}
              aria-current={isToday ? "date" : undefined}
              className={`card flex items-start gap-3 py-2.5 xl:flex-col xl:py-4 ${isToday ? "border-2 border-brand-text" : ""}`}
            >
              <div className="flex w-32 shrink-0 items-baseline gap-x-2 xl:w-auto">
                <span className="font-bold text-muted text-sm uppercase">
                  {dayWords(day, locale, { weekday: "short" })}
                </span>
                <span className={isToday ? "chip tone-primary font-bold" : "font-bold"}>
                  {shortDay(day)}
                </span>
              </div>
              <ul className="grid min-w-0 flex-1 gap-2">
                {own.map(({ id, starts_at, ends_at, label, note }) => (
                  <li key={id} className="[overflow-wrap:anywhere]">
                    <span className="font-bold text-lg">
                      {formatVenueTime(starts_at, timezone)} – {formatVenueTime(ends_at, timezone)}
                    </span>
                    {label && <strong className="ms-2 text-sm xl:ms-0 xl:block">{label}</strong>}
                    {note && (
                      <em translate="no" className="block text-muted text-sm">
                        “{note}”
                      </em>
                    )}
                  </li>
                ))}
                {own.length === 0 && <li className="text-muted">Off duty</li>}
              </ul>
            </li>
          );
        })}
      </ol>
    </section>
  );
}
