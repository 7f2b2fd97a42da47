/*
 * Shows one incident report as a card with its kind, status, text, place and date, plus a link
 * when something is attached. It keeps no state and changes nothing.
 */
import type { ReactNode } from "react";
import { StaffDocumentLink } from "../documents/StaffDocumentLink";
import type { IncidentReport } from "./incidents";

export function IncidentCard({
  report,
  children,
}: {
  report: IncidentReport;
  /**
   * Room for the caller's own content, placed between the place-and-date line and the attachment.
   */
  children?: ReactNode;
}) {
  const { title, status, description } = report;
  // Only "resolved" gets the success colour; any other status shows as a warning. Line breaks in
  // the description are kept, and the date is written in the viewer's own locale and time zone.
  return (
    <article className="card grid content-start gap-2">
      <header className="flex flex-wrap items-center gap-2">
        <h4 className="min-w-0 font-bold [overflow-wrap:anywhere]">{title}</h4>
        <span className="chip uppercase">{report.report_type}</span>
        <span className={`chip ${status === "resolved" ? "tone-success" : "tone-warning"}`}>
          {status}
        </span>
      </header>
      {description && <p className="whitespace-pre-line [overflow-wrap:anywhere]">{description}</p>}
      <p className="text-muted text-sm">
        Location: {report.location_or_station || "N/A"} ·{" "}
        {new Date(report.created_at).toLocaleDateString()}
      </p>
      {children}
      {report.attachment_url && (
        <div>
          <StaffDocumentLink name="View attachment" url={report.attachment_url} />
        </div>
      )}
    </article>
  );
}
