/*
 * Shows four headline figures for the franchise chain and, below them, one of three work views
 * chosen by a segmented switch. The figures are computed from the inputs on each render, so they
 * follow the data when new inputs arrive. A single useWrite instance, given onRefresh, is spread
 * into whichever view is on screen.
 */
import { useState } from "react";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { StatRow } from "../../core/ui/StatRow";
import { StatTile } from "../../core/ui/StatTile";
import type { HqInputs } from "../console/inputs";
import { knownFigure } from "../console/unread";
import { useWrite } from "../console/use-write";
import { HqAudits } from "./HqAudits";
import { HqReviews } from "./HqReviews";
import { HqTickets } from "./HqTickets";

/** How well the outlets do what they promised: audits, what guests say, and what outlets ask for. */
export function HqAuditsAndFeedbackTab(inputs: HqInputs) {
  const { audits, capaActions, ratings, tickets, onRefresh } = inputs;
  // Views are mounted on demand, so switching away drops a view's unsaved drafts and open dialogs.
  const [view, setView] = useState("audits_capa");
  const writing = useWrite(onRefresh);
  // A row without a reviews count stands for one review: counts of 4, missing and 2 add up to 7. A
  // missing low_reviews adds 0.
  const reviews = ratings.reduce((sum, { reviews: many = 1 }) => sum + many, 0);
  const lowReviews = ratings.reduce((sum, { low_reviews: many = 0 }) => sum + many, 0);
  // With no audits this is 0 / 0, hence NaN, and the tile tests the length to show a dash instead.
  // Re-audits weigh as much as first audits: 92 and 81 give 86.5, shown as 87%.
  const mean = audits.reduce((sum, audit) => sum + audit.overall_score, 0) / audits.length;
  // Same statuses as OPEN in HqTickets; keep both lists in step, or the tile will disagree with
  // the tickets that offer a reply.
  const openTickets = tickets.filter(({ status }) => ["open", "in_review"].includes(status));
  const views = [
    {
      value: "audits_capa",
      label: `🛡️ QSC&V Audits, CAPA Tracing & Re-Audits (${audits.length})`,
    },
    { value: "feedback", label: `⭐ Outlet Guest Feedback (${reviews})` },
    { value: "tickets", label: `🎫 Outlet Support & Variance Requests (${tickets.length})` },
  ] as const;
  return (
    <div className="grid gap-4">
      <StatRow label="Training & Standards" className="sm:grid-cols-2 lg:grid-cols-4">
        <StatTile
          {...knownFigure(inputs, ["audits"], {
            label: "Chain Avg QSC&V Score",
            value: audits.length ? `${Math.round(mean)}%` : "—",
            hint: `${audits.length} audits & re-audits logged`,
          })}
        />
        <StatTile
          {...knownFigure(inputs, ["capaActions"], {
            label: "Open CAPA Findings",
            value: String(capaActions.filter(({ status }) => status !== "hq_verified").length),
            hint: `${capaActions.filter(({ status }) => status === "outlet_resolved").length} resolved by outlet · awaiting HQ verify`,
          })}
        />
        <StatTile
          {...knownFigure(inputs, ["ratings"], {
            label: "Outlet Guest Reviews",
            value: String(reviews),
            hint: `${lowReviews} low-rating alerts`,
          })}
        />
        <StatTile
          {...knownFigure(inputs, ["tickets"], {
            label: "Outlet Support Tickets",
            value: String(openTickets.length),
            hint: "Equipment, supply claims & menu variance",
          })}
        />
      </StatRow>
      <SegmentedButtons label="Shown" options={views} value={view} onChange={setView} />
      {view === "audits_capa" && <HqAudits {...inputs} {...writing} />}
      {view === "feedback" && <HqReviews {...inputs} {...writing} />}
      {view === "tickets" && <HqTickets {...inputs} {...writing} />}
    </div>
  );
}
