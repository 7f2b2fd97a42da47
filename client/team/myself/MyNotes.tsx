/*
 * Shows a person's development plans and, below them, their incidents. It reads nothing itself:
 * the query hooks are imported as types, and the parent passes the results in.
 */
import { MyIncidents } from "../incidents/MyIncidents";
import type { useMyIncidents } from "../incidents/queries";
import type { useMyPlans } from "./queries";

type Props = {
  /**
   * Has to be loaded already, unlike incidents, which is handed on to MyIncidents as a whole query
   * result.
   */
  plans: NonNullable<ReturnType<typeof useMyPlans>["data"]>;
  incidents: ReturnType<typeof useMyIncidents>;
  onReport: () => void;
};

export function MyNotes({ plans, incidents, onReport }: Props) {
  // Without plans their heading goes too. Underscores in action_type become spaces, so "some_step"
  // reads "some step", and line breaks typed into a plan are kept.
  return (
    <div className="grid gap-6">
      {plans.length > 0 && (
        <section className="grid gap-3">
          <h2 className="kv-section-title">Development & Action Plans ({plans.length})</h2>
          {plans.map(({ id, title, action_type, improvement_plan, review_date }) => (
            <article key={id} className="card grid gap-2">
              <h3 className="flex flex-wrap items-center gap-2 font-bold">
                {title} <span className="chip">{action_type.replaceAll("_", " ")}</span>
              </h3>
              {improvement_plan && <p className="whitespace-pre-line">{improvement_plan}</p>}
              {review_date && <p className="text-muted text-sm">Scheduled review: {review_date}</p>}
            </article>
          ))}
        </section>
      )}
      <MyIncidents incidents={incidents} onReport={onReport} />
    </div>
  );
}
