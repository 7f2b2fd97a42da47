import type { Database } from "./database";
import { createQueues } from "./turns";

/** The database as requests see it. */
export type Share = Pick<Database, "run" | "transaction">;

/**
 * How many places of a database the staff at one address may take, all guests together, and all sign-ins. Whoever takes
 * all of these at once still leaves one. An embedded database has one place: there so many may stand in line for it.
 */
export function sharesOf(places: number) {
  if (places === 1) return { staff: 4, guests: 2, accounts: 2 };
  const accounts = places < 12 ? 1 : 2;
  const others = places - accounts - 1;
  const guests = Math.max(others > 2 ? 2 : 1, Math.floor(others * 0.4));
  return { staff: Math.max(1, others - guests), guests, accounts };
}

/** Hands out the places of a database, so that no flood of requests keeps the others from it. */
export function createShares(database: Database) {
  const { staff, guests, accounts } = sharesOf(database.places);
  const staffAt = createQueues(staff);
  // Guests elsewhere always find a place, too.
  const guestsAt = createQueues(database.places === 1 ? guests : Math.max(1, guests - 1));
  const allGuests = createQueues(guests);
  const allAccounts = createQueues(accounts);

  type InTurn = <T>(work: () => Promise<T>) => Promise<T>;
  const shareOf = (inTurn: InTurn): Share => ({
    run: (...request) => inTurn(() => database.run(...request)),
    transaction: (work) => inTurn(() => database.transaction(work)),
  });

  return {
    forStaff: (address = "") => shareOf((work) => staffAt(address, work)),
    forGuests: (address = "") => shareOf((work) => guestsAt(address, () => allGuests("", work))),
    forAccounts: shareOf((work) => allAccounts("", work)),
  };
}

export type Shares = ReturnType<typeof createShares>;
