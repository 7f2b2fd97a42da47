/*
 * Puts the form for new zones above a card for each zone on screen and holds the state they share.
 * Zones and bays come from two separate queries and are matched here by `zone_id`. The form, the
 * arrows and the cards all write through the one `save` of `useLayoutChange`, and its `isSaving`
 * takes the arrows' handlers away until the layout has been read again.
 */
import { useState } from "react";
import { ErrorState } from "../../core/ui/ErrorState";
import { AddZoneForm } from "./AddZoneForm";
import { sortZones, useLayoutChange, useValetBays, useValetZones } from "./queries";
import { ZoneCard } from "./ZoneCard";
import { moveZone, type ValetZone } from "./zones";

type Props = { restaurant: { id: string }; onChanged?: () => void };

/** Where the valets park: the zones of a restaurant, and the named bays in them. */
export function ValetZonesManager({ restaurant, onChanged }: Props) {
  const { data: zones = [], isPending, error, refetch } = useValetZones(restaurant.id);
  const { data: bays = [] } = useValetBays(restaurant.id);
  const { isSaving, save } = useLayoutChange(restaurant.id, onChanged);
  const [showsInactive, setShowsInactive] = useState(false);
  // One id for the whole list, so at most one zone is in edit mode and opening a second closes the
  // first.
  const [editedId, setEditedId] = useState<string | null>(null);
  const inactive = zones.filter(({ active }) => !active).length;
  // The arrows follow this list: the first and last zone shown can't move further, even if hidden
  // ones lie beyond them.
  const shown = zones.filter(({ active }) => active || showsInactive);

  // Needs both lists: the neighbour is looked up among the zones shown, but the order that is sent
  // covers the hidden ones too. With porch, closed (hidden) and cellar, moving cellar up sends
  // cellar, closed, porch.
  const move = (zone: ValetZone, step: -1 | 1) =>
    save(() => sortZones(restaurant.id, moveZone(zones, shown, zone, step)));

  return (
    <div className="grid min-w-0 gap-4">
      <AddZoneForm restaurantId={restaurant.id} save={save} />
      {inactive > 0 && (
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          onClick={() => setShowsInactive(!showsInactive)}
        >
          {showsInactive ? "Hide inactive zones" : `Show inactive (${inactive})`}
        </button>
      )}
      {isPending ? (
        <p className="text-muted">Loading parking zones…</p>
      ) : error ? (
        <ErrorState error={error} onRetry={refetch} />
      ) : shown.length === 0 ? (
        <p className="text-muted">
          No active parking zones configured yet. Add your first zone above.
        </p>
      ) : (
        shown.map((zone, place) => (
          <ZoneCard
            key={zone.id}
            zone={zone}
            bays={bays.filter(({ zone_id }) => zone_id === zone.id)}
            isEdited={editedId === zone.id}
            onEdit={(isEdited) => setEditedId(isEdited ? zone.id : null)}
            onUp={place > 0 && !isSaving ? () => move(zone, -1) : undefined}
            onDown={place < shown.length - 1 && !isSaving ? () => move(zone, 1) : undefined}
            isSaving={isSaving}
            save={save}
          />
        ))
      )}
    </div>
  );
}
