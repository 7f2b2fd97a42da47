/*
 * Reads and writes staff_incident_reports for the incident screens. Three cached queries serve the
 * team list, one person's own list and the open alarms; their keys start with "incidents",
 * "my_incidents" and "sos". useIncidentsChanged invalidates all three after a write, and
 * useSettleIncident calls it itself, while whoever sends a report has to call it.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { addRow } from "../../core/backend/write";
import { newId } from "../../core/new-id";
import { runWithToast } from "../../core/toast";
import type { IncidentReport } from "./incidents";

/**
 * The table refers to profiles twice, as author and as resolver, so each join names its foreign
 * key and gets its own alias.
 */
const COLUMNS =
  "*, staff:profiles!staff_incident_reports_user_id_fkey(id, full_name, username), resolver:profiles!staff_incident_reports_resolved_by_fkey(id, full_name, username)";
const REPORTS_SHOWN = 100;

/** The newest ones; of one person where an id is given. */
export async function fetchIncidentReports(restaurantId: string, userId?: string) {
  let reports = supabase
    .from("staff_incident_reports")
    .select(COLUMNS)
    .eq("restaurant_id", restaurantId);
  // Without a userId the reports of the whole restaurant come back. useMyIncidents therefore stays
  // off while its userId is empty.
  if (userId) reports = reports.eq("user_id", userId);
  const newest = reports.order("created_at", { ascending: false }).limit(REPORTS_SHOWN);
  // throwOnError turns a database error into a rejection, which is how the query hooks come to
  // report it.
  return (await newest.throwOnError()).data as IncidentReport[];
}

export const useIncidentReports = (restaurantId: string, isOn = true) =>
  useQuery({
    queryKey: ["incidents", restaurantId],
    enabled: isOn,
    queryFn: () => fetchIncidentReports(restaurantId),
  });

export const useMyIncidents = (restaurantId: string, userId: string) =>
  useQuery({
    queryKey: ["my_incidents", restaurantId, userId],
    enabled: userId !== "",
    queryFn: () => fetchIncidentReports(restaurantId, userId),
  });

/** Calls for help that nobody has settled, the newest first. The change feed tells of them at once; this looks behind it. */
export function useOpenAlarms(restaurantId: string | undefined) {
  // The default makes callers see an empty list while the query is off, still loading or has
  // failed without earlier data.
  const { data = [] } = useQuery({
    queryKey: ["sos", restaurantId],
    enabled: restaurantId !== undefined,
    refetchInterval: 20_000,
    refetchIntervalInBackground: true,
    queryFn: async () => {
      const { data } = await supabase
        .from("staff_incident_reports")
        .select(COLUMNS)
        .eq("restaurant_id", restaurantId ?? "")
        .eq("report_type", "sos")
        .eq("status", "open")
        .order("created_at", { ascending: false })
        .limit(50)
        .throwOnError();
      return data as IncidentReport[];
    },
  });
  return data;
}

export type IssueFields = Pick<
  Row<"staff_incident_reports">,
  "report_type" | "urgency" | "title" | "description" | "location_or_station" | "attachment_url"
>;

export const submitIncidentReport = (restaurantId: string, userId: string, fields: IssueFields) =>
  addRow("staff_incident_reports", { ...fields, restaurant_id: restaurantId, user_id: userId });

/** What this page sent: whoever calls for help needs no alarm about it. */
const sentFromHere = new Set<string>();
export const isSentFromHere = ({ id }: { id: string }) => sentFromHere.has(id);

export function sendSosAlert(
  restaurantId: string,
  userId: string,
  location: string,
  notes: string,
) {
  // The id is made here and remembered before the write, because the alarm could reach this page's
  // query before addRow returns, and SosAlarm would then open for the sender.
  const id = newId();
  sentFromHere.add(id);
  return addRow("staff_incident_reports", {
    id,
    restaurant_id: restaurantId,
    user_id: userId,
    report_type: "sos",
    urgency: "emergency_sos",
    title: "EMERGENCY SOS ALERT",
    description: notes || "Immediate assistance requested via SOS button",
    location_or_station: location || "Station / Dining Room",
  });
}

/**
 * Query keys match by prefix, so ["sos"] covers ["sos", restaurantId] for whichever restaurant is
 * cached.
 */
export function useIncidentsChanged() {
  const cache = useQueryClient();
  return () =>
    Promise.all(
      (["sos", "my_incidents", "incidents"] as const).map((key) =>
        cache.invalidateQueries({ queryKey: [key] }),
      ),
    );
}

export function useSettleIncident() {
  const changed = useIncidentsChanged();
  return async (reportId: string) => {
    await runWithToast(
      () => supabase.rpc("resolve_incident", { p_report: reportId }),
      "Marked as settled",
    );
    await changed();
  };
}
