import type { Charge } from "./database";
import { standIn } from "./turns";

/** Beside such a piece of work no other one lies ready: whoever comes now waits for one of them, and not for two. */
const LONG_MS = 20;
/** After so long half of what somebody has used is forgotten. */
const HALF_FORGOTTEN_MS = 5_000;
/** Whoever keeps at it has used so much with a third of all time. */
const MUCH_MS = 2_400;

/** A piece of work that everybody notices. */
const VERY_LONG_MS = 500;
/** After so much of it within a few minutes there is a pause, four times as long as the last one took. */
const MOST_VERY_LONG_MS = 10_000;
const HALF_RESTED_MS = 180_000;
/** Who has brought no more of it had one slow moment: his groups don't pause for it, and he goes on while they do. */
const LITTLE_MS = 1_000;

/**
 * While a broken database is opened anew, everybody waits. Once somebody's requests have cost so much of that within half an
 * hour, all of his company pauses each time: he has as many accounts as he likes.
 */
const MOST_LOST_MS = 60_000;
const HALF_FORGIVEN_MS = 15 * 60_000;

/** Who asks, and with whom he shares what they may use: those beside him, and those who work for the same company. */
type Asker = { name: string; groups?: string[] };
type About = { charge?: Charge; gone?: AbortSignal; isLarge?: boolean };
type Place = { own: Account; groups: Account[]; isLarge: boolean; since: number };

/**
 * Does so many pieces of work at once. Of those who wait, whoever has used the least time of late comes first, together with his
 * groups: who asks for long answers without end keeps the others waiting for one of them, and not for all. Where
 * `leavesRoom`, nobody goes on using more than a third of the time.
 *
 * Whoever brings very long work again and again pauses in between. So do his groups, for an owner has as many accounts as he
 * likes; but there whoever has only brought short work goes on, and the tills beside an import don't notice it.
 */
export function createFairTurns(most: number, leavesRoom = false) {
  const accounts = new Map<string, Account>();
  const waiting: (Place & { go(): void })[] = [];
  const atWork = new Set<Place>();

  function accountOf(name: string) {
    const account = accounts.get(name) ?? new Account();
    accounts.set(name, account);
    account.present++;
    return account;
  }

  function goOn() {
    const now = performance.now();
    while (atWork.size < most) {
      const isLongAtWork = [...atWork].some(isLong);
      let next: (typeof waiting)[number] | undefined;
      for (const place of waiting) {
        if ((isLongAtWork && isLong(place)) || isPausing(place, now)) continue;
        if (!next || comesBefore(place, next, now)) next = place;
      }
      if (!next) return;
      waiting.splice(waiting.indexOf(next), 1);
      atWork.add(next);
      next.go();
    }
  }

  /** Timers count whole milliseconds and may end a little early. Nobody else would call whoever still rests then. */
  function goOnAt(time: number) {
    const left = time - performance.now();
    if (left > 0) setTimeout(goOnAt, left + 1, time);
    else goOn();
  }

  function finish(place: Place, ms: number, hasBroken: boolean) {
    const now = performance.now();
    const { own, groups } = place;
    for (const account of [own, ...groups]) {
      account.add(ms, now);
      account.present--;
    }
    // Where the person isn't known, others would pause with him.
    const pauses = groups.length ? [own.tire(ms, now)] : [];
    if (bringsMuch(place, now)) pauses.push(...groups.map((group) => group.tire(ms, now)));
    if (hasBroken) pauses.push(...groups.map((group) => group.lose(ms, now)));
    if (leavesRoom && ms > LONG_MS && own.usedBy(now) > MUCH_MS) pauses.push(own.rest(2 * ms, now));
    for (const pause of pauses) if (pause) goOnAt(now + pause);
    for (const [name, account] of accounts) if (account.isForgotten(now)) accounts.delete(name);
    atWork.delete(place);
    goOn();
  }

  /**
   * The work tells by `charge` how long it has taken: how it has waited for others isn't its own. Who is `gone` before his
   * turn leaves the queue.
   */
  return async <T>(
    { name, groups = [] }: Asker,
    work: (charge: Charge) => Promise<T>,
    { charge, gone, isLarge = false }: About = {},
  ): Promise<T> => {
    const since = performance.now();
    const place = { own: accountOf(name), groups: groups.map(accountOf), isLarge, since };
    const turn = standIn(waiting, place, gone);
    goOn();
    await turn.catch((error) => {
      for (const account of [place.own, ...place.groups]) account.present--;
      charge?.(0);
      throw error;
    });
    let used: Parameters<Charge> = [0];
    try {
      return await work((...cost) => {
        used = cost;
      });
    } finally {
      const [ms, hasBroken = false] = used;
      charge?.(ms, hasBroken);
      finish(place, ms, hasBroken);
    }
  };
}

const isLong = ({ own, isLarge }: Place) => isLarge || own.last > LONG_MS;

const bringsMuch = ({ own, isLarge }: Place, now: number) =>
  isLarge || own.veryLongBy(now) > LITTLE_MS;

const isPausing = (place: Place, now: number) =>
  place.own.isResting(now) ||
  place.groups.some((group) => group.isClosed(now)) ||
  (place.groups.some((group) => group.isResting(now)) && bringsMuch(place, now));

const usedTogether = ({ own, groups }: Place) =>
  groups.length ? Math.max(...groups.map(({ level }) => level)) : own.level;

/**
 * Among colleagues whoever has used a second lately stands as if he had come a second later. Were the least used always first, one
 * slow moment would keep a till waiting until all others have had theirs.
 */
const dueAt = ({ own, since }: Place, now: number) => since + own.usedBy(now);

function comesBefore(one: Place, other: Place, now: number) {
  const difference = usedTogether(one) - usedTogether(other);
  return difference === 0 ? dueAt(one, now) < dueAt(other, now) : difference < 0;
}

/** What a person has used lately, or a group. */
class Account {
  /** How many pieces of work are waiting or at work. */
  present = 0;
  /** How long the last one took. */
  last = 0;
  /** Grows with what is used. As everybody forgets equally fast, levels compare without a look at the clock. */
  level = Number.NEGATIVE_INFINITY;
  private veryLong = 0;
  private veryLongAt = 0;
  private restsUntil = 0;
  private lost = 0;
  private lostAt = 0;
  private closedUntil = 0;

  usedBy(now: number) {
    return 2 ** (this.level - now / HALF_FORGOTTEN_MS);
  }
  veryLongBy(now: number) {
    return this.veryLong * 0.5 ** ((now - this.veryLongAt) / HALF_RESTED_MS);
  }
  private lostBy(now: number) {
    return this.lost * 0.5 ** ((now - this.lostAt) / HALF_FORGIVEN_MS);
  }
  isClosed(now: number) {
    return this.closedUntil > now;
  }
  isResting(now: number) {
    return this.restsUntil > now;
  }
  isForgotten(now: number) {
    const left = this.usedBy(now) + this.veryLongBy(now) + this.lostBy(now);
    return !this.present && !this.isResting(now) && !this.isClosed(now) && left < 1;
  }
  add(ms: number, now: number) {
    this.level = Math.log2(this.usedBy(now) + ms) + now / HALF_FORGOTTEN_MS;
    this.last = ms;
  }
  /** Answers how long the pause is, if it is time for one. */
  tire(ms: number, now: number) {
    if (ms < VERY_LONG_MS) return 0;
    this.veryLong = this.veryLongBy(now) + ms;
    this.veryLongAt = now;
    return this.veryLong > MOST_VERY_LONG_MS ? this.rest(4 * ms, now) : 0;
  }
  /** Answers how long everybody's pause is, if it is time for one. */
  lose(ms: number, now: number) {
    this.lost = this.lostBy(now) + ms;
    this.lostAt = now;
    if (this.lost <= MOST_LOST_MS) return 0;
    this.closedUntil = now + 4 * ms;
    return 4 * ms;
  }
  rest(ms: number, now: number) {
    this.restsUntil = Math.max(this.restsUntil, now) + ms;
    return this.restsUntil - now;
  }
}
