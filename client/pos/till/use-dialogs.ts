import { useState } from "react";
import { useStableActions } from "../../core/stable-actions";
import type { OrderDialog, StationDialog } from "./capability";

/** Those that are part of the till itself. All others are opened as the component that they are. */
type TillDialog = "new" | "next" | "orders" | "online" | "tools" | "checkout";
type Shown = { own?: TillDialog; ofStation?: StationDialog; ofOrder?: OrderDialog };

/** One dialog at a time. */
export function useDialogs() {
  const [shown, setShown] = useState<Shown>({});
  const actions = useStableActions({
    open: (dialog: TillDialog | StationDialog) =>
      setShown(typeof dialog === "string" ? { own: dialog } : { ofStation: dialog }),
    openOnOrder: (dialog: OrderDialog) => setShown({ ofOrder: dialog }),
    /** Leaves another one alone that was opened meanwhile. */
    close: (dialog: TillDialog | StationDialog | OrderDialog) =>
      setShown((now) => (Object.values(now).includes(dialog) ? {} : now)),
  });
  return { shown, dialog: shown.own, ...actions };
}
