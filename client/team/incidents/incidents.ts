/*
 * Labels, choices and the row shape shared by the incident screens, with nameOf as the common way
 * to print a person.
 */
import type { Row } from "../../../backend/schema";

/**
 * Keyed by the column's own type, so a kind added to the schema fails to compile until it has a
 * label.
 */
export const INCIDENT_REPORT_KINDS: Readonly<
  Record<Row<"staff_incident_reports">["report_type"], string>
> = {
  issue: "General Issue / Problem",
  sos: "🚨 Emergency SOS Alert",
  maintenance: "🛠️ Equipment & Facilities Breakdown",
  safety: "🦺 Workplace Safety & Hazard",
  dispute: "⚖️ Guest / Staff Dispute",
  other: "📌 Other Workplace Report",
};
/** What the form offers; a call for help has its own. */
export const ISSUE_KINDS = ["maintenance", "safety", "dispute", "issue", "other"] as const;
export const URGENCIES = ["low", "medium", "urgent"] as const;

type Person = { full_name: string | null; username: string | null } | null;
export type IncidentReport = {
  id: string;
  user_id: string;
  report_type: Row<"staff_incident_reports">["report_type"];
  urgency: Row<"staff_incident_reports">["urgency"];
  title: string;
  description: string | null;
  location_or_station: string | null;
  attachment_url: string | null;
  status: Row<"staff_incident_reports">["status"];
  created_at: string;
  staff: Person;
  resolver: Person;
};

/**
 * Uses || and not ??, so an empty name also falls through to the next choice.
 */
export const nameOf = (person: Person) => person?.full_name || person?.username || "A colleague";
