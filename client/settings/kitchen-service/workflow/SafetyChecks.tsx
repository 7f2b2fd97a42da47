/*
 * Lists the problems found in a workflow draft and offers a repair for each, or one for all
 * together. It changes nothing itself: every button hands a repair function to the parent, which
 * is to run it on its draft. The issues come in as props, so an entry leaves the list only when
 * the parent passes a new one.
 */
import { Icon } from "../../../core/ui/Icon";
import { autoRepairWorkflows, type WorkflowIssue } from "../../../core/workflows/editing";
import type { ServiceWorkflows } from "../../../core/workflows/steps";

type Props = {
  issues: readonly WorkflowIssue[];
  /**
   * Sets the colour, icon and wording of the whole panel, while the chip on each entry goes by
   * that issue's own severity. The parent has to derive this flag from the same issues, or the
   * heading and the chips would disagree.
   */
  isBlocking: boolean;
  /**
   * Receives the function itself, not its result. Calling issue.repair inside the click handler
   * would pass a draft where a function is expected.
   */
  onRepair: (repair: (draft: ServiceWorkflows) => ServiceWorkflows) => void;
};

/**
 * With no issues the panel disappears altogether, so the heading never has to word a count of
 * zero.
 */
export function SafetyChecks({ issues, isBlocking, onRepair }: Props) {
  if (issues.length === 0) return null;
  // Serves both headings: one issue gives "1 suggestion to review", three give "3 suggestions to
  // review".
  const s = issues.length === 1 ? "" : "s";
  return (
    <section
      aria-label="Workflow safety checks"
      className={`grid gap-3 rounded-2xl p-3 sm:p-4 ${isBlocking ? "tone-danger" : "tone-warning"}`}
    >
      <header className="flex flex-wrap items-center gap-2">
        <Icon name={isBlocking ? "error" : "warning"} />
        <h4 className="min-w-0 flex-1 basis-48 font-bold">
          {isBlocking
            ? `${issues.length} sequence problem${s} to fix before publishing`
            : `${issues.length} suggestion${s} to review`}
        </h4>
        <button type="button" className="btn btn-sm" onClick={() => onRepair(autoRepairWorkflows)}>
          <Icon name="sparkles" size={16} /> Fix all automatically
        </button>
      </header>
      <ul className="grid gap-2">
        {issues.map((issue) => (
          <li
            key={issue.id}
            className="flex flex-wrap items-center gap-x-3 gap-y-2 rounded-xl bg-surface p-3 text-ink text-sm"
          >
            <span
              className={`chip ${issue.severity === "error" ? "tone-danger-solid" : "tone-warning"}`}
            >
              {issue.severity === "error" ? "Must fix" : "Heads-up"}
            </span>
            <p className="min-w-0 flex-1 basis-60">
              <strong className="block">{issue.title}</strong>
              {issue.explain}
            </p>
            <button type="button" className="btn btn-sm" onClick={() => onRepair(issue.repair)}>
              {issue.repairLabel}
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
