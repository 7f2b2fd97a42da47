/*
 * Draws up to three lists of waiting rows: guests' phone orders to approve, dishes to serve, and
 * guest requests. A list is left out while it is empty. The floor object brings the data, the
 * clock and the shared write function. Approving is handed to the caller through onApprove, while
 * serving and answering a request are written from here. Each entry becomes a Row with its buttons
 * as children, laid out as a Notice in a wide and a narrow wording.
 */
import { type CSSProperties, type ReactNode, useState } from "react";
import { useNavigate } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import { Icon } from "../../core/ui/Icon";
import { formatMinutesCompact, minutesSince } from "../../core/venue-time";
import type { ServiceCall } from "../queries";
import type { Floor } from "../use-floor";
import { Notice, Words } from "./NoticeBoard";
import { Queue, RowButton } from "./QueueParts";
import { labelOfTable, type WaitingLines } from "./queues";

/**
 * Keyed by the reason type of a service call, so a reason added there doesn't compile until it has
 * both wordings here.
 */
const REASONS: Record<ServiceCall["reason"], { text: string; short: string }> = {
  assistance: { text: "needs assistance", short: "needs help" },
  bill: { text: "asked for the bill", short: "bill" },
  complaint: { text: "has a complaint", short: "complaint" },
  other: { text: "needs something", short: "call" },
};

type Props = { floor: Floor; onApprove: (waiting: WaitingLines) => void };

/** What guests and the kitchen wait for, above the room. */
export function ServiceQueues({ floor, onApprove }: Props) {
  const { now, room, queues, steps, writes } = floor;
  const { toApprove, toServe } = queues;
  const { reminders } = steps;
  const changed = useRecordsChanged();
  const navigate = useNavigate();
  const { busy, write } = writes;
  const ago = (moment: string) => formatMinutesCompact(minutesSince(moment, now));

  /** Parties at one table are told apart as on the kitchen's tickets. */
  function billOf(tableId: string | null, orderId: string | null) {
    // A null table finds no view and gives no number, and a lone order gives none either. With
    // orders 41 and 42 at one table, the entry for 42 shows #42; once 41 is gone, it shows no
    // number.
    const { orders = [] } = room.viewOf(tableId ?? undefined) ?? {};
    return orders.length > 1 ? orders.find(({ id }) => id === orderId)?.order_no : undefined;
  }
  // The table label is the marker of this write, and the Mark served button compares busy with the
  // same label, so both have to change together. Two parties at one table share the label, and
  // both their buttons are disabled meanwhile.
  const serve = ({ itemIds, tableLabel }: WaitingLines) =>
    write(
      tableLabel,
      async () => {
        // One call for each line, sent together. A refusal comes back as an error in the answer
        // and doesn't reject, so the others are still waited for.
        const answers = await Promise.all(
          itemIds.map((id) => supabase.rpc("set_item_status", { p_item: id, p_status: "served" })),
        );
        // write expects a single error: the first one in the order of the lines speaks for the
        // whole entry.
        return { error: answers.find(({ error }) => error)?.error ?? null };
      },
      {
        stale: ["orders", "order_items", "dining_tables"],
        success: `Table ${tableLabel} marked served`,
      },
    );
  const answer = async (call: ServiceCall, status: "ack" | "done") => {
    await write(call.id, () =>
      supabase.rpc("set_service_call", { p_call: call.id, p_status: status }),
    );
    // Told here and not through stale, which write passes on only after a success: the calls count
    // as changed after a refusal too.
    changed("service_calls");
  };

  // Reminders start at the limit itself: with reminders.approve at 3, an order that has waited 3
  // minutes gets the chip and one at 2 doesn't. Guest requests pass no reminder.
  return (
    <>
      {toApprove.length > 0 && (
        <Queue label="QR orders awaiting waiter confirmation">
          {toApprove.map((entry) => (
            <Row
              key={entry.order.id}
              tone="tone-warning"
              icon={<Icon name="check-circle" />}
              table={entry.tableLabel}
              bill={billOf(entry.order.table_id, entry.order.id)}
              text={`${entry.count} QR ${entry.count === 1 ? "item" : "items"} waiting for waiter check`}
              shortText={`${entry.count} QR`}
              time={`${ago(entry.since)} ago`}
              shortTime={ago(entry.since)}
              reminder={minutesSince(entry.since, now) >= reminders.approve && "Reminder"}
            >
              <RowButton
                name="Review in POS"
                shortName="Review"
                onClick={() => navigate(`/pos/${entry.order.id}`)}
              />
              <RowButton
                name="Approve & send"
                shortName="Approve"
                look="btn-primary"
                disabled={busy === entry.order.id}
                onClick={() => onApprove(entry)}
              />
            </Row>
          ))}
        </Queue>
      )}
      {toServe.length > 0 && (
        <Queue label="Tables with food ready to serve">
          {toServe.map((entry) => (
            <Row
              key={entry.order.id}
              tone="tone-success"
              icon={<Icon name="kitchen" />}
              table={entry.tableLabel}
              bill={billOf(entry.order.table_id, entry.order.id)}
              text={`${entry.count} ${entry.count === 1 ? "dish" : "dishes"} ready to serve`}
              shortText={`${entry.count} ready`}
              time={`${ago(entry.since)} ready`}
              shortTime={ago(entry.since)}
              reminder={minutesSince(entry.since, now) >= reminders.serve && "Serve soon"}
            >
              <RowButton
                name="Open POS"
                shortName="Open"
                onClick={() => navigate(`/pos/${entry.order.id}`)}
              />
              <RowButton
                name="Mark served"
                shortName="Served"
                look="btn-success"
                rights={["pos", "kds"]}
                disabled={busy === entry.tableLabel}
                onClick={() => serve(entry)}
              />
            </Row>
          ))}
        </Queue>
      )}
      {room.calls.length > 0 && (
        <Queue label="Guest requests">
          {room.calls.map((call) => (
            <Row
              key={call.id}
              tone="tone-info"
              icon="🔔"
              table={labelOfTable(room.tables, call.table_id)}
              bill={billOf(call.table_id, call.order_id)}
              text={REASONS[call.reason].text}
              shortText={REASONS[call.reason].short}
              time={`${ago(call.created_at)} ago${call.status === "ack" ? " · acknowledged" : ""}`}
              shortTime={`${ago(call.created_at)}${call.status === "ack" ? " ✓" : ""}`}
            >
              {call.status === "open" && (
                <RowButton name="On my way" onClick={() => answer(call, "ack")} />
              )}
              <RowButton name="Done" look="btn-primary" onClick={() => answer(call, "done")} />
            </Row>
          ))}
        </Queue>
      )}
    </>
  );
}

type RowProps = {
  tone: string;
  icon: ReactNode;
  table: string;
  /** Where several parties share the table. */
  bill?: number;
  text?: string;
  shortText?: string;
  time: string;
  shortTime: string;
  reminder?: string | false;
  children: ReactNode;
};

/**
 * Shared by the rows of all three lists and kept outside the component, so a row that mounts later
 * has a higher number, whichever list it is in. Gaps do no harm, as only the order counts.
 */
let arrivals = 0;

/**
 * An order that leaves the approval list and comes back as ready to serve is a new row: if 3
 * numbers were given out before, it gets 4.
 */
function Row({
  table,
  bill,
  text,
  shortText,
  time,
  shortTime,
  reminder,
  children,
  ...notice
}: RowProps) {
  // On a phone only two rows are in view: what comes later stands below, and pushes none away under a finger.
  const [arrival] = useState(() => ++arrivals);
  // Only labels that begin with a digit get a T in the narrow form: 12 becomes T12, while Bar 2
  // stays as it is. The cast is needed because CSSProperties doesn't know custom properties such
  // as --arrival.
  return (
    <Notice
      {...notice}
      className="max-md:order-(--arrival)"
      style={{ "--arrival": arrival } as CSSProperties}
      actions={children}
    >
      <p className="flex items-baseline gap-1 whitespace-nowrap">
        <strong className="max-w-1/2 shrink-0 truncate text-lg">
          <Words wide={`Table ${table}`} narrow={/^\d/.test(table) ? `T${table}` : table} />
        </strong>
        {bill && <span className="font-semibold">#{bill}</span>}
        <span className="min-w-0 truncate">
          <Words wide={text ? `· ${text}` : ""} narrow={shortText && `· ${shortText}`} />
        </span>
        <Words wide={`· ${time}`} narrow={`· ${shortTime}`} />
        {reminder && (
          <span className="chip tone-danger-solid min-h-0 px-1.5" title={reminder}>
            <Words wide={reminder} narrow="!" />
          </span>
        )}
      </p>
    </Notice>
  );
}
