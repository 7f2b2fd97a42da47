import { createQueues } from "../turns";
import type { Channel } from "./followers";

/** A change as JSON text for each person who may read it, and the channels that want it. */
export type News = {
  wanted: Map<Channel, number[]>;
  texts: Map<string, string>;
};

/**
 * So many messages about one restaurant may wait to be sent: fifty changes for all tabs of three hundred devices. Where there
 * are more, as when a whole menu changes, those who follow must join again and read it anew.
 */
const MOST_WAITING = 50_000;
/** Whoever tells many of much lets requests pass in between. */
const BREATH_MS = 5;
const REST_MS = 5;

/** Sends news to their followers. Each restaurant has a queue of its own, so none waits until others have heard of much. */
export function createTelling(isFollowing: (channel: Channel) => boolean) {
  const inTurn = createQueues(1);
  const waiting = new Map<string, number>();

  function count(place: string, messages: number) {
    const now = (waiting.get(place) ?? 0) + messages;
    if (now) waiting.set(place, now);
    else waiting.delete(place);
  }

  async function send(news: News[]) {
    let breath = performance.now();
    for (const { wanted, texts } of news) {
      for (const [channel, ids] of wanted) {
        const text = texts.get(channel.person);
        if (text && isFollowing(channel)) channel.onChange(ids, text);
        if (performance.now() - breath < BREATH_MS) continue;
        await new Promise((resolve) => setTimeout(resolve, REST_MS));
        breath = performance.now();
      }
    }
  }

  return {
    hasRoom: (place: string, messages: number) =>
      (waiting.get(place) ?? 0) + messages <= MOST_WAITING,
    async tell(place: string, news: News[]) {
      const messages = news.reduce((sum, { wanted }) => sum + wanted.size, 0);
      count(place, messages);
      try {
        await inTurn(place, () => send(news));
      } catch (error) {
        console.error("Realtime:", error);
      } finally {
        count(place, -messages);
      }
    },
  };
}
