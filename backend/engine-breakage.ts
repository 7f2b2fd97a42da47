import type { PGlite } from "@electric-sql/pglite";

/** By this the engine knows an error of a statement, which PostgreSQL has dealt with. */
const STATEMENT_FAILED = 100;

/** What the engine calls between the messages of a request. */
const STEPS = [
  "_PostgresMainLoopOnce",
  "_PostgresMainLongJmp",
  "stackRestore",
  "_PostgresSendReadyForQueryIfNecessary",
  "_pgl_pq_flush",
];

const breakages = new WeakMap<PGlite, unknown>();

/** Why this engine can't go on; nothing while it works. */
export const breakage = (engine: PGlite) => breakages.get(engine);

/**
 * A full stack or memory throws PostgreSQL out in the middle of its work. The engine takes that for an error of
 * a statement and goes on with half-changed memory: it would commit what was refused, or never come to an end.
 * Here it stops for good instead.
 */
export function stopAtBreakage(engine: PGlite, explain: (error: unknown) => unknown) {
  const module = engine.Module as unknown as Record<string, () => void>;

  function guard(name: string, isHarmless = (_error: unknown) => false) {
    const step = module[name];
    module[name] = () => {
      try {
        step?.();
      } catch (error) {
        if (!isHarmless(error)) stop(error);
        throw error;
      }
    };
  }
  function stop(error: unknown) {
    breakages.set(engine, explain(error));
    for (const name of STEPS) {
      module[name] = () => {
        throw error;
      };
    }
  }

  guard(
    "_PostgresMainLoopOnce",
    (error) => (error as { status?: number } | null)?.status === STATEMENT_FAILED,
  );
  guard("_PostgresMainLongJmp");
}
