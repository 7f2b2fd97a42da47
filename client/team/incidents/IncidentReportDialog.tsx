/*
 * Picks between the SOS confirmation and the issue form, which share one set of props.
 */
import type { Restaurant } from "../../core/session/app-context";
import { IssueReportForm } from "./IssueReportForm";
import { SosConfirmation } from "./SosConfirmation";

export type ReportProps = {
  open: boolean;
  onClose: () => void;
  restaurant: Restaurant;
  userId: string;
};

export function IncidentReportDialog({
  mode,
  ...props
}: ReportProps & { mode: "sos" | "report_issue" }) {
  // The two are different components, so changing the mode while mounted discards whatever was
  // typed in the issue form.
  return mode === "sos" ? <SosConfirmation {...props} /> : <IssueReportForm {...props} />;
}
