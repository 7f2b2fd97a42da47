/*
 * Puts the search panel into a dialog for one order and adds a button that takes the present
 * customer off. Attaching and removing both end in finish, which closes the dialog and refreshes
 * the order.
 */
import type { ComponentProps } from "react";
import { Modal } from "../../core/ui/Modal";
import type { OrderDialog } from "../till/capability";
import { AttachCustomerPanel } from "./AttachCustomerPanel";
import { setOrderCustomer } from "./queries";

export function CustomerSearchDialog(props: ComponentProps<OrderDialog>) {
  const { open, order, isBusy, whileBusy, refresh, onClose } = props;
  function finish() {
    onClose();
    refresh();
  }
  const detach = () =>
    whileBusy(async () => {
      // Null in place of a customer id clears the bill's customer. If that fails, the dialog stays
      // open.
      if (await setOrderCustomer(order.id, null, "Customer removed")) finish();
    });
  return (
    <Modal open={open} onClose={onClose} title="Customer">
      <AttachCustomerPanel orderId={order.id} onDone={finish} />
      {order.customer_id && (
        <button
          type="button"
          className="btn btn-ghost mt-3 w-full text-danger"
          disabled={isBusy}
          onClick={detach}
        >
          Remove customer from this bill
        </button>
      )}
    </Modal>
  );
}
