/*
 * Counts the paid orders that have no table and, if there are any, shows a button that opens the
 * list of paid orders. Choosing an order there leads the till to it.
 */
import { Modal } from "../../core/ui/Modal";
import { useNow } from "../../core/venue-time";
import { OrdersToHandOver, usePaidOrders } from "../../floor";
import type { StationDialog, StationProps } from "../till/capability";

type ButtonProps = Pick<StationProps, "restaurant"> & {
  className?: string;
  onOpen: (dialog: StationDialog) => void;
};

/** Paid bags are no open orders any more: this leads to them, as long as there are any. */
export function HandOverButton({ restaurant, className = "", onOpen }: ButtonProps) {
  // Empty until the orders have loaded, so the button stays away at first.
  const { data = [] } = usePaidOrders(restaurant.id);
  const count = data.filter(({ table_id }) => !table_id).length;
  if (count === 0) return null;
  return (
    <button
      type="button"
      className={`btn tone-active shrink-0 ${className}`}
      onClick={() => onOpen(HandOverDialog)}
    >
      🥡 <span>Paid, to hand over</span> <span className="badge">{count}</span>
    </button>
  );
}

/**
 * Handed to onOpen as a component and not rendered here; its modal is open for as long as it is
 * mounted.
 */
const HandOverDialog: StationDialog = ({ restaurant, goTo, onClose }) => (
  <Modal open wide onClose={onClose} title="Paid orders">
    <OrdersToHandOver
      restaurantId={restaurant.id}
      now={useNow(30_000)}
      onOpen={(orderId) => {
        // Closes the list before going to the order, so that it doesn't stay in front of it.
        onClose();
        goTo(orderId);
      }}
    />
  </Modal>
);
