import { useState } from "react";
import { useNavigate } from "react-router";
import { useRestaurant } from "../../core/session/app-context";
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
  async function seat(
    ask: (joins: boolean) => PromiseLike<Answer>,
    success: string,
    table?: Table,
  ) {
    if (table && !(await isTableLeft(table))) return false;
    setIsBusy(true);
    try {
      let { data, error } = await ask(false);
      const taken = readTakenTable(error);
      if (taken) {
        refresh();
        const choice = await takenTable.ask(taken);
        if (choice === "open") navigate(`/pos/${taken.order_id}`);
        if (choice !== "share") return false;
        ({ data, error } = await ask(true));
      }
      refresh();
      if (error) {
        showToast(error.message, "err");
        return false;
      }
      showToast(success);
      if (data) navigate(`/pos/${data}`);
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
