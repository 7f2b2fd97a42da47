import { openAmong } from "../auth/sessions";
import { readCaller } from "../caller";
import type { Database } from "../database";
import { parseJson } from "../incoming";
import { createMemory, NoRoom } from "../memory";
import { type Claims, InvalidToken, type Tokens } from "../tokens";
import { createTurns, inOneGo } from "../turns";
import { createFeed } from "./feed";
import { parseFilter } from "./filter";
import type { Channel, Wish } from "./followers";

/** One end of a connection that carries texts: a WebSocket, or a stand-in within a page. */
export type Socket = {
  /** The network at its other end; none within a page, where there is nobody to be protected from. */
  sender?: string;
  /** `onTaken`: the client has it, or is gone. */
  send(text: string, onTaken?: () => void): void;
  close(): void;
  /** Whoever awaits the handler knows when the message has been dealt with. */
  onMessage(handler: (text: string) => unknown): void;
  onClose(handler: () => void): void;
};

type Message = [
  joinRef: string | null,
  ref: string | null,
  topic: string,
  event: string,
  payload: Record<string, unknown>,
];

/** Far more than the busiest screen follows; `followers.ts` bounds what one account follows in all. */
const MOST_WISHES = 100;
/** Who hasn't signed in hears nothing yet, and may only get ready to. */
const MOST_OF_STRANGERS = 20;
const LONGEST_FILTER = 1000;
/** Of a topic, a number of a message, a table: all of these are kept or sent back. */
const LONGEST_NAME = 200;
/** A page says as much when it connects, and then hardly anything. Whoever goes on talking is cut off. */
const MOST_AT_ONCE = 300;
const MOST_A_SECOND = 10;

/** Clients report every 25 seconds, and hidden pages at least every minute. */
const SILENCE_MS = 150_000;

/**
 * What all connections hold together, in bytes: words that wait for an answer, and news that clients haven't taken yet. Where an
 * address or a company has used up its share, whoever there has more than a little must connect anew.
 */
const MEMORY = 64 * 1024 * 1024;
const LITTLE = 64 * 1024;
/** Each message takes some, however short it is. */
const MESSAGE = 1024;
/** What the devices of a few restaurants hear of one change. */
const MOST_WRITTEN = 20;

/** Tells clients of changes in the database, in the protocol that realtime-js speaks. */
export function createRealtime({ database, tokens }: { database: Database; tokens: Tokens }) {
  const feed = createFeed(database);
  // A crowd that connects anew is one question to the database, and not a thousand before which the tills wait.
  const askForSession = inOneGo(async (sessions: string[]) => {
    const open = await database.transaction((query) => openAmong(query, sessions));
    return (session) => open.get(session);
  });
  const memory = createMemory(MEMORY);
  let written = { change: "", texts: new Map<string, string>() };

  /** All devices of a restaurant hear the same words, which are put together once. */
  function writeOut(topic: string, ids: number[], change: string) {
    if (written.change !== change || written.texts.size > MOST_WRITTEN) {
      written = { change, texts: new Map() };
    }
    const start = `[null,null,${JSON.stringify(topic)},"postgres_changes",{"ids":${JSON.stringify(ids)},"data":`;
    const text = written.texts.get(start) ?? `${start}${change}}]`;
    written.texts.set(start, text);
    return text;
  }

  function readToken(token: unknown, apiKey: string | null) {
    const text = typeof token === "string" && token ? token : (apiKey ?? "");
    const caller = readCaller(tokens, new Headers({ apikey: text }));
    const { exp = Number.POSITIVE_INFINITY, sub = "", company }: Claims = JSON.parse(caller.claims);
    const account = `${caller.role} ${sub}`;
    // A terminal is asked for by itself, unless its account's own person stands there.
    const person = `${account} ${caller.session}`;
    const group = company ? `company ${company}` : account;
    return { caller, account, person, group, expiresAt: exp * 1000 };
  }

  /** What one device of an account may hear in its own hands, all may. */
  function share(channel: Channel) {
    const { session_id: _, ...claims }: Claims = JSON.parse(channel.caller.claims);
    channel.caller = { ...channel.caller, claims: JSON.stringify(claims) };
    channel.person = channel.account;
  }

  /** Serves a client from its connection on, whose address carries the application's key. */
  function connect(socket: Socket, address: string) {
    const apiKey = new URL(address, "http://localhost").searchParams.get("apikey");
    const joined = new Map<string, Channel>();
    let lastHeard = performance.now();

    const holdFor = (group: string) => memory.hold([`address ${socket.sender}`, group]);
    let holding = holdFor("strangers");
    let held = 0;
    /** Answers how to let go of it. */
    function hold({ length }: string) {
      const place = holding;
      const bytes = length + MESSAGE;
      if (held + bytes > LITTLE) place.take(bytes);
      else place.add(bytes);
      held += bytes;
      return () => {
        held -= bytes;
        place.add(-bytes);
      };
    }
    function tell(text: string) {
      if (socket.sender === undefined) return socket.send(text);
      if (isOver) return;
      try {
        socket.send(text, hold(text));
      } catch (error) {
        if (!(error instanceof NoRoom)) throw error;
        hangUp();
      }
    }
    const send = (...message: Message) => tell(JSON.stringify(message));
    let isOver = false;
    const end = () => {
      isOver = true;
      clearInterval(watch);
      for (const channel of joined.values()) feed.leave(channel);
      joined.clear();
    };
    const hangUp = () => {
      end();
      socket.close();
    };
    const watch = setInterval(() => {
      if (performance.now() - lastHeard > SILENCE_MS) hangUp();
    }, SILENCE_MS / 5);

    function readSpeaker({ access_token }: Message[4]) {
      const { group, ...speaker } = readToken(access_token, apiKey);
      if (speaker.caller.role !== "anon") holding = holdFor(group);
      return speaker;
    }

    async function join(joinRef: string | null, topic: string, payload: Message[4]) {
      const wishes = readWishes(payload).map((wish, index) => {
        if (!parseFilter(wish.filter)) throw new Refusal(`Invalid filter: ${wish.filter}`);
        return { ...wish, id: index + 1 };
      });
      const previous = joined.get(topic);
      if (previous) feed.leave(previous);
      joined.delete(topic);
      const speaker = readSpeaker(payload);
      const most = speaker.caller.role === "anon" ? MOST_OF_STRANGERS : MOST_WISHES;
      const others = [...joined.values()].reduce((sum, channel) => sum + channel.wishes.length, 0);
      if (joined.size >= most || others + wishes.length > most) {
        throw new Refusal("This connection follows too much already");
      }
      const channel: Channel = {
        wishes,
        ...speaker,
        onChange: (ids, change) => tell(writeOut(topic, ids, change)),
        onBroken: () => send(joinRef, null, topic, "phx_error", {}),
      };
      joined.set(topic, channel);
      await serve(topic, channel);
      return { postgres_changes: wishes };
    }

    /** Nothing that changes is for everybody: who hasn't signed in, or not yet, costs the database no work. */
    async function serve(topic: string, channel: Channel) {
      const { role, session } = channel.caller;
      if (channel.wishes.length > 0 && role !== "anon") {
        const hasRoom = await feed.follow(channel);
        // Asked when it follows already: a sign-in that ends from now on is told to the feed.
        const isOwn = !session || (await askForSession(session));
        const isOpen = isOwn !== undefined;
        if (isOwn) share(channel);
        if (!hasRoom || !isOpen) {
          feed.leave(channel);
          joined.delete(topic);
          throw new Refusal(
            isOpen
              ? "This account follows too much already"
              : "This sign-in has ended. Sign in again.",
          );
        }
      }
      // The client may have left meanwhile.
      if (joined.get(topic) !== channel || channel.caller.role === "anon") feed.leave(channel);
    }

    async function answer([joinRef, , topic, event, payload]: Message): Promise<object> {
      const channel = joined.get(topic);
      switch (event) {
        case "phx_join":
          return join(joinRef, topic, payload);
        case "phx_leave":
          joined.delete(topic);
          if (channel) feed.leave(channel);
          return {};
        case "access_token":
          if (channel) {
            const { role, session } = channel.caller;
            const speaker = readSpeaker(payload);
            const isOther = speaker.caller.role !== role || speaker.caller.session !== session;
            if (!isOther) channel.expiresAt = speaker.expiresAt;
            else {
              feed.leave(channel);
              await serve(topic, Object.assign(channel, speaker));
            }
          }
          return {};
        case "heartbeat":
          return {};
        default:
          throw new Refusal(`This service knows no "${event}"`);
      }
    }

    socket.onClose(end);
    // One after the other: a client that joins without end keeps only itself waiting.
    const turns = createTurns();
    let allowance = MOST_AT_ONCE;
    socket.onMessage((text) => {
      if (isOver) return;
      const now = performance.now();
      allowance = Math.min(MOST_AT_ONCE, allowance + ((now - lastHeard) / 1000) * MOST_A_SECOND);
      allowance -= 1;
      lastHeard = now;
      if (allowance < 0) {
        hangUp();
        return;
      }
      try {
        const letGo = hold(text);
        return turns(() => hear(text)).finally(letGo);
      } catch {
        hangUp();
      }
    });

    async function hear(text: string) {
      const message = readMessage(text);
      if (!message || isOver) return;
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
    }
  }

  return { connect };
}

class Refusal extends Error {}

function readMessage(text: string): Message | undefined {
  try {
    const [joinRef, ref, topic, event, payload] = parseJson(text) as Message;
    const isSound =
      [joinRef, ref].every((one) => one === null || isName(one)) &&
      [topic, event].every(isName) &&
      typeof payload === "object";
    return isSound ? [joinRef, ref, topic, event, payload ?? {}] : undefined;
  } catch {
    return undefined;
  }
}

const isName = (value: unknown) => typeof value === "string" && value.length <= LONGEST_NAME;

function readWishes({ config }: Message[4]): Wish[] {
  const wishes = (config as { postgres_changes?: unknown } | undefined)?.postgres_changes ?? [];
  if (!Array.isArray(wishes)) throw new Refusal("The changes to follow must be a list");
  return wishes.map((wish) => {
    const { event, schema, table, filter } = wish ?? {};
    const isSound =
      [event, schema, table ?? ""].every(isName) && typeof (filter ?? "") === "string";
    if (!isSound) throw new Refusal("This service can't tell which changes to follow");
    if ((filter ?? "").length > LONGEST_FILTER) throw new Refusal("This filter is too long");
    return { event, schema, table, filter };
  });
}
