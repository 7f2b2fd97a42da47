/*
 * Shows how far a running menu translation has come, with a button that asks it to stop. It holds
 * no state: the run and the stop function come from the translation hook.
 */
import type { useMenuTranslation } from "./use-menu-translation";

type Props = Pick<ReturnType<typeof useMenuTranslation>, "run" | "stop">;

export function TranslationProgress({ run, stop }: Props) {
  // Without a run there is nothing to show.
  if (!run) return null;
  // done counts finished dishes from 0, so done 2 of 5 reads "dish 3 of 5" while the bar stands at
  // 2.
  const { done, total, isStopping } = run;
  return (
    <section
      className="flex items-center gap-3 rounded-2xl border border-line bg-surface px-4 py-2"
      aria-label="Menu translation"
    >
      <div className="grid min-w-0 flex-1 gap-1.5">
        <span className="font-semibold text-sm">
          🌐 Translating dish {done + 1} of {total}…
        </span>
        <progress className="kv-progress" max={total} value={done} aria-label="Translated dishes" />
      </div>
      <button type="button" className="btn btn-sm" disabled={isStopping} onClick={stop}>
        {isStopping ? "Stopping…" : "Stop"}
      </button>
    </section>
  );
}
