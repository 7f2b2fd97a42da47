/*
 * Lets the host choose one or more tables for a party and hands the chosen ids back; the seating
 * itself is the caller's work. Tables, floor plans and orders are combined on each render into one
 * list, which feeds either a drawn map or a plain grid with the same tap handler. Taps are kept as
 * raw ids and filtered against the open orders, so a table that fills up while the dialog is open
 * drops out of the choice.
 */
import { useState } from "react";
import { tableStatusStyle } from "../../core/orders/table-statuses";
import { useDiningTables, useFloorPlans } from "../../core/records/tables";
import { useRestaurant } from "../../core/session/app-context";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { Tabs } from "../../core/ui/Tabs";
import { useNow } from "../../core/venue-time";
import {
  compareTableLabels,
  elementsOf,
  TableMap,
  useGuestsLeft,
  useOpenOrders,
  usePaidOrders,
} from "../../floor";
import { type Party, partyLabel } from "../parties";
import { describeChoice } from "./table-choice";

type Props = {
  /** The dialog is open while there is one. */
  entry: Party | null;
  onClose: () => void;
  /**
   * Called from a button that is disabled while nothing is chosen, so the list has at least one
   * id.
   */
  onSeat: (tableIds: string[]) => void;
  /**
   * While true, the grid's tables and the confirm button are disabled, which prevents a second
   * submit.
   */
  busy: boolean;
};

/** Asks where a party sits: at one table, or split over several. */
export function SeatPartyDialog({ entry, ...props }: Props) {
  // Returning here keeps the hooks of TableChoice, and so its queries, from running while no party
  // is being seated.
  if (!entry) return null;
  // The key remounts the choice for a different party; otherwise the tables tapped for one would
  // carry over to the next.
  return <TableChoice key={entry.id} entry={entry} {...props} />;
}

const CHOSEN = "bg-purple-700 text-white";
/**
 * Colours come from the same function that styles the grid's tables, so legend and tables change
 * together.
 */
const LEGEND = [
  { label: "Available", colours: tableStatusStyle("free").colours },
  { label: "Order open", colours: tableStatusStyle("occupied").colours },
  { label: "Selected", colours: CHOSEN },
];

function TableChoice({ entry, onClose, onSeat, busy }: Props & { entry: Party }) {
  const restaurant = useRestaurant();
  const now = useNow();
  const { data: plans = [], isPending } = useFloorPlans(restaurant.id);
  const { data: tables = [] } = useDiningTables(restaurant.id);
  const { data: openOrders = [] } = useOpenOrders(restaurant.id);
  const { data: paidOrders = [] } = usePaidOrders(restaurant.id);
  const guestsLeft = useGuestsLeft();
  // Stays undefined until a tab is pressed. The lookup below then takes the first plan, as it does
  // when the remembered plan no longer exists.
  const [planId, setPlanId] = useState<string>();
  // Holds what was tapped, not what is valid: use chosenIds for anything shown or sent.
  const [tapped, setTapped] = useState<readonly string[]>([]);

  // Keyed by table for the lookups below; a table found here counts as occupied.
  const orderAt = new Map(openOrders.map((order) => [order.table_id, order]));
  // Others may have sat down meanwhile.
  const chosenIds = tapped.filter((id) => !orderAt.has(id));
  const plan = plans.find(({ id }) => id === planId) ?? plans[0];
  // filter makes a new array, so the sort doesn't reorder the query's cached data. `paid` stays
  // empty for a table with an open order, because that order already marks it as taken.
  const shown = tables
    .filter(({ floor_plan_id }) => floor_plan_id === plan?.id)
    .sort(compareTableLabels)
    .map((table) => ({
      table,
      order: orderAt.get(table.id),
      paid: paidOrders.filter(({ table_id }) => table_id === table.id && !orderAt.has(table_id)),
      isChosen: chosenIds.includes(table.id),
    }));
  type Shown = (typeof shown)[number];
  // The map is worth drawing once the plan has elements or some table has been moved off 0,0. If
  // all tables still sit at the origin they would lie on top of each other, so the plain grid is
  // used.
  const isDrawn =
    plan &&
    (elementsOf(plan).length > 0 || shown.some(({ table }) => table.x !== 0 || table.y !== 0));
  // Taken from all tables, not just the plan on display, so a party can be split across floor
  // plans and the summary still counts every chosen seat.
  const chosen = tables.filter(({ id }) => chosenIds.includes(id)).sort(compareTableLabels);

  // The grid and the map both call this. Choosing a table first asks guestsLeft, handing over its
  // paid orders, and a falsy answer leaves it unchosen. Taking a table back needs no question.
  async function pick({ table, order, paid, isChosen }: Shown) {
    // Checked here too because the map also calls pick and doesn't go through the grid's disabled
    // buttons.
    if (order) return;
    // Both updates work from the latest ids, since other taps may have landed while the question
    // was awaited.
    if (isChosen) setTapped((ids) => ids.filter((id) => id !== table.id));
    else if (await guestsLeft.ask({ table, paid })) setTapped((ids) => [...ids, table.id]);
  }

  // Built once and placed either inside TableMap as its children or on its own.
  const grid = (
    <div className="grid grid-cols-3 gap-2.5 sm:grid-cols-4 md:grid-cols-5">
      {shown.map((place) => (
        <button
          key={place.table.id}
          type="button"
          className={`focus-ring grid min-h-20 content-center rounded-2xl p-2 text-center transition-transform active:scale-95 disabled:opacity-50 ${tableStatusStyle(place.order ? "occupied" : place.table.status, place.paid.length > 0).colours} ${place.isChosen ? "outline-4 outline-purple-600" : ""}`}
          aria-label={`Table ${place.table.label}, ${place.order ? "occupied" : place.isChosen ? "selected" : "available"}`}
          aria-pressed={place.isChosen}
          disabled={busy || Boolean(place.order)}
          onClick={() => pick(place)}
        >
          <span translate="no" className="truncate font-extrabold text-2xl">
            {place.isChosen && "✓ "}
            {place.table.label}
          </span>
          <span className="text-sm">👥 {place.table.seats}</span>
        </button>
      ))}
    </div>
  );

  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={`Seat ${partyLabel(entry)}`}
      footer={
        <div className="flex flex-wrap items-center gap-3">
          <ChoiceSummary party={entry} tables={chosen} />
          <button
            type="button"
            className="btn btn-primary btn-op max-sm:w-full"
            disabled={chosenIds.length === 0 || busy}
            aria-busy={busy}
            onClick={() => onSeat(chosenIds)}
          >
            {busy
              ? "Seating…"
              : chosenIds.length > 1
                ? `🪑 Seat at ${chosenIds.length} tables`
                : "🪑 Seat party"}
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <p>
          👥 {entry.party_size} {entry.party_size === 1 ? "guest" : "guests"} — tap one table, or
          several to split the group.
        </p>
        {plans.length > 1 && (
          <Tabs
            isSmall
            label="Floor plans"
            tabs={plans.map(({ id, name }) => ({ id, label: name }))}
            value={plan?.id}
            onChange={setPlanId}
          />
        )}
        {isPending && <LoadingRows />}
        {!isPending && shown.length === 0 && (
          <p className="py-8 text-center text-muted">
            No tables here yet — add them on the Tables page.
          </p>
        )}
        {isDrawn && shown.length > 0 ? (
          <TableMap
            plan={plan}
            tables={shown}
            restaurant={restaurant}
            now={now}
            isBusy={busy}
            onPick={pick}
            legend={LEGEND}
          >
            {grid}
          </TableMap>
        ) : (
          grid
        )}
      </div>
      {guestsLeft.dialog}
    </Modal>
  );
}

type SummaryProps = { party: Party; tables: readonly { label: string; seats: number }[] };

/**
 * A tight choice only adds a warning: the confirm button doesn't look at isTight, so 6 seats for 8
 * guests can still be sent. The live region lets screen readers hear the summary change with each
 * tap.
 */
function ChoiceSummary({ party, tables }: SummaryProps) {
  const { text, isTight } = describeChoice(tables, party.party_size);
  return (
    <p className="min-w-52 flex-1" aria-live="polite">
      {text}
      {isTight && (
        <span className="text-warning"> — cosy for {party.party_size} guests, but your call!</span>
      )}
    </p>
  );
}
