/*
 * Lists three kinds of outside business waiting for staff: partner orders to accept, direct orders
 * to confirm and online payments to check. Orders come from the room's loose orders, payments from
 * their own query. The buttons that settle a row go through one helper, which marks the row busy,
 * runs the step, announces the changed records and frees the row again. Review buttons just open
 * the order's page.
 */
import type { ReactNode } from "react";
import { useNavigate } from "react-router";
import { formatMoney } from "../../core/money";
import { channelIcon, orderDisplayLabel } from "../../core/orders/order-channels";
import { metaText } from "../../core/orders/order-meta";
import {
  isAwaitingAcceptance,
  isAwaitingStaffConfirmation,
  keptForLater,
} from "../../core/orders/order-payments";
import { isPlainObject } from "../../core/plain-object";
import { useRecordsChanged } from "../../core/records/changes";
import { runWithToast, showToast } from "../../core/toast";
import { Notice, Words } from "../service-queues/NoticeBoard";
import { Queue, RowButton } from "../service-queues/QueueParts";
import type { Approval } from "../service-queues/use-approval";
import type { Floor } from "../use-floor";
import {
  acceptPartnerOrder,
  confirmOnlineOrder,
  dismissOnlinePayment,
  takeOnlinePayment,
  usePaymentsToCheck,
} from "./queries";

/**
 * onAsk is called before a direct order is confirmed and decides whether that goes ahead.
 */
type Props = { floor: Floor; onAsk: Approval["askAboutShortages"] };

/** What guests have ordered from outside and nobody has looked at yet. */
export function OnlineOrderQueue({ floor, onAsk }: Props) {
  const { restaurant, room, writes } = floor;
  // Both lists come from the same loose orders, so an order leaves its queue once its filter no
  // longer matches.
  const orders = room.looseOrders.filter(isAwaitingStaffConfirmation);
  const partners = room.looseOrders.filter(isAwaitingAcceptance);
  const payments = usePaymentsToCheck(restaurant.id);
  const changed = useRecordsChanged();
  const navigate = useNavigate();
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  // The id is that of an order or a payment, whichever the row shows. Busy is lifted after the
  // change has been announced and awaited; lifting it sooner would enable the button while the row
  // still shows its old state.
  async function work(id: string, step: () => Promise<unknown>) {
    writes.setBusy(id);
    await step();
    await changed("orders", "order_items", "payments");
    writes.setBusy(null);
  }
  const confirm = (id: string) =>
    work(id, async () => {
      // Without a function in return the order stays unconfirmed and no message appears here,
      // though work still announces the change and frees the row.
      const clear = await onAsk(id);
      if (!clear) return;
      const refused = await clear();
      // When clear returns a result, its error message is used and confirmOnlineOrder isn't
      // called. The order is confirmed only if clear returns nothing.
      const error = refused ? refused.error?.message : (await confirmOnlineOrder(id)).error;
      if (error) showToast(`Could not confirm Direct Online order: ${error}`, "err");
      else showToast("✓ Direct Online order confirmed & sent to Kitchen!");
    });

  const accept = (order: (typeof partners)[number]) => {
    // An order kept for later gets its own message, since the default one says that the kitchen
    // has it.
    const done = keptForLater(order, restaurant.timezone) ?? "✓ Accepted: the kitchen has it";
    return work(order.id, () => runWithToast(() => acceptPartnerOrder(order.id), done));
  };

  // A queue without rows is left out together with its label. Settling buttons compare writes.busy
  // with their own row's id, so work on one row doesn't disable the others. For payments, the
  // gateway_silent mark in meta chooses between two questions: whether the gateway took the money
  // at all, or whether a UPI payment has arrived. The payer's name and submitted reference are
  // joined without empty parts.
  return (
    <>
      {partners.length > 0 && (
        <Queue label="Delivery partners' orders to accept">
          {partners.map((order) => (
            <OnlineRow
              key={order.id}
              tone="tone-danger"
              title={`${channelIcon(order.channel)} ${orderDisplayLabel(order)}`}
              fact={money(order.total)}
              task="🛎️ Waits for acceptance"
              shortTask="New order"
              guest={nameIn(order)}
            >
              <RowButton name="Review" onClick={() => navigate(`/pos/${order.id}`)} />
              <RowButton
                name="✓ Accept"
                look="btn-primary"
                rights={["pos", "kds"]}
                disabled={writes.busy === order.id}
                onClick={() => accept(order)}
              />
            </OnlineRow>
          ))}
        </Queue>
      )}
      {orders.length > 0 && (
        <Queue label="Direct online orders awaiting waiter confirmation">
          {orders.map(({ id, order_no, total, meta }) => (
            <OnlineRow
              key={id}
              tone="tone-warning"
              title={`🌐 Direct #${order_no}`}
              fact={`✓ Paid Online · ${money(total)}`}
              shortFact={`✓ ${money(total)}`}
              task="🛎️ Needs Waiter Confirmation"
              shortTask="New order"
              guest={guestOf({ meta })}
            >
              <RowButton
                name="Review / Missing Items"
                wideName="Review"
                onClick={() => navigate(`/pos/${id}`)}
              />
              <RowButton
                name="✓ Confirm & Send to Kitchen"
                wideName="✓ Confirm"
                look="btn-primary"
                disabled={writes.busy === id}
                onClick={() => confirm(id)}
              />
            </OnlineRow>
          ))}
        </Queue>
      )}
      {payments.length > 0 && (
        <Queue label="Online payments to check">
          {payments.map(({ id, total_charged, payer_name, meta, orders: order }) => (
            <OnlineRow
              key={id}
              tone="tone-info"
              title={`🌐 Direct #${order.order_no}`}
              fact={money(total_charged)}
              task={
                isPlainObject(meta) && meta.gateway_silent
                  ? "Unconfirmed: the payment gateway has not answered. Look there whether it was paid"
                  : "Says it is paid by UPI: has it arrived?"
              }
              shortTask={isPlainObject(meta) && meta.gateway_silent ? "Paid?" : "UPI arrived?"}
              guest={[payer_name, isPlainObject(meta) && meta.guest_submitted_utr]
                .filter(Boolean)
                .join(" · ")}
            >
              <RowButton
                name="Not received"
                shortName="✕"
                disabled={writes.busy === id}
                onClick={() => work(id, () => runWithToast(() => dismissOnlinePayment(id)))}
              />
              <RowButton
                name="✓ Received"
                shortName="✓"
                look="btn-primary"
                disabled={writes.busy === id}
                onClick={() =>
                  work(id, () =>
                    runWithToast(() => takeOnlinePayment(id), `✓ ${money(total_charged)} received`),
                  )
                }
              />
            </OnlineRow>
          ))}
        </Queue>
      )}
    </>
  );
}

/**
 * An empty name falls back as well as a missing one.
 */
const nameIn = (order: { meta: unknown }) => metaText(order, "customer_name") || "Online Customer";

/**
 * No delivery address is read as pickup. With neither name, phone nor address the result is
 * "Online Customer · 🛍️ Self Pickup"; an empty phone is filtered out, so no stray separator
 * remains.
 */
function guestOf(order: { meta: unknown }) {
  const phone = metaText(order, "customer_phone");
  const address = metaText(order, "delivery_address");
  return [nameIn(order), phone && `📞 ${phone}`, address ? `📍 ${address}` : "🛍️ Self Pickup"]
    .filter(Boolean)
    .join(" · ");
}

type RowProps = {
  tone: string;
  title: string;
  fact: string;
  /**
   * For narrow screens; when it is missing, fact is shown there too. Direct orders use it to drop
   * the words "Paid Online".
   */
  shortFact?: string;
  task: string;
  shortTask: string;
  /**
   * Rendered with translate="no", so that browser translation leaves names and addresses as they
   * were entered.
   */
  guest: string;
  /**
   * The row's buttons, handed to Notice as its actions.
   */
  children: ReactNode;
};

/** Two small lines, in the height of the one that the others have. */
const OnlineRow = ({ tone, title, guest, children, ...row }: RowProps) => (
  <Notice tone={tone} icon={null} actions={children}>
    <p className="truncate text-sm leading-5">
      <strong>{title}</strong> · <Words wide={row.fact} narrow={row.shortFact ?? row.fact} />
    </p>
    <p className="truncate text-xs leading-4">
      <Words wide={row.task} narrow={row.shortTask} /> · <span translate="no">{guest}</span>
    </p>
  </Notice>
);
