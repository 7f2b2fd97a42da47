/*
 * Narrows, sorts and counts guest profiles that are already in memory. `filterGuestProfiles` keeps
 * a profile only if scope, period, channel and search all accept it, and then sorts what is left.
 * The current time is passed in, so one call measures its profiles against the same moment.
 * `guestFigures` takes no criteria, so its totals stay the same while the list is narrowed.
 */
import { DELIVERY_PARTNERS } from "../../core/orders/order-channels";
import type { GuestProfile } from "./profile";

export type Scope = "visited_only" | "all" | "vip" | "regular" | "first_time" | "lapsed";
export type Period =
  "all" | "today" | "yesterday" | "week" | "month" | "30days" | "90days" | "custom";
export type ChannelFilter = "all" | "dine_in" | "takeaway" | "delivery" | "partners";
export type SortKey = "recent" | "spend" | "visits" | "name";
export type Criteria = {
  search: string;
  scope: Scope;
  period: Period;
  /** Bounds of a custom period, `yyyy-MM-dd` or empty. */
  from: string;
  to: string;
  channel: ChannelFilter;
  sort: SortKey;
};

export const EVERY_VISITOR: Criteria = {
  search: "",
  scope: "visited_only",
  period: "all",
  from: "",
  to: "",
  channel: "all",
  sort: "recent",
};

const DAY_MS = 86_400_000;
const LAPSED_DAYS = 60;
/**
 * The order channels that each choice covers; orders placed by "qr" count as dine-in. "all" has no
 * entry, because the filter then skips the channel test.
 */
const CHANNELS: Record<Exclude<ChannelFilter, "all">, readonly string[]> = {
  dine_in: ["dine_in", "qr"],
  takeaway: ["takeaway"],
  delivery: ["delivery"],
  partners: DELIVERY_PARTNERS,
};
/**
 * Made once and shared by the comparisons; it orders names by language rules, not by character
 * codes.
 */
const names = new Intl.Collator();

export function filterGuestProfiles(
  profiles: readonly GuestProfile[],
  criteria: Criteria,
  now: Date,
): GuestProfile[] {
  const search = criteria.search.trim().toLowerCase();
  const isInPeriod = periodTest(criteria, now);
  const channels = criteria.channel === "all" ? null : CHANNELS[criteria.channel];
  // `filter` gives a new array, so the sorting below can work in place without disturbing the
  // caller's list. The period looks at the last visit only: who came yesterday and again today is
  // found under "today", not under "yesterday".
  const shown = profiles.filter(
    (profile) =>
      isInScope(profile, criteria.scope, search !== "", now) &&
      isInPeriod(profile.lastVisitAt) &&
      (!channels || profile.channels.some((channel) => channels.includes(channel))) &&
      (!search || isFound(profile, search)),
  );
  switch (criteria.sort) {
    case "name":
      return shown.sort((a, b) => names.compare(a.name, b.name));
    case "spend":
      return shown.sort((a, b) => b.lifetimeSpend - a.lifetimeSpend);
    case "visits":
      return shown.sort((a, b) => b.totalVisits - a.totalVisits);
    default:
      // Each time is read once: a comparison would read two of them.
      return shown
        .map((profile) => ({ profile, at: Date.parse(profile.lastVisitAt) }))
        .sort((a, b) => b.at - a.at)
        .map(({ profile }) => profile);
  }
}

function isInScope(profile: GuestProfile, scope: Scope, isSearching: boolean, now: Date) {
  switch (scope) {
    case "visited_only":
      // A search also reaches guests who have not come yet, such as those who have only booked.
      return isSearching || profile.hasVisitedVenue;
    case "vip":
      return profile.isVip;
    case "regular":
      return profile.totalVisits >= 3;
    case "first_time":
      return profile.totalVisits === 1;
    case "lapsed":
      // Exactly 60 days is not yet lapsed; it takes more.
      return now.getTime() - Date.parse(profile.lastVisitAt) > LAPSED_DAYS * DAY_MS;
    default:
      return true;
  }
}

/** Calendar days are those of the device's own clock. */
function periodTest({ period, from, to }: Criteria, now: Date): (at: string) => boolean {
  // Local midnight that many days back; -1 gives tomorrow's. The `Date` constructor carries over
  // month ends, and going by calendar day keeps the bounds at midnight when the clocks change,
  // which subtracting 24 hours would not.
  const dayStart = (daysAgo: number) =>
    new Date(now.getFullYear(), now.getMonth(), now.getDate() - daysAgo).getTime();
  // The first moment belongs to the period and the end does not, so midnight falls into one day
  // only. A date that cannot be parsed gives NaN and fails both comparisons.
  const between =
    (first: number, end = Number.POSITIVE_INFINITY) =>
    (at: string) => {
      const time = Date.parse(at);
      return time >= first && time < end;
    };
  // Counts back from this very moment, not from midnight: 7 days are the last 168 hours.
  const lastDays = (days: number) => between(now.getTime() - days * DAY_MS);
  switch (period) {
    case "today":
      return between(dayStart(0), dayStart(-1));
    case "yesterday":
      return between(dayStart(1), dayStart(0));
    case "week":
      return lastDays(7);
    case "month":
      return between(
        new Date(now.getFullYear(), now.getMonth()).getTime(),
        new Date(now.getFullYear(), now.getMonth() + 1).getTime(),
      );
    case "30days":
      return lastDays(30);
    case "90days":
      return lastDays(90);
    case "custom":
      // With a time but no zone, the text is read as local time, whereas a bare date would be read
      // as UTC. An empty bound leaves its side open; for `to`, undefined brings in the default
      // end.
      return between(
        from ? new Date(`${from}T00:00:00`).getTime() : Number.NEGATIVE_INFINITY,
        to ? new Date(`${to}T23:59:59`).getTime() + 1 : undefined,
      );
    default:
      return () => true;
  }
}

/**
 * Expects a search that is trimmed and in lower case. Phones are tried both as stored and as
 * displayed, and order numbers by any part: "12" also finds order 3124.
 */
function isFound(profile: GuestProfile, search: string) {
  return (
    profile.name.toLowerCase().includes(search) ||
    profile.phone.includes(search) ||
    profile.displayPhone.toLowerCase().includes(search) ||
    Boolean(profile.email?.toLowerCase().includes(search)) ||
    Boolean(profile.notes?.toLowerCase().includes(search)) ||
    profile.orders.some(({ order_no }) => String(order_no).includes(search))
  );
}

export function visitRecencyLabel(lastVisitAt: string, now: Date): string {
  // Elapsed time in units of 24 hours, rounded: 30 hours are 1.25 and read "Yesterday", 60 hours
  // are 2.5 and read "3d ago". A time still to come gives 0 or less and reads "Today".
  const days = Math.round((now.getTime() - Date.parse(lastVisitAt)) / DAY_MS);
  if (days <= 0) return "Today";
  return days === 1 ? "Yesterday" : `${days}d ago`;
}

/** What the screen counts over all profiles, whatever is searched. */
export function guestFigures(profiles: readonly GuestProfile[]) {
  const visitors = profiles.filter(({ hasVisitedVenue }) => hasVisitedVenue);
  const repeat = visitors.filter(({ isRepeat }) => isRepeat).length;
  const spend = visitors.reduce((sum, { lifetimeSpend }) => sum + lifetimeSpend, 0);
  const visited = visitors.length;
  // Apart from `all`, the figures cover only guests who have come. 3 repeat guests among 8
  // visitors give 37.5, rounded to a retention of 38 percent. With no visitors the ratios are 0,
  // not NaN.
  return {
    all: profiles.length,
    visited,
    repeat,
    retention: visited ? Math.round((repeat * 100) / visited) : 0,
    spend,
    average: visited ? spend / visited : 0,
  };
}
