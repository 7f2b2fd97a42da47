/*
 * Frames the shared delivery log for partner traffic and supplies its texts and column headings. A
 * row's outcome is its error message if it has one, even when the row is marked processed;
 * otherwise the processed flag picks "Processed OK" or "Rejected".
 */
import { DeliveryLog } from "../../webhooks/DeliveryLog";
import type { PartnerLog } from "./partner-log";

export const PartnerLogCard = ({ log }: { log: PartnerLog }) => (
  <section className="@container grid min-w-0 grid-cols-1 gap-3 border-line border-t pt-4 sm:rounded-2xl sm:border sm:p-4">
    <DeliveryLog
      log={log}
      heading={<h4 className="font-bold">📡 Live Webhook & Partner API Delivery Logs</h4>}
      about="Recent inbound webhooks (aggregator-webhook) and outbound kitchen status / menu catalogue pushes."
      refresh="↻ Refresh Logs"
      nothing="No aggregator webhook deliveries or outbound API pushes recorded yet for this restaurant."
      columns={["Time", "Direction", "Provider", "Event", "Ref ID", "HTTP", "Details"]}
      unnamed="—"
      outcomeOf={(row) => row.error_message || (row.processed ? "Processed OK" : "Rejected")}
    />
  </section>
);
