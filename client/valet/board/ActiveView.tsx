/*
 * Shows the tickets it is given by stage, either as columns of cards or as a list with foldable
 * stages. The list lets `stagesToShow` decide which stages appear, while the columns are a fixed
 * set that picks tickets by status. Totals come in as `counts` and aren't worked out here. Nothing
 * is written here either: clicks go back to the caller through `actions` and `onPark`.
 */
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../../core/ui/Icon";
import type { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import type { ValetTicket } from "../queries";
import type { TicketActions } from "./actions";
import { type StatusFilter, stagesToShow, type ValetCounts } from "./tickets";
import { ValetStatusColumn } from "./ValetStatusColumn";
import { ValetTicketRow } from "./ValetTicketRow";

/**
 * One set of props serves both layouts, though `Columns` leaves `filter`, `search` and `rows`
 * unused.
 */
type Props = {
  shown: readonly ValetTicket[];
  filter: StatusFilter;
  search: string;
  /**
   * Comes separately from `shown`. The columns take their numbers from here, whereas a stage in
   * the list counts its own tickets.
   */
  counts: ValetCounts;
  mode: ViewMode;
  /**
   * From table id to the label that people read.
   */
  tablesMap: ReadonlyMap<string, string>;
  /**
   * Passed in rather than read from the clock in each row, so the tickets of one render are
   * measured against the same moment.
   */
  now: number;
  /**
   * Which ticket rows are unfolded. It lives with the caller and is separate from the folding of
   * whole stages, which `Stages` handles.
   */
  rows: ReturnType<typeof useRowExpansion>;
  actions: TicketActions;
  onPark: () => void;
};

/** The cars that are here, by stage. */
export function ActiveView(props: Props) {
  // Two components rather than two branches of markup: the hook for foldable stages then runs in
  // the list alone, and a change of mode mounts the other layout afresh.
  return props.mode === "cards" ? <Columns {...props} /> : <Stages {...props} />;
}

/**
 * What remains in `view` is `filter`, `search` and `mode`. Together with `counts` they go to
 * `stagesToShow`, so a prop added to `Props` and not named here ends up in that call too.
 */
function Stages({ shown, counts, tablesMap, rows, actions, now, onPark, ...view }: Props) {
  // A stage may come back without tickets. It then shows a line saying so, and the parked stage
  // also offers to check in a car. With a single stage left, the total and the buttons that fold
  // everything are dropped.
  const stages = stagesToShow(shown, { ...view, counts });
  // The ids come from the stages shown now, so folding all concerns what is on the screen. The
  // same `id` is used below to ask and to toggle, and the two must match.
  const groups = useCollapsibleGroups(stages.map(({ id }) => id));
  return (
    <div className="grid gap-3">
      {stages.length > 1 && (
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p className="text-muted text-sm">
            <b className="text-ink">{counts.all} active</b>{" "}
            {counts.all === 1 ? "vehicle" : "vehicles"}
            <span className="max-sm:hidden"> across operational stages</span>
          </p>
          <ExpandCollapseAllButtons
            label="valet stages"
            allExpanded={groups.allExpanded}
            allCollapsed={groups.allCollapsed}
            onExpandAll={groups.expandAll}
            onCollapseAll={groups.collapseAll}
          />
        </div>
      )}
      {stages.map(({ id, title, subtitle, accent, icon, tickets }) => (
        <CollapsibleSection
          key={id}
          title={title}
          subtitle={subtitle}
          count={tickets.length}
          accentColor={accent}
          icon={<Icon name={icon} size={20} />}
          open={groups.isOpen(id)}
          onToggle={() => groups.toggle(id)}
          bodyClassName="px-2 pb-2 sm:px-4 sm:pb-4"
        >
          {tickets.length === 0 ? (
            <div className="flex flex-wrap items-center gap-3 px-2 pb-2 text-muted">
              <p>No vehicles currently in {title}.</p>
              {id === "parked" && (
                <button type="button" className="btn btn-sm" onClick={onPark}>
                  Check in vehicle
                </button>
              )}
            </div>
          ) : (
            <div className="kv-list">
              {tickets.map((ticket) => (
                <ValetTicketRow
                  key={ticket.id}
                  ticket={ticket}
                  tableLabel={tablesMap.get(ticket.table_id ?? "") ?? null}
                  now={now}
                  accentColor={accent}
                  open={rows.isExpanded(ticket.id)}
                  onToggle={() => rows.toggleRow(ticket.id)}
                  {...actions}
                />
              ))}
            </div>
          )}
        </CollapsibleSection>
      ))}
    </div>
  );
}

/**
 * The four columns stay even when empty, and a ticket's status alone decides its column. A status
 * that none of the `at` calls names appears in no column, so a new active status has to be added
 * to one of them.
 */
function Columns({ shown, counts, tablesMap, actions, now, onPark }: Props) {
  // Takes several statuses because the first column joins two, just as its count adds
  // `counts.parked` and `counts.requested`. The order of `shown` is kept: from parked, in_transit,
  // requested, the call `at("parked", "requested")` gives the first and the third.
  const at = (...statuses: string[]) => shown.filter(({ status }) => statuses.includes(status));
  // Spread first in each column, so a prop written out there wins over one of the same name. The
  // actions arrive as single props, not as one object.
  const common = { tablesMap, now, ...actions };
  return (
    <div className="grid items-start gap-4 md:grid-cols-2 2xl:grid-cols-4">
      <ValetStatusColumn
        {...common}
        title="Parked in Bay"
        subtitle="Intake requested & parked"
        icon="pin"
        theme="blue"
        count={counts.parked + counts.requested}
        tickets={at("parked", "requested")}
        onQuickPark={onPark}
      />
      <ValetStatusColumn
        {...common}
        title="Retrieval Requested"
        subtitle="Guest waiting for car"
        icon="bell"
        theme="rose"
        count={counts.called}
        tickets={at("retrieval_requested")}
        highlightAlert
      />
      <ValetStatusColumn
        {...common}
        title="Bringing to Door"
        subtitle="Runner driving to entrance"
        icon="valet"
        theme="amber"
        count={counts.in_transit}
        tickets={at("in_transit")}
      />
      <ValetStatusColumn
        {...common}
        title="Ready at Door"
        subtitle="Awaiting key delivery"
        icon="check-circle"
        theme="emerald"
        count={counts.ready}
        tickets={at("ready_at_door")}
      />
    </div>
  );
}
