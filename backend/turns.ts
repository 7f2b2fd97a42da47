/** Does one piece of work after the other, in the order in which they were asked for. */
export function createTurns() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => Promise<T>): Promise<T> => {
    const result = last.then(work);
    last = result.catch(() => {});
    return result;
  };
}

/** Does so many pieces of work at once for everybody who asks. What is beyond that waits behind their own. */
export function createQueues(most: number) {
  const queues = new Map<string, { running: number; waiting: (() => void)[] }>();
  return async <T>(who: string, work: () => Promise<T>): Promise<T> => {
    const queue = queues.get(who) ?? { running: 0, waiting: [] };
    queues.set(who, queue);
    // Whoever is called from the queue takes over the place of the one who has finished.
    if (queue.running === most) await new Promise<void>((go) => queue.waiting.push(go));
    else queue.running++;
    try {
      return await work();
    } finally {
      const next = queue.waiting.shift();
      if (next) next();
      else if (--queue.running === 0) queues.delete(who);
    }
  };
}
