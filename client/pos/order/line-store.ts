import { isUnanswered } from "../../core/backend/lost-connection";
import { newId } from "../../core/new-id";
import {
  type LineChange,
  type LineEdit,
  newsOf,
  type OrderLine,
  type SentRound,
  withChange,
} from "./lines";

type Answer<Data = unknown> = {
  data: Data | null;
  error: { message: string } | null;
  status: number;
};
type StoredQuantity = Pick<OrderLine, "id" | "qty" | "status">;

/** The writes of single lines. Each can be repeated after a lost reply without doing more. */
export type LineWrites = {
  /** Enters lines that aren't there yet, and answers which those were. */
  enter(lines: readonly OrderLine[]): PromiseLike<Answer<{ id: string }[]>>;
  /** With a known quantity it changes the line only while it is unsent and has that quantity. */
  change(id: string, change: LineChange, known?: number): PromiseLike<Answer<{ id: string }[]>>;
  remove(id: string): PromiseLike<Answer>;
  find(id: string): PromiseLike<Answer<StoredQuantity[]>>;
};

type Options = {
  writes: LineWrites;
  /** `isOld`: it was typed while there was no connection. Nobody looks at it any more, so it stands in `missed`. */
  onRefused: (reason: string, isOld: boolean) => void;
  /** Where typed lines outlast a reload. */
  memory: Memory<LineEdit>;
  /** And where those do that were refused, until somebody has read it. */
  missedMemory: Memory<MissedLine>;
  currency?: string;
};
export type Memory<Kept> = { read: () => Kept[] | null; write: (all: readonly Kept[]) => void };

export type LineState = {
  edits: readonly LineEdit[];
  rounds: readonly SentRound[];
  /** The last write did not get through. */
  isCutOff: boolean;
  /** What guests ordered while there was no connection, and the server refused when it was back. */
  missed: readonly MissedLine[];
};
export type MissedLine = { id: string; orderId: string; dish: string; reason: string };

const FIRST_RETRY_MS = 1000;
const LAST_RETRY_MS = 4000;
/** The line is drawn before it is sent: on a slow tablet asking the server would hold it up. */
const DRAWING_MS = 100;
const wantedQuantity = ({ line, change }: LineEdit) => change.qty ?? line.qty;
const isUnsaved = ({ savedAt }: LineEdit) => savedAt === undefined;

/**
 * Takes what staff type at once and brings it to the server in the background: one order's writes one after
 * another, and all that came up meanwhile in the next one. Without a connection it waits and tries again.
 */
export function createLineStore(options: Options) {
  const { writes, onRefused, memory, missedMemory, currency } = options;
  let state: LineState = {
    edits: (memory.read() ?? []).map((edit) => ({ ...edit, isTried: true })),
    rounds: [],
    isCutOff: false,
    missed: missedMemory.read() ?? [],
  };
  const kept = new Set(state.edits.map(({ id }) => id));
  let clock = 0;
  let retryAfter = FIRST_RETRY_MS;
  let retry: ReturnType<typeof setTimeout> | undefined;
  const listeners = new Set<() => void>();
  const readers = new Set<(orderId: string) => void>();
  const running = new Map<string, Promise<boolean>>();
  const held = new Set<string>();

  function set(next: Partial<LineState>) {
    keep(next);
    for (const listener of listeners) listener();
  }

  /** What became of a line that the screen shows already: drawing the till anew would only hold up the next tap. */
  function keep(next: Partial<LineState>) {
    const { edits, missed } = state;
    state = { ...state, ...next };
    if (state.missed !== missed) missedMemory.write(state.missed);
    if (state.edits !== edits) memory.write(state.edits.filter(isUnsaved));
  }

  const find = (id: string) => state.edits.find((edit) => edit.id === id);
  const drop = (id: string) => set({ edits: state.edits.filter((edit) => edit.id !== id) });

  const withEdit = (edit: LineEdit) => ({
    edits: state.edits.some(({ id }) => id === edit.id)
      ? state.edits.map((other) => (other.id === edit.id ? edit : other))
      : [...state.edits, edit],
  });
  const put = (edit: LineEdit) => set(withEdit(edit));

  /** Keeps one more wish for a line, and brings it to the server. */
  function edit(line: OrderLine, wish: Pick<Partial<LineEdit>, "change" | "isRemoved">) {
    const known = find(line.id);
    if (wish.isRemoved && known && !known.isStored && !known.isTried) return drop(line.id);
    put({
      id: line.id,
      line,
      isEntered: false,
      isStored: true,
      isTried: false,
      isRemoved: false,
      ...known,
      ...wish,
      change: { ...known?.change, ...wish.change },
      revision: (known?.revision ?? 0) + 1,
      savedAt: undefined,
    });
    saveSoon(line.order_id);
  }

  function enter(line: OrderLine) {
    const flags = { isEntered: true, isStored: false, isTried: false, isRemoved: false };
    put({ id: line.id, line, change: {}, ...flags, revision: 1 });
    saveSoon(line.order_id);
  }

  const saveSoon = (orderId: string) => setTimeout(save, DRAWING_MS, orderId);

  /** Brings everything typed on an order to the server. False without a connection. */
  function save(orderId: string): Promise<boolean> {
    const underWay = running.get(orderId);
    if (underWay) return underWay;
    if (held.has(orderId)) return Promise.resolve(true);
    const work = saveAll(orderId).finally(() => running.delete(orderId));
    running.set(orderId, work);
    return work;
  }

  async function saveAll(orderId: string) {
    let hasWritten = false;
    while (true) {
      const unsaved = state.edits.filter((e) => e.line.order_id === orderId && isUnsaved(e));
      if (unsaved.length === 0 || !(await writeOnce(unsaved))) {
        const isDone = unsaved.length === 0;
        if (isDone && state.isCutOff) set({ isCutOff: false });
        if (!isDone) tryLater();
        if (hasWritten) for (const read of readers) read(orderId);
        return isDone;
      }
      hasWritten = true;
      retryAfter = FIRST_RETRY_MS;
    }
  }

  function tryLater() {
    set({ isCutOff: true });
    clearTimeout(retry);
    retry = setTimeout(resume, retryAfter);
    retryAfter = Math.min(retryAfter * 2, LAST_RETRY_MS);
  }

  function resume() {
    clearTimeout(retry);
    const waiting = new Set(state.edits.filter(isUnsaved).map((e) => e.line.order_id));
    return Promise.all([...waiting].map(save));
  }

  /** False when the server could not be reached; what it refuses is settled too. */
  async function writeOnce(unsaved: readonly LineEdit[]): Promise<boolean> {
    const fresh = unsaved.filter((e) => !e.isStored && !e.isRemoved);
    const rest = unsaved.filter((e) => !fresh.includes(e));
    const answers = await Promise.all([
      fresh.length === 0 || enterLines(fresh),
      ...rest.map((e) => (e.isRemoved ? removeLine(e) : changeLine(e))),
    ]);
    return answers.every(Boolean);
  }

  async function enterLines(fresh: readonly LineEdit[]): Promise<boolean> {
    const ids = new Set(fresh.map(({ id }) => id));
    keep({ edits: state.edits.map((e) => (ids.has(e.id) ? { ...e, isTried: true } : e)) });
    const answer = await writes.enter(fresh.map(({ line, change }) => ({ ...line, ...change })));
    if (isUnanswered(answer)) return false;
    if (answer.error && fresh.length > 1) {
      // One dish that is sold out must not keep the others off the order.
      for (const one of fresh) if (!(await enterLines([one]))) return false;
      return true;
    }
    if (answer.error) {
      refuse(fresh[0] as LineEdit, answer.error.message);
      return true;
    }
    const entered = new Set(answer.data?.map(({ id }) => id));
    for (const sent of fresh) {
      const current = find(sent.id);
      if (entered.has(sent.id)) saved(sent);
      // An earlier try had arrived after all, perhaps with less than is wanted now.
      else if (current) put({ ...current, isStored: true });
    }
    return true;
  }

  async function changeLine(sent: LineEdit): Promise<boolean> {
    const { qty, ...rest } = sent.change;
    if (Object.keys(rest).length > 0) {
      const answer = await writes.change(sent.id, rest);
      if (isUnanswered(answer)) return false;
      if (answer.error) {
        refuse(sent, answer.error.message);
        return true;
      }
    }
    if (!sent.isTried && (qty ?? sent.line.qty) === sent.line.qty) {
      saved(sent);
      return true;
    }
    const current = find(sent.id);
    if (current) keep(withEdit({ ...current, isTried: true }));
    const answer = await writes.change(sent.id, { qty: wantedQuantity(sent) }, sent.line.qty);
    if (isUnanswered(answer)) return false;
    if (answer.error) refuse(sent, answer.error.message);
    else if (answer.data?.length) saved(sent);
    else return adjustQuantity(sent);
    return true;
  }

  /** The line isn't as it was when staff changed it: a colleague was faster, or our own lost write. */
  async function adjustQuantity(sent: LineEdit): Promise<boolean> {
    const answer = await writes.find(sent.id);
    if (isUnanswered(answer)) return false;
    const stored = answer.data?.[0];
    const current = find(sent.id);
    if (!current) return true;
    const { line, change } = current;
    const added = wantedQuantity(current) - line.qty;
    // After a lost reply the wanted number is the whole truth; else both people's taps count.
    const goal = sent.isTried ? wantedQuantity(current) : (stored?.qty ?? 0) + added;

    if (stored?.status === "draft") {
      put({
        ...current,
        line: withChange(line, { qty: stored.qty }, currency),
        change: { ...change, qty: Math.max(1, goal) },
        isTried: false,
      });
      return true;
    }
    // Sent to the kitchen or taken off meanwhile: what was added goes on a line of its own.
    drop(sent.id);
    const more = stored ? goal - stored.qty : added;
    if (more > 0) {
      const another = withChange(line, { ...change, qty: more }, currency);
      enter({ ...another, id: newId(), status: "draft", source: "staff" });
    }
    return true;
  }

  async function removeLine(sent: LineEdit): Promise<boolean> {
    const answer = await writes.remove(sent.id);
    if (isUnanswered(answer)) return false;
    if (answer.error) refuse(sent, answer.error.message);
    else saved(sent);
    return true;
  }

  function saved(sent: LineEdit) {
    const current = find(sent.id);
    if (!current) return;
    const next = withEdit({
      ...current,
      line: withChange(current.line, sent.change, currency),
      isStored: true,
      isTried: false,
      savedAt: current.revision === sent.revision ? ++clock : undefined,
    });
    // Without a connection the screen counts what waits.
    if (state.isCutOff) set(next);
    else keep(next);
  }

  function refuse(edit: LineEdit, reason: string) {
    const { id, line } = edit;
    const isOld = state.isCutOff || kept.has(id);
    const note = { id, orderId: line.order_id, dish: newsOf(edit), reason };
    // One step for both: a page that closes meanwhile forgets neither.
    set({
      edits: state.edits.filter((other) => other.id !== id),
      ...(isOld && { missed: [...state.missed.filter((other) => other.id !== id), note] }),
    });
    onRefused(reason, isOld);
  }

  return {
    state: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    /** Calls back when an order has changed on the server and should be read again. */
    onSaved(read: (orderId: string) => void) {
      readers.add(read);
      return () => void readers.delete(read);
    },
    enter,
    change: (line: OrderLine, change: LineChange) => edit(line, { change }),
    remove: (line: OrderLine) => edit(line, { isRemoved: true }),
    save,
    resume,
    forgetMissed: () => set({ missed: [] }),

    /**
     * Runs an action on the order once the server has everything typed. Its lines count as sent from now on,
     * and later taps wait until it is done, so that they don't slip into the same round.
     */
    async send(orderId: string, lineIds: readonly string[], action: () => Promise<boolean>) {
      const round: SentRound = { orderId, lineIds };
      const others = () => state.rounds.filter(({ lineIds: ids }) => ids !== lineIds);
      set({ rounds: [...state.rounds, round] });
      let isSent = false;
      try {
        if (!(await save(orderId))) return "unsaved";
        held.add(orderId);
        isSent = await action();
        return isSent ? "sent" : "refused";
      } finally {
        held.delete(orderId);
        set({ rounds: isSent ? [...others(), { ...round, doneAt: ++clock }] : others() });
        save(orderId);
      }
    },

    /** To be asked before the order is read: tells what the answer will contain. */
    now: () => clock,
    /** What an answer contains needn't be remembered here. */
    forget(orderId: string, readAt: number) {
      const isOld = (moment: number | undefined) => moment !== undefined && moment <= readAt;
      const edits = state.edits.filter((e) => e.line.order_id !== orderId || !isOld(e.savedAt));
      const rounds = state.rounds.filter((r) => r.orderId !== orderId || !isOld(r.doneAt));
      if (edits.length < state.edits.length || rounds.length < state.rounds.length) {
        keep({ edits, rounds });
      }
    },
  };
}
export type LineStore = ReturnType<typeof createLineStore>;
