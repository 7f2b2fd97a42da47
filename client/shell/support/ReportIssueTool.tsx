/*
 * Opens the ticket form for the current screen, on request with a picture of it. The form waits
 * until the report is ready, so it can't cover what is being captured, and a created ticket leads
 * on to its page.
 */
import { useEffect, useState } from "react";
import { useNavigate } from "react-router";
import { useApp } from "../../core/session/app-context";
import type { ToolProps } from "../tools";
import { captureViewportScreenshot } from "./capture";
import { NewSupportTicketModal } from "./NewSupportTicketModal";
import type { SupportAttachment } from "./records";

/**
 * A null capture still is a finished report; it is the missing report that holds the form back.
 */
type Report = { route: string; capture: SupportAttachment | null };

/** The way to a report from any screen: `openTool(REPORT_ISSUE, { withCapture: true })` takes a picture of it first. */
export function ReportIssueTool({ open, onClose, details }: ToolProps) {
  const { session } = useApp();
  const navigate = useNavigate();
  const [report, setReport] = useState<Report | null>(null);
  const userId = session?.user.id;
  const withCapture = Boolean((details as { withCapture?: boolean } | undefined)?.withCapture);

  useEffect(() => {
    if (!open) return setReport(null);
    const route = `${location.pathname}${location.search}`;
    if (!withCapture) return setReport({ route, capture: null });
    // Closing during a capture clears this flag, so a late picture can't bring back a report
    // already reset.
    let isWanted = true;
    // A failed capture becomes null, and the form opens without a picture.
    captureViewportScreenshot(userId)
      .catch(() => null)
      .then((capture) => isWanted && setReport({ route, capture }));
    return () => {
      isWanted = false;
    };
  }, [open, withCapture, userId]);

  return (
    <NewSupportTicketModal
      open={open && Boolean(report)}
      onClose={onClose}
      initialCapture={report?.capture}
      initialRoute={report?.route}
      onCreated={({ id }) => navigate(`/support?ticket=${id}`)}
    />
  );
}
