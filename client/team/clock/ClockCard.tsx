/*
 * Draws a person's own clock: the button, the state of shift and GPS, and what stands in the way.
 * Card calls useGeofencedClock once and passes the result down, so the parts share one state and
 * one verdict. The button starts the hook's clock-in or clock-out and then tells the parent
 * through onAttendanceChanged. A reason against clocking in ends in Trouble, which offers a next
 * step according to the viewer's rights.
 */
import { Link } from "react-router";
import { useApp } from "../../core/session/app-context";
import { useClosedModules } from "../../core/session/platform-status";
import { Icon } from "../../core/ui/Icon";
import {
  formatMinutesCompact,
  formatVenueDateTime,
  formatVenueTime,
  minutesSince,
  useNow,
} from "../../core/venue-time";
import type { BlockMessage } from "./eligibility";
import { type Simulation, useGeofencedClock } from "./use-geofenced-clock";

/**
 * Card takes out onAttendanceChanged for the button and passes the other two on to Trouble.
 */
type Props = {
  /** After each press of the clock. */
  onAttendanceChanged: () => void;
  /**
   * Where this is given, people without the team right get a button; without it they read the same
   * advice as text.
   */
  onAskManagerHelp?: () => void;
  /** Who leads the person, with a phone number where there is one. */
  supervisorLabel?: string;
};

/**
 * Taken from the hook itself, so a change to what it returns shows up as a type error in the parts
 * that use it.
 */
type Clock = ReturnType<typeof useGeofencedClock>;

/**
 * The restaurant is checked here, outside Card, so that the clock hook doesn't start before there
 * is one. A mode other than "live" counts as a demo and brings the GPS simulation.
 */
export function ClockCard(props: Props) {
  const { restaurant, appMode } = useApp();
  return restaurant ? <Card {...props} isDemo={appMode !== "live"} /> : null;
}

function Card({ isDemo, onAttendanceChanged, ...help }: Props & { isDemo: boolean }) {
  const clock = useGeofencedClock();
  const { isClockedIn, isLocationPlaced, blockReason, serverRejection } = clock;
  // Without a pin there is nothing to measure against, so the distance chip and the retry button
  // stay away even if the device can locate.
  const canSeePosition = isLocationPlaced && clock.canLocate;
  // The reason found on this side goes before the server's refusal. On the clock neither is shown:
  // evaluateClockIn then answers "already_clocked_in", which is no trouble to the person.
  const trouble = isClockedIn ? null : (blockReason ?? serverRejection);
  const closed = useClosedModules();
  // With the module closed the card disappears, except for somebody still on the clock, who needs
  // the button to clock out. This return must stay below the hooks, which have to run in the same
  // order on each render.
  if (closed.includes("attendance") && !isClockedIn) return null;

  return (
    <section aria-label="My shift clock-in and GPS status" className="card grid gap-3">
      <NextShifts shifts={clock.upcomingShifts} />
      <div className="flex flex-wrap items-center gap-x-4 gap-y-3">
        <ClockButton clock={clock} onDone={onAttendanceChanged} />
        <Status clock={clock} />
        <div className="flex flex-wrap items-center gap-2 xl:ms-auto">
          {canSeePosition && <GpsChip clock={clock} />}
          {clock.rules.requireShift && <ShiftChip clock={clock} />}
          {canSeePosition && <RetryButton clock={clock} />}
          {isLocationPlaced && isDemo && (
            <select
              className="input w-auto"
              aria-label="Demo GPS simulation"
              value={clock.simulation}
              onChange={({ target }) => clock.setSimulation(target.value as Simulation)}
            >
              <option value="device">GPS: Device</option>
              <option value="at_venue">GPS: Simulate at venue</option>
              <option value="offsite">GPS: Simulate offsite</option>
            </select>
          )}
        </div>
      </div>
      {trouble && <Trouble clock={clock} trouble={trouble} {...help} />}
    </section>
  );
}

/**
 * Being on the clock is tested first, because eligibility refuses a second clock-in: in the other
 * order, a person on shift would get a disabled button instead of "Clock out". In both directions
 * onDone waits for the promise to resolve, and isClocking blocks a second press meanwhile.
 */
function ClockButton({ clock, onDone }: { clock: Clock; onDone: () => void }) {
  const { isClockedIn, isClocking, isLocationPlaced, eligibility } = clock;
  const size = "btn-op min-w-44 max-sm:w-full";
  if (isClockedIn) {
    return (
      <button
        type="button"
        className={`btn btn-danger ${size}`}
        disabled={isClocking || !isLocationPlaced}
        onClick={() => clock.clockOutManual().then(onDone)}
      >
        {isClocking ? "Clocking out…" : "Clock out"}
      </button>
    );
  }
  // The label tells the two cases apart: "locked" means that the restaurant has no pin,
  // "unavailable" stands for the other reasons, which Trouble explains.
  if (!eligibility.allowed) {
    return (
      <button type="button" className={`btn ${size}`} disabled>
        {isLocationPlaced ? "Clock in unavailable" : "Clock in locked"}
      </button>
    );
  }
  return (
    <button
      type="button"
      className={`btn btn-success ${size}`}
      disabled={isClocking}
      onClick={() => clock.clockInManual().then(onDone)}
    >
      {isClocking ? "Clocking in…" : "Clock in"}
    </button>
  );
}

/**
 * An open entry decides between the two views: the time worked so far, or the rules for starting.
 */
function Status({ clock }: { clock: Clock }) {
  const { restaurant } = useApp();
  const now = useNow(30_000);
  const { activeEntry, currentDistance, rules, isLocationPlaced } = clock;
  if (activeEntry) {
    // Left out while the distance is unknown; 42.4 becomes " · 42 m from" and the restaurant's
    // name.
    const place =
      currentDistance === null
        ? ""
        : ` · ${Math.round(currentDistance)} m from ${restaurant?.name}`;
    return (
      <div className="min-w-0">
        <p className="flex flex-wrap items-center gap-2 font-bold text-lg">
          On the clock · {formatMinutesCompact(minutesSince(activeEntry.clock_in, now))}
          {activeEntry.is_gps_verified && <span className="chip tone-success">GPS verified</span>}
        </p>
        <p className="text-muted text-sm">
          Started at {formatVenueTime(activeEntry.clock_in, restaurant?.timezone)}
          {place}
        </p>
      </div>
    );
  }
  // Used below only when the location is pinned; without a pin, the missing pin is the more urgent
  // thing to say.
  const shiftRule = rules.requireShift
    ? `Shift window ${rules.shiftBufferMinutes} min before start`
    : "Walk-in shifts allowed";
  return (
    <div className="min-w-0">
      <p className="font-bold text-lg">Off the clock</p>
      <p className="text-muted text-sm">
        {isLocationPlaced
          ? `Geofence ${rules.radiusMeters} m · ${shiftRule}`
          : "Map pin required before GPS attendance can unlock"}
      </p>
    </div>
  );
}

/**
 * Null means no distance yet, which differs from 0 m, a person right at the pin.
 */
function GpsChip({ clock }: { clock: Clock }) {
  const { currentDistance, geofenceRadius, isLocating, isWithinGeofence } = clock;
  if (currentDistance === null) {
    return <span className="chip">{isLocating ? "Locating GPS…" : "GPS pending"}</span>;
  }
  // Rounded for reading only. The colour follows isWithinGeofence, so a chip near the edge is
  // judged by that flag and not by the number it prints.
  const metres = Math.round(currentDistance);
  return isWithinGeofence ? (
    <span className="chip tone-success">
      On site ({metres} m / {geofenceRadius} m)
    </span>
  ) : (
    <span className="chip tone-danger">
      {metres} m away (max {geofenceRadius} m)
    </span>
  );
}

/**
 * Shown only where the rules require a shift. A shift that has no label reads just "Shift active",
 * since React renders nothing for null.
 */
function ShiftChip({ clock }: { clock: Clock }) {
  const { activeShift } = clock.eligibility;
  if (!activeShift) return <span className="chip tone-warning">No active shift</span>;
  return (
    <span className="chip tone-active">
      Shift active{activeShift.label && `: ${activeShift.label}`}
    </span>
  );
}

function RetryButton({ clock }: { clock: Clock }) {
  return (
    <button
      type="button"
      className="btn btn-ghost btn-sm"
      disabled={clock.isLocating}
      onClick={clock.retryLocation}
    >
      <Icon name="refresh" size={16} /> {clock.isLocating ? "Checking GPS…" : "Retry GPS check"}
    </button>
  );
}

/**
 * Leaves out the callback of the clock, which belongs to the button, and adds the clock and the
 * message to show.
 */
type TroubleProps = Omit<Props, "onAttendanceChanged"> & { clock: Clock; trouble: BlockMessage };

/**
 * The ways out add up: the settings right brings the link to the rules, and the team right brings
 * one more link. Without the team right comes the advice to ask a manager, as a button or as text,
 * and only the text names the supervisor.
 */
function Trouble({ clock, trouble, onAskManagerHelp, supervisorLabel }: TroubleProps) {
  const { can } = useApp();
  // This code is the local verdict, while the message may come from the server. When the server
  // refuses what was allowed here, code is null, so the box gets the danger tone and the warning
  // icon.
  const { code } = clock.eligibility;
  // These two can clear up without a change of settings: a shift opens, or the GPS finds its
  // position. They get the milder tone.
  const isPassing = code === "no_shift" || code === "gps_locating";
  const advice = "Ask a manager to add a shift or clock you in";
  return (
    <div
      role="status"
      className={`flex gap-3 rounded-xl p-3 ${isPassing ? "tone-warning" : "tone-danger"}`}
    >
      <Icon name={code === "location_not_set" ? "lock" : "warning"} className="mt-0.5" />
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-4 gap-y-2">
        <div className="min-w-0 flex-[1_1_16rem]">
          <p className="font-bold">{trouble.title}</p>
          <p>{trouble.message}</p>
        </div>
        <div className="flex flex-wrap gap-2 empty:hidden">
          {can("settings") && (
            <Link className="btn btn-sm" to="/settings/staff-access/clock-in">
              Adjust clock-in location rules
            </Link>
          )}
          {can("team") &&
            (code === "gps_without_https" ? (
              <Link className="btn btn-sm" to="/team?tab=staff">
                Clock people in yourself
              </Link>
            ) : (
              <Link className="btn btn-sm" to="/team?tab=schedule">
                Add a shift
              </Link>
            ))}
          {!can("team") && onAskManagerHelp && (
            <button type="button" className="btn btn-sm" onClick={onAskManagerHelp}>
              {advice}
            </button>
          )}
          {!can("team") && !onAskManagerHelp && (
            <p>
              {advice}
              {supervisorLabel && ` (${supervisorLabel})`}
            </p>
          )}
        </div>
      </div>
    </div>
  );
}

/**
 * Takes the first three in the order given, so the list must come with the earliest first.
 */
function NextShifts({ shifts }: { shifts: Clock["upcomingShifts"] }) {
  const { restaurant } = useApp();
  // Times are written in the restaurant's zone, not the device's. The end has no date: a shift
  // from 18:00 to 02:00 shows just "02:00" after the dash.
  const at = (moment: string, pattern: string) =>
    formatVenueDateTime(moment, restaurant?.timezone, pattern);
  if (shifts.length === 0) return null;
  return (
    <div className="text-sm">
      <h3 className="font-bold">Next scheduled shifts:</h3>
      <ul className="flex flex-wrap gap-x-6 gap-y-1">
        {shifts.slice(0, 3).map(({ id, starts_at, ends_at, label }) => (
          <li key={id}>
            {at(starts_at, "EEE d MMM HH:mm")}–{at(ends_at, "HH:mm")}
            {label && <span className="text-muted"> · {label}</span>}
          </li>
        ))}
      </ul>
    </div>
  );
}
