type Options<Job> = {
  /** False when nobody answered. What the server refuses is settled too. */
  deliver: (key: string, job: Job) => Promise<boolean>;
  /** Where jobs outlast a reload. */
  memory: { read: () => [string, Job][] | null; write: (jobs: [string, Job][]) => void };
  /** Screens read again what has changed. Until then the jobs are kept, so that nothing jumps back for a moment. */
  onDelivered: () => Promise<unknown>;
};

const PAUSE_MS = 3000;

/**
 * Keeps what somebody did while nobody answered, and brings it to the server when it is there again. A job may have
 * arrived already and its answer got lost: it must do nothing the second time.
 */
export function createOutbox<Job>({ deliver, memory, onDelivered }: Options<Job>) {
  let jobs: ReadonlyMap<string, Job> = new Map(memory.read());
  let delivering: Promise<void> | undefined;
  let next: ReturnType<typeof setTimeout> | undefined;
  const listeners = new Set<() => void>();

  function set(changed: ReadonlyMap<string, Job>) {
    jobs = changed;
    memory.write([...jobs]);
    for (const listener of listeners) listener();
  }

  async function deliverAll(): Promise<void> {
    const underWay = [...jobs];
    for (const [key, job] of underWay) {
      if (!(await deliver(key, job))) {
        next = setTimeout(resume, PAUSE_MS);
        return;
      }
    }
    await onDelivered();
    // Something newer may have taken a job's place meanwhile.
    const done = new Map(underWay);
    set(new Map([...jobs].filter(([key, job]) => done.get(key) !== job)));
    if (jobs.size > 0) return deliverAll();
  }

  async function resume() {
    clearTimeout(next);
    if (jobs.size === 0) return;
    delivering ??= deliverAll().finally(() => {
      delivering = undefined;
    });
    await delivering;
  }

  return {
    jobs: () => jobs,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    /** Of one thing only the last wish counts. */
    put(wishes: readonly (readonly [string, Job])[]) {
      set(new Map([...jobs, ...wishes]));
      clearTimeout(next);
      next = setTimeout(resume, PAUSE_MS);
    },
    resume,
  };
}
export type Outbox<Job> = ReturnType<typeof createOutbox<Job>>;
