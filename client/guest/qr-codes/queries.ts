/*
 * Feeds a view of tables and rooms, and gives a table a new code. One hook joins two record
 * queries into one answer; the other writes a fresh token to the table's row and then announces
 * the change.
 */
import { useMutation } from "@tanstack/react-query";
import { isPublicDemo } from "../../core/backend/app-mode";
import { changeRow } from "../../core/backend/write";
import { newId } from "../../core/new-id";
import { useRecordsChanged } from "../../core/records/changes";
import { useDiningTables, useFloorPlans } from "../../core/records/tables";

export function useTablesByPlan(restaurantId: string) {
  const plans = useFloorPlans(restaurantId);
  const tables = useDiningTables(restaurantId);
  // A list that hasn't arrived reads as empty, so ask isLoading before saying that there are no
  // tables.
  return {
    plans: plans.data ?? [],
    tables: tables.data ?? [],
    isLoading: plans.isPending || tables.isPending,
  };
}

/** From now on the old code leads nowhere. */
export function useNewTableCode() {
  const changed = useRecordsChanged();
  return useMutation({
    mutationFn: async (tableId: string) => {
      const change = { qr_token: newTableToken() };
      const refusal = "You may not change the code of this table.";
      // changeRow hands its error back; only throwing makes the mutation fail and keeps onSuccess
      // from running.
      const { error } = await changeRow("dining_tables", tableId, change, { refusal });
      if (error) throw new Error(error.message);
    },
    onSuccess: () => changed("dining_tables"),
  });
}

function newTableToken(): string {
  // In the demo the token is the prefix and at most 16 characters of the id.
  const token = newId().replaceAll("-", "");
  return isPublicDemo() ? `demo-local-${token.slice(0, 16)}` : token;
}
