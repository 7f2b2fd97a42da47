/*
 * Draws the floor plan to scale, with its fixed elements, its tables, and rings around the tables
 * that can take a party being moved or seated. The plan gives positions and scale, and this code
 * measures its viewport and reports the width back through keepWidth, which closes the loop
 * between window size and plan. Elements come first in the page, then rings, then table tiles.
 * While something is picked, roleOf decides for each table both its ring and the role its tile
 * shows. Taps and moves go out through the floor's actions.
 */
import { type CSSProperties, memo, useEffect, useLayoutEffect, useMemo, useRef } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { formatVenueTime } from "../../core/venue-time";
import { FloorObjectShape } from "../layout/FloorObjectShape";
import type { TableView } from "../room-view";
import { ringAround, TableTile, tableBox } from "../TableTile";
import type { TablePick, TableRole } from "../table-pick";
import type { Floor, TableActions } from "../use-floor";

/** Below this size a table's small print could not be read. */
const FAR = 0.8;

export function RoomMap({ floor }: { floor: Floor }) {
  const { plan, pick, can } = floor;
  const { views, elements, size, scale, keepWidth } = plan;
  const { onlyThese } = floor.filter;
  const viewportRef = useRef<HTMLDivElement>(null);
  // A layout effect measures before the browser paints, so the plan learns its width before the
  // first picture is seen. The observer then reports later size changes. keepWidth should keep its
  // identity between renders, or the observer is torn down and built again each time.
  useLayoutEffect(() => {
    const viewport = viewportRef.current;
    if (!viewport) return;
    // A width of 0, as for an element that is not displayed, is not reported, since no useful
    // scale could follow from it.
    const measure = () => viewport.clientWidth > 0 && keepWidth(viewport.clientWidth);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(viewport);
    return () => observer.disconnect();
  }, [keepWidth]);

  // Taken out of pick so that the effect below depends on the party alone; another change to the
  // pick does not scroll the page again under the user's hand.
  const party = pick?.party;
  useEffect(() => {
    // Whoever picks a party from a list below the room needs the tables next.
    if (party) viewportRef.current?.scrollIntoView({ block: "nearest" });
  }, [party]);

  // Sorts a copy, because sort works in place and would reorder the plan's own array. An element
  // without a zIndex counts as 10: values 12, none and 5 are drawn as 5, none, 12. Equal values
  // keep their given order.
  const drawn = useMemo(
    () => [...elements].sort((a, b) => (a.zIndex ?? 10) - (b.zIndex ?? 10)),
    [elements],
  );
  // A CSS transform does not change the room an element takes up, so the outer box gets the scaled
  // size and the canvas keeps the full one. At scale 0.5 a plan 1000 wide scrolls as 500. Tables
  // outside the filter are dimmed, not removed, so the plan keeps its shape.
  return (
    <div ref={viewportRef} className="scroll-y min-w-0 flex-1 overflow-x-auto! overscroll-auto">
      {plan.isEmpty ? (
        <div className="floor-room grid min-h-80 place-items-center p-6 text-center text-muted">
          <p className="max-w-96">
            {`No tables or floor elements on this floor plan yet.${can("floor_edit") ? " Use “Edit layout” to add some." : ""}`}
          </p>
        </div>
      ) : (
        <div
          className="floor-room mx-auto"
          style={{
            width: Math.round(size.width * scale),
            height: Math.round(size.height * scale),
          }}
        >
          <div
            className="floor-canvas"
            data-far={scale < FAR || undefined}
            style={
              {
                ...size,
                transform: scale === 1 ? undefined : `scale(${scale})`,
                "--floor-growth": `${plan.tableGrowth}px`,
              } as CSSProperties
            }
          >
            {drawn.map((element) => (
              <FloorObjectShape key={element.id} el={element} />
            ))}
            {pick && <Candidates views={views} roleOf={pick.roleOf} />}
            {views.map((view) => (
              <Tile
                key={view.table.id}
                view={view}
                now={floor.now}
                venue={floor.restaurant}
                actions={floor.actions}
                isBusy={floor.writes.busy === view.table.id}
                isDimmed={onlyThese !== null && !onlyThese.has(view)}
                role={pick?.roleOf(view)}
              />
            ))}
          </div>
        </div>
      )}
    </div>
  );
}

type CandidatesProps = { views: readonly TableView[]; roleOf: TablePick["roleOf"] };

/**
 * Memoised apart from the tiles: a new clock time alone does not redraw the rings, as long as
 * views and roleOf keep their identity.
 */
const Candidates = memo(function Candidates({ views, roleOf }: CandidatesProps) {
  // Gives false for a table that cannot take anyone, and then no ring is drawn. For a waiting
  // party the colour also tells whether the table already has orders: amber if so, teal if not.
  const colourOf = (view: TableView) => {
    const role = roleOf(view);
    if (role === "takes party") return "#16a34a";
    return role === "takes waiting party" && (view.orders.length > 0 ? "#d97706" : "#0d9488");
  };
  return (
    <div className="floor-rings" aria-hidden="true">
      {views.map((view) => {
        const colour = colourOf(view);
        const { x, y, w, h, rotation } = tableBox(view.table);
        return (
          colour && (
            <span
              key={view.table.id}
              className="absolute"
              style={{ left: x, top: y, width: w, height: h, rotate: `${rotation}deg` }}
            >
              <span className="floor-ring" style={ringAround(view.table, colour)} />
            </span>
          )
        );
      })}
    </div>
  );
});

type TileProps = {
  view: TableView;
  now: number;
  venue: Restaurant;
  actions: TableActions;
  isBusy: boolean;
  isDimmed: boolean;
  role: TableRole | undefined;
};

/**
 * Gets its own role and flags as plain values instead of the whole pick or filter, so a new pick
 * redraws only the tiles whose values change. A new clock time still redraws them all.
 */
const Tile = memo(function Tile({ view, now, venue, actions, isBusy, isDimmed, role }: TileProps) {
  const { table, orders, booking, guests, callCount } = view;
  // Either action may be missing. The missing value is then passed on in place of a handler, so
  // the tile can tell that the action is not offered.
  const { seat, startMove } = actions;
  return (
    <TableTile
      t={table}
      order={orders[0]}
      tableOrders={orders}
      callCount={callCount}
      booking={
        booking && `${formatVenueTime(booking.starts_at, venue.timezone)} ${booking.guest_name}`
      }
      tableGuests={guests}
      now={now}
      currency={venue.currency}
      locale={venue.locale}
      busy={isBusy}
      isPaid={view.paid.length > 0}
      isDimmed={isDimmed}
      isMoveSource={role === "leaves"}
      isMoveTargetCandidate={role === "takes party"}
      isWaitlistTargetCandidate={role === "takes waiting party"}
      onTap={() => actions.tap(view)}
      onOpenOrder={actions.openOrder}
      onSeatAdditionalGroup={seat && (() => seat(view))}
      onInitiateMove={startMove && (() => startMove(view))}
    />
  );
});
