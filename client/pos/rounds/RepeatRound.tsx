import { supabase } from "../../core/backend/supabase";
import { runWithToast } from "../../core/toast";
import { OrderAction } from "../bill-panel/OrderAction";
import type { OrderProps } from "../till/capability";

type Props = OrderProps & { onClose: () => void };

export function RepeatRound({ order, view, isBusy, whileBusy, refresh, onClose }: Props) {
  const hasSent = view.live.some(({ status }) => status !== "draft");

  function repeat() {
    onClose();
    whileBusy(async () => {
      const args = { p_order_id: order.id };
      await runWithToast(() => supabase.rpc("repeat_round", args), "Previous round repeated");
      refresh();
    });
  }

  return (
    <OrderAction
      icon="🔁"
      name="Repeat Round"
      title="Repeat previous round of items"
      disabled={isBusy || !hasSent}
      onClick={repeat}
    />
  );
}
