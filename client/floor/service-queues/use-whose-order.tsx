/*
 * Holds a caller's promise open while staff choose a bill in a dialog. ask stores the order with
 * the promise's resolver, the dialog shows its dishes and the known parties at the same table, and
 * close resolves the promise and hides the dialog. Callers have to render the returned dialog, or
 * a question that ask has put is never answered.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useRecordsChanged } from "../../core/records/changes";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { useOpenOrders } from "../queries";
import { isNewPhone, type OpenOrder, partyName } from "../rows";

/**
 * answer resolves the promise that ask returned; without an id it means that nobody decided.
 */
type Question = { order: OpenOrder; answer: (orderId?: string) => void };

/** A phone that nobody knows has ordered where several parties sit: on whose bill do its dishes go? */
export function useWhoseOrder(restaurantId: string) {
  const { data: orders = [] } = useOpenOrders(restaurantId);
  const changed = useRecordsChanged();
  const [question, setQuestion] = useState<Question>();
  const [isBusy, setIsBusy] = useState(false);
  // Idle until there is a question, which is why the cast of the id below holds when it runs.
  const { data: dishes = [] } = useQuery({
    queryKey: ["orders", "dishes", question?.order.id],
    enabled: question !== undefined,
    queryFn: async () => {
      const { data } = await supabase
        .from("order_items")
        .select("qty, name")
        .eq("order_id", question?.order.id as string)
        .neq("status", "void")
        .order("created_at")
        .throwOnError();
      return data;
    },
  });

  /** Answers with the order on which the dishes are then. */
  const ask = (orderId: string | undefined) => {
    // An order that isn't among the open ones, or whose phone isn't new, gets its own id back at
    // once without a dialog.
    const order = orders.find(({ id }) => id === orderId);
    return order && isNewPhone(order)
      ? new Promise<string | undefined>((answer) => setQuestion({ order, answer }))
      : Promise.resolve<string | undefined>(orderId);
  };
  function close(orderId?: string) {
    question?.answer(orderId);
    setQuestion(undefined);
  }
  async function join(p_order: string, p_bill: string) {
    setIsBusy(true);
    const { ok } = await runWithToast(() => supabase.rpc("join_bill", { p_order, p_bill }));
    setIsBusy(false);
    // After a refusal the question stays open with its buttons usable again, so another bill can
    // be chosen.
    if (!ok) return;
    changed("orders", "order_items", "dining_tables");
    // The dishes are on the chosen bill now, so its id is the answer and not the asked order's.
    close(p_bill);
  }

  const atTable = orders.filter(({ table_id }) => table_id === question?.order.table_id);
  // Closing binds undefined, so the caller's promise ends without an order and an approval stops
  // there.
  const dialog = (
    <Modal
      open={question !== undefined}
      onClose={close.bind(null, undefined)}
      title="Whose order is this?"
    >
      {question && (
        <div className="grid gap-3 pb-2">
          <p>
            Several parties sit at this table, and this phone is new. Ask the guests whose bill it
            is.
          </p>
          <p translate="no" className="font-bold text-lg">
            {dishes.map(({ qty, name }) => `${qty}× ${name}`).join(", ")}
          </p>
          {atTable
            .filter((order) => !isNewPhone(order))
            .map((order) => (
              <button
                key={order.id}
                type="button"
                className="btn btn-primary btn-op justify-between"
                disabled={isBusy}
                onClick={() => join(question.order.id, order.id)}
              >
                <span className="truncate">
                  #{order.order_no} · {partyName(order, atTable)}
                </span>
                <span>({order.guest_count || 1}p)</span>
              </button>
            ))}
          <button
            type="button"
            className="btn btn-op"
            disabled={isBusy}
            onClick={() => close(question.order.id)}
          >
            They have a bill of their own
          </button>
        </div>
      )}
    </Modal>
  );
  return { ask, dialog };
}
