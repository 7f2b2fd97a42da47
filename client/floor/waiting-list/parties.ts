import { minutesSince } from "../../core/venue-time";

export type WaitingParty = {
  id: string;
  source: "waitlist" | "entry_register";
  guest_name: string;
  party_size: number;
  phone: string | null;
  notes: string | null;
  quoted_wait_min: number | null;
  status: string;
  created_at: string;
  notified_at?: string | null;
};
type Row = Omit<WaitingParty, "source">;

const nameOf = ({ guest_name }: Row) => guest_name.trim().toLowerCase();

/**
 * Both lists as one, oldest first. Who gave a name at the door and to the host within a minute is one party, unless
 * two families called Kumar came together.
 */
export function mergeWaitingParties(
  waitlist: readonly Row[],
  atDoor: readonly Omit<Row, "quoted_wait_min">[],
): WaitingParty[] {
  const parties: WaitingParty[] = waitlist.map((row) => ({ ...row, source: "waitlist" }));
  for (const entry of atDoor) {
    const row = { ...entry, quoted_wait_min: null };
    const isKnown = parties.some(
      (party) =>
        nameOf(party) === nameOf(row) &&
        party.party_size === row.party_size &&
        Math.abs(Date.parse(party.created_at) - Date.parse(row.created_at)) < 60_000,
    );
    if (!isKnown) parties.push({ ...row, source: "entry_register" });
  }
  return parties.sort((a, b) => Date.parse(a.created_at) - Date.parse(b.created_at));
}

/** Who left without a word still stands on the list, and nobody waits for half a day. */
export const waitingSince = (now = Date.now()) => new Date(now - 12 * 3_600_000).toISOString();

export const isOverdue = ({ quoted_wait_min, created_at }: WaitingParty, now: number) =>
  quoted_wait_min !== null && minutesSince(created_at, now) > quoted_wait_min;

export const proposedWait = (waitingCount: number) =>
  Math.min(90, Math.max(10, (waitingCount + 1) * 10));
