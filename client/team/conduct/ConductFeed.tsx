/*
 * Merges breakage records and disciplinary notices into one list, newest incident first, and draws
 * each entry with markup suited to its kind. Both arrays are wrapped in a common shape that
 * carries an id and a sortable date, then sorted together and handed to a list component along
 * with a render callback. The callback looks at which record an entry holds and passes it to the
 * matching item component. Nothing is fetched or filtered here, so the caller decides which
 * records appear, and passing an empty array leaves that kind out.
 */
import { useCallback } from "react";
import { LongList } from "../../core/ui/LongList";
import { StaffDocumentLink } from "../documents/StaffDocumentLink";
import { type Breakage, breakageCategory, statusWords } from "./breakages";
import {
  DISCIPLINARY_ACTION_TYPES,
  type DisciplinaryAction,
  INFRACTION_CATEGORIES,
  severityTone,
} from "./disciplinary";

type Props = {
  breakages: readonly Breakage[];
  actions: readonly DisciplinaryAction[];
  money: (amount: number) => string;
};
/**
 * As built below, an entry holds either a breakage or an action, not both. The date is a copy of
 * incident_date, so sorting needn't know which kind it is looking at.
 */
type Item = { id: string; date: string; breakage?: Breakage; action?: DisciplinaryAction };

/**
 * Dates are compared as strings, which gives time order as long as they are written year first:
 * "2024-05-10" comes before "2024-05-02" here because b is compared with a. Entries with the same
 * date keep their build order, breakages ahead of actions, since the sort is stable. It runs on
 * the newly built array, so the readonly props stay untouched.
 */
export function ConductFeed({ breakages, actions, money }: Props) {
  const items: Item[] = [
    ...breakages.map((breakage) => ({ id: breakage.id, date: breakage.incident_date, breakage })),
    ...actions.map((action) => ({ id: action.id, date: action.incident_date, action })),
  ].sort((a, b) => b.date.localeCompare(a.date));
  // The callback keeps its identity until money changes, so a caller should pass a memoized
  // formatter, or a new function reaches the list on every render.
  const renderItem = useCallback(
    ({ id, breakage, action }: Item) => (
      <article key={id} className="kv-list-row grid gap-1.5 px-4 py-3">
        {breakage && <BreakageItem {...{ breakage, money }} />}
        {action && <ActionItem action={action} />}
      </article>
    ),
    [money],
  );

  return (
    <section className="grid gap-3">
      <header>
        <h2 className="kv-section-title">📋 Chronological Incident Audit Feed ({items.length})</h2>
        <p className="text-muted text-sm">
          Includes both breakages and disciplinary notices for the selected range.
        </p>
      </header>
      {items.length === 0 ? (
        <p className="card py-8 text-center text-muted">No incidents recorded for this period.</p>
      ) : (
        <LongList items={items} className="kv-list" itemHeight={96}>
          {renderItem}
        </LongList>
      )}
    </section>
  );
}

/**
 * The payroll line needs both the deducted status and a slip id; the status alone only turns the
 * chip green. Of deducted_at just the first ten characters are shown, so "2024-05-31T08:00:00Z"
 * becomes "2024-05-31".
 */
function BreakageItem({ breakage, money }: { breakage: Breakage; money: Props["money"] }) {
  const { icon, label } = breakageCategory(breakage.category);
  const isDeducted = breakage.payment_status === "deducted_in_payroll";
  const run = breakage.slip?.run;
  // Without a slip or run this stays undefined and the name is left out of the payroll line. A run
  // with an empty title falls back to its period, such as "Payroll 2024-05".
  const runName = run && (run.title || `Payroll ${run.period_month}`);
  return (
    <>
      <p className="flex flex-wrap items-center gap-2 text-sm">
        <span className="chip tone-warning">💥 Breakage</span>
        <strong translate="no">{breakage.staff?.full_name || "Staff"}</strong>
        <span className="text-muted">
          • {breakage.incident_date} · {icon} {label}
        </span>
      </p>
      <p className="font-semibold">{breakage.item_name}</p>
      {breakage.notes && (
        <p translate="no" className="text-muted text-sm">
          "{breakage.notes}"
        </p>
      )}
      <p className="flex flex-wrap items-center gap-3 text-sm">
        <span>Cost: {money(breakage.total_cost)}</span>
        <span>Charged: {money(breakage.amount_charged)}</span>
        <span className={`chip uppercase ${isDeducted ? "tone-success" : "tone-neutral"}`}>
          {statusWords(breakage.payment_status)}
        </span>
      </p>
      {isDeducted && breakage.payroll_slip_id && (
        <p className="text-success text-sm">
          🧾 Deducted in payroll
          {runName && ` · ${runName}`}
          {breakage.deducted_at && ` · ${breakage.deducted_at.slice(0, 10)}`}
        </p>
      )}
    </>
  );
}

/**
 * Action types and categories missing from the label tables are printed as their raw codes instead
 * of leaving a gap. The review date sits inside the improvement plan block, so it shows only when
 * there is a plan.
 */
function ActionItem({ action }: { action: DisciplinaryAction }) {
  return (
    <>
      <p className="flex flex-wrap items-center gap-2 text-sm">
        <span className="chip tone-primary">⚖️ Disciplinary</span>
        <strong translate="no">{action.staff?.full_name || "Staff"}</strong>
        <span className="text-muted">• {action.incident_date}</span>
        <span className={`chip uppercase ${severityTone(action.severity)}`}>{action.severity}</span>
        <span>{DISCIPLINARY_ACTION_TYPES[action.action_type] ?? action.action_type}</span>
        <span className="chip tone-neutral uppercase">{statusWords(action.status)}</span>
      </p>
      <p className="font-semibold">
        {action.title} (
        {INFRACTION_CATEGORIES[action.infraction_category] ?? action.infraction_category})
      </p>
      <p className="whitespace-pre-line text-sm">{action.description}</p>
      {action.improvement_plan && (
        <p className="whitespace-pre-line text-sm">
          💡 Improvement Plan: {action.improvement_plan}
          {action.review_date && ` Target Review: ${action.review_date}`}
        </p>
      )}
      {action.documents.length > 0 && (
        <div className="flex flex-wrap items-center gap-1 text-sm">
          📎 Attached:
          {action.documents.map((document) => (
            <StaffDocumentLink key={document.url} {...document} />
          ))}
        </div>
      )}
    </>
  );
}
