/** Print agents that a user may run beside the browser: QZ Tray on a computer, RawBT on Android. */
export const QZ_TRAY_ADDRESSES = ["wss://localhost:8181", "ws://localhost:8182"];
const RAWBT_ADDRESS = "ws://127.0.0.1:40213";
const RAWBT_PACKAGE = "ru.a402d.rawbtprinter";

export type QzTarget = { host: string; port: number } | { name: string };

export type CompanionResult = {
  ok: boolean;
  error?: string;
  /** The job was handed over, but no word came back: paper may have come out. */
  outcomeUnknown?: boolean;
};

/**
 * The two outcomes are plain values, not functions. Whichever answer settles first counts.
 */
type Conversation<T> = {
  timeoutMs: number;
  onTimeout: T;
  onError: T;
  onOpen: (socket: WebSocket, settle: (answer: T) => void) => void;
  onMessage?: (data: unknown, settle: (answer: T) => void) => void;
};

/** Opens a socket, waits for one answer and closes the socket in every case. */
function converse<T>(address: string, conversation: Conversation<T>): Promise<T> {
  // An address that can't be parsed throws right here, before there is a promise, so callers keep
  // the call itself inside their try.
  const socket = new WebSocket(address);
  return new Promise<T>((settle) => {
    const timer = setTimeout(() => settle(conversation.onTimeout), conversation.timeoutMs);
    socket.onopen = () => conversation.onOpen(socket, settle);
    socket.onmessage = (message) => conversation.onMessage?.(message.data, settle);
    // A close before an answer counts as an error. After an answer, the close that follows merely
    // stops the timer, because a promise settles once and ignores this second value.
    socket.onerror = socket.onclose = () => {
      clearTimeout(timer);
      settle(conversation.onError);
    };
  }).finally(() => socket.close());
}

/**
 * An opened connection is answer enough; nothing is sent.
 */
export async function probeWebSocket(address: string, timeoutMs = 550): Promise<boolean> {
  if (typeof WebSocket === "undefined") return false;
  try {
    return await converse(address, {
      timeoutMs,
      onTimeout: false,
      onError: false,
      onOpen: (_socket, settle) => settle(true),
    });
  } catch {
    return false;
  }
}

function randomLetters(): string {
  // Cuts off the leading "0." and keeps up to eight characters, digits among them.
  return Math.random().toString(36).slice(2, 10);
}

export function buildQzPrintMessage(target: QzTarget, payloadBase64: string): string {
  return JSON.stringify({
    call: "print",
    promise: {},
    params: {
      printer: target,
      options: { copies: 1 },
      data: [{ type: "raw", format: "command", flavor: "base64", data: payloadBase64 }],
    },
    timestamp: Date.now(),
    uid: `kv-${randomLetters()}`,
  });
}

/**
 * Null stands for text that isn't JSON as well as for the answer to another job, so callers can
 * pass over both alike.
 */
function readAnswer(data: unknown, uid: string): { error?: unknown; result?: unknown } | null {
  try {
    const answer = JSON.parse(String(data));
    return answer?.uid === uid ? answer : null;
  } catch {
    return null;
  }
}

export async function sendViaQzTray(
  address: string,
  target: QzTarget,
  payloadBase64: string,
): Promise<CompanionResult> {
  if (typeof WebSocket === "undefined") return { ok: false, error: "WebSocket unavailable" };
  const message = buildQzPrintMessage(target, payloadBase64);
  // The uid is made while the message is built, so it is read back from there to match the answer.
  const { uid } = JSON.parse(message);
  // Tells a certain failure from a doubtful one. If no connection comes about, it stays false and
  // the result is a plain failure. Once the job is sent, a timeout or a closed socket leaves it
  // true, and the result gets outcomeUnknown, so a caller can avoid printing twice.
  let isWaiting = false;
  try {
    const result = await converse<CompanionResult>(address, {
      timeoutMs: 4000,
      onTimeout: { ok: false, error: "QZ Tray timed out" },
      onError: { ok: false, error: "Could not connect to QZ Tray" },
      onOpen: (socket) => {
        socket.send(message);
        isWaiting = true;
      },
      onMessage: (data, settle) => {
        const answer = readAnswer(data, uid);
        // The wait goes on until our own answer or the timeout comes.
        if (!answer) return;
        isWaiting = false;
        settle(answer.error ? { ok: false, error: String(answer.error) } : { ok: true });
      },
    });
    return isWaiting ? { ...result, outcomeUnknown: true } : result;
  } catch (error) {
    return { ok: false, error: (error instanceof Error && error.message) || "QZ Tray error" };
  }
}

/**
 * An empty list can mean no printers, no connection or no answer in time; callers can't tell these
 * apart.
 */
export async function listQzTrayPrinters(address = "ws://localhost:8182"): Promise<string[]> {
  if (typeof WebSocket === "undefined") return [];
  const uid = `kv-find-${Date.now()}`;
  const query = { call: "printers.find", promise: {}, params: {}, timestamp: Date.now(), uid };
  try {
    return await converse<string[]>(address, {
      timeoutMs: 1200,
      onTimeout: [],
      onError: [],
      onOpen: (socket) => socket.send(JSON.stringify(query)),
      onMessage: (data, settle) => {
        const answer = readAnswer(data, uid);
        // An answer without a list doesn't settle anything; the result is then the empty list of
        // the timeout.
        if (Array.isArray(answer?.result)) settle(answer.result.map(String));
      },
    });
  } catch {
    return [];
  }
}

/**
 * True means that the bytes were given to an open socket, not that paper came out.
 */
export async function sendViaRawBtService(bytes: Uint8Array): Promise<boolean> {
  // The short probe finds out within 450 ms that the service isn't there, instead of after the 4
  // seconds below. Its socket is closed again, and the bytes travel over a second one.
  if (!(await probeWebSocket(RAWBT_ADDRESS, 450))) return false;
  try {
    return await converse<boolean>(`${RAWBT_ADDRESS}/`, {
      timeoutMs: 4000,
      onTimeout: false,
      onError: false,
      onOpen: (socket, settle) => {
        socket.send(new Uint8Array(bytes));
        // The service prints what arrived before the close, so the bytes get a moment to leave.
        setTimeout(() => settle(true), 150);
      },
    });
  } catch {
    return false;
  }
}

/**
 * For the payload "QQ==" the link begins with "intent:base64,QQ==#Intent;". Android reads the part
 * after "#Intent;" to find the app that gets the data.
 */
export function rawBtIntentUrl(payloadBase64: string): string {
  return `intent:base64,${payloadBase64}#Intent;scheme=rawbt;package=${RAWBT_PACKAGE};end;`;
}
