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
function standIn<Place extends object>(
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
    const standing = { ...place, go };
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

/** Who has done long pieces of work gets no second place beside his first. */
const LONG_MS = 20;
/** After so long half of what somebody has used is forgotten. */
const HALF_FORGOTTEN_MS = 5_000;
/** Whoever keeps at it has used so much with a third of all time. */
const MUCH_MS = 2_400;

/** A piece of work that everybody notices. */
const VERY_LONG_MS = 1_000;
/** After so much of it within a few minutes a person pauses for four times as long as his last one took. */
const MOST_VERY_LONG_MS = 5_000;
const HALF_RESTED_MS = 60_000;

type Charge = (ms: number) => void;
type Waiting = { person: string; go(): void };
type Asker = { used: number; at: number; last: number; running: number; waiting: Waiting[] };

/**
 * Does so many pieces of work at once. Of those who wait, whoever has used the least time of late comes first: who asks for
 * long answers without end keeps the others waiting for one of them, and not for all. Where `leavesRoom`, nobody goes on
 * using more than a third of the time. Where the person is known, only he pauses, and not the tills beside him.
 */
export function createFairTurns(most: number, leavesRoom = false) {
  const askers = new Map<string, Asker>();
  const tired = new Map<string, { used: number; at: number; until: number }>();
  let running = 0;
  let lastEnd = 0;

  const isAwake = ({ person }: Waiting) => {
    const rest = tired.get(person);
    return !rest || rest.until <= performance.now();
  };

  function tire(person: string, worked: number, now: number) {
    for (const [name, { at }] of tired) if (now - at > 10 * HALF_RESTED_MS) tired.delete(name);
    const { used, at } = tired.get(person) ?? { used: 0, at: now };
    const much = used * 0.5 ** ((now - at) / HALF_RESTED_MS) + worked;
    const pause = much > MOST_VERY_LONG_MS ? 4 * worked : 0;
    tired.set(person, { used: much, at: now, until: now + pause });
    if (pause) setTimeout(goOn, pause + 1);
  }

  const usedBy = (asker: Asker, now: number) =>
    asker.used * 0.5 ** ((now - asker.at) / HALF_FORGOTTEN_MS);

  function goOn() {
    const now = performance.now();
    while (running < most) {
      let next: Asker | undefined;
      for (const [who, asker] of askers) {
        const isIdle = !asker.waiting.length && !asker.running;
        if (isIdle && usedBy(asker, now) < 1) askers.delete(who);
        const isServed = asker.running > 0 && asker.last > LONG_MS;
        if (isServed || !asker.waiting.some(isAwake)) continue;
        if (!next || usedBy(asker, now) < usedBy(next, now)) next = asker;
      }
      if (!next) return;
      const [chosen] = next.waiting.splice(next.waiting.findIndex(isAwake), 1);
      next.running++;
      running++;
      chosen?.go();
    }
  }

  /**
   * Work that waits for turns of its own passes `charge` on to them: so it counts what it has used, and not how it waited.
   * Who is `gone` before his turn leaves the queue.
   */
  return async <T>(
    who: string,
    work: (charge: Charge) => Promise<T>,
    { charge, person = "", gone }: { charge?: Charge; person?: string; gone?: AbortSignal } = {},
  ): Promise<T> => {
    const asker = askers.get(who) ?? { used: 0, at: 0, last: 0, running: 0, waiting: [] };
    askers.set(who, asker);
    const turn = standIn(asker.waiting, { person }, gone);
    goOn();
    await turn.catch((error) => {
      charge?.(0);
      throw error;
    });
    const start = performance.now();
    let charged: number | undefined;
    try {
      return await work((ms) => {
        charged = ms;
      });
    } finally {
      const now = performance.now();
      // What began beside another's work has waited for its end.
      asker.last = charged ?? now - Math.max(start, lastEnd);
      charge?.(asker.last);
      asker.used = usedBy(asker, now) + asker.last;
      asker.at = now;
      lastEnd = now;
      if (person && asker.last > VERY_LONG_MS) tire(person, asker.last, now);
      running--;
      const leave = () => {
        asker.running--;
        goOn();
      };
      const isMuch = leavesRoom && asker.last > LONG_MS && asker.used > MUCH_MS;
      if (isMuch) setTimeout(leave, 2 * asker.last);
      else asker.running--;
      goOn();
    }
  };
}
