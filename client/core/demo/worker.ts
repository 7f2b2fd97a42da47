import { type Answer, channels, type Hello, type News, type Question } from "./messages";
import { answerQuestion } from "./owner";

const me = Math.random().toString(36).slice(2);

// A shared worker is the only one by its nature; of several others, the one that gets the lock is on duty.
const isShared = "onconnect" in self;
if (isShared || !navigator.locks) serve();
else {
  navigator.locks.request("dizodad.demo", () => {
    serve();
    return new Promise(() => {});
  });
}

function serve() {
  const questions = new BroadcastChannel(channels.questions);
  const news = new BroadcastChannel(channels.news);
  const tabs = new Map<string, BroadcastChannel>();

  questions.onmessage = async ({ data }: MessageEvent<Question | Hello>) => {
    if ("hello" in data) return tell({ worker: me });
    const reply = tabs.get(data.tab) ?? new BroadcastChannel(channels.answers(data.tab));
    tabs.set(data.tab, reply);
    reply.postMessage(await answer(data));
  };
  tell({ worker: me });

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

  function tell(what: News) {
    news.postMessage(what);
  }
}
