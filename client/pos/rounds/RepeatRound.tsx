import { supabase } from "../../core/backend/supabase";
import { newId } from "../../core/new-id";
import { runWithToast } from "../../core/toast";
import { OrderAction } from "../bill-panel/OrderAction";
import type { OrderProps } from "../till/capability";

type Round = { p_order_id: string; p_first_line: string };
/** Whoever taps again after a lost answer, before he sees its dishes, gets one round and not two. */
let unanswered: (Round & { at: number }) | undefined;
/** Who wants the same later than this has guests who drink on. */
const RETRY_MS = 60_000;

type Props = OrderProps & { onClose: () => void };

export function RepeatRound({ order, view, isBusy, whileBusy, refresh, onClose }: Props) {
  const hasSent = view.live.some(({ status }) => status !== "draft");

  function repeat() {
    onClose();
    whileBusy(async () => {
      const last = unanswered?.p_order_id === order.id ? unanswered : undefined;
      const isRetry =
        last &&
        Date.now() - last.at < RETRY_MS &&
        view.live.every(({ id }) => id !== last.p_first_line);
      const p_first_line = isRetry ? last.p_first_line : newId();
      const round: Round = { p_order_id: order.id, p_first_line };
      unanswered = { ...round, at: Date.now() };
      const repeated = () => supabase.rpc("repeat_round", round);
      const { ok } = await runWithToast(repeated, "Previous round repeated");
      if (ok) unanswered = undefined;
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
