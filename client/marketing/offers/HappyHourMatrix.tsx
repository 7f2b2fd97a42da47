/*
 * Draws the week's offers as seven day rows over a band from 10:00 to midnight. It holds no state:
 * offers, running ids, clock and callbacks come in as props, and clicks go back out through them.
 * The helpers of the schedule module turn times into percentages of the band, and hour labels,
 * grid lines, blocks and the current-time line share that one scale, so they stay aligned. For
 * each weekday the offers that list the day are picked out and handed to Block, which chooses
 * their colours and text.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { SideScroll } from "../../core/ui/SideScroll";
import {
  BAND_END,
  BAND_START,
  blockInBand,
  dayOfRun,
  type Offer,
  placeInBand,
  WEEKDAYS_MON_FIRST,
  windowText,
} from "./schedule";

type Props = {
  happyHours: readonly Offer[];
  /**
   * Being listed here isn't enough to light up a block: its row must also be the day on which the
   * run began.
   */
  runningIds: readonly string[];
  /** The venue's weekday and minutes since midnight. */
  now: { dow: number; minutes: number };
  money: (amount: number) => string;
  onEdit: (offer: Offer) => void;
  onAdd: () => void;
};

/**
 * Hours 10 to 24 with both ends, so fifteen marks: the closing edge of the band gets one as well.
 * placeInBand puts 10 at 0% and 24 at 100%, so a change to the band's limits needs a change here
 * too.
 */
const HOURS = Array.from({ length: 15 }, (_, hour) => hour + 10);

/** The week at a glance: a row for each day, a block for each offer. */
export function HappyHourMatrix(props: Props) {
  const { happyHours, runningIds, now, money, onEdit, onAdd } = props;
  // Paused offers count as well, so the invitation appears only when the list holds no offer
  // whatever. It is the one place that uses onAdd.
  if (happyHours.length === 0) {
    return (
      <EmptyState
        icon="🍹"
        title="No Happy Hours scheduled yet"
        hint="Create recurring weekly happy hours with scheduled discounts (e.g. 20% off during evening rush). You can also control whether coupons and loyalty points stack."
        action={
          <button type="button" className="btn btn-primary" onClick={onAdd}>
            ＋ Schedule First Happy Hour
          </button>
        }
      />
    );
  }
  // Minutes start again at 0 at midnight, so from 00:00 to 09:59 the line is left out: its place
  // would be negative. At 13:00, which is 780 minutes, it stands at 180 / 840, about 21.4%.
  const showsNow = now.minutes >= BAND_START && now.minutes <= BAND_END;

  return (
    <section className="card grid gap-3">
      <header className="flex flex-wrap items-center justify-between gap-x-4 gap-y-1">
        <h3 className="font-bold">Weekly Schedule Matrix (10:00 – 00:00)</h3>
        <p className="flex items-center gap-3 text-muted text-sm">
          <span className="flex items-center gap-1.5">
            <i className="tone-warning size-3 rounded border border-(--warning-solid)" /> Happy Hour
            block
          </span>
          <span className="flex items-center gap-1.5">
            <i className="tone-danger-solid h-3 w-0.5" /> Current Time
          </span>
        </p>
      </header>
      <SideScroll label="Weekly Schedule Matrix (10:00 – 00:00)" className="-mx-2 px-2">
        <div className="grid min-w-[52rem] grid-cols-[5.5rem_1fr] gap-y-1 pe-4">
          <span className="font-semibold text-muted text-xs">Day</span>
          <div className="relative h-4 text-muted text-xs" aria-hidden>
            {HOURS.map((hour) => (
              <span
                key={hour}
                className="absolute -translate-x-1/2"
                style={{ left: `${placeInBand(hour * 60)}%` }}
              >
                {String(hour).padStart(2, "0")}:00
              </span>
            ))}
          </div>
          {WEEKDAYS_MON_FIRST.map(({ dow, full }) => {
            const isToday = dow === now.dow;
            // An offer gets a block on each day it lists, and one that runs past midnight isn't
            // carried into the next row. dayOfRun keeps the running look to one row: at 01:00 on
            // Saturday a 22:00 – 02:00 offer lights up Friday's block, though the Today mark is on
            // Saturday.
            const offers = happyHours.filter(({ days }) => days.includes(dow));
            return (
              <div
                key={dow}
                className={`col-span-2 grid grid-cols-subgrid rounded-lg ${isToday ? "bg-brand-soft" : ""}`}
              >
                <div className="sticky left-0 z-10 grid content-center ps-1 text-sm">
                  {full}
                  {isToday && (
                    <span className="font-semibold text-brand-text text-xs" data-meaning="date">
                      Today
                    </span>
                  )}
                </div>
                <div className="relative h-16">
                  {HOURS.map((hour) => (
                    <i
                      key={hour}
                      className="absolute inset-y-0 w-px bg-line"
                      style={{ left: `${placeInBand(hour * 60)}%` }}
                    />
                  ))}
                  {offers.map((offer) => (
                    <Block
                      key={offer.id}
                      offer={offer}
                      isRunning={runningIds.includes(offer.id) && dayOfRun(offer, now) === dow}
                      money={money}
                      onEdit={() => onEdit(offer)}
                    />
                  ))}
                  {isToday && showsNow && (
                    <i
                      data-testid="current-time"
                      className="tone-danger-solid pointer-events-none absolute inset-y-0 w-0.5"
                      style={{ left: `${placeInBand(now.minutes)}%` }}
                    />
                  )}
                </div>
              </div>
            );
          })}
        </div>
      </SideScroll>
    </section>
  );
}

type BlockProps = {
  offer: Offer;
  /**
   * True for one day's block only; the same offer's blocks in other rows get false.
   */
  isRunning: boolean;
  money: (amount: number) => string;
  onEdit: () => void;
};

function Block({ offer, isRunning, money, onEdit }: BlockProps) {
  const { name, active, discount_type, discount_value } = offer;
  // For 23:50 – 23:55 this gives left 98.8 and width 8, which would stick out of the row, so the
  // style below caps left at 100 − 8 = 92.
  const { left, width } = blockInBand(offer);
  const discount =
    discount_type === "percent" ? `−${discount_value}%` : `−${money(discount_value)}`;
  // Being paused is tested first, so a switched-off offer stays neutral even while its id is still
  // among the running ones.
  const tone = !active
    ? "tone-neutral"
    : isRunning
      ? "tone-success-solid ring-2 ring-(--success-text)"
      : "tone-warning border border-(--warning-solid)";
  return (
    <button
      type="button"
      title={`${name} (${windowText(offer)}) - Click to edit`}
      className={`focus-ring absolute inset-y-1.5 min-w-0 overflow-hidden rounded-lg px-2 text-start leading-tight ${tone}`}
      // At the end of the band a block keeps its least width by growing to the left.
      style={{ left: `${Math.min(left, 100 - width)}%`, width: `${width}%` }}
      onClick={onEdit}
    >
      <span className="block truncate font-semibold text-sm">
        {isRunning ? "🟢" : "🍹"} {name}
      </span>
      <span className="block truncate text-xs">
        {discount} · {windowText(offer)} · {offer.allow_coupons ? "🎟✓" : "🚫🎟"}{" "}
        {offer.allow_loyalty_points ? "⭐✓" : "🚫⭐"}
      </span>
    </button>
  );
}
