/*
 * Lists the support and variance requests that outlets have sent and lets the head office approve
 * or decline those still open. Pressing the reply button puts the ticket into state, which opens
 * the dialog; either footer button then sends the decision through the shared write helper. OPEN
 * governs both ends of this path: which tickets offer a reply, and the status condition sent with
 * the change.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { changeRow } from "../../core/backend/write";
import { formatShortDate } from "../../core/short-date";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ACCENTS, ConsoleRecord, ConsoleRecords } from "../console/ConsoleRecord";
import type { HqInputs } from "../console/inputs";
import { done } from "../console/use-write";
import type { Writing } from "./HqAudits";

type Ticket = HqInputs["tickets"][number];
/**
 * Statuses in which a ticket may still be answered; HqAuditsAndFeedbackTab counts its open tickets
 * by the same two.
 */
const OPEN = ["open", "in_review"];
/**
 * Only the final decisions have a tone of their own; a status not listed here falls back to
 * tone-warning where the chip is drawn. The key type makes the compiler reject a name that isn't a
 * status in the schema.
 */
const TONES: Partial<Record<Row<"franchise_support_tickets">["status"], string>> = {
  approved_resolved: "tone-success",
  rejected: "tone-danger",
};
/**
 * Turns a stored key into a label, replacing every underscore and not just the first:
 * approved_resolved becomes APPROVED RESOLVED.
 */
const spoken = (key: string) => key.replaceAll("_", " ").toUpperCase();

export function HqTickets(props: HqInputs & Writing) {
  const { tickets, outlets, viewMode, isBusy, write } = props;
  const rows = useRowExpansion();
  // The ticket being answered, as it was when the button was pressed; null keeps the dialog
  // closed.
  const [answered, setAnswered] = useState<Ticket | null>(null);
  // One draft shared by all tickets, refilled each time the dialog opens.
  const [response, setResponse] = useState("");

  // Stores decision and reply in one change. Approving and declining both stamp resolved_at, since
  // either one ends the ticket, unlike reopening a finding in HqAudits, which clears its stamp.
  async function respondToFranchiseTicket(
    ticket: Ticket,
    status: "approved_resolved" | "rejected",
  ) {
    const isAnswered = await write(async () => {
      // The reply is optional: blank text becomes null, and the record then shows no HQ Decision
      // paragraph.
      const change = {
        status,
        hq_response: response.trim() || null,
        resolved_at: new Date().toISOString(),
      };
      // The list on screen may be older than the database, so the change also names the statuses
      // it applies to. It is meant for a ticket that is still undecided, not for one settled in
      // the meantime.
      await done(
        changeRow("franchise_support_tickets", ticket.id, change, { where: { status: OPEN } }),
      );
      return `Ticket ${ticket.ticket_number} updated!`;
    }, "Failed to update ticket");
    // Otherwise the dialog stays up with the typed reply intact.
    if (isAnswered) setAnswered(null);
  }

  if (tickets.length === 0) {
    return (
      <EmptyState
        icon="🎫"
        title="No support or variance tickets"
        hint="Outlets can request fryer maintenance, supply damage credits, or local menu/price variances from their Brand HQ portal."
      />
    );
  }
  return (
    <>
      <ConsoleRecords viewMode={viewMode}>
        {tickets.map((ticket) => {
          // The ticket stays visible even if its outlet isn't in the list; only the name becomes
          // generic.
          const outlet = outlets.find(({ id }) => id === ticket.franchisee_id)?.name ?? "Outlet";
          // Drives the priority chip and, unless the ticket is approved, the record's accent. An
          // urgent ticket thus has the bad accent while open and the good one once approved,
          // though its priority chip keeps the danger tone.
          const isUrgent = ["urgent", "high"].includes(ticket.priority);
          return (
            <ConsoleRecord
              key={ticket.id}
              viewMode={viewMode}
              accent={
                ticket.status === "approved_resolved"
                  ? ACCENTS.good
                  : isUrgent
                    ? ACCENTS.bad
                    : ACCENTS.waiting
              }
              toggleLabel={`Toggle ticket details for ${ticket.ticket_number}`}
              open={rows.isExpanded(ticket.id)}
              onToggle={() => rows.toggleRow(ticket.id)}
              actions={
                OPEN.includes(ticket.status) && (
                  <button
                    type="button"
                    className="btn btn-sm"
                    onClick={() => {
                      // Starts from any reply already stored, so text typed for one ticket doesn't
                      // turn up under the next.
                      setResponse(ticket.hq_response ?? "");
                      setAnswered(ticket);
                    }}
                  >
                    Respond / Resolve
                  </button>
                )
              }
              summary={
                <>
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="badge" translate="no">
                      {ticket.ticket_number}
                    </span>
                    <strong translate="no">{ticket.subject}</strong>
                    <span className="chip tone-neutral">{spoken(ticket.category)}</span>
                    <span className={`chip ${isUrgent ? "tone-danger" : "tone-neutral"}`}>
                      {ticket.priority.toUpperCase()}
                    </span>
                    <span className={`chip ${TONES[ticket.status] ?? "tone-warning"}`}>
                      {spoken(ticket.status)}
                    </span>
                  </span>
                  <span className="block text-muted text-sm">
                    {`From ${outlet} · ${formatShortDate(ticket.created_at)}`}
                  </span>
                </>
              }
            >
              {ticket.description ? (
                <p translate="no">{ticket.description}</p>
              ) : (
                <p className="text-muted">No additional description.</p>
              )}
              {ticket.hq_response && (
                <p>
                  <strong>🏢 HQ Decision:</strong> <span translate="no">{ticket.hq_response}</span>
                </p>
              )}
            </ConsoleRecord>
          );
        })}
      </ConsoleRecords>
      {answered && (
        <Modal
          open
          onClose={() => setAnswered(null)}
          title={`Respond to ${answered.ticket_number}`}
          footer={
            <>
              <button
                type="button"
                className="btn btn-danger"
                disabled={isBusy}
                onClick={() => respondToFranchiseTicket(answered, "rejected")}
              >
                Decline Request
              </button>
              <button
                type="button"
                className="btn btn-success"
                disabled={isBusy}
                onClick={() => respondToFranchiseTicket(answered, "approved_resolved")}
              >
                ✓ Approve &amp; Resolve
              </button>
            </>
          }
        >
          <div className="grid gap-3">
            <h3 className="font-bold" translate="no">
              {answered.subject}
            </h3>
            <p translate="no">{answered.description}</p>
            <label className="label">
              HQ Decision / Resolution Details
              <textarea
                className="input"
                rows={3}
                placeholder="Technician scheduled / Credit note issued / Variance approved…"
                value={response}
                onChange={(event) => setResponse(event.target.value)}
              />
            </label>
          </div>
        </Modal>
      )}
    </>
  );
}
