import type { Charge, Database } from "./database";
import { createFairTurns } from "./fair-turns";
import { createQueues } from "./turns";

/** The database as requests see it. */
export type Share = Pick<Database, "run" | "transaction">;

/**
 * How many places of a database server the staff at one address may take, all guests together, and all sign-ins. Whoever
 * takes all of these at once still leaves one.
 */
function sharesOf(places: number) {
  const accounts = places < 12 ? 1 : 2;
  const others = places - accounts - 1;
  const guests = Math.max(others > 2 ? 2 : 1, Math.floor(others * 0.4));
  return { staff: Math.max(1, others - guests), guests, accounts };
}

/** `isLarge`: more text comes with it than a till ever sends. */
type About = { gone?: AbortSignal; isLarge?: boolean };
type InTurn = <T>(work: (charge?: Charge) => Promise<T>, about?: About) => Promise<T>;
type Person = { sub?: string; company?: string };
type At = (address: string, person?: Person) => InTurn;

const LARGE = 8 * 1024;

/**
 * Hands out the places of a database, so that no flood of requests keeps the others from it. `gone` tells that nobody waits for
 * an answer any more, and belongs to requests that only read: their statements end with it. Transactions are always finished.
 */
export function createShares(database: Database) {
  const { staff, guests, deliveries, accounts } =
    database.places === 1 ? takeTurns() : sharePlaces(database.places);
  const shareOf = (inTurn: InTurn, gone?: AbortSignal): Share => ({
    run(caller, sql, params) {
      const isLarge = params.some((value) => value && value.length > LARGE);
      return inTurn((charge) => database.run(caller, sql, params, gone, charge), { gone, isLarge });
    },
    transaction: (work) => inTurn((charge) => database.transaction(work, charge)),
  });
  return {
    forStaff: (address = "", person: Person = {}, gone?: AbortSignal) =>
      shareOf(staff(address, person), gone),
    forGuests: (address = "", gone?: AbortSignal) => shareOf(guests(address), gone),
    /** What gateways and partners report comes from few addresses, and anybody can pretend to be one. */
    forDeliveries: (address = "") => shareOf(deliveries(address)),
    forAccounts: shareOf(accounts),
  };
}

function sharePlaces(places: number) {
  const { staff, guests, accounts } = sharesOf(places);
  const staffAt = createQueues(staff);
  // An owner has as many accounts as he likes, and many addresses to write from.
  const largeOf = createQueues(1);
  // Those elsewhere always find a place, too.
  const guestsAt = createQueues(Math.max(1, guests - 1));
  const deliveriesAt = createQueues(Math.max(1, staff - 1));
  const allGuests = createQueues(guests);
  const allAccounts = createQueues(accounts);
  const at = {
    staff:
      (address, { company } = {}) =>
      (work, { gone, isLarge } = {}) => {
        const here = () => staffAt(address, work, gone);
        return company && isLarge ? largeOf(company, here, gone) : here();
      },
    guests:
      (address) =>
      (work, { gone } = {}) =>
        guestsAt(address, () => allGuests("", work, gone), gone),
    deliveries: (address) => (work) => deliveriesAt(address, () => staffAt("deliveries", work)),
  } satisfies Record<string, At>;
  const forAccounts: InTurn = (work) => allAccounts("", work);
  return { ...at, accounts: forAccounts };
}

/** An embedded database does one thing at a time. While it does, the next one may lie ready. */
function takeTurns() {
  const turns = createFairTurns(2);
  const guestsTurns = createFairTurns(2, true);
  const deliveriesTurns = createFairTurns(2, true);
  const at = {
    staff(address, { sub, company } = {}) {
      const here = `staff at ${address}`;
      // Neighbours behind one router have nothing to do with each other.
      const groups = [company ? `company ${company}` : here];
      const asker = sub ? { name: `person ${sub}`, groups } : { name: here };
      return (work, about) => turns(asker, work, about);
    },
    guests: (address) => (work, about) =>
      guestsTurns(
        { name: address },
        (charge) => turns({ name: "guests" }, work, { ...about, charge }),
        about,
      ),
    deliveries: (address) => (work) =>
      deliveriesTurns({ name: address }, (charge) =>
        turns({ name: "deliveries" }, work, { charge }),
      ),
  } satisfies Record<string, At>;
  const forAccounts: InTurn = (work) => turns({ name: "accounts" }, work);
  return { ...at, accounts: forAccounts };
}

export type Shares = ReturnType<typeof createShares>;
