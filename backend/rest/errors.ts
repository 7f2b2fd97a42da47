/*
 * Turns whatever was thrown while a request was answered into one JSON answer with a fitting
 * status. `errorResponse` is the way in; `toRestError` sorts the error by going from the special
 * cases to the general one, and the first match decides. Errors of PostgreSQL are recognized by
 * the shape of their code, and those without a case of their own get their status from the table
 * `STATUS`. Other unknown errors are logged here and answered in general words, so their own text
 * stays on the server.
 */
import { DISK_FULL, isDiskFull } from "../disk-full";
import { Unacceptable } from "../incoming";
import { LOCKED } from "../lock-waits";
import { NoRoom } from "../memory";

/** An error in the form that the client library hands on: `code`, `message`, `details`, `hint`. */
export class RestError extends Error {
  constructor(
    readonly status: number,
    readonly code: string,
    message: string,
    readonly details: unknown = null,
    readonly hint: string | null = null,
  ) {
    super(message);
  }
}

/** Pages of other origins may read the answers: what counts is the token. Nobody keeps them, for tablets change hands. */
export const ANSWER_HEADERS = {
  "cache-control": "no-store",
  "access-control-allow-origin": "*",
  "access-control-expose-headers": "content-range",
};

const UNREACHABLE = "The database cannot be reached";

/** What PostgreSQL reports with an error, whichever driver brought it. */
type DatabaseFailure = { code: string; message: string; detail?: string; hint?: string };

/**
 * `isAnonymous` matters only for a missing permission: 401 tells a guest to sign in, 403 tells an
 * account that it may not.
 */
export function errorResponse(error: unknown, isAnonymous: boolean): Response {
  const { status, code, message, details, hint } = toRestError(error, isAnonymous);
  return new Response(JSON.stringify({ code, details, hint, message }), {
    status,
    headers: { "content-type": "application/json; charset=utf-8", ...ANSWER_HEADERS },
  });
}

function toRestError(error: unknown, isAnonymous: boolean): RestError {
  if (error instanceof RestError) return error;
  if (isDiskFull(error)) return new RestError(503, "53100", DISK_FULL);
  if (error instanceof Unacceptable) {
    return new RestError(error.status, "PGRST102", error.message);
  }
  if (error instanceof NoRoom) return new RestError(429, "PGRST000", error.message);
  // A code such as ECONNREFUSED is longer than five characters, so a lost connection ends up here.
  if (!isDatabaseFailure(error)) {
    console.error(error);
    // Of a server with two addresses the error names neither in its words.
    const isLost = /connect|terminated|socket|ECONN/i.test(
      `${error} ${(error as { code?: string } | null)?.code}`,
    );
    return isLost
      ? new RestError(503, "PGRST000", UNREACHABLE)
      : new RestError(500, "PGRST000", "The server failed");
  }
  // Its server is being restarted.
  if (/^57P0[1-3]$/.test(error.code)) return new RestError(503, error.code, UNREACHABLE);
  // PostgreSQL's code for a cancelled statement, which includes one that ran into its time limit.
  if (error.code === "57014") {
    const message = "This took too long and was stopped. Ask for less at a time.";
    return new RestError(500, error.code, message);
  }
  if (error.code === LOCKED) {
    const message = "Somebody else is changing this right now. Please try again in a moment.";
    return new RestError(503, error.code, message);
  }
  // The status would be 400 without this case as well; it replaces the message and keeps the
  // detail.
  if (error.code === "22003") {
    const message = "One of these numbers is too large, or leads to one that is.";
    return new RestError(400, error.code, message, error.detail || null);
  }
  // The number is captured as text, and "0" is truthy, so a result without rows is caught here
  // too.
  const rows = /"single row expected, got (\d+)"/.exec(error.message)?.[1];
  if (rows) return notSingular(Number(rows));
  // A limit of 1 reads "At most one row is changed at once", a limit of 20 "At most 20 rows are
  // changed at once".
  const most = /"at most (\d+) rows expected, got \d+"/.exec(error.message)?.[1];
  if (most) {
    const rows = most === "1" ? "one row is" : `${most} rows are`;
    return new RestError(413, "PGRST102", `At most ${rows} changed at once`);
  }
  return new RestError(
    statusOf(error.code, isAnonymous),
    error.code,
    error.message,
    // PostgreSQL shows the whole row that a table refuses, also to those who may not read it.
    error.detail?.startsWith("Failing row contains") ? null : error.detail || null,
    error.hint || null,
  );
}

export function notSingular(rows: number): RestError {
  const message = "Cannot coerce the result to a single JSON object";
  return new RestError(406, "PGRST116", message, `The result contains ${rows} rows`);
}

/**
 * Five digits or capitals are the form of an SQLSTATE. The class of the error isn't asked, since
 * drivers have their own.
 */
function isDatabaseFailure(error: unknown): error is DatabaseFailure {
  return (
    error instanceof Error &&
    "code" in error &&
    typeof error.code === "string" &&
    /^[0-9A-Z]{5}$/.test(error.code)
  );
}

/**
 * Keys are whole codes or their first two characters, the class. A whole code wins: 25006 gives
 * 405, while 25001 falls back to "25" and gives 500. 23502 has neither entry and gives 400.
 */
const STATUS: Record<string, number> = {
  "08": 503,
  "09": 500,
  "0L": 403,
  "0P": 403,
  "23503": 409,
  "23505": 409,
  "25006": 405,
  "25": 500,
  "28": 403,
  "2D": 500,
  "38": 500,
  "39": 500,
  "3B": 500,
  "40": 500,
  "42883": 404,
  "42P01": 404,
  "42P17": 500,
  "53400": 500,
  "53": 503,
  "54": 500,
  "55": 500,
  "57": 500,
  "58": 500,
  F0: 500,
  HV: 500,
  P0001: 400,
  P0: 500,
  XX: 500,
};

function statusOf(code: string, isAnonymous: boolean): number {
  if (code === "42501") return isAnonymous ? 401 : 403;
  // A function in the database can choose the status itself: the code PT402 gives 402. This goes
  // ahead of the table.
  const chosen = /^PT([1-5]\d\d)$/.exec(code)?.[1];
  if (chosen) return Number(chosen);
  return STATUS[code] ?? STATUS[code.slice(0, 2)] ?? 400;
}
