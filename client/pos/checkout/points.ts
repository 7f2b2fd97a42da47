import { roundMoney } from "../../core/money";

export type Diner = { id: string; name: string; points: number };
/** One guest's id, or everybody's points together. */
export type PointsSource = "pool" | string;

/** A guest at the table whose name is also on the bill counts once. */
export function distinctDiners(guests: readonly Diner[]): Diner[] {
  const diners = new Map<string, Diner>();
  for (const guest of guests) {
    const known = diners.get(guest.id);
    if (!known || guest.points > known.points) diners.set(guest.id, guest);
  }
  return [...diners.values()];
}

export function firstSource(diners: readonly Diner[], customerId: string | null, canPool: boolean) {
  if (diners.some(({ id }) => id === customerId)) return customerId;
  return canPool ? "pool" : diners[0]?.id;
}

/** What the points can do for the bill. */
export function pointsFor(due: number, available: number, value: number) {
  const cover = value > 0 ? Math.ceil(Number((due / value).toPrecision(12))) : 0;
  const most = Math.min(available, cover);
  return {
    most,
    half: most > 2 ? Math.min(available, Math.max(1, Math.round(most / 2))) : undefined,
    all: available <= cover ? available : undefined,
  };
}

export const worthOf = (points: number, value: number) => roundMoney(points * value);
