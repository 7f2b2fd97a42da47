import type { Database } from "./database";
import { createTurns, hungUp } from "./turns";

/** A database as one engine has it open. It does one thing at a time. */
export type Opened = Omit<Database, "listen" | "places"> & {
  listen(channel: string, onMessage: (payload: string) => void): Promise<unknown>;
  /** Why it can't go on; nothing while it works. */
  breakage(): unknown;
};

/**
 * A database that is opened again when its engine breaks. As after a power cut, PostgreSQL finds all that was
 * committed in its log. Only the request that broke the engine fails; who waits behind it notices nothing.
 */
export async function reopening(open: () => Promise<Opened>): Promise<Database> {
  let opened = await open();
  let isClosed = false;
  let lastComplaint = "";
  const listeners = new Map<string, Set<(payload: string) => void>>();
  const turns = createTurns();

  const inTurn = <T>(work: () => Promise<T>): Promise<T> =>
    turns(async () => {
      await reopenIfBroken();
      return work().catch((error) => {
        const breakage = opened.breakage() as { code?: string } | undefined;
        if (!breakage) throw error;
        // Whoever comes next shouldn't have to wait for the opening. If it fails, he tries again, and hears why.
        turns(reopenIfBroken).catch(complain);
        const known = [error, breakage].find(({ code }) => code);
        throw known ?? new Error("The connection to the database broke", { cause: error });
      });
    });

  /** Every request tries, and what it tells of a full disk must not fill it further. */
  function complain(reason: unknown) {
    if (String(reason) === lastComplaint) return;
    lastComplaint = String(reason);
    console.error("The database is opened again, because it broke:", reason);
  }

  async function reopenIfBroken() {
    // A late request would hold up the end of the program.
    if (isClosed) throw Object.assign(new Error("The database is closed"), { code: "57P01" });
    if (!opened.breakage()) return;
    complain(opened.breakage());
    opened = await open();
    lastComplaint = "";
    for (const channel of listeners.keys()) {
      await opened.listen(channel, (payload) => tell(channel, payload));
      tell(channel, "");
    }
  }

  function tell(channel: string, payload: string) {
    for (const onMessage of listeners.get(channel) ?? []) onMessage(payload);
  }

  return {
    places: 1,
    transaction: (work) => inTurn(() => opened.transaction(work)),
    run: (caller, sql, params, gone) =>
      inTurn(async () => {
        if (gone?.aborted) throw hungUp();
        return opened.run(caller, sql, params);
      }),
    exec: (script) => inTurn(() => opened.exec(script)),
    async listen(channel, onMessage) {
      await inTurn(async () => {
        const known = listeners.get(channel);
        if (!known) await opened.listen(channel, (payload) => tell(channel, payload));
        listeners.set(channel, (known ?? new Set()).add(onMessage));
      });
      return async () => {
        listeners.get(channel)?.delete(onMessage);
      };
    },
    close: () =>
      inTurn(async () => {
        isClosed = true;
        await opened.close();
      }),
  };
}
