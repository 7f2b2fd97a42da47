/*
 * Draws a table of webhook deliveries with a heading and a refresh button. The caller owns the
 * query and supplies the texts, the column titles and the wording of each outcome, so the same
 * table can serve different logs. Each row is passed to a row component that formats the shared
 * fields and judges success by status and processing together.
 */
import type { ReactNode } from "react";
import { channelName } from "../../core/orders/order-channels";
import { SideScroll } from "../../core/ui/SideScroll";

type Delivery = {
  id: string | number;
  created_at: string;
  /** Only where we send as well. */
  direction?: string;
  provider: string;
  event_type: string | null;
  external_id: string | null;
  http_status: number | null;
  processed: boolean;
  error_message: string | null;
};

/**
 * Row is the caller's own type, so outcomeOf can read fields beyond the shared ones.
 */
type Props<Row> = {
  log: { data?: Row[]; isFetching: boolean; refetch: () => unknown };
  heading: ReactNode;
  about: string;
  refresh: string;
  /** What stands there before the first delivery. */
  nothing: ReactNode;
  /**
   * Titles must follow the cell order: time, direction if the rows carry one, provider, event,
   * reference, status, outcome. They also serve as React keys, so they must differ from each
   * other.
   */
  columns: readonly string[];
  /** In place of a missing reference. */
  unnamed: string;
  outcomeOf: (row: Row) => string;
};

/** What outside services told us last, and what we asked of them. */
export function DeliveryLog<Row extends Delivery>({ log, columns, ...props }: Props<Row>) {
  // Data is undefined until the first load ends, so the text for an empty log shows during that
  // time too.
  const rows = log.data ?? [];
  return (
    <>
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-60">
          {props.heading}
          <p className="text-muted text-sm">{props.about}</p>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          disabled={log.isFetching}
          onClick={() => log.refetch()}
        >
          {log.isFetching ? "Refreshing…" : props.refresh}
        </button>
      </header>
      {rows.length === 0 ? (
        <p className="rounded-xl bg-sunk p-4 text-sm">{props.nothing}</p>
      ) : (
        // Where the table would be wider than its card, each row becomes a few lines.
        <SideScroll label="Deliveries">
          <table className="w-full text-left text-sm @max-3xl:block [&_td]:p-2 @max-3xl:[&_td]:py-1 [&_th]:p-2">
            <thead className="text-muted @max-3xl:sr-only">
              <tr>
                {columns.map((title) => (
                  <th key={title}>{title}</th>
                ))}
              </tr>
            </thead>
            <tbody className="@max-3xl:block">
              {rows.map((row) => (
                <DeliveryRow key={row.id} row={row} unnamed={props.unnamed}>
                  {props.outcomeOf(row)}
                </DeliveryRow>
              ))}
            </tbody>
          </table>
        </SideScroll>
      )}
    </>
  );
}

type RowProps = { row: Delivery; unnamed: string; children: ReactNode };

function DeliveryRow({ row, unnamed, children }: RowProps) {
  // Zero lies outside the success range, so a delivery without a status can never pass as fine.
  const status = row.http_status ?? 0;
  // Both conditions are needed: a processed delivery with 204 is green, while 302, or 200 without
  // processing, is red.
  const isFine = row.processed && status >= 200 && status < 300;
  return (
    <tr className="border-line border-t @max-3xl:flex @max-3xl:flex-wrap @max-3xl:items-center @max-3xl:py-1">
      <td className="whitespace-nowrap">{new Date(row.created_at).toLocaleString()}</td>
      {row.direction && (
        <td>
          <span className="chip tone-neutral">
            {row.direction === "inbound" ? "⬇ Inbound" : "⬆ Outbound"}
          </span>
        </td>
      )}
      <td>{channelName(row.provider).toUpperCase()}</td>
      <td>{row.event_type}</td>
      <td className="max-w-40 truncate" title={row.external_id ?? ""}>
        {row.external_id || unnamed}
      </td>
      <td>
        <span className={`chip ${isFine ? "tone-success" : "tone-danger"}`}>
          {row.http_status ?? "—"}
        </span>
      </td>
      <td className="min-w-0">{children}</td>
    </tr>
  );
}
