/*
 * Shows the tickets of the chosen view, as a list in collapsible urgency sections or as columns of
 * cards, and a message for when there are none. The list keeps no open state: sections open
 * through the groups object, single tickets through isExpanded and onToggle, all owned by the
 * parent. The summary and the message also read the board, for the time limits and the selected
 * station code.
 */
import { CollapsibleSection } from "../core/ui/CollapsibleSection";
import type { useCollapsibleGroups } from "../core/ui/collapsible-groups";
import { EmptyState } from "../core/ui/EmptyState";
import { ExpandCollapseAllButtons } from "../core/ui/ExpandCollapseAllButtons";
import { Icon } from "../core/ui/Icon";
import { useKitchenBoard } from "./board";
import { CardColumns } from "./CardColumns";
import { ALL_STATIONS } from "./stations";
import { TicketCard } from "./TicketCard";
import { TicketRow } from "./TicketRow";
import type { TimedTicket, UrgencySection } from "./tickets";

type ListProps = {
  sections: UrgencySection[];
  /**
   * Looked up by section id, so the sections passed along must use the same ids this was set up
   * with.
   */
  groups: ReturnType<typeof useCollapsibleGroups>;
  isExpanded: (id: string) => boolean;
  onToggle: (id: string) => void;
};

/**
 * With more than one section, SectionTools is rendered twice: above the list for narrow containers
 * and in the first section's header for wide ones. The two class names hide one at the very width
 * where the other appears, so they must be changed together. A single section gets neither, as
 * there is nothing to open or close in bulk.
 */
export function TicketList({ sections, groups, isExpanded, onToggle }: ListProps) {
  return (
    <div className="grid grid-cols-1 gap-1 [--kv-section-head:2.75rem] [--kv-section-pad:0]">
      {sections.length > 1 && (
        <SectionTools sections={sections} groups={groups} className="@4xl:hidden" />
      )}
      {sections.map(({ id, title, subtitle, accent, tickets: held }, place) => (
        <CollapsibleSection
          key={id}
          title={title}
          badges={<span className="truncate text-muted text-sm @max-lg:hidden">{subtitle}</span>}
          count={held.length}
          accentColor={accent}
          // Where there is room, they stand in the first line that is there anyway.
          headerRight={
            place === 0 &&
            sections.length > 1 && (
              <SectionTools sections={sections} groups={groups} className="@max-4xl:hidden" />
            )
          }
          open={groups.isOpen(id)}
          onToggle={() => groups.toggle(id)}
          className="rounded-none border-0 bg-transparent"
          bodyClassName="grid grid-cols-1 gap-1.5"
        >
          {held.map((ticket) => (
            <TicketRow
              key={ticket.orderId}
              ticket={ticket}
              accent={accent}
              isOpen={isExpanded(ticket.orderId)}
              onToggle={onToggle}
            />
          ))}
        </CollapsibleSection>
      ))}
    </div>
  );
}

type ToolsProps = Pick<ListProps, "sections" | "groups"> & { className: string };

function SectionTools({ sections, groups, className }: ToolsProps) {
  const { flow } = useKitchenBoard();
  // Adds up collapsed sections too, so the number doesn't change as they are opened and closed.
  // Sections of 3, 0 and 2 tickets give "5 tickets".
  const count = sections.reduce((sum, { tickets }) => sum + tickets.length, 0);
  return (
    <div className={`flex items-center justify-between gap-3 text-muted ${className}`}>
      <p className="font-semibold text-sm">
        {count} {count === 1 ? "ticket" : "tickets"} · Warn {flow.warn_minutes}m / Late{" "}
        {flow.late_minutes}m
      </p>
      <ExpandCollapseAllButtons
        allExpanded={groups.allExpanded}
        allCollapsed={groups.allCollapsed}
        onExpandAll={groups.expandAll}
        onCollapseAll={groups.collapseAll}
        label="urgency sections"
      />
    </div>
  );
}

export function TicketCards({ tickets }: { tickets: TimedTicket[] }) {
  return (
    <CardColumns tickets={tickets}>
      {(ticket) => <TicketCard key={ticket.orderId} ticket={ticket} />}
    </CardColumns>
  );
}

type NothingHereProps = {
  view: string;
  /** None where all stations are shown, or the address names one that isn't there. */
  station: string | undefined;
  /** How many dishes wait where nobody looks. */
  elsewhere: number;
  /**
   * Used only in the message about a station that is gone, where it is the way back to the waiting
   * dishes.
   */
  onShowAll: () => void;
};

/**
 * Tells two kinds of emptiness apart. With the code "grill" selected and elsewhere at 3, it says
 * that the station is gone and offers all stations, so the three dishes aren't overlooked. With
 * elsewhere at 0, or with all stations shown, it reports that everything is done.
 */
export function NothingHere({ view, station, elsewhere, onShowAll }: NothingHereProps) {
  // Renamed because the prop called station holds the text for the message, while the board's
  // value is the selected code.
  const { station: code } = useKitchenBoard();
  if (elsewhere > 0 && code !== ALL_STATIONS) {
    return (
      <EmptyState
        icon={<Icon name="warning" size={72} className="text-warning" />}
        title="This station is gone"
        hint={`No station has the code "${code}" any more. Dishes waiting at others: ${elsewhere}.`}
        action={
          <button type="button" className="btn btn-primary btn-op" onClick={onShowAll}>
            Show all stations
          </button>
        }
      />
    );
  }
  return (
    <EmptyState
      icon={<Icon name="check-circle" size={72} className="text-success" />}
      title="Station all caught up"
      hint={`No ${view} tickets waiting for ${station ?? "this view"}.`}
    />
  );
}
