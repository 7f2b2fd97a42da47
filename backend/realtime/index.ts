import { readCaller } from "../caller";
import type { Database } from "../database";
import { type Claims, InvalidToken, type Tokens } from "../tokens";
import { type Channel, createFeed, type Wish } from "./feed";
import { parseFilter } from "./filter";

/** One end of a connection that carries texts: a WebSocket, or a stand-in within a page. */
export type Socket = {
  send(text: string): void;
  close(): void;
  onMessage(handler: (text: string) => void): void;
  onClose(handler: () => void): void;
};

type Message = [
  joinRef: string | null,
  ref: string | null,
  topic: string,
  event: string,
  payload: Record<string, unknown>,
];

/** Clients report every 25 seconds, and hidden pages at least every minute. */
const SILENCE_MS = 150_000;

/** Tells clients of changes in the database, in the protocol that realtime-js speaks. */
export function createRealtime({ database, tokens }: { database: Database; tokens: Tokens }) {
  const feed = createFeed(database);
  let lastId = 0;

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
      for (const channel of joined.values()) feed.leave(channel);
      joined.clear();
    };
    const watch = setInterval(() => {
      if (Date.now() - lastHeard < SILENCE_MS) return;
      end();
      socket.close();
    }, SILENCE_MS / 5);

    async function join(joinRef: string | null, topic: string, payload: Message[4]) {
      const { config, access_token } = payload as {
        config?: { postgres_changes?: Wish[] };
        access_token?: string;
      };
      const wishes = (config?.postgres_changes ?? []).map((wish) => {
        const accepts = parseFilter(wish.filter);
        if (!accepts) throw new Refusal(`Invalid filter: ${wish.filter}`);
        return { ...wish, id: ++lastId, accepts };
      });
      const previous = joined.get(topic);
      if (previous) feed.leave(previous);
      const channel: Channel = {
        wishes,
        ...readToken(access_token, apiKey),
        onChange: (ids, change) =>
          socket.send(
            `[null,null,${JSON.stringify(topic)},"postgres_changes",{"ids":${JSON.stringify(ids)},"data":${change}}]`,
          ),
        onBroken: () => send(joinRef, null, topic, "phx_error", {}),
      };
      joined.set(topic, channel);
      if (wishes.length > 0) await feed.follow(channel);
      // The client may have left meanwhile.
      if (joined.get(topic) !== channel) feed.leave(channel);
      return { postgres_changes: wishes.map(({ accepts: _, ...wish }) => wish) };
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
