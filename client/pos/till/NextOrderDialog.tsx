import { Modal } from "../../core/ui/Modal";
import { useDishTexts } from "../../menu";
import type { Till } from "./use-till";

/** Somebody has paid while the till had the order open. What is tapped now belongs to the next one. */
export function NextOrderDialog({ till }: { till: Till }) {
  const { order, pendingDish } = till;
  const { name } = useDishTexts(pendingDish ?? NO_DISH);
  const table = order?.dining_tables?.label;

  function startNext() {
    if (order?.table_id) till.start({ channel: "dine_in", table_id: order.table_id });
    else till.open("new");
  }

  return (
    <Modal
      open={till.dialog === "next" && order !== undefined}
      onClose={() => {
        // It also closes when the next order is there, or has to be chosen first.
        if (till.dialog !== "next") return;
        till.close("next");
        till.forgetPendingDish();
      }}
      title={
        order?.status === "cancelled"
          ? `Order #${order.order_no} is cancelled`
          : `Order #${order?.order_no} is paid`
      }
      footer={
        <button type="button" className="btn btn-primary btn-op w-full" onClick={startNext}>
          {table ? `New order for table ${table}` : "New order"}
        </button>
      }
    >
      <p className="py-2">{name} will be added to the new order.</p>
    </Modal>
  );
}

const NO_DISH = { name: "", description: null, attributes: null };
