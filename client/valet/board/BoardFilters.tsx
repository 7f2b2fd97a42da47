/*
 * Draws the status pills and the zone occupancy pills of the valet board inside a collapsible
 * panel. It holds no state: the chosen filter comes in as a prop and goes back through onFilter,
 * so the caller decides which tickets it applies to. The zone pills do not filter anything; a
 * click on one calls onShowBays, whichever zone it belongs to.
 */
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { Icon } from "../../core/ui/Icon";
import type { ValetOccupancy } from "../occupancy";
import { type StatusFilter, VALET_STATUS_FILTERS, type ValetCounts } from "./tickets";

type Props = {
  filter: StatusFilter;
  onFilter: (filter: StatusFilter) => void;
  /** Unknown while the cars are being loaded. */
  counts?: ValetCounts;
  occupancy: ValetOccupancy;
  onShowBays: () => void;
};

export function BoardFilters({ filter, onFilter, counts, occupancy, onShowBays }: Props) {
  const { totalOccupied, totalCapacity, zones } = occupancy;
  // Any filter other than "all" appears in the summary as its raw id, not as its pill label, for
  // example "called · 12/40 bays".
  const shown = filter === "all" ? "All active" : filter;
  return (
    <FilterDisclosure
      label="Status & zones"
      icon="filter"
      activeCount={filter === "all" ? 0 : 1}
      summary={counts ? `${shown} · ${totalOccupied}/${totalCapacity} bays` : shown}
      panelClassName="grid gap-2"
    >
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
      <div role="group" aria-label="Filter by status" className="kv-pill-rail kv-pill-rail-md-wrap">
        {VALET_STATUS_FILTERS.map(({ id, label, icon }) => {
          const isChosen = id === filter;
          // Unknown counts and a count of 0 both hide this pill, so it takes up room only when at
          // least one ticket is in that state.
          if (id === "requested" && !counts?.requested) return null;
          // Being chosen wins over the alarm: with 2 called cars the "called" pill is red until it
          // is picked, then it turns primary.
          const tone = isChosen
            ? "btn-primary"
            : id === "called" && counts?.called
              ? "tone-danger"
              : "";
          // Pressing the chosen pill again goes back to "all", so no separate reset is needed.
          return (
            <button
              key={id}
              type="button"
              className={`btn btn-sm shrink-0 ${tone}`}
              aria-pressed={isChosen}
              onClick={() => onFilter(isChosen ? "all" : id)}
            >
              <Icon name={icon} size={16} /> {label} {counts && <b>{counts[id]}</b>}
            </button>
          );
        })}
      </div>
      {zones.length > 0 && (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
        <div
          role="group"
          aria-label="Zone bay occupancy"
          className="kv-pill-rail kv-pill-rail-md-wrap"
        >
          {zones.map(({ zone, occupied, capacity, isFull }) => (
            <button
              key={zone.id}
              type="button"
              className={`btn btn-sm shrink-0 tone-${isFull ? "danger" : zone.tone}`}
              title={`${zone.name}: ${occupied} of ${capacity} bays occupied`}
              onClick={onShowBays}
            >
              <span translate="no">{zone.name}</span>{" "}
              <b>
                {occupied}/{capacity}
              </b>
            </button>
          ))}
        </div>
      )}
    </FilterDisclosure>
  );
}
