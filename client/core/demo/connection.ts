import type { Socket } from "../../../backend/realtime";
import { getAppMode } from "../backend/app-mode";
import {
  type Answer,
  channels,
  type Hello,
  type News,
  type Question,
  type SocketMessage,
} from "./messages";
import { hasEnded, readDemoSession, writeDemoSession } from "./session";
import { openSharedWorker } from "./shared-worker";

export const PUBLIC_DEMO_SESSION_ENDED_EVENT = "dizodad:public-demo-session-ended";

/** The demo's back end answers below this address; no request to it leaves the browser. */
export const sandboxAddress = "http://demo.invalid";
export const sandboxKey = "demo";
/** This tab's name among the tabs of the browser. */
export const tab = Math.random().toString(36).slice(2);

/** Pictures that were uploaded in the demo: pages can't load them from an address without a server. */
const storedFiles = new Map<string, string>();

export function publicDemoMediaUrl(bucket: string, path: string): string | null {
  return storedFiles.get(`${bucket}/${path}`) ?? null;
}

type Pending = {
  question: Question;
  sentTo?: string;
  resolve(response: Response): void;
  reject(error: Error): void;
};

let connection: ReturnType<typeof connect> | undefined;

/** The `fetch` of the demo's clients. */
export const sandboxFetch: typeof fetch = async (input, init) => {
  const request = new Request(input, init);
  const hasBody = request.method !== "GET" && request.method !== "HEAD";
  return reachWorker().ask({
    url: request.url,
    method: request.method,
    headers: [...request.headers],
    body: hasBody ? await request.arrayBuffer() : null,
  });
};

/** The realtime connection of the demo's clients. */
export function connectSandbox(socket: Socket, address: string) {
  reachWorker().open(socket, address);
}

function reachWorker() {
  if (!connection) {
    connection = connect();
    watchSession();
  }
  return connection;
}

function connect() {
  const pending = new Map<number, Pending>();
  const sockets = new Map<number, Socket>();
  const questions = new BroadcastChannel(channels.questions);
  const news = new BroadcastChannel(channels.news);
  const answers = new BroadcastChannel(channels.answers(tab));
  /** What clients have said on their sockets before a worker was there to hear it. */
  const unheard: SocketMessage[] = [];
  let worker: string | undefined;
  let count = 0;

  news.onmessage = ({ data }: MessageEvent<News>) => {
    if ("file" in data) {
      storedFiles.set(data.file, data.address);
      return;
    }
    if ("endedBy" in data) {
      if (data.endedBy !== tab) announceEnd();
      return;
    }
    if (worker && worker !== data.worker) {
      // The clients connect again, to the new worker.
      for (const socket of sockets.values()) socket.close();
    }
    worker = data.worker;
    for (const waiting of pending.values()) send(waiting);
    for (const message of unheard.splice(0)) questions.postMessage(message);
  };
  answers.onmessage = ({ data }: MessageEvent<Answer | SocketMessage>) => {
    if ("socket" in data) {
      const socket = sockets.get(data.socket);
      if ("text" in data) socket?.send(data.text);
      else socket?.close();
      return;
    }
    const waiting = pending.get(data.id);
    pending.delete(data.id);
    if ("error" in data) waiting?.reject(new Error(data.error));
    else waiting?.resolve(new Response(data.body, data));
  };

  startWorker((error) => {
    for (const { reject } of pending.values()) reject(error);
    pending.clear();
  });
  questions.postMessage({ hello: tab } satisfies Hello);

  function send(waiting: Pending) {
    if (!worker || waiting.sentTo === worker) return;
    const isRead = waiting.question.body === null;
    if (waiting.sentTo && !isRead) {
      // Its worker closed with its tab: whether the write arrived is as uncertain as after a lost connection.
      pending.delete(waiting.question.id);
      waiting.reject(new TypeError("Failed to fetch"));
      return;
    }
    waiting.sentTo = worker;
    questions.postMessage(waiting.question);
  }

  return {
    ask: (question: Omit<Question, "id" | "tab">) =>
      new Promise<Response>((resolve, reject) => {
        const id = ++count;
        const waiting = { question: { ...question, id, tab }, resolve, reject };
        pending.set(id, waiting);
        send(waiting);
      }),

    open(socket: Socket, address: string) {
      const id = ++count;
      const tell = (what: { address: string } | { text: string } | { closed: true }) => {
        const message: SocketMessage = { ...what, tab, socket: id };
        if (worker) questions.postMessage(message);
        else unheard.push(message);
      };
      sockets.set(id, socket);
      socket.onMessage((text) => tell({ text }));
      socket.onClose(() => {
        sockets.delete(id);
        tell({ closed: true });
      });
      tell({ address });
    },
  };
}

/** One worker serves all tabs. Browsers without shared ones get one for each tab, of which one is on duty. */
function startWorker(onError: (error: Error) => void) {
  const fail = (event: ErrorEvent) =>
    onError(new Error(event.message || "The demo could not start in this browser"));
  const worker =
    openSharedWorker() ?? new Worker(new URL("./worker.ts", import.meta.url), { type: "module" });
  worker.onerror = fail;
}

/** Notes every half minute that a tab is open, and ends the session when its time is up. */
function watchSession() {
  check(true);
  setInterval(check, 30_000);

  function check(isOpening = false) {
    const session = readDemoSession();
    if (!session) return;
    const now = Date.now();
    // A laptop that slept with the demo open has not left it: only a page that opens looks at the pause.
    const seenAt = isOpening ? session.seenAt : now;
    if (hasEnded({ ...session, seenAt }, now)) void endSession().finally(announceEnd);
    else writeDemoSession({ ...session, seenAt: now });
  }
}

export async function endSession() {
  writeDemoSession(null);
  await sandboxFetch(`${sandboxAddress}/session`, { method: "DELETE", body: tab });
}

function announceEnd() {
  window.dispatchEvent(new Event(PUBLIC_DEMO_SESSION_ENDED_EVENT));
}

// A visitor who closed the demo and now opens the real restaurant: the demo's data is due for deletion.
const left = readDemoSession();
if (left && getAppMode() !== "public-demo" && hasEnded(left, Date.now())) {
  writeDemoSession(null);
  indexedDB.deleteDatabase("dizodad.demo");
}
