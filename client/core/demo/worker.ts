/*
 * Runs the demo's back end in a worker and answers the tabs over broadcast channels. Questions
 * from all tabs arrive on one channel, while each tab gets its answers and socket messages on its
 * own; news goes to everybody. A socket is kept under its tab and number until either side closes
 * it.
 */
import { httpsOnly } from "../device/https-only";
import {
  type Answer,
  channels,
  type Hello,
  type News,
  type Question,
  type SocketMessage,
} from "./messages";
import { answerQuestion, connectSocket, openAhead } from "./owner";

const me = Math.random().toString(36).slice(2);

// A shared worker is the only one by its nature; of several others, the one that gets the lock is on duty.
const isShared = "onconnect" in self;
const { locks } = httpsOnly();
if (isShared || !locks) serve();
else {
  // The promise never settles, so the lock is held for as long as this worker lives. When it ends,
  // the browser gives the lock to the next one waiting, which then starts to serve.
  locks.request("dizodad.demo", () => {
    serve();
    return new Promise(() => {});
  });
}

function serve() {
  const questions = new BroadcastChannel(channels.questions);
  const news = new BroadcastChannel(channels.news);
  const tabs = new Map<string, BroadcastChannel>();
  const sockets = new Map<string, { hear(text: string): void; end(): void }>();

  questions.onmessage = async ({ data }: MessageEvent<Question | SocketMessage | Hello>) => {
    if ("hello" in data) tell({ worker: me });
    else if ("socket" in data) passOn(data);
    else answersFor(data.tab).postMessage(await answer(data));
  };
  tell({ worker: me });
  openAhead();

  // Never rejects: a failure becomes an answer with an error, so the tab isn't left waiting. The
  // body is read in full first, as a Response can't be posted.
  async function answer({ id, url, ...init }: Question): Promise<Answer> {
    try {
      const response = await answerQuestion(new Request(url, init), tell);
      const body = response.body ? await response.arrayBuffer() : null;
      return { id, status: response.status, headers: [...response.headers], body };
    } catch (error) {
      console.error(error);
      return { id, error: error instanceof Error ? error.message : String(error) };
    }
  }

  function passOn(message: SocketMessage) {
    const { tab, socket: id } = message;
    const key = `${tab} ${id}`;
    if ("text" in message) return sockets.get(key)?.hear(message.text);
    if ("closed" in message) return sockets.get(key)?.end();

    const tell = (what: { text: string } | { closed: true }) =>
      answersFor(tab).postMessage({ ...what, tab, socket: id } satisfies SocketMessage);
    // What arrives while the database still opens waits here.
    const early: string[] = [];
    const ends = {
      hear(text: string) {
        early.push(text);
      },
      end() {
        sockets.delete(key);
      },
    };
    sockets.set(key, ends);
    connectSocket(
      {
        send: (text) => tell({ text }),
        close() {
          tell({ closed: true });
          ends.end();
        },
        onMessage(handler) {
          // From here on texts go straight to the handler; those that came early follow at once,
          // in their order.
          ends.hear = handler;
          early.forEach(handler);
        },
        onClose(handler) {
          ends.end = () => {
            sockets.delete(key);
            handler();
          };
        },
      },
      message.address,
    );
  }

  function answersFor(tab: string) {
    const known = tabs.get(tab) ?? new BroadcastChannel(channels.answers(tab));
    tabs.set(tab, known);
    return known;
  }

  function tell(what: News) {
    news.postMessage(what);
  }
}
