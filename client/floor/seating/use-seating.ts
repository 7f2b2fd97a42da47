/*
 * Opens orders for takeaway and walk-in guests, and seats parties from the waiting list. Walk-ins
 * and takeaway insert an order row, while waiting parties go through a database function. Either
 * way the server may refuse because a colleague was faster at the table; the user is then asked
 * what to do, and the answer leads to the other order, to a second attempt or to nothing. The
 * dialog for that question is returned too and must be rendered, or the attempt would wait for an
 * answer forever.
 */
import { useNavigate } from "react-router";
import type { Database } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { addRow } from "../../core/backend/write";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import type { TableView } from "../room-view";
import { guestsOf } from "../rows";
import type { FloorWrites } from "../use-floor-writes";
import type { WaitingParty } from "../waiting-list/parties";
import { useRefreshWaitingParties } from "../waiting-list/use-floor-waitlist";
import { seatParty } from "./seating";
import { readTakenTable, type TakenTable, useTakenTable } from "./use-taken-table";

type NewOrder = Database["public"]["Tables"]["orders"]["Insert"];

/** Opens orders from the floor, with and without a table. */
export function useSeating(restaurantId: string, { write, setBusy }: FloorWrites) {
  const changed = useRecordsChanged();
  const navigate = useNavigate();
  const refreshWaitingParties = useRefreshWaitingParties(restaurantId);
  const takenTable = useTakenTable();

  /** Answers with the guests who sit there already, when this party is to join them. */
  async function openOrder(marker: string, order: Omit<NewOrder, "restaurant_id">) {
    const { data, error } = await write(
      marker,
      () => addRow("orders", { ...order, restaurant_id: restaurantId }),
      {
        stale: ["dining_tables", "orders", "order_items"],
        // Marks this refusal as one that is dealt with here, by guestsToJoin below.
        isExpected: (error) => Boolean(readTakenTable(error)),
      },
    );
    if (data?.[0]) {
      // The floor is still there for a moment: a second tap must not open a second order.
      setBusy(marker);
      navigate(`/pos/${data[0].id}`);
    }
    // After a success there is no error, so this gives 0, just as it does for other errors and for
    // any answer but "share".
    return guestsToJoin(error);
  }

  async function guestsToJoin(error: object | null) {
    const taken = readTakenTable(error);
    if (!taken) return 0;
    // 0 means "don't join", so a shared table whose order counts no guests must still answer at
    // least 1.
    return (await askWhoseTable(taken)) === "share" ? taken.guest_count || 1 : 0;
  }

  async function askWhoseTable(taken: TakenTable) {
    // The refusal shows that this floor is behind, so the tables and orders are announced as
    // changed before the question appears.
    changed("dining_tables", "orders", "order_items");
    const choice = await takenTable.ask(taken);
    if (choice === "open") navigate(`/pos/${taken.order_id}`);
    return choice;
  }

  const openTakeaway = () =>
    openOrder("takeaway", {
      channel: "takeaway",
      guest_count: 1,
      meta: {
        extra_guests: 0,
        seated_count: 1,
        is_split_group: false,
        temp_over_capacity: false,
      },
    });

  async function seatWalkIn(
    { table, orders }: TableView,
    partySize: number,
    seated: number,
    extraGuests: number,
    name: string | undefined,
  ) {
    const order = (chairs: ReturnType<typeof seatParty>, isSplitGroup: boolean) => ({
      table_id: table.id,
      channel: "dine_in" as const,
      guest_count: partySize,
      meta: {
        ...(name && { customer_name: name }),
        extra_guests: chairs.extraGuests,
        seated_count: chairs.seated,
        is_split_group: isSplitGroup,
        temp_over_capacity: chairs.extraGuests > 0,
      },
    });
    // The first try uses the chairs chosen in the dialog, which knew only the orders in this view.
    const present = await openOrder(table.id, order({ seated, extraGuests }, guestsOf(orders) > 0));
    if (present > 0) {
      // The chairs are shared out again around the guests just discovered: 3 people at a table of
      // 6 with 4 present get 2 chairs and 1 extra.
      await openOrder(table.id, order(seatParty(partySize, table.seats, present), true));
    }
  }

  /** Whether the party has its table now. */
  async function seatWaitingParty(
    party: WaitingParty,
    view: TableView,
    there: { p_expects_free?: boolean; p_order?: string } = {
      p_expects_free: view.orders.length === 0,
    },
  ): Promise<boolean> {
    const { table } = view;
    if (table.status === "needs_cleaning") {
      showToast(
        `Table ${table.label} needs cleaning before seating guests. Clean it first or select another table.`,
        "err",
      );
      return false;
    }
    // The table is busy only during the call, not while the question further down waits for its
    // answer.
    setBusy(table.id);
    const { data, error } = await supabase.rpc("seat_waiting_party", {
      p_party: party.id,
      p_source: party.source,
      p_table: table.id,
      ...there,
    });
    setBusy(null);
    refreshWaitingParties();
    changed("dining_tables", "orders", "order_items");
    const taken = readTakenTable(error);
    if (taken) {
      const choice = await askWhoseTable(taken);
      // The party may be the one already sitting there, so the next try names that order instead
      // of expecting a free table.
      if (choice === "theirs") return seatWaitingParty(party, view, { p_order: taken.order_id });
      // The empty object matters: leaving it out would bring back the default, which expects a
      // free table if the view had no orders. "open" and a closed dialog both end in false.
      return choice === "share" && seatWaitingParty(party, view, {});
    }
    if (error) {
      showToast(`Could not seat ${party.guest_name}: ${error.message}`, "err");
      return false;
    }
    const seating = data[0];
    const extra = seating?.extra_guests ?? 0;
    showToast(
      `✓ ${party.guest_name} (${party.party_size} guests) seated at Table ${table.label}` +
        (seating?.is_split_group ? " (split group with existing guests)" : "") +
        (extra > 0 ? ` · +${extra} temp over-capacity added` : ""),
    );
    return true;
  }

  return { openTakeaway, seatWalkIn, seatWaitingParty, takenTableDialog: takenTable.dialog };
}
export type Seating = ReturnType<typeof useSeating>;
