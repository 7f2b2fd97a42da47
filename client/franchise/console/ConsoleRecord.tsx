/*
 * Draws one console record as a list row or a card, and the container around a run of them. Both
 * components test the same view mode, so a caller passes one value to both and rows land in the
 * list, cards in the grid. The caller also holds the unfolded state: it passes `open` and changes
 * it in `onToggle`.
 */
import type { ReactNode } from "react";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import type { ViewMode } from "../../core/ui/view-mode";

type Props = {
  viewMode: ViewMode;
  accent: string;
  toggleLabel: string;
  summary: ReactNode;
  amount?: ReactNode;
  amountNote?: ReactNode;
  actions?: ReactNode;
  children?: ReactNode;
  open: boolean;
  onToggle: () => void;
};

/**
 * Plain CSS colours, since the card writes the accent into an inline `borderTop`, where a class
 * name would have no effect.
 */
export const ACCENTS = {
  good: "#10b981",
  moving: "#3b82f6",
  waiting: "#f59e0b",
  normal: "#6366f1",
  bad: "#e11d48",
};

/** One record of the console: a row that unfolds, or a card with everything on it. */
export function ConsoleRecord(props: Props) {
  const { viewMode, accent, summary, amount, amountNote, actions, children } = props;
  // Only the list row uses these three. A card shows its children whatever `open` says.
  const { open, onToggle, toggleLabel } = props;
  if (viewMode === "list") {
    return (
      <ExpandableListRow
        className="[--row-summary:13rem]"
        accentColor={accent}
        toggleLabel={toggleLabel}
        summary={summary}
        amount={amount}
        amountNote={amountNote}
        actions={actions}
        open={open}
        onToggle={onToggle}
        detailClassName="grid gap-2"
      >
        {children}
      </ExpandableListRow>
    );
  }
  return (
    <article
      className="card grid content-start gap-3 p-4"
      style={{ borderTop: `4px solid ${accent}` }}
    >
      <div className="flex justify-between gap-3">
        <div className="min-w-0">{summary}</div>
        <div className="text-end">
          <strong className="block whitespace-nowrap">{amount}</strong>
          {amountNote && <span className="text-muted text-sm">{amountNote}</span>}
        </div>
      </div>
      {children}
      {actions && <div className="mt-auto flex flex-wrap gap-2">{actions}</div>}
    </article>
  );
}

export const ConsoleRecords = ({ viewMode, children }: Pick<Props, "viewMode" | "children">) => (
  <div className={viewMode === "list" ? "kv-list" : "grid gap-3 lg:grid-cols-2"}>{children}</div>
);
