/*
 * Splits a ticket into its courses and draws a LineRow for each dish, with a fired course framed
 * and marked as priority. The ticket must already be timed, since the urgency of a row is read
 * from it rather than worked out here.
 */
import { Icon } from "../core/ui/Icon";
import type { TicketActions } from "./bump-actions";
import { LineRow } from "./LineRow";
import { coursesOf, type TimedTicket } from "./tickets";

type Props = { ticket: TimedTicket; actions: TicketActions; sentAt?: string };

export function CourseList({ ticket, actions, sentAt }: Props) {
  // lineUrgencies runs parallel to ticket.lines, not to the course. A dish that is first in course
  // 2 but at index 3 of the ticket takes lineUrgencies[3]. The lookup goes by object identity, so
  // a copied line would give -1 and fall back to "ok".
  return coursesOf(ticket).map((course) => (
    <section
      key={course.number}
      className={course.isFired ? "rounded-2xl border-2 border-danger p-2" : ""}
    >
      <h4 className="mb-1 flex flex-wrap items-center gap-2 font-bold text-muted text-sm leading-tight">
        Course {course.number}
        {sentAt && ` · Sent ${sentAt}`}
        {course.isFired && (
          <span className="chip tone-danger-solid">
            <Icon name="warning" size={14} /> Fired (priority)
          </span>
        )}
      </h4>
      <ul className="grid gap-1.5">
        {course.lines.map((line) => (
          <LineRow
            key={line.id}
            line={line}
            urgency={ticket.lineUrgencies[ticket.lines.indexOf(line)] ?? "ok"}
            showsServed={actions.showsServed}
            finish={actions.finish}
            isFired={course.isFired}
          />
        ))}
      </ul>
    </section>
  ));
}
