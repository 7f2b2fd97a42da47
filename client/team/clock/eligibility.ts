/*
 * Judges whether a person may clock in and turns a refusal into words. evaluateClockIn measures
 * the distance, finds the shifts that matter and asks reasonAgainst for the first obstacle, as a
 * code. describeClockInBlock gives the title and message for a code, and describeClockInError does
 * the same for a refusal by the server. The functions keep no state and take the time as a fact,
 * so equal input gives an equal answer.
 */
import type { attendanceRules } from "../../core/session/settings-sections";

/** Whether somebody may clock in now, and in which words the screen says why not. The server decides again. */

export type AttendanceRules = ReturnType<typeof attendanceRules>;
/** Degrees, and metres of accuracy. */
export type GpsFix = { lat: number; lng: number; accuracy: number };
/**
 * The failure states matter by their spelling: reasonAgainst puts "gps_" in front, and
 * describeClockInBlock looks for the result, such as "gps_denied".
 */
export type GpsState =
  | "idle"
  | "locating"
  | "ready"
  | "without_https"
  | "unsupported"
  | "denied"
  | "unavailable"
  | "timeout";
export type UpcomingShift = {
  id: string;
  starts_at: string;
  ends_at: string;
  label: string | null;
};

/**
 * Read allowed for the verdict, not code: a code can be set while clocking in is allowed.
 */
export type ClockEligibility = {
  allowed: boolean;
  code: string | null;
  /**
   * Null while the pin or the position is unknown; withinGeofence is false then.
   */
  distanceM: number | null;
  radiusM: number;
  withinGeofence: boolean;
  /** The one that opens the clock now. */
  activeShift: UpcomingShift | null;
  /**
   * The first that starts after now. Within the buffer this is the same shift as activeShift: at
   * 12:00, one that starts at 12:30 can be both.
   */
  nextShift: UpcomingShift | null;
};

type Facts = {
  rules: AttendanceRules;
  gps: GpsState;
  coords: GpsFix | null;
  isClockedIn: boolean;
  /** Earliest first. */
  shifts: readonly UpcomingShift[];
  /**
   * Milliseconds since 1970, to compare with Date.parse.
   */
  now: number;
};

export function evaluateClockIn(facts: Facts): ClockEligibility {
  const { rules, coords, shifts, now } = facts;
  // A start at 12:30 with a buffer of 30 opens at 12:00. That minute counts as open, while the
  // moment a shift ends no longer does.
  const opensAt = ({ starts_at }: UpcomingShift) =>
    Date.parse(starts_at) - rules.shiftBufferMinutes * 60_000;
  const distanceM = distanceToVenue(rules, coords);
  const known = {
    distanceM,
    radiusM: rules.radiusMeters,
    withinGeofence: distanceM !== null && distanceM <= rules.radiusMeters,
    activeShift:
      shifts.find((shift) => opensAt(shift) <= now && Date.parse(shift.ends_at) > now) ?? null,
    nextShift: shifts.find(({ starts_at }) => Date.parse(starts_at) > now) ?? null,
  };
  const code = reasonAgainst(facts, known);
  // With the geofence off the position isn't needed to clock in, so a search still under way
  // doesn't hold anybody up.
  const isOnlyLocating = code === "gps_locating" && !rules.enforceGeofence;
  return { ...known, code, allowed: code === null || isOnlyLocating };
}

/**
 * The first obstacle wins, so the order decides what people read. Being on the clock comes before
 * the rest, and a missing pin counts even where the geofence is off.
 */
function reasonAgainst(
  { rules, gps, coords, isClockedIn }: Facts,
  { withinGeofence, activeShift }: Pick<ClockEligibility, "withinGeofence" | "activeShift">,
): string | null {
  if (isClockedIn) return "already_clocked_in";
  if (rules.lat === null || rules.lng === null) return "location_not_set";
  // Known at once, while the phone may still look for itself.
  if (rules.requireShift && !activeShift) return "no_shift";
  // Comes before the look at coords, so a search in progress gives this code even when an earlier
  // position is known.
  if (gps === "locating") return "gps_locating";
  if (!rules.enforceGeofence) return null;
  // A position in hand outweighs a failed state: after a timeout the known one is still measured.
  // Without one, "denied" becomes "gps_denied", while "idle" and "ready" name no failure and give
  // "gps_required".
  if (!coords) return gps === "idle" || gps === "ready" ? "gps_required" : `gps_${gps}`;
  return withinGeofence ? null : "outside_geofence";
}

/** Metres along the ground; null while either place is unknown. */
export function distanceToVenue(
  { lat, lng }: Pick<AttendanceRules, "lat" | "lng">,
  from: Pick<GpsFix, "lat" | "lng"> | null,
): number | null {
  if (lat === null || lng === null || !from) return null;
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const half = (a: number, b: number) => Math.sin(radians(b - a) / 2) ** 2;
  // The haversine formula. The cosines shrink the east-west part, as meridians draw together
  // towards the poles.
  const chord =
    half(from.lat, lat) +
    Math.cos(radians(from.lat)) * Math.cos(radians(lat)) * half(from.lng, lng);
  // The factor is the Earth's diameter in metres. Rounding could lift the root a hair above 1,
  // where asin gives NaN, hence the min.
  return 12_742_000 * Math.asin(Math.min(1, Math.sqrt(chord)));
}

/**
 * The browser's codes are 1 for a refused permission, 2 for no position and 3 for a timeout;
 * anything but 1 and 3 counts as unavailable.
 */
export function gpsErrorToState({ code }: Pick<GeolocationPositionError, "code">): GpsState {
  if (code === 1) return "denied";
  return code === 3 ? "timeout" : "unavailable";
}

export type BlockMessage = { title: string; message: string };
export type BlockDetails = {
  distanceM?: number | null;
  radiusM?: number;
  bufferMinutes?: number;
  nextShiftLabel?: string | null;
  restaurantName?: string;
  /** Where phones find the same page over https. */
  secureAddress?: string;
};

/**
 * Details are optional, and the sentences have other wording or a fallback where one is missing. A
 * code without its own case, such as "gps_required", gets the general request at the end.
 */
export function describeClockInBlock(code: string, details: BlockDetails = {}): BlockMessage {
  const { distanceM, radiusM, bufferMinutes, nextShiftLabel } = details;
  const venue = details.restaurantName ?? "the restaurant";
  switch (code) {
    case "location_not_set":
      return {
        title: "Clock-in is locked",
        message: `A manager must first pin ${venue} on the map`,
      };
    case "no_shift":
      return {
        title: "No shift to clock in for",
        message: nextShiftLabel
          ? `Your next shift is ${nextShiftLabel}. The clock opens ${bufferMinutes ?? 0} minutes before`
          : "You are not on the roster for the next days",
      };
    case "gps_locating":
      return { title: "Finding where you are", message: "This takes a few seconds" };
    case "gps_denied":
      return {
        title: "Your phone doesn't tell where you are",
        message: "Allow the location for this page in your browser's settings, then check again",
      };
    case "gps_without_https":
      return {
        title: "Phones tell where they are only over https",
        message: details.secureAddress
          ? `Open ${details.secureAddress} on your phone, and clock in there`
          : "This address has none. A manager can clock you in, or switch the geofence off",
      };
    case "gps_unsupported":
      return {
        title: "This device can't tell where you are",
        message: "Clock in on your phone, or ask a manager to do it",
      };
    case "gps_timeout":
    case "gps_unavailable":
      return {
        title: "Your position wasn't found",
        message: "Step to a window or outside, then check again",
      };
    case "outside_geofence":
      return {
        title: `You are too far from ${venue}`,
        message:
          distanceM == null
            ? "Clock in when you have arrived"
            : `You are ${metres(distanceM)} away. Clock-in works within ${metres(radiusM ?? 0)}`,
      };
    default:
      return {
        title: "Your position is needed",
        message: "Check your GPS, then clock in again",
      };
  }
}

type ServerError = { message: string; details?: string | null };

/** The server names the kind of its refusal in the details. */
export function describeClockInError(
  { message, details: code }: ServerError,
  details: BlockDetails = {},
): BlockMessage {
  // Only these four whole codes are recognised. With another code or none, the server's message is
  // shown under a general title.
  const isKnown = code && /^(location_not_set|gps_required|outside_geofence|no_shift)$/.test(code);
  if (!isKnown) return { title: "You are not clocked in", message };
  const { title, message: advice } = describeClockInBlock(code, details);
  // For a missing shift the local words are used, since they can name the next one and the buffer.
  // For the others the server's message stays, under the local title.
  return { title, message: code === "no_shift" ? advice : message };
}

const metres = (distance: number) => `${Math.round(distance)} m`;
