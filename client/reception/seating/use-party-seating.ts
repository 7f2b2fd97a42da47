import { useState } from "react";
import { useNavigate } from "react-router";
import { showToast } from "../../core/toast";
import { readTakenTable, useTakenTable } from "../../floor";
import { useRefreshReception } from "../use-refresh";

type Answer = { data: string | null; error: { message: string } | null };

/**
 * Has the server seat a party, and goes on to its order. Another host may have given the table away a moment ago:
 * then this one hears who sits there, and may still seat the party beside them.
 */
export function usePartySeating() {
  const refresh = useRefreshReception();
  const navigate = useNavigate();
  const takenTable = useTakenTable();
  const [isBusy, setIsBusy] = useState(false);

  /** Whether the party has its table now. */
  async function seat(ask: (joins: boolean) => PromiseLike<Answer>, success: string) {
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
  return { seat, isBusy, dialog: takenTable.dialog };
}
