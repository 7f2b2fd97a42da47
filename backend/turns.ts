/** Does one piece of work after the other, in the order in which they were asked for. */
export function createTurns() {
  let last: Promise<unknown> = Promise.resolve();
  return <T>(work: () => Promise<T>): Promise<T> => {
    const result = last.then(work);
    last = result.catch(() => {});
    return result;
  };
}

/** Asks one question after the other. All that come meanwhile are asked together. */
export function inOneGo<Question, Answer>(
  ask: (questions: Question[]) => Promise<(question: Question) => Answer>,
) {
  const turns = createTurns();
  let next: { questions: Question[]; answers: Promise<(question: Question) => Answer> } | undefined;
  return async (question: Question): Promise<Answer> => {
    if (!next) {
      const questions: Question[] = [];
      const answers = turns(() => {
        next = undefined;
        return ask(questions);
      });
      next = { questions, answers };
    }
    next.questions.push(question);
    const answerTo = await next.answers;
    return answerTo(question);
  };
}

/** What becomes of work that nobody waits for any more, in the words of PostgreSQL, which stops some of it. */
export const hungUp = () => Object.assign(new Error("The sender has hung up"), { code: "57014" });

/** Waits in a line until called from it. Who is `gone` leaves it at once. */
export function standIn<Place extends object>(
  line: (Place & { go(): void })[],
  place: Place,
  gone?: AbortSignal,
) {
  return new Promise<void>((resolve, reject) => {
    if (gone?.aborted) return reject(hungUp());
    const leave = () => {
      line.splice(line.indexOf(standing), 1);
      reject(hungUp());
    };
    const go = () => {
      gone?.removeEventListener("abort", leave);
      resolve();
    };
    const standing = Object.assign(place, { go });
    line.push(standing);
    gone?.addEventListener("abort", leave);
  });
}

/** Does so many pieces of work at once for everybody who asks. What is beyond that waits behind their own. */
export function createQueues(most: number) {
  const queues = new Map<string, { running: number; waiting: { go(): void }[] }>();
  return async <T>(who: string, work: () => Promise<T>, gone?: AbortSignal): Promise<T> => {
    const queue = queues.get(who) ?? { running: 0, waiting: [] };
    queues.set(who, queue);
    // Whoever is called from the queue takes over the place of the one who has finished.
    if (queue.running === most) await standIn(queue.waiting, {}, gone);
    else queue.running++;
    try {
      return await work();
    } finally {
      const next = queue.waiting.shift();
      if (next) next.go();
      else if (--queue.running === 0) queues.delete(who);
    }
  };
}
