import type { Database, Row } from "../database";
import { type Change, createChangeReader } from "./changes";
import { type Channel, createFollowers } from "./followers";
import { createRights, type Person, questionAbout } from "./rights";
import { createTelling } from "./telling";

/** Bursts of small transactions are read together. */
const PAUSE_MS = 15;
/** In a rush reading takes the time that the orders need: pauses grow with it, up to this. */
const LONGEST_PAUSE_MS = 150;
const PAUSES_PER_WORK = 4;
/** After so many rounds without a break the feed goes on by itself, until it found nothing for a while. */
const RUSH_ROUNDS = 5;
const CALM_MS = 1000;
const KEEP_ALIVE_MS = 30_000;
/** One after the other. */
const MOST_FAILURES = 3;

/** Hands each change of the database to those who may know of it. */
export function createFeed(database: Database) {
  const reader = createChangeReader(database);
  const rights = createRights(database);
  const followers = createFollowers();
  const telling = createTelling(followers.has);
  let listening: Promise<unknown> | undefined;
  let keepAlive: ReturnType<typeof setInterval> | undefined;
  let isReading = false;
  let isMorePending = false;
  let failures = 0;
  const announce = together(reader.announce);

  /** Answers whether there was room for it. */
  async function follow(channel: Channel) {
    listening ??= database.listen("realtime", deliverNews).catch((error) => {
      listening = undefined;
      throw error;
    });
    await listening;
    await announce();
    const isFree = () => followers.count() === 0;
    if (isFree()) {
      await reader.skip(isFree);
      rights.forget();
    }
    if (!followers.add(channel)) return false;
    keepAlive ??= setInterval(() => void keepListening(), KEEP_ALIVE_MS);
    if (!reader.isCalled()) void deliverNews();
    return true;
  }

  function leave(channel: Channel) {
    followers.delete(channel);
    if (followers.count() > 0 || !keepAlive) return;
    clearInterval(keepAlive);
    keepAlive = undefined;
    // Who has nobody to tell need not be called.
    reader.wake().catch((error) => console.error("Realtime:", error));
  }

  async function keepListening() {
    try {
      // A notification may have got lost with a broken connection.
      await deliverNews();
      await announce();
      if (!reader.isCalled()) void deliverNews();
      await reader.trim();
    } catch (error) {
      console.error("Realtime:", error);
    }
  }

  async function deliverNews() {
    isMorePending = true;
    if (isReading) return;
    isReading = true;
    try {
      let pause = PAUSE_MS;
      let lastNews = performance.now();
      for (let round = 1; followers.count() > 0 && (isMorePending || !reader.isCalled()); round++) {
        await new Promise((resolve) => setTimeout(resolve, pause));
        isMorePending = false;
        const start = performance.now();
        const news = await reader.read();
        failures = 0;
        if (news.hasNewRights) rights.forget();
        if (!news.isAll || news.ended.length > 0) {
          for (const channel of followers.all()) {
            const { session = "" } = channel.caller;
            if (!news.isAll || news.ended.includes(session)) breakOff(channel);
          }
        }
        if (news.changes.length > 0) {
          lastNews = start;
          await deliver(news.changes);
        }
        const end = performance.now();
        pause = Math.min(LONGEST_PAUSE_MS, Math.max(PAUSE_MS, (end - start) * PAUSES_PER_WORK));
        if (round === RUSH_ROUNDS) await reader.wake();
        else if (reader.isAwake() && end - lastNews > CALM_MS) await reader.sleep();
      }
    } catch (error) {
      console.error("Realtime:", error);
      failures++;
      if (failures >= MOST_FAILURES) await passOver();
      setTimeout(deliverNews, CALM_MS);
    } finally {
      isReading = false;
    }
  }

  /** What can't be read now never will be. All others' news must not wait behind it. */
  async function passOver() {
    try {
      await reader.skip();
      for (const channel of followers.all()) breakOff(channel);
    } catch {
      // The database is away.
    }
  }

  /** The client joins again, with the token that it has by then, and reads what it may have missed. */
  function breakOff(channel: Channel) {
    if (!followers.has(channel)) return;
    leave(channel);
    channel.onBroken();
  }

  async function deliver(changes: Change[]) {
    for (const channel of followers.all()) if (channel.expiresAt <= Date.now()) breakOff(channel);
    const places = new Map<string, Delivery[]>();
    for (const change of changes) {
      const wanted = followers.of(change);
      if (wanted.size === 0) continue;
      const { new_row, old_row, key } = change;
      const row = (new_row ?? old_row) as Row;
      // Nobody can say who may read a row without the values on which that depends.
      if (change.isShort && !change.columns?.every((column) => column in row)) {
        for (const channel of wanted.keys()) breakOff(channel);
        continue;
      }
      const place = String(row.restaurant_id ?? row.id);
      const shown = questionAbout(change, row);
      // Old rows may have been in a restaurant that the person knows nothing of.
      const old = !key && old_row && new_row ? questionAbout(change, old_row) : shown;
      const people = new Map<string, Person>();
      for (const channel of wanted.keys()) people.set(channel.person, personOf(channel));
      const deliveries = places.get(place) ?? [];
      deliveries.push({ change, wanted, people, shown, old });
      places.set(place, deliveries);
    }
    for (const [place, deliveries] of places) {
      const messages = deliveries.reduce((sum, { wanted }) => sum + wanted.size, 0);
      if (telling.hasRoom(place, messages)) continue;
      for (const { wanted } of deliveries) for (const channel of wanted.keys()) breakOff(channel);
      places.delete(place);
    }
    await rights.ask(
      (function* () {
        for (const { people, shown, old } of [...places.values()].flat()) {
          for (const person of people.values()) {
            yield [person, shown];
            if (old !== shown) yield [person, old];
          }
        }
      })(),
    );
    for (const [place, deliveries] of places) {
      const news = deliveries.map((delivery) => ({
        wanted: delivery.wanted,
        texts: writeTexts(delivery),
      }));
      void telling.tell(place, news);
    }
  }

  /** What each person hears of a change. Whoever can't be answered for must join again. */
  function writeTexts({ change, wanted, people, shown, old }: Delivery) {
    const texts = new Map<string, string>();
    let wholeText: string | undefined;
    let keyText: string | undefined;
    for (const [name, person] of people) {
      const mayRead = rights.mayRead(person, shown);
      if (mayRead === undefined) {
        for (const channel of wanted.keys()) if (channel.person === name) breakOff(channel);
      }
      if (!mayRead) continue;
      if (!change.key && change.old_row && rights.mayRead(person, old)) {
        wholeText ??= JSON.stringify(describeChange(change, true));
        texts.set(name, wholeText);
      } else {
        keyText ??= JSON.stringify(describeChange(change, false));
        texts.set(name, keyText);
      }
    }
    return texts;
  }

  return { follow, leave };
}

type Question = ReturnType<typeof questionAbout>;
type Delivery = {
  change: Change;
  wanted: Map<Channel, number[]>;
  people: Map<string, Person>;
  shown: Question;
  old: Question;
};

const personOf = ({ person, caller }: Channel): Person => ({ name: person, caller });

/** Those who ask while the work is being done wait for one next time together. */
function together(work: () => Promise<void>) {
  let running: Promise<void> | undefined;
  let next: Promise<void> | undefined;
  const start = () => {
    running = work().finally(() => {
      running = undefined;
    });
    return running;
  };
  return () => {
    if (!running) return start();
    next ??= running
      .catch(() => {})
      .then(() => {
        next = undefined;
        return start();
      });
    return next;
  };
}

function describeChange(
  { schema, table, type, at, new_row, old_row, key, isShort }: Change,
  isOldWhole: boolean,
) {
  const published = Object.entries(old_row ?? {}).filter(
    ([column]) => isOldWhole || key?.includes(column),
  );
  return {
    schema,
    table,
    type,
    commit_timestamp: at,
    // Types would have the client convert values from text. These are converted already.
    columns: [],
    record: new_row ?? {},
    old_record: Object.fromEntries(published),
    errors: isShort ? ["Error 413: Payload Too Large"] : null,
  };
}
