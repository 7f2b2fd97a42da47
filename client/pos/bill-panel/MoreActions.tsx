/*
 * Offers the less frequent steps on an order as a grid of large buttons in a dialog. The entries
 * written out here do no work themselves: a tap hands the component of a further dialog to `show`,
 * and that dialog does the rest. `RepeatRound` and `FireCourse` get the full props instead and
 * decide for themselves what they draw and do.
 */
import type { ComponentProps } from "react";
import { Modal } from "../../core/ui/Modal";
import { BillAndCouponDialog } from "../bill/BillAndCouponDialog";
import { MoveOrderDialog } from "../move-and-park/MoveOrderDialog";
import { ParkOrderDialog } from "../move-and-park/ParkOrderDialog";
import { OffersDialog } from "../offers/OffersDialog";
import { FireCourse } from "../rounds/FireCourse";
import { RepeatRound } from "../rounds/RepeatRound";
import type { OrderDialog } from "../till/capability";
import { OrderAction } from "./OrderAction";

/** Everything that one does with an order now and then: a new capability adds its line here. */
export function MoreActions(props: ComponentProps<OrderDialog>) {
  // `order` decides whether moving is offered at all: without a `table_id` that entry is left out,
  // not greyed.
  const { order, view, show, onClose } = props;
  // The bill needs at least one live line and the offers a gross above 0, else their buttons stay
  // visible but disabled.
  return (
    <Modal open onClose={onClose} title="More order actions">
      <div className="grid grid-cols-2 gap-2 pb-2">
        {order.table_id && (
          <OrderAction
            icon="🔀"
            name="Move Table"
            title="Move order to another table"
            onClick={() => show(MoveOrderDialog)}
          />
        )}
        <OrderAction
          icon="⏸️"
          name="Park Order"
          title="Park this order"
          onClick={() => show(ParkOrderDialog)}
        />
        <RepeatRound {...props} />
        <FireCourse {...props} />
        <OrderAction
          icon="🧾"
          name="Receipt / Print"
          title="Receipt: Email or Print Paper Bill"
          disabled={view.live.length === 0}
          onClick={() => show(BillAndCouponDialog)}
        />
        <OrderAction
          icon="🎟"
          name="Discounts & Offers"
          title="Coupons, points & discounts"
          disabled={view.gross <= 0}
          onClick={() => show(OffersDialog)}
        />
      </div>
    </Modal>
  );
}
