/*
 * Joins the open time entry, the shifts and the phone's position into one clock that a button or
 * the position itself can drive. These facts and the restaurant's rules go through
 * evaluateClockIn, whose verdict feeds the block message and an effect that asks decideClock
 * whether to clock in or out. Manual and automatic requests share startWork and endWork, which run
 * through act so that one request ends before another starts. Refs carry what must outlast a
 * render without causing one: the busy flag, the marks for decideClock and the last position. A
 * manual clock-out is also noted in device storage, where a reopened page finds it.
 */
import { useEffect, useMemo, useRef, useState } from "react";
import { deployment, phonesHaveHttps } from "../../core/backend/deployment";
import { deviceStore } from "../../core/device/device-store";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { attendanceRules } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { formatVenueDateTime, useNow } from "../../core/venue-time";
import { decideClock, freshMarks } from "./auto-clock";
import {
  type BlockMessage,
  describeClockInBlock,
  describeClockInError,
  evaluateClockIn,
  type GpsFix,
} from "./eligibility";
import { clockIn, clockOut, useClockChanged, useOpenEntry, useOwnNextShifts } from "./queries";
import { type DeviceFix, useGpsPosition } from "./use-gps-position";

export type Simulation = "device" | "at_venue" | "offsite";

const asSentence = ({ title, message }: BlockMessage) => `${title}. ${message}`;

/** The clock of the signed-in person, as long as the page that uses it is open. */
export function useGeofencedClock() {
  const { session, appMode } = useApp();
  const restaurant = useRestaurant();
  // Without a session this is empty, which keeps both queries disabled, stops the GPS from being
  // asked and makes act return at once.
  const userId = session?.user.id ?? "";
  const rules = useMemo(() => attendanceRules(restaurant), [restaurant]);
  const { lat, lng } = rules;
  const isLocationPlaced = lat !== null && lng !== null;

  const entry = useOpenEntry(restaurant.id, userId);
  const { shifts, isLoading: areShiftsLoading } = useOwnNextShifts(restaurant.id, userId);
  const changed = useClockChanged();
  const now = useNow(60_000);
  const device = useGpsPosition(isLocationPlaced && userId !== "");
  const [simulation, chooseSimulation] = useState<Simulation>("device");
  const [isClocking, setIsClocking] = useState(false);
  // A ref changes at once, so a second call within the same render already sees it. The isClocking
  // state beside it would still hold the old value there and serves the display.
  const isBusy = useRef(false);
  const [serverRejection, setServerRejection] = useState<BlockMessage | null>(null);
  const rest = useRest(appMode, `${restaurant.id} ${userId}`);
  // The ref keeps the value from the first render. Later changes to the stored rest don't reach
  // the marks this way, so they are updated by the effect and by setSimulation.
  const marks = useRef(freshMarks(rest.isResting()));
  const lastPosition = useRef<GpsFix | null>(null);

  const position = useMemo((): DeviceFix | null => {
    if (simulation === "device" || lat === null || lng === null) return device.fix;
    // 0.035 degrees of latitude is about 3.9 km, and the shift in longitude adds to that.
    const away = simulation === "offsite" ? 0.035 : 0;
    return { lat: lat + away, lng: lng + away, accuracy: 5, isLive: true };
  }, [simulation, lat, lng, device.fix]);
  const gps = simulation === "device" ? device.state : "ready";

  const isClockedIn = Boolean(entry.data);
  const eligibility = useMemo(
    () => evaluateClockIn({ rules, gps, coords: position, isClockedIn, shifts, now }),
    [rules, gps, position, isClockedIn, shifts, now],
  );
  const { distanceM, nextShift } = eligibility;

  const venueTime = (moment: string, pattern: string) =>
    formatVenueDateTime(moment, restaurant.timezone || "UTC", pattern);
  const details = {
    distanceM,
    radiusM: rules.radiusMeters,
    bufferMinutes: rules.shiftBufferMinutes,
    nextShiftLabel:
      nextShift &&
      `${venueTime(nextShift.starts_at, "EEE d MMM, HH:mm")}–${venueTime(nextShift.ends_at, "HH:mm")}`,
    restaurantName: restaurant.name,
    secureAddress: phonesHaveHttps ? deployment.publicAppUrl : undefined,
  };
  const { code } = eligibility;
  // Being clocked in already is a normal state of the page, so it gives no block message although
  // it has a code.
  const blockReason =
    code && code !== "already_clocked_in" ? describeClockInBlock(code, details) : null;

  /** One action at a time, whether a finger or the position asked for it. */
  async function act(action: () => Promise<boolean>) {
    if (isBusy.current || !userId) return;
    isBusy.current = true;
    setIsClocking(true);
    try {
      // The refetch is awaited while isBusy is still set. Otherwise the effect could decide on the
      // old entry and ask for the same action twice.
      if (await action()) await changed();
    } finally {
      // Runs after a failure or an exception too, so a failed request doesn't lock the clock.
      isBusy.current = false;
      setIsClocking(false);
    }
  }

  const startWork = (isAutomatic: boolean) =>
    act(async () => {
      if (!eligibility.allowed) {
        // blockReason is null when the person is already clocked in, so the message is built here
        // from the code itself. Automatic attempts stay silent, as nobody pressed a button.
        const reason = blockReason ?? describeClockInBlock(code ?? "gps_required");
        if (!isAutomatic) showToast(asSentence(reason), "err");
        return false;
      }
      setServerRejection(null);
      const answer = await clockIn(restaurant.id, position, isAutomatic);
      if (answer.error) {
        const rejection = describeClockInError(answer.error, details);
        // Kept for the page even when the attempt was automatic and no toast appears. The next
        // permitted attempt clears it before it calls the server.
        setServerRejection(rejection);
        if (!isAutomatic) showToast(asSentence(rejection), "err");
        return false;
      }
      // Being back at work ends the rest, so the stored time of an earlier clock-out no longer
      // counts when the page is opened again.
      rest.end();
      const metres = answer.distanceM;
      const place = metres === null ? "" : ` (${Math.round(metres)} m from the restaurant)`;
      showToast(
        isAutomatic
          ? `Clocked in automatically at ${restaurant.name}${place}. Have a great shift!`
          : `Clocked in — have a great shift!${place}`,
      );
      return true;
    });

  const endWork = (isAutomatic: boolean) =>
    act(async () => {
      // Bites for manual requests: the effect doesn't get as far as endWork without a placed
      // location, because isKnown requires one.
      if (!isLocationPlaced) {
        const reason =
          "Clock-out is locked until a manager pins the restaurant location on the map.";
        if (!isAutomatic) showToast(reason, "err");
        return false;
      }
      const { error, hours } = await clockOut(restaurant.id, position, isAutomatic);
      if (error) {
        if (!isAutomatic) showToast(error.message, "err");
        return false;
      }
      // Leaving the area starts no rest, so someone who was clocked out automatically isn't held
      // back on return by a stored rest.
      if (!isAutomatic) rest.begin();
      showToast(
        isAutomatic
          ? `Clocked out automatically because you left the restaurant area (${Math.round(distanceM ?? 0)} m away, limit ${rules.radiusMeters} m).`
          : `Clocked out — good work!${hours === undefined ? "" : ` ${hours} h recorded.`}`,
      );
      return true;
    });

  // Until the entry has loaded, isClockedIn reads false merely because there is no data. Acting on
  // that could clock in a person who is already at work.
  const isKnown = isLocationPlaced && entry.isSuccess && !areShiftsLoading;
  const { allowed } = eligibility;
  // biome-ignore lint/correctness/useExhaustiveDependencies: what the clock does follows from these facts alone
  useEffect(() => {
    // Where the phone was some minutes ago says nothing about now.
    if (!isKnown || !position?.isLive) return;
    // Compared by identity, since each reading creates a new object even if the coordinates are
    // equal. When the effect reruns because allowed or isClockedIn changed, the position is the
    // same object and doesn't count as a new measurement.
    const isNewPosition = position !== lastPosition.current;
    lastPosition.current = position;
    const decision = decideClock(marks.current, {
      isClockedIn,
      isAllowed: allowed,
      isEnforced: rules.enforceGeofence,
      isEntryVerified: entry.data?.is_gps_verified ?? false,
      distanceM,
      radiusM: rules.radiusMeters,
      accuracyM: position.accuracy,
      isNewPosition,
      isBusy: isBusy.current,
    });
    // The stored rest has to go together with the mark, or a reopened page would start resting
    // again after decideClock had ended it.
    if (marks.current.isDoneForNow && !decision.marks.isDoneForNow) rest.end();
    // Stored before the action starts, so the next run of the effect continues from this decision
    // even while the request is under way.
    marks.current = decision.marks;
    if (decision.action === "clock_in") startWork(true);
    if (decision.action === "clock_out") endWork(true);
  }, [isKnown, position, allowed, distanceM, isClockedIn]);

  return {
    isLocationPlaced,
    geofenceRadius: rules.radiusMeters,
    rules,
    currentDistance: distanceM,
    isWithinGeofence: eligibility.withinGeofence,
    eligibility,
    isClockedIn,
    activeEntry: entry.data ?? null,
    isClocking,
    isLocating: gps === "locating",
    canLocate: gps !== "without_https",
    blockReason,
    serverRejection,
    upcomingShifts: shifts,
    simulation,
    setSimulation(next: Simulation) {
      // The marks are matched to the present clock state before the position jumps, so decideClock
      // judges the chosen place without the earlier done mark.
      marks.current = { ...marks.current, didClockIn: isClockedIn, isDoneForNow: false };
      chooseSimulation(next);
    },
    clockInManual: () => startWork(false),
    clockOutManual: () => endWork(false),
    retryLocation: device.retry,
  };
}

const HOURS_OF_REST = 6;

/**
 * Whoever clocked out by hand may look at their page once more before they go home. That must not
 * put them on the clock again, not even after the page was closed.
 */
function useRest(mode: ReturnType<typeof useApp>["appMode"], whose: string) {
  const store = deviceStore(mode);
  // Restaurant and user are both part of the key, so people who share a device don't inherit each
  // other's rest.
  const key = `dizodad.clocked_out ${whose}`;
  return {
    // After a clock-out at 22:00 this holds at 03:30, when 5.5 hours have passed, and no longer at
    // 04:00. With nothing stored the time counts as 0, which lies far more than six hours back, so
    // the answer is false.
    isResting: () => Date.now() - Number(store.read(key) ?? 0) < HOURS_OF_REST * 3_600_000,
    begin: () => store.write(key, String(Date.now()), "Failed to remember the end of work"),
    end: () => store.remove([key], "Failed to forget the end of work"),
  };
}
