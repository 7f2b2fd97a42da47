export class NoRoom extends Error {
  constructor() {
    super("Too much arrives at once. Wait a minute and try again.");
  }
}

/** What one request holds in memory, until it is over. */
export type Holding = {
  /** Throws `NoRoom` where there is none for so many bytes. */
  take(bytes: number): void;
  /** Counts what has to be held in any case, or what no longer is. */
  add(bytes: number): void;
  free(): void;
};

/** A limit for what many requests hold in memory together: whoever sends or takes a film slowly may need minutes for it. One sender gets a part of it, so that others find room: an address, a restaurant. */
export function createMemory(most: number, shareOfOne = 0.5) {
  const held = new Map<string, number>();
  let all = 0;
  return {
    hold(sender: string | string[] = ""): Holding {
      const senders = [sender].flat();
      let own = 0;
      const add = (bytes: number) => {
        all += bytes;
        own += bytes;
        for (const one of senders) {
          const its = (held.get(one) ?? 0) + bytes;
          if (its) held.set(one, its);
          else held.delete(one);
        }
      };
      return {
        take(bytes) {
          const its = Math.max(0, ...senders.map((one) => held.get(one) ?? 0)) + bytes;
          if (all + bytes > most || its > most * shareOfOne) throw new NoRoom();
          add(bytes);
        },
        add,
        free: () => add(-own),
      };
    },
  };
}

export type Memory = ReturnType<typeof createMemory>;

/** The same bytes, counted as they pass. */
export function counted(
  body: ReadableStream<Uint8Array>,
  count: (bytes: number) => void,
): ReadableStream<Uint8Array> {
  return body.pipeThrough(
    new TransformStream({
      transform(part, controller) {
        count(part.length);
        controller.enqueue(part);
      },
    }),
  );
}

/** A long text comes as one piece, which nobody takes at once. */
const PIECE = 1024 * 1024;

/** The same answer; `onTaken` is called when it has been taken, or given up. */
export function untilTaken(answer: Response, onTaken: () => void): Response {
  if (!answer.body) {
    onTaken();
    return answer;
  }
  let isOver = false;
  const over = () => {
    if (!isOver) onTaken();
    isOver = true;
  };
  const reader = answer.body.getReader();
  let left = new Uint8Array();
  const body = new ReadableStream<Uint8Array>(
    {
      async pull(controller) {
        try {
          const next = left.length ? { done: false, value: left } : await reader.read();
          if (!next.done && next.value) {
            controller.enqueue(next.value.subarray(0, PIECE));
            left = next.value.subarray(PIECE);
            return;
          }
          controller.close();
        } catch (error) {
          controller.error(error);
        }
        over();
      },
      cancel(reason) {
        over();
        return reader.cancel(reason);
      },
    },
    { highWaterMark: 0 },
  );
  return new Response(body, answer);
}
