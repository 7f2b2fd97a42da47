/*
 * Lists payroll events with a label, a summary, the time and, where there is one, an amount. The
 * tab adds a heading and an empty state around the list, which is exported so that it can also be
 * used by itself. Events appear in the order the caller gives them.
 */
import { EmptyState } from "../../core/ui/EmptyState";
import { payrollAuditEventLabel } from "./audit-events";
import type { AuditEvent } from "./records";

type Props = {
  events: readonly AuditEvent[];
  money: (amount: number) => string;
  /** Adds who did it. */
  nameOf?: (userId: string | null) => string | null | undefined;
};

export function AuditTab(props: Props) {
  return (
    <section className="grid gap-3">
      <div>
        <h2 className="kv-section-title">Unified Payroll Audit Trail & Payment Ledger</h2>
        <p className="text-muted">
          Every run creation, slip verification, run approval, salary payment, and post-pay
          adjustment recorded across the restaurant.
        </p>
      </div>
      {props.events.length === 0 ? (
        <EmptyState icon="📜" title="No payroll audit events recorded yet." />
      ) : (
        <AuditEventList {...props} />
      )}
    </section>
  );
}

/**
 * Draws an empty list when there are no events; the notice for that case belongs to the tab.
 */
export function AuditEventList({ events, money, nameOf }: Props) {
  return (
    <ul className="kv-list">
      {events.map((event) => {
        const { label, tone } = payrollAuditEventLabel(event.action);
        // Without nameOf, or when it finds no name, the actor is left out of the line. The time
        // beside it follows the language and timezone of the viewer's device. An amount of 0 is
        // still shown, as only null hides it.
        const actor = nameOf?.(event.actor_user_id);
        return (
          <li key={event.id} className="kv-list-row flex flex-wrap items-center gap-3 px-4 py-3">
            <span className={`chip ${tone}`}>{label}</span>
            <div className="min-w-0 flex-1 basis-52">
              <p className="[overflow-wrap:anywhere]">{event.summary}</p>
              <p className="text-muted text-sm">
                {new Date(event.created_at).toLocaleString()}
                {actor && ` · Actor: ${actor}`}
              </p>
            </div>
            {event.amount !== null && <b>{money(event.amount)}</b>}
          </li>
        );
      })}
    </ul>
  );
}
