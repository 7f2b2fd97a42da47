/*
 * Checks how the two waiting lists become one, when a party counts as overdue, and how many guests
 * are proposed and seated at a table.
 */
import { expect, test } from "vitest";
import { movingAtFirst, proposedPartySize, seatParty } from "../seating/seating";
import { isOverdue, mergeWaitingParties, proposedWait } from "./parties";

/**
 * A party of two, entered the given number of seconds after noon UTC. Seconds beyond 59 roll over,
 * so 100 means 12:01:40.
 */
const row = (id: string, guest_name: string, seconds: number) => ({
  id,
  guest_name,
  party_size: 2,
  phone: null,
  notes: null,
  quoted_wait_min: 15,
  status: "waiting",
  created_at: new Date(Date.UTC(2026, 0, 1, 12, 0, seconds)).toISOString(),
});

// "b" is 30 seconds from "a" and is dropped despite its space and small letters, while "c" is 70
// seconds away and stays. "e" falls to "d", 20 seconds earlier.
test("who gave a name at the door and to the host is one party", () => {
  const merged = mergeWaitingParties(
    [row("a", "Asha Rao", 30)],
    [
      row("b", " asha rao", 0),
      row("c", "Asha Rao", 100),
      row("d", "Ben", 5),
      row("e", "ben", 25),
      // Another family of that name.
      { ...row("f", "Ben", 6), party_size: 5 },
    ],
  );
  expect(merged.map(({ id, source }) => [id, source])).toEqual([
    ["d", "entry_register"],
    ["f", "entry_register"],
    ["a", "waitlist"],
    ["c", "entry_register"],
  ]);
});

// Exactly the quoted 15 minutes is still on time. For 20 parties the proposal would be 210 minutes
// and is capped at 90.
test("a party is overdue once it has waited longer than quoted", () => {
  const [party] = mergeWaitingParties([row("a", "Asha", 0)], []);
  const after = (minutes: number) => party && isOverdue(party, Date.UTC(2026, 0, 1, 12, minutes));
  expect([after(15), after(16)]).toEqual([false, true]);
  expect([0, 3, 20].map(proposedWait)).toEqual([10, 40, 90]);
});

test.each([
  { seats: 6, present: 0, party: 4, seated: 4, extraGuests: 0 },
  { seats: 2, present: 0, party: 2, seated: 2, extraGuests: 0 },
  { seats: 4, present: 4, party: 2, seated: 0, extraGuests: 2 },
  { seats: 4, present: 3, party: 1, seated: 1, extraGuests: 0 },
])(
  "$present of $seats seats taken: a party of $party is proposed",
  ({ seats, present, party, ...rest }) => {
    expect(proposedPartySize(seats, present)).toBe(party);
    expect(seatParty(party, seats, present)).toEqual(rest);
  },
);

// Without counts in `meta`, all three guests are taken as seated.
test("everybody at the table is chosen to move at first", () => {
  const order = (guest_count: number, meta = {}) =>
    ({ guest_count, meta }) as Parameters<typeof movingAtFirst>[0];
  expect(movingAtFirst(order(6, { seated_count: 4, extra_guests: 2 }), 4, 4)).toEqual({
    seated: 4,
    extraGuests: 2,
  });
  expect(movingAtFirst(order(3), 6, 6)).toEqual({ seated: 3, extraGuests: 0 });
});
