/*
 * Draws the records of a query as a table that turns into cards when its own container, not the
 * window, is narrower than 680px. Loading comes first, then an error with no rows to show, and
 * after that the table. Both layouts are the same markup: container classes hide the heading and
 * make a grid of each row, and each cell after the first then shows its column's label. `ShowMore`
 * stands below and fetches the next page through the same query.
 */
import type { ReactNode } from "react";
import { ErrorState } from "./ErrorState";
import { LoadingRows } from "./LoadingRows";
import { type ListQuery, ShowMore } from "./ShowMore";
import { SideScroll } from "./SideScroll";

export type Column<Row> = {
  /**
   * Also the React key of the heading and of the cell in each row, so two columns of one table
   * must not share a label.
   */
  label: string;
  cell: (row: Row) => ReactNode;
  /** Amounts and counts stand below each other. */
  isNumber?: boolean;
};

type Props<Row> = {
  /** What the table lists. */
  label: string;
  columns: readonly Column<Row>[];
  rows: readonly Row[];
  query: ListQuery;
  /** Said in one row where there are none. */
  empty: string;
  /**
   * Needed where two rows can have the same `id`; keys must differ within the table.
   */
  keyOf?: (row: Row) => string;
  /**
   * Takes the place of `bg-surface`, so it should bring a background: the cells inherit theirs
   * from the row, and without one the others show through the first column as they scroll beneath
   * it.
   */
  rowClass?: (row: Row) => string;
};

/**
 * Records with many columns. The table scrolls in a frame, with its heading and first column in sight; where there is
 * no room for it, each row is a card.
 */
export function RecordTable<Row extends { id: string }>(props: Props<Row>) {
  const { label, columns, rows, query, empty, keyOf = ({ id }) => id, rowClass } = props;
  if (query.isPending) return <LoadingRows />;
  // Rows that were already read stay when a later reading fails. With none, the error has to come
  // before the table, which would otherwise say `empty` as if the reading had succeeded.
  if (query.error && rows.length === 0) {
    return <ErrorState error={query.error} onRetry={query.refetch} />;
  }
  return (
    <div className="@container grid min-w-0 grid-cols-1 gap-3">
      <SideScroll
        label={label}
        className="@max-[680px]:overflow-visible @min-[680px]:max-h-[min(680px,78dvh)] @min-[680px]:rounded-xl @min-[680px]:border @min-[680px]:border-line"
      >
        <table
          aria-label={label}
          className="w-full @max-[680px]:block border-separate border-spacing-0 text-left text-sm"
        >
          <thead className="@max-[680px]:hidden">
            <tr>
              {columns.map(({ label, isNumber }) => (
                <th
                  key={label}
                  scope="col"
                  className={`sticky top-0 z-10 whitespace-nowrap border-line border-b bg-sunk px-3 py-2 font-semibold first:left-0 first:z-20 ${isNumber ? "text-right" : ""}`}
                >
                  {label}
                </th>
              ))}
            </tr>
          </thead>
          <tbody className="@max-[680px]:grid @max-[680px]:gap-3">
            {rows.map((row) => (
              <tr
                key={keyOf(row)}
                className={`@max-[680px]:grid @max-[680px]:gap-2 @max-[680px]:rounded-xl @max-[680px]:border @max-[680px]:border-line @max-[680px]:p-3 ${rowClass?.(row) ?? "bg-surface"}`}
              >
                {columns.map(({ label, cell, isNumber }, place) => (
                  <td
                    key={label}
                    className={`grid-cols-[7rem_1fr] border-line bg-inherit align-top @max-[680px]:gap-3 @min-[680px]:border-b @min-[680px]:px-3 @min-[680px]:py-2 ${place === 0 ? "left-0 @max-[680px]:block @min-[680px]:sticky" : "@max-[680px]:grid"} ${isNumber ? "tabular-nums text-end @min-[680px]:whitespace-nowrap" : ""}`}
                  >
                    {place > 0 && (
                      <span className="@min-[680px]:hidden text-start text-muted">{label}</span>
                    )}
                    <div className="wrap-break-word @max-[680px]:min-w-0">{cell(row)}</div>
                  </td>
                ))}
              </tr>
            ))}
            {rows.length === 0 && (
              <tr className="bg-surface">
                <td
                  colSpan={columns.length}
                  className="block p-6 text-center text-muted @min-[680px]:table-cell"
                >
                  {empty}
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </SideScroll>
      <ShowMore query={query} />
    </div>
  );
}
