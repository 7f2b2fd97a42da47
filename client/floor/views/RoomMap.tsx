import { type CSSProperties, memo, type ReactNode, useLayoutEffect, useMemo, useRef } from "react";
import { formatVenueTime } from "../../core/venue-time";
import { FloorObjectShape } from "../layout/FloorObjectShape";
import type { FloorElement } from "../layout/floor-objects";
import type { TableView } from "../room-view";
import { ringAround, TableTile, tableBox } from "../TableTile";

export type TileActions = {
  tap: (view: TableView) => void;
  openOrder: (orderId: string) => void;
  /** Only for who may open orders. */
  seatAnother?: (view: TableView) => void;
  startMove: (view: TableView) => void;
};

type Venue = { currency: string; locale: string; timezone: string };

type Props = {
  views: readonly TableView[];
  elements: readonly FloorElement[];
  size: { width: number; height: number };
  scale: number;
  /** On each side, in the room's own measure. */
  tableGrowth: number;
  /** Tables that the search or a filter leaves out are dimmed. */
  shown: ReadonlySet<TableView> | null;
  /** The table that a party leaves; all others can take it. */
  moveSource: string | undefined;
  isSeating: boolean;
  busy: string | null;
  now: number;
  venue: Venue;
  actions: TileActions;
  onWidth: (width: number) => void;
  emptyText: ReactNode;
};

/** Below this size a table's small print could not be read. */
const FAR = 0.8;

export function RoomMap({
  views,
  elements,
  size,
  scale,
  tableGrowth,
  shown,
  moveSource,
  isSeating,
  busy,
  now,
  venue,
  actions,
  onWidth,
  emptyText,
}: Props) {
  const viewportRef = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const viewport = viewportRef.current;
    if (!viewport) return;
    const measure = () => viewport.clientWidth > 0 && onWidth(viewport.clientWidth);
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(viewport);
    return () => observer.disconnect();
  }, [onWidth]);

  const drawn = useMemo(
    () => [...elements].sort((a, b) => (a.zIndex ?? 10) - (b.zIndex ?? 10)),
    [elements],
  );
  return (
    <div ref={viewportRef} className="scroll-y min-w-0 flex-1 overflow-x-auto! overscroll-auto">
      {emptyText ? (
        <div className="floor-room grid min-h-80 place-items-center p-6 text-center text-muted">
          <p className="max-w-96">{emptyText}</p>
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
                "--floor-growth": `${tableGrowth}px`,
              } as CSSProperties
            }
          >
            {drawn.map((element) => (
              <FloorObjectShape key={element.id} el={element} />
            ))}
            {(moveSource || isSeating) && (
              <Candidates views={views} moveSource={moveSource} isSeating={isSeating} />
            )}
            {views.map((view) => (
              <Tile
                key={view.table.id}
                view={view}
                now={now}
                venue={venue}
                actions={actions}
                isBusy={busy === view.table.id}
                isDimmed={shown !== null && !shown.has(view)}
                role={roleOf(view, moveSource, isSeating)}
              />
            ))}
          </div>
        </div>
      )}
    </div>
  );
}

type Role = "leaves" | "takes party" | "takes waiting party" | undefined;

function roleOf({ table }: TableView, moveSource: string | undefined, isSeating: boolean): Role {
  if (moveSource) return table.id === moveSource ? "leaves" : "takes party";
  return isSeating && table.status !== "needs_cleaning" ? "takes waiting party" : undefined;
}

type CandidatesProps = Pick<Props, "views" | "moveSource" | "isSeating">;

const Candidates = memo(function Candidates({ views, moveSource, isSeating }: CandidatesProps) {
  const colourOf = (view: TableView) => {
    const role = roleOf(view, moveSource, isSeating);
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
  venue: Venue;
  actions: TileActions;
  isBusy: boolean;
  isDimmed: boolean;
  role: Role;
};

const Tile = memo(function Tile({ view, now, venue, actions, isBusy, isDimmed, role }: TileProps) {
  const { table, orders, booking, guests, callCount } = view;
  const { seatAnother } = actions;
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
      isDimmed={isDimmed}
      isMoveSource={role === "leaves"}
      isMoveTargetCandidate={role === "takes party"}
      isWaitlistTargetCandidate={role === "takes waiting party"}
      onTap={() => actions.tap(view)}
      onOpenOrder={actions.openOrder}
      onSeatAdditionalGroup={seatAnother && (() => seatAnother(view))}
      onInitiateMove={() => actions.startMove(view)}
    />
  );
});
