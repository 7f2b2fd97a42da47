import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import { Icon } from "../../core/ui/Icon";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import type { ServiceCall } from "../queries";
import type { DiningTable } from "../rows";
import type { FloorWrites } from "../use-floor-writes";
import { labelOfTable, type WaitingLines } from "./queues";

const REASONS: Record<string, string> = {
  assistance: "needs assistance",
  bill: "asked for the bill",
  complaint: "has a complaint",
  other: "needs something",
};

type Props = {
  toApprove: readonly WaitingLines[];
  toServe: readonly WaitingLines[];
  calls: readonly ServiceCall[];
  tables: readonly DiningTable[];
  now: number;
  /** Minutes after which a row reminds. */
  reminders: { approve: number; serve: number };
  writes: FloorWrites;
};

/** What guests and the kitchen wait for, above the room. */
export function ServiceQueues({
  toApprove,
  toServe,
  calls,
  tables,
  now,
  reminders,
  writes,
}: Props) {
  const changed = useRecordsChanged();
  const navigate = useNavigate();
  const { busy, write } = writes;
  const ago = (moment: string) => formatMinutesCompact(minutesSince(moment, now));

  const approve = ({ order }: WaitingLines) =>
    write(order.id, () => supabase.rpc("send_to_kitchen", { p_order: order.id }), {
      stale: ["orders"],
      success: "Approved & sent to kitchen",
    });
  const serve = ({ itemIds, tableLabel }: WaitingLines) =>
    write(
      tableLabel,
      async () => {
        const answers = await Promise.all(
          itemIds.map((id) => supabase.rpc("set_item_status", { p_item: id, p_status: "served" })),
        );
        return { error: answers.find(({ error }) => error)?.error ?? null };
      },
      { stale: ["orders", "tables"], success: `Table ${tableLabel} marked served` },
    );
  const answer = async (call: ServiceCall, status: "ack" | "done") => {
    await write(call.id, () =>
      supabase.rpc("set_service_call", { p_call: call.id, p_status: status }),
    );
    changed("calls");
  };

  return (
    <>
      <Queue
        label="QR orders awaiting waiter confirmation"
        tone="tone-warning"
        rows={toApprove.map((entry) => (
          <Row
            key={entry.order.id}
            icon={<Icon name="check-circle" />}
            title={`Table ${entry.tableLabel}`}
            text={`· ${entry.count} QR ${entry.count === 1 ? "item" : "items"} waiting for waiter check · ${ago(entry.since)} ago`}
            reminder={
              minutesSince(entry.since, now) >= reminders.approve && (
                <span className="chip tone-danger-solid">Reminder</span>
              )
            }
          >
            <button
              type="button"
              className="btn btn-sm"
              onClick={() => navigate(`/pos/${entry.order.id}`)}
            >
              Review in POS
            </button>
            <button
              type="button"
              className="btn btn-sm btn-primary"
              disabled={busy === entry.order.id}
              onClick={() => approve(entry)}
            >
              Approve &amp; send
            </button>
          </Row>
        ))}
      />
      <Queue
        label="Tables with food ready to serve"
        tone="tone-success"
        rows={toServe.map((entry) => (
          <Row
            key={entry.order.id}
            icon={<Icon name="kitchen" />}
            title={`Table ${entry.tableLabel}`}
            text={`· ${entry.count} ${entry.count === 1 ? "dish" : "dishes"} ready to serve · ${ago(entry.since)} ready`}
            reminder={
              minutesSince(entry.since, now) >= reminders.serve && (
                <span className="chip tone-warning-solid">Serve soon</span>
              )
            }
          >
            <button
              type="button"
              className="btn btn-sm"
              onClick={() => navigate(`/pos/${entry.order.id}`)}
            >
              Open POS
            </button>
            <button
              type="button"
              className="btn btn-sm btn-success"
              disabled={busy === entry.tableLabel}
              onClick={() => serve(entry)}
            >
              Mark served
            </button>
          </Row>
        ))}
      />
      <Queue
        label="Guest requests"
        tone="tone-info"
        rows={calls.map((call) => (
          <Row
            key={call.id}
            icon="🔔"
            title={`Table ${labelOfTable(tables, call.table_id)}`}
            text={`${REASONS[call.reason] ?? ""} · ${ago(call.created_at)} ago${call.status === "ack" ? " · acknowledged" : ""}`}
          >
            {call.status === "open" && (
              <button type="button" className="btn btn-sm" onClick={() => answer(call, "ack")}>
                On my way
              </button>
            )}
            <button
              type="button"
              className="btn btn-sm btn-primary"
              onClick={() => answer(call, "done")}
            >
              Done
            </button>
          </Row>
        ))}
      />
    </>
  );
}

function Queue({ label, tone, rows }: { label: string; tone: string; rows: ReactNode[] }) {
  if (rows.length === 0) return null;
  return (
    <section
      aria-label={label}
      className={`grid max-h-52 shrink-0 snap-x scroll-px-3 grid-flow-col gap-x-8 gap-y-2 overflow-x-auto rounded-2xl px-3 py-2 max-sm:auto-cols-[minmax(86%,1fr)] sm:grid-flow-row sm:grid-cols-[repeat(auto-fit,minmax(min(100%,34rem),1fr))] ${tone}`}
    >
      {rows}
    </section>
  );
}

type RowProps = {
  icon: ReactNode;
  title: string;
  text: string;
  reminder?: ReactNode;
  children: ReactNode;
};

function Row({ icon, title, text, reminder, children }: RowProps) {
  return (
    <div className="flex snap-start items-center justify-between gap-x-3 gap-y-1.5 max-sm:flex-wrap">
      <p className="min-w-0 leading-snug">
        <span className="me-2 inline-flex align-middle">{icon}</span>
        <strong className="text-lg">{title}</strong> {text} {reminder}
      </p>
      <span className="ms-auto flex shrink-0 gap-2">{children}</span>
    </div>
  );
}
