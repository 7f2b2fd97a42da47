import { useState } from "react";
import { useNavigate } from "react-router";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import {
  readTakenTable,
  useGuestsLeft,
  useOpenOrders,
  usePaidOrders,
  useTakenTable,
} from "../../floor";
import { useRefreshReception } from "../use-refresh";

type Table = { id: string; label: string };
/** Who sits at the table already: others beside whom the party takes a seat, or the party itself, with this order. */
type There = { p_joins?: boolean; p_order?: string };
type Answer = { data: string | null; error: { message: string } | null };

/**
 * Has the server seat a party, and goes on to its order. Another host may have given the table away a moment ago:
 * then this one hears who sits there, and may still seat the party beside them.
 */
export function usePartySeating() {
  const refresh = useRefreshReception();
  const navigate = useNavigate();
  const takenTable = useTakenTable();
  const { id } = useRestaurant();
  const { can } = useApp();
  const { data: openOrders = [] } = useOpenOrders(id);
  const { data: paidOrders = [] } = usePaidOrders(id);
  const guestsLeft = useGuestsLeft();
  const [isBusy, setIsBusy] = useState(false);

  /** Guests who have paid may still wait for their dessert there. */
  function isTableLeft(table: Table) {
    const isAt = ({ table_id }: { table_id: string | null }) => table_id === table.id;
    return guestsLeft.ask({ table, paid: openOrders.some(isAt) ? [] : paidOrders.filter(isAt) });
  }

  /** Whether the party has its table now. Who names the table has not asked yet whether it is free. */
  async function seat(ask: (there: There) => PromiseLike<Answer>, success: string, table?: Table) {
    if (table && !(await isTableLeft(table))) return false;
    setIsBusy(true);
    try {
      let { data, error } = await ask({});
      const taken = readTakenTable(error);
      if (taken) {
        refresh();
        const choice = await takenTable.ask(taken);
        if (choice === "open") navigate(`/pos/${taken.order_id}`);
        if (choice === "theirs") {
          ({ error } = await ask({ p_order: taken.order_id }));
          // The waiter who let them sit down goes on with their order.
          data = null;
        } else if (choice === "share") ({ data, error } = await ask({ p_joins: true }));
        else return false;
      }
      refresh();
      if (error) {
        showToast(error.message, "err");
        return false;
      }
      showToast(success);
      // A host stays with his list.
      if (data && can("pos")) navigate(`/pos/${data}`);
      return true;
    } finally {
      setIsBusy(false);
    }
  }
  const dialog = (
    <>
      {takenTable.dialog}
      {guestsLeft.dialog}
    </>
  );
  return { seat, isBusy, dialog };
}
