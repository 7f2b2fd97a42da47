import { readCaller } from "../caller";
import type { Caller, Database, Row } from "../database";
import { type Claims, InvalidToken, type Tokens } from "../tokens";
import {
  type Change,
  currentMoment,
  findReadable,
  readChanges,
  startRecording,
  trimChanges,
} from "./changes";
import { type Filter, parseFilter } from "./filter";

/** One end of a connection that carries texts: a WebSocket, or a stand-in within a page. */
export type Socket = {
  send(text: string): void;
  close(): void;
  onMessage(handler: (text: string) => void): void;
  onClose(handler: () => void): void;
};

type Wish = { event: string; schema: string; table?: string; filter?: string };
type Binding = Wish & { id: number; accepts: Filter };

/** A channel that a client has joined: what it wants to hear, and on whose behalf. */
type Channel = {
  topic: string;
  bindings: Binding[];
  caller: Caller;
  /** The same for all who have the same rights: the sessions of one account, or everybody without one. */
  person: string;
  expiresAt: number;
  send(event: string, payload: Record<string, unknown>): void;
  sendText(text: string): void;
};

type Message = [
  joinRef: string | null,
  ref: string | null,
  topic: string,
  event: string,
  payload: Record<string, unknown>,
];

/** Bursts of small transactions are read together. */
const PAUSE_MS = 15;
const KEEP_ALIVE_MS = 30_000;
/** Clients report every 25 seconds, and hidden pages at least every minute. */
const SILENCE_MS = 150_000;

/** Tells clients of changes in the database, in the protocol that realtime-js speaks. */
export function createRealtime({ database, tokens }: { database: Database; tokens: Tokens }) {
  const channels = new Set<Channel>();
  let listening: Promise<unknown> | undefined;
  let keepAlive: ReturnType<typeof setInterval> | undefined;
  let moment = "";
  let isReading = false;
  let isMorePending = false;
  let lastId = 0;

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
      await startRecording(database);
      await trimChanges(database, moment);
      // A notification may have got lost with a broken connection.
      await deliverNews();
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
        await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
        isMorePending = false;
        const news = await readChanges(database, moment);
        moment = news.moment;
        if (news.changes.length > 0) await deliver(news.changes);
      }
    } catch (error) {
      console.error("Realtime:", error);
    } finally {
      isReading = false;
    }
  }

  async function deliver(changes: Change[]) {
    const now = Date.now();
    for (const channel of channels) {
      // The client joins again, with the token that it has by then.
      if (channel.expiresAt <= now) {
        leave(channel);
        channel.send("phx_error", { reason: "Token has expired" });
      }
    }
    const deliveries = [...channels].flatMap((channel) =>
      changes.flatMap((change) => {
        const ids = channel.bindings.filter((wish) => isWanted(wish, change)).map(({ id }) => id);
        return ids.length > 0 ? [{ channel, change, ids }] : [];
      }),
    );

    // Everybody's rights on a table are asked once for all changes, not once for each.
    const questions = new Map<string, { caller: Caller; relation: string; rows: Set<Row> }>();
    const questionOf = ({ person }: Channel, { relation }: Change) => `${relation} ${person}`;
    for (const { channel, change } of deliveries) {
      const key = questionOf(channel, change);
      const question = questions.get(key) ?? {
        caller: channel.caller,
        relation: change.relation,
        rows: new Set(),
      };
      questions.set(key, question);
      for (const row of [change.new_row, change.old_row]) if (row) question.rows.add(row);
    }
    const readable = new Map<string, Set<Row>>();
    await Promise.all(
      [...questions].map(async ([key, { caller, relation, rows }]) => {
        readable.set(key, new Set(await findReadable(database, caller, relation, rows)));
      }),
    );

    const wholeTexts = new Map<Change, string>();
    const keyTexts = new Map<Change, string>();
    for (const { channel, change, ids } of deliveries) {
      const rows = readable.get(questionOf(channel, change));
      const { new_row, old_row } = change;
      if (!rows?.has((new_row ?? old_row) as Row) || !channels.has(channel)) continue;
      const isOldWhole = !change.key && old_row !== null && rows.has(old_row);
      const texts = isOldWhole ? wholeTexts : keyTexts;
      const text = texts.get(change) ?? JSON.stringify(describeChange(change, isOldWhole));
      texts.set(change, text);
      channel.sendText(
        `[null,null,${JSON.stringify(channel.topic)},"postgres_changes",{"ids":${JSON.stringify(ids)},"data":${text}}]`,
      );
    }
  }

  function readToken(token: unknown, apiKey: string | null) {
    const text = typeof token === "string" && token ? token : (apiKey ?? "");
    const caller = readCaller(tokens, new Headers({ apikey: text }));
    const { exp = Number.POSITIVE_INFINITY, sub = "" }: Claims = JSON.parse(caller.claims);
    return { caller, person: `${caller.role} ${sub}`, expiresAt: exp * 1000 };
  }

  /** Serves a client from its connection on, whose address carries the application's key. */
  function connect(socket: Socket, address: string) {
    const apiKey = new URL(address, "http://localhost").searchParams.get("apikey");
    const joined = new Map<string, Channel>();
    let lastHeard = Date.now();

    const send = (...message: Message) => socket.send(JSON.stringify(message));
    const end = () => {
      clearInterval(watch);
      for (const channel of joined.values()) leave(channel);
      joined.clear();
    };
    const watch = setInterval(() => {
      if (Date.now() - lastHeard < SILENCE_MS) return;
      end();
      socket.close();
    }, KEEP_ALIVE_MS);

    async function join(joinRef: string | null, topic: string, payload: Message[4]) {
      const { config, access_token } = payload as {
        config?: { postgres_changes?: Wish[] };
        access_token?: string;
      };
      const bindings = (config?.postgres_changes ?? []).map((wish): Binding => {
        const accepts = parseFilter(wish.filter);
        if (!accepts) throw new Refusal(`Invalid filter: ${wish.filter}`);
        return { ...wish, id: ++lastId, accepts };
      });
      const previous = joined.get(topic);
      if (previous) leave(previous);
      const channel: Channel = {
        topic,
        bindings,
        ...readToken(access_token, apiKey),
        send: (event, content) => send(joinRef, null, topic, event, content),
        sendText: socket.send,
      };
      joined.set(topic, channel);
      if (bindings.length > 0) await follow(channel);
      // The client may have left meanwhile.
      if (joined.get(topic) !== channel) leave(channel);
      return { postgres_changes: bindings.map(({ accepts: _, ...wish }) => wish) };
    }

    async function answer([joinRef, , topic, event, payload]: Message): Promise<object> {
      const channel = joined.get(topic);
      switch (event) {
        case "phx_join":
          return join(joinRef, topic, payload);
        case "phx_leave":
          joined.delete(topic);
          if (channel) leave(channel);
          return {};
        case "access_token":
          if (channel) Object.assign(channel, readToken(payload.access_token, apiKey));
          return {};
        case "heartbeat":
          return {};
        default:
          throw new Refusal(`This service knows no "${event}"`);
      }
    }

    socket.onClose(end);
    socket.onMessage(async (text) => {
      lastHeard = Date.now();
      const message = readMessage(text);
      if (!message) return;
      const [joinRef, ref, topic, event] = message;
      const reply = (status: string, response: object) =>
        send(joinRef, ref, topic, "phx_reply", { status, response });
      try {
        reply("ok", await answer(message));
        if (event === "phx_join") {
          const content = {
            status: "ok",
            extension: "postgres_changes",
            message: "Subscribed to PostgreSQL",
          };
          send(joinRef, null, topic, "system", {
            ...content,
            channel: topic.replace("realtime:", ""),
          });
        }
      } catch (error) {
        const isExpected = error instanceof Refusal || error instanceof InvalidToken;
        if (!isExpected) console.error("Realtime:", error);
        reply("error", { reason: isExpected ? error.message : "The service failed. Try again." });
      }
    });
  }

  return { connect };
}

class Refusal extends Error {}

function readMessage(text: string): Message | undefined {
  try {
    const message = JSON.parse(text);
    return Array.isArray(message) && typeof message[2] === "string"
      ? (message as Message)
      : undefined;
  } catch {
    return undefined;
  }
}

function isWanted({ event, schema, table, accepts }: Binding, change: Change) {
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
