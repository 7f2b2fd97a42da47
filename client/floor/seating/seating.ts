import { metaOf } from "../../core/orders/order-meta";
import type { OpenOrder } from "../rows";

export const MAX_PARTY = 50;

/** Who of a party finds a chair at a table, and who needs one brought. */
export function seatParty(partySize: number, seats: number, present: number) {
  const seated = Math.min(partySize, Math.max(0, seats - present));
  return { seated, extraGuests: partySize - seated };
}

export function proposedPartySize(seats: number, present: number): number {
  if (present > 0) return seats - present === 1 ? 1 : 2;
  return Math.min(seats, 4);
}

export const clampCount = (value: number, most: number) =>
  Math.min(most, Math.max(1, Math.trunc(value) || 1));

/** Who is chosen at first when guests of an order move: everybody who sits there. */
export function movingAtFirst(order: OpenOrder | undefined, seats: number, chairs: number) {
  const party = order?.guest_count || seats || 4;
  const { seated_count, extra_guests } = metaOf(order);
  const seated = Math.min(chairs, Number(seated_count ?? Math.min(party, seats || 4)));
  return { seated: seated || chairs, extraGuests: Number(extra_guests) || 0 };
}

export const people = (count: number) => (count === 1 ? "person" : "people");
export const guests = (count: number) => `${count} ${count === 1 ? "Guest" : "Guests"}`;

/** Guests who sit down now may still be there when the booked ones come. */
export const isBookedSoon = ({ starts_at }: { starts_at: string }, now = Date.now()) =>
  Date.parse(starts_at) <= now + 90 * 60_000;
