import type { ComponentType } from "react";
import type { Restaurant } from "../../core/session/app-context";
import type { Dish, Extra } from "../../menu";
import type { OrderView } from "../order/order-view";
import type { Payment, TillOrder } from "../order/queries";
import type { Sending } from "./use-sending";

/** What the till tells each of its capabilities. Whatever else one needs it reads with a hook of its own. */
export type StationProps = {
  restaurant: Restaurant;
  /** Reads again what a write may have changed. */
  refresh: () => void;
  /** Without an id it leaves the order in hand. */
  goTo: (orderId?: string) => void;
};

/** And what those get that work on the order in hand. */
export type OrderProps = StationProps &
  Sending & {
    order: TillOrder;
    payments: readonly Payment[];
    view: OrderView;
    addDish: (dish: Dish, extras: readonly Extra[]) => void;
    /** Takes the place of the dialog that is open. */
    show: (dialog: OrderDialog) => void;
  };

type DialogProps = { open: true; onClose: () => void };
export type StationDialog = ComponentType<StationProps & DialogProps>;
export type OrderDialog = ComponentType<OrderProps & DialogProps>;
