import type { Caller, Database, Row } from "../database";
import {
  type Change,
  currentMoment,
  findReadable,
  readChanges,
  startRecording,
  trimChanges,
} from "./changes";
import type { Filter } from "./filter";

export type Wish = { event: string; schema: string; table?: string; filter?: string };

/** What a client wants to hear, and on whose behalf. */
export type Channel = {
  wishes: (Wish & { id: number; accepts: Filter })[];
  caller: Caller;
  /** The same for all who have the same rights: the sessions of one account, or everybody without one. */
  person: string;
  expiresAt: number;
  /** Takes a change, as JSON text, with the ids of the wishes that it fulfils. */
  onChange(ids: number[], change: string): void;
  /** No more changes will come. */
  onBroken(): void;
};

/** Bursts of small transactions are read together. */
const PAUSE_MS = 15;
/** In a rush, news is handed out this often: asking who may hear it takes the time that the orders need. */
const RUSH_PAUSE_MS = 150;
const KEEP_ALIVE_MS = 30_000;

/** Reads the changes of the database as they are committed and hands each to those who may know of it. */
export function createFeed(database: Database) {
  const channels = new Set<Channel>();
  let listening: Promise<unknown> | undefined;
  let keepAlive: ReturnType<typeof setInterval> | undefined;
  let moment = "";
  let lastDelivery = Number.NEGATIVE_INFINITY;
  let isReading = false;
  let isMorePending = false;

  async function follow(channel: Channel) {
    listening ??= database.listen("realtime", deliverNews).catch((error) => {
      listening = undefined;
      throw error;
    });
    await listening;
    await startRecording(database);
    const now = await currentMoment(database);
    if (channels.size === 0) moment = now;
    channels.add(channel);
    keepAlive ??= setInterval(() => void keepListening(), KEEP_ALIVE_MS);
  }

  function leave(channel: Channel) {
    channels.delete(channel);
    if (channels.size > 0) return;
    clearInterval(keepAlive);
    keepAlive = undefined;
  }

  async function keepListening() {
    try {
      // A notification may have got lost with a broken connection.
      await deliverNews();
      await startRecording(database);
      await trimChanges(database, moment);
    } catch (error) {
      console.error("Realtime:", error);
    }
  }

  async function deliverNews() {
    isMorePending = true;
    if (isReading) return;
    isReading = true;
    try {
      while (isMorePending && channels.size > 0) {
        const pause = Math.max(PAUSE_MS, lastDelivery + RUSH_PAUSE_MS - performance.now());
        await new Promise((resolve) => setTimeout(resolve, pause));
        lastDelivery = performance.now();
        isMorePending = false;
        const news = await readChanges(database, moment);
        moment = news.moment;
        if (!news.isRecording) for (const channel of channels) breakOff(channel);
        if (news.changes.length > 0) await deliver(news.changes);
      }
    } catch (error) {
      console.error("Realtime:", error);
    } finally {
      isReading = false;
    }
  }

  /** The client joins again, with the token that it has by then, and reads what it may have missed. */
  function breakOff(channel: Channel) {
    leave(channel);
    channel.onBroken();
  }

  async function deliver(changes: Change[]) {
    for (const channel of channels) if (channel.expiresAt <= Date.now()) breakOff(channel);
    const deliveries = [...channels].flatMap((channel) =>
      changes.flatMap((change) => {
        const ids = channel.wishes.filter((wish) => isWanted(wish, change)).map(({ id }) => id);
        return ids.length > 0 ? [{ channel, change, ids }] : [];
      }),
    );

    // Everybody is asked about once for all changes, not once for each.
    const questions = new Map<string, { caller: Caller; changes: Set<Change> }>();
    for (const { channel, change } of deliveries) {
      const question = questions.get(channel.person) ?? {
        caller: channel.caller,
        changes: new Set(),
      };
      questions.set(channel.person, question);
      question.changes.add(change);
    }
    const readable = new Map<string, Set<Row>>();
    await Promise.all(
      [...questions].map(async ([person, { caller, changes }]) => {
        try {
          readable.set(person, await findReadable(database, caller, changes));
        } catch (error) {
          console.error("Realtime:", error);
        }
      }),
    );

    const wholeTexts = new Map<Change, string>();
    const keyTexts = new Map<Change, string>();
    for (const { channel, change, ids } of deliveries) {
      if (!channels.has(channel)) continue;
      const rows = readable.get(channel.person);
      if (!rows) {
        breakOff(channel);
        continue;
      }
      const { new_row, old_row } = change;
      if (!rows.has((new_row ?? old_row) as Row)) continue;
      const isOldWhole = !change.key && old_row !== null && rows.has(old_row);
      const texts = isOldWhole ? wholeTexts : keyTexts;
      const text = texts.get(change) ?? JSON.stringify(describeChange(change, isOldWhole));
      texts.set(change, text);
      channel.onChange(ids, text);
    }
  }

  return { follow, leave };
}

function isWanted({ event, schema, table, accepts }: Channel["wishes"][number], change: Change) {
  return (
    (event === "*" || event === change.type) &&
    schema === change.schema &&
    (!table || table === "*" || table === change.table) &&
    accepts((change.new_row ?? change.old_row) as Row)
  );
}

function describeChange(
  { schema, table, type, at, new_row, old_row, key }: Change,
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
    errors: null,
  };
}
