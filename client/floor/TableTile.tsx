/*
 * Draws a single table with its chairs, status colour, texts and badges, placed and turned by its
 * box on the plan. `tableFacts` sums up the parties, and `TableText` shows the result both on the
 * tile that can be tapped and on the fixed `TableTop`. A tap goes straight to `onTap` when the
 * table is empty or being picked; otherwise it opens `PartiesAtTable`, whose choices go to the
 * other callbacks.
 */
import { useState } from "react";
import { formatMoney } from "../core/money";
import { tableStatusStyle } from "../core/orders/table-statuses";
import { NamedPicture } from "../core/ui/NamedPicture";
import { formatMinutesCompact } from "../core/venue-time";
import { uprightAt } from "./layout/box";
import { resolveSeatLayout } from "./layout/seat-layout";
import { PartiesAtTable } from "./PartiesAtTable";
import "./room.css";
import type { DiningTable, OpenOrder } from "./rows";
import { Seats } from "./Seats";
import { tableFacts } from "./table-facts";

/**
 * Shown only when `count` is above zero; the names appear in the tooltip alone.
 */
export type TableGuests = { count: number; names: readonly string[]; totalPoints: number };

export type TableTileProps = {
  t: DiningTable;
  order?: OpenOrder;
  /** Every party at the table, where several share it. */
  tableOrders?: readonly OpenOrder[];
  /**
   * Any number above zero shows the bell; the number itself isn't shown.
   */
  callCount?: number;
  /**
   * Shown only on a free table without parties. The part before the first space also stands alone
   * next to the guest count.
   */
  booking?: string;
  tableGuests?: TableGuests;
  now?: number;
  currency?: string;
  locale?: string;
  busy?: boolean;
  /** Its guests have paid and still wait for food. */
  isPaid?: boolean;
  /**
   * Rings and fades the table, and makes a tap go to `onTap` even if parties sit there.
   */
  isMoveSource?: boolean;
  isMoveTargetCandidate?: boolean;
  isWaitlistTargetCandidate?: boolean;
  /** A tap takes the table as it is, whoever sits there. */
  isForPicking?: boolean;
  /**
   * Takes away the status colour, but the table can still be tapped.
   */
  isDimmed?: boolean;
  onTap?: () => void;
  onOpenOrder?: (orderId: string) => void;
  onSeatAdditionalGroup?: () => void;
  onInitiateMove?: () => void;
};

/**
 * One shared list, so that empty tables don't get a new array with each render.
 */
const NO_ORDERS: readonly OpenOrder[] = [];
const UNSIZED = 90;
/**
 * How far the ring reaches beyond the table top on each side, to take in the chairs.
 */
const RING_ROOM = 34;

/**
 * Fills in what a stored table lacks, so that tile, ring and badges work from the same box.
 * Without a size a rectangle becomes 140 by 90 and any other shape 90 by 90. Only null and
 * undefined are replaced; a stored 0 stays 0.
 */
export const tableBox = ({ x, y, w, h, shape, rotation }: DiningTable) => ({
  x: x ?? 0,
  y: y ?? 0,
  w: w ?? (shape === "rectangle" ? 140 : UNSIZED),
  h: h ?? UNSIZED,
  rotation: rotation ?? 0,
});

/** Marks a table with its chairs; the ring turns with the table. */
export function ringAround(table: DiningTable, colour: string) {
  const { w, h } = tableBox(table);
  // Relative to the table's own element, which is why the ring turns with it. A table of 90 by 90
  // gets a ring of 158 by 158 that starts at -34.
  const size = {
    left: -RING_ROOM,
    top: -RING_ROOM,
    width: w + 2 * RING_ROOM,
    height: h + 2 * RING_ROOM,
  };
  return { ...size, color: colour, borderRadius: table.shape === "round" ? "50%" : undefined };
}

/** One table in the room: who sits there, for how long, and what they owe. */
export function TableTile(props: TableTileProps) {
  const { t, order, tableOrders, callCount = 0, isDimmed, onTap } = props;
  const { isMoveSource, isMoveTargetCandidate, isWaitlistTargetCandidate } = props;
  // Whether staff asked for the card. It isn't enough by itself: the card also needs at least one
  // party and a table that isn't being picked.
  const [isAsking, setIsAsking] = useState(false);
  // An empty `tableOrders` counts as missing, so a single `order` is still shown.
  const orders = tableOrders?.length ? tableOrders : order ? [order] : NO_ORDERS;
  // Without `now`, the time is read anew on each render, but nothing here triggers a render as
  // time passes.
  const facts = tableFacts(t, orders, props.now ?? Date.now());
  const status = tableStatusStyle(t.status, props.isPaid);
  const { x, y, w, h, rotation } = tableBox(t);
  // Turns the text back by the table's angle: on a table turned by 30 degrees it gets -30 and
  // reads level.
  const level = rotation ? { rotate: `${-rotation}deg` } : undefined;
  // While a table is being picked, a tap must reach `onTap` even where parties sit, so the card
  // stays out of the way.
  const isPicking =
    props.isForPicking || isMoveSource || isMoveTargetCandidate || isWaitlistTargetCandidate;
  return (
    <div
      className="floor-table"
      data-shape={t.shape}
      style={{
        left: x,
        top: y,
        width: w,
        height: h,
        rotate: rotation ? `${rotation}deg` : undefined,
        opacity: isMoveSource ? 0.8 : undefined,
      }}
      data-dimmed={isDimmed || undefined}
    >
      {isMoveSource && (
        <span aria-hidden="true" className="floor-ring" style={ringAround(t, "#9333ea")} />
      )}
      <Seats
        seats={resolveSeatLayout(t.shape, t.seats, w, h, t.seat_layout)}
        taken={order ? facts.seated : 0}
        isRound={t.shape === "round"}
        tableRotation={rotation}
      />
      <button
        type="button"
        className={`floor-table-top focus-ring ${isDimmed ? "" : status.colours}`}
        data-status={isDimmed ? "dimmed" : props.isPaid ? "paid" : t.status}
        aria-haspopup={!isPicking && orders.length > 0 ? "dialog" : undefined}
        disabled={props.busy}
        onClick={() => (isPicking || orders.length === 0 ? onTap?.() : setIsAsking(true))}
      >
        <NamedPicture name={`Table ${t.label}, ${status.label}`}>
          <span className="floor-table-text" style={level}>
            <TableText {...props} orders={orders} facts={facts} />
          </span>
        </NamedPicture>
      </button>
      {callCount > 0 && (
        <span
          role="img"
          aria-label="Guest is calling"
          className="pulse-soft pointer-events-none absolute grid size-9 place-items-center rounded-full bg-(--danger-solid) text-lg shadow-lg"
          style={uprightAt(tableBox(t), "top-left")}
        >
          🔔
        </span>
      )}
      {isWaitlistTargetCandidate && (
        <span
          className="floor-table-detail pointer-events-none absolute whitespace-nowrap rounded-full px-2.5 py-0.5 font-bold text-white text-xs shadow"
          style={{
            ...uprightAt(tableBox(t), "top"),
            background: orders.length > 0 ? "#b45309" : "#0f766e",
          }}
        >
          {orders.length > 0 ? "Tap to share / add group" : "Tap to seat"}
        </span>
      )}
      {isAsking && !isPicking && orders.length > 0 && (
        <PartiesAtTable
          label={t.label}
          orders={orders}
          guests={facts.guests}
          onClose={() => setIsAsking(false)}
          onOpenOrder={props.onOpenOrder}
          onSeatAdditionalGroup={props.onSeatAdditionalGroup}
          onInitiateMove={props.onInitiateMove}
        />
      )}
    </div>
  );
}

/**
 * `rotation` comes from the caller and isn't read from `t`, so it has to match the turn of the
 * element around this one, or the text won't be level.
 */
type TopProps = {
  t: DiningTable;
  orders: readonly OpenOrder[];
  rotation: number;
  now?: number;
  currency?: string;
  locale?: string;
};

/** A table's top where it can't be tapped, on the drawing board. */
export function TableTop({ t, orders, rotation, now = Date.now(), ...money }: TopProps) {
  // No paid flag is passed here, so the colours follow the stored status alone.
  const status = tableStatusStyle(t.status);
  return (
    <div className={`floor-table-top ${status.colours}`} data-status={t.status}>
      <span
        className="floor-table-text"
        style={rotation ? { rotate: `${-rotation}deg` } : undefined}
      >
        <TableText t={t} orders={orders} facts={tableFacts(t, orders, now)} {...money} />
      </span>
    </div>
  );
}

/**
 * Takes the parties and facts ready-made, so the tile's text and its chairs rest on the same
 * calculation.
 */
type TextProps = Pick<
  TableTileProps,
  "t" | "isPaid" | "booking" | "tableGuests" | "currency" | "locale"
> & {
  orders: readonly OpenOrder[];
  facts: ReturnType<typeof tableFacts>;
};

/**
 * With no guests counted, the number of seats stands in their place. `data-long` grades the label
 * by length: 4 characters leave it unset, 5 to 10 make it true, and more make it "very". The line
 * for groups and extra people drops whichever part doesn't apply, so two groups without extra
 * guests read "2 grp".
 */
function TableText({
  t,
  orders,
  facts,
  isPaid,
  booking,
  tableGuests,
  currency,
  locale,
}: TextProps) {
  const waiting = formatMinutesCompact(facts.waitingMinutes);
  // Holds the booking text itself when all conditions are met, and an empty text counts as no
  // booking. From "19:30 4p" the short form takes "19:30", while the detail line shows the whole
  // text.
  const isBooked = orders.length === 0 && t.status === "free" && booking;
  return (
    <>
      <span
        translate="no"
        className="floor-table-label"
        data-long={t.label.length > 10 ? "very" : t.label.length > 4 || undefined}
      >
        {t.label}
      </span>
      <span className="floor-table-time">
        <span className="floor-table-detail">👥 {facts.guests || t.seats}</span>
        {isBooked && <span className="floor-table-far">🕒{booking.split(" ")[0]}</span>}
        {(orders.length > 0 || t.status !== "free" || isPaid) && (
          <>
            <span className="floor-table-detail"> · </span>
            {isPaid ? <span>Paid</span> : waiting}
          </>
        )}
      </span>
      {(orders.length > 1 || facts.extraGuests > 0) && (
        <span
          className="floor-table-detail"
          title={
            facts.extraGuests > 0
              ? `${facts.extraGuests} extra people accommodated temporarily`
              : undefined
          }
        >
          {[
            orders.length > 1 && `${orders.length} grp`,
            facts.extraGuests > 0 && `+${facts.extraGuests} ext`,
          ]
            .filter(Boolean)
            .join(" · ")}
        </span>
      )}
      {orders.length > 0 && (
        <span className="floor-table-detail">{formatMoney(facts.total, currency, locale)}</span>
      )}
      {isBooked && <span className="floor-table-detail">🕒 {booking}</span>}
      {tableGuests && tableGuests.count > 0 && (
        <span
          className="floor-table-detail"
          title={`${tableGuests.names.join(", ")} (${tableGuests.totalPoints} pts)`}
        >
          👤 {tableGuests.count} ⭐ {tableGuests.totalPoints}
        </span>
      )}
    </>
  );
}
