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

type NewOrder = Database["public"]["Tables"]["orders"]["Insert"];

/** Opens orders from the floor, with and without a table. */
export function useSeating(restaurantId: string, { write, setBusy }: FloorWrites) {
  const changed = useRecordsChanged();
  const navigate = useNavigate();
  const refreshWaitingParties = useRefreshWaitingParties(restaurantId);

  async function openOrder(marker: string, order: Omit<NewOrder, "restaurant_id">) {
    const { data } = await write(
      marker,
      () => addRow("orders", { ...order, restaurant_id: restaurantId }),
      { stale: ["tables", "orders"] },
    );
    if (data?.[0]) navigate(`/pos/${data[0].id}`);
  }

  return {
    openTakeaway: () =>
      openOrder("takeaway", {
        channel: "takeaway",
        guest_count: 1,
        meta: {
          extra_guests: 0,
          seated_count: 1,
          is_split_group: false,
          temp_over_capacity: false,
        },
      }),

    seatWalkIn: (
      { table, orders }: TableView,
      partySize: number,
      seated: number,
      extraGuests: number,
      name: string | undefined,
    ) =>
      openOrder(table.id, {
        table_id: table.id,
        channel: "dine_in",
        guest_count: partySize,
        meta: {
          ...(name && { customer_name: name }),
          extra_guests: extraGuests,
          seated_count: seated,
          is_split_group: guestsOf(orders) > 0,
          temp_over_capacity: extraGuests > 0,
        },
      }),

    /** Whether the party has its table now. */
    async seatWaitingParty(party: WaitingParty, { table }: TableView): Promise<boolean> {
      if (table.status === "needs_cleaning") {
        showToast(
          `Table ${table.label} needs cleaning before seating guests. Clean it first or select another table.`,
          "err",
        );
        return false;
      }
      setBusy(table.id);
      const { data, error } = await supabase.rpc("seat_waiting_party", {
        p_party: party.id,
        p_source: party.source,
        p_table: table.id,
      });
      setBusy(null);
      refreshWaitingParties();
      changed("tables", "orders");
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
    },
  };
}
