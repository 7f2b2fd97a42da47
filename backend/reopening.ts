import type { Charge, Database } from "./database";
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

  const inTurn = <T>(work: () => Promise<T>, charge?: Charge): Promise<T> =>
    turns(async () => {
      await reopenIfBroken();
      // Whoever has waited until here has used none of this time.
      const start = performance.now();
      let breakage: { code?: string } | undefined;
      try {
        return await work();
      } catch (error) {
        breakage = opened.breakage() as typeof breakage;
        if (!breakage) throw error;
        // The opening is his who made it necessary. If it fails, whoever comes next tries again, and hears why.
        await reopenIfBroken().catch(complain);
        const known = [error as typeof breakage, breakage].find((one) => one?.code);
        throw known ?? new Error("The connection to the database broke", { cause: error });
      } finally {
        charge?.(performance.now() - start, Boolean(breakage));
      }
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
    transaction: (work, charge) => inTurn(() => opened.transaction(work), charge),
    run: (caller, sql, params, gone, charge) =>
      inTurn(async () => {
        if (gone?.aborted) throw hungUp();
        return opened.run(caller, sql, params);
      }, charge),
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
