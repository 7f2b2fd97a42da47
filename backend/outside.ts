import type { Caller, Database, Text } from "./database";

/** What `ask_outside` of the database sends to a payment gateway, an SMS service and the like. */
export type OutsideRequest = {
  method: string;
  url: string;
  headers?: Record<string, string>;
  body?: string | null;
  /** The id of a matter that is asked about a single time within six hours, whoever asks again or at the same moment. */
  once?: string;
};
/** Status 0: no answer came, `error` says why. */
export type OutsideAnswer = { status: number; body?: string; error?: string };
export type AskOutside = (request: OutsideRequest) => Promise<OutsideAnswer>;

/** A function that asks more often than this goes round in circles. */
const MOST = 10;

// biome-ignore lint/plugin: missing where the public demo came over plain HTTP.
const ciphers: SubtleCrypto | undefined = crypto.subtle;
const key = crypto.getRandomValues(new Uint8Array(16));
const keyText = [...key].map((byte) => byte.toString(16).padStart(2, "0")).join("");

/**
 * Tells `ask_outside` that somebody here takes requests, and hands it the answers so far. Pages that came
 * over plain HTTP have no ciphers; nor have they a log in which a secret could end up.
 */
export function outsideSetting(answers: unknown[] = []) {
  return ciphers ? { key: keyText, answers } : { answers };
}

/**
 * Runs a statement whose functions may ask services outside. Such a function fails at its question; the
 * question is sent when the transaction is over, and the function runs again with the answer at hand.
 */
export async function runAsking(
  database: Pick<Database, "run">,
  caller: Caller,
  sql: string,
  params: Text[],
  ask: AskOutside,
): Promise<Text[][]> {
  const answers: unknown[] = [];
  let current = caller;
  let deadlocks = 0;
  while (true) {
    try {
      return await database.run(current, sql, params);
    } catch (error) {
      // Two requests waited for each other, and PostgreSQL ended this one. Nothing of it remains: it runs again.
      if ((error as { code?: string }).code === "40P01" && ++deadlocks < 4) continue;
      const request = await requestIn(error);
      if (!request || answers.length === MOST) throw error;
      const answer = (await isFirst(database, request))
        ? await ask(request).catch(({ message }) => ({ status: 0, error: message }))
        : { status: 0, error: "It has been sent already" };
      answers.push({ ...answer, json: parse(answer), request });
      const headers = { ...JSON.parse(caller.headers), ":outside": outsideSetting(answers) };
      current = { ...caller, headers: JSON.stringify(headers) };
    }
  }
}

const SERVICE: Caller = { role: "service_role", claims: "{}", headers: "{}", readOnly: false };

/** What a function has noted of its request is gone by now. So this notes it, for all who serve this database. */
async function isFirst(database: Pick<Database, "run">, { once }: OutsideRequest) {
  if (!once) return true;
  const begin = "select begin_work('ask once', array[$1]::uuid[], '6 hours')";
  return (await database.run(SERVICE, begin, [once])).length > 0;
}

async function requestIn(error: unknown): Promise<OutsideRequest | null> {
  const { code, detail } = error as { code?: string; detail?: string };
  if (code !== "P0004" || !detail) return null;
  if (!ciphers) return JSON.parse(detail);
  if (!/^[0-9a-f]+$/.test(detail)) return null;
  const bytes = Uint8Array.from(detail.match(/../g) ?? [], (pair) => Number.parseInt(pair, 16));
  const cipher = { name: "AES-CBC", iv: new Uint8Array(16) };
  const aes = await ciphers.importKey("raw", key, cipher, false, ["decrypt"]);
  return JSON.parse(new TextDecoder().decode(await ciphers.decrypt(cipher, aes, bytes)));
}

function parse({ body }: OutsideAnswer): unknown {
  try {
    return JSON.parse(body ?? "null");
  } catch {
    return null;
  }
}

/** For the demo inside a page, which no request leaves. */
export const askNobody: AskOutside = async () => ({ status: 0, error: "There is no network here" });
