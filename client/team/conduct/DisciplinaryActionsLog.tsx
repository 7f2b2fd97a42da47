/*
 * Shows one staff member's disciplinary records with summary counts, and lets managers add, mark
 * and delete them. Records come from a query hook and changes go through a separate set of write
 * functions; no copy of the list is kept in local state. The canManage flag decides whether the
 * form is mounted and whether the cards receive their callbacks, and a card without callbacks is
 * read-only. Deleting passes through a confirmation first, while marking a status takes effect at
 * once.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { StatTile } from "../../core/ui/StatTile";
import { useConfirm } from "../../core/ui/use-confirm";
import { StaffDocumentLink } from "../documents/StaffDocumentLink";
import { statusWords } from "./breakages";
import { DisciplinaryActionForm } from "./DisciplinaryActionForm";
import {
  DISCIPLINARY_ACTION_TYPES,
  type DisciplinaryAction,
  disciplinaryTone,
  INFRACTION_CATEGORIES,
  isOpenAction,
  isSettledAction,
  isSevereAction,
  severityTone,
} from "./disciplinary";
import { useDisciplinaryActions, useDisciplinaryWrites } from "./queries";

type Props = { restaurant: Restaurant; userId: string; staffName: string; canManage: boolean };

export function DisciplinaryActionsLog({ restaurant, userId, staffName, canManage }: Props) {
  // All hooks are called before the early returns below, so that their order is the same while
  // loading, on error and with data.
  const { data: actions, error, refetch } = useDisciplinaryActions(restaurant.id, userId);
  const writes = useDisciplinaryWrites(restaurant.id);
  // The dialog element has to be rendered for the question to appear, which is why it sits at the
  // end of the markup.
  const { confirm, dialog } = useConfirm();
  // Opens the form and at the same time hides the button that opened it.
  const [isAdding, setIsAdding] = useState(false);

  // The error is tested first, so it replaces the whole view, even if some records are at hand.
  // Past the next line actions is an array, possibly empty, which leads to the "Clean Disciplinary
  // Record" message.
  if (error) return <ErrorState error={error} onRetry={refetch} />;
  if (!actions) return <LoadingRows />;
  const resolved = actions.filter(({ status }) => status === "resolved_satisfactory");

  // The first tile counts all records, and the other three apply separate tests to the same list,
  // so the tiles are not parts that must add up to the total. The form stays mounted while
  // canManage is true and is merely told whether it is open; rendering it only while adding would
  // lose a half-typed notice. Its onSave passes on the result of writes.issue, which tells the
  // form whether to clear and close.
  return (
    <div className="grid gap-4">
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <StatTile label="Total Records" value={actions.length} hint="Recorded incidents" />
        <StatTile
          label="Active / In Review"
          value={actions.filter(isOpenAction).length}
          hint="Open warnings & PIPs"
        />
        <StatTile
          label="High / Critical"
          value={actions.filter(isSevereAction).length}
          hint="Severe infractions"
        />
        <StatTile label="Resolved Satisfactory" value={resolved.length} hint="Improved conduct" />
      </div>
      <header className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 flex-[1_1_16rem]">
          <h3 className="kv-section-title">
            Disciplinary Actions & Development Plans ({staffName})
          </h3>
          <p className="text-muted text-sm">
            Official warnings, counseling sessions, performance improvement plans (PIPs), and
            document attachments.
          </p>
        </div>
        {canManage && !isAdding && (
          <button type="button" className="btn btn-primary" onClick={() => setIsAdding(true)}>
            ⚖️ Issue Warning / Action
          </button>
        )}
      </header>
      {canManage && (
        <DisciplinaryActionForm
          isOpen={isAdding}
          restaurantId={restaurant.id}
          userId={userId}
          onClose={() => setIsAdding(false)}
          onSave={(action) => writes.issue(userId, staffName, action)}
        />
      )}
      {actions.length === 0 && (
        <EmptyState
          icon="🏅"
          title="Clean Disciplinary Record"
          hint={`No disciplinary actions or warnings have been issued for ${staffName}.`}
        />
      )}
      {actions.map((action) => (
        <ActionCard
          key={action.id}
          action={action}
          onMark={canManage ? (status) => writes.mark(action.id, status) : undefined}
          onDelete={
            canManage
              ? async () => {
                  const question =
                    "Are you sure you want to remove this disciplinary action record?";
                  // Nothing is removed unless confirm resolves to a truthy value, so dismissing
                  // the question must give a falsy one.
                  if (await confirm(question, "Delete")) writes.remove(action.id);
                }
              : undefined
          }
        />
      ))}
      {dialog}
    </div>
  );
}

/**
 * Leaving out a callback hides its controls, which is how users who can't manage get a plain view.
 * A card can set only the two statuses named here; others, such as "active", are chosen when the
 * notice is created.
 */
type CardProps = {
  action: DisciplinaryAction;
  onMark?: (status: "resolved_satisfactory" | "escalated") => void;
  onDelete?: () => void;
};

/**
 * The buttons for marking need both the callback and a record that isSettledAction does not report
 * as settled. Delete has no such test and stays available on settled records. As in the feed, the
 * review date appears only along with an improvement plan.
 */
function ActionCard({ action, onMark, onDelete }: CardProps) {
  // A category missing from the label table is shown as its raw code.
  const category = INFRACTION_CATEGORIES[action.infraction_category] ?? action.infraction_category;
  return (
    <article className="card grid gap-3">
      <header className="flex flex-wrap items-start gap-2">
        <div className="min-w-0 flex-[1_1_16rem]">
          <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
            <span className={`chip uppercase ${severityTone(action.severity)}`}>
              {action.severity}
            </span>
            {DISCIPLINARY_ACTION_TYPES[action.action_type] ?? action.action_type}
            <span>Incident: {action.incident_date}</span>
          </p>
          <h4 className="mt-1 font-bold">{action.title}</h4>
          <p className="text-muted text-sm">Category: {category}</p>
        </div>
        <span className={`chip uppercase ${disciplinaryTone(action.status)}`}>
          {statusWords(action.status)}
        </span>
        {onDelete && (
          <button
            type="button"
            className="btn btn-ghost btn-sm"
            title="Delete action"
            aria-label={`Delete action ${action.title}`}
            onClick={onDelete}
          >
            ✕
          </button>
        )}
      </header>
      <p className="whitespace-pre-line">{action.description}</p>
      {action.improvement_plan && (
        <div className="tone-info rounded-xl p-3">
          <h5 className="font-bold">💡 Development & Improvement Plan:</h5>
          <p className="whitespace-pre-line">{action.improvement_plan}</p>
          {action.review_date && <p className="mt-1">Target Review Date: {action.review_date}</p>}
        </div>
      )}
      {action.documents.length > 0 && (
        <div className="flex flex-wrap items-center gap-1">
          <span className="text-muted text-sm">📎 Attachments:</span>
          {action.documents.map((document) => (
            <StaffDocumentLink key={document.url} {...document} />
          ))}
        </div>
      )}
      {onMark && !isSettledAction(action) && (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-muted text-sm">Mark Status:</span>
          <button
            type="button"
            className="btn btn-sm btn-success"
            onClick={() => onMark("resolved_satisfactory")}
          >
            ✓ Resolved Satisfactorily
          </button>
          <button type="button" className="btn btn-sm" onClick={() => onMark("escalated")}>
            Escalate
          </button>
        </div>
      )}
    </article>
  );
}
