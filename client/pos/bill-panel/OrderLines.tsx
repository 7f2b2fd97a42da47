/*
 * Lists the dishes of an order and lets staff change quantities or open a line. `OrderLines`
 * chooses between a blank space while loading, a hint for an empty order and the list itself,
 * where a cancelled order gets plain struck-through rows and others get `LineRow`. Rows hold no
 * state: a tap calls `till`, the changed lines come back through `till.view`, and
 * `useTouchedLineInView` then compares them with the previous ones to scroll the touched row into
 * sight.
 */
import { memo, useLayoutEffect, useRef } from "react";
import { formatMoney } from "../../core/money";
import { isDirectOnlineOrder } from "../../core/orders/order-channels";
import { ITEM_STATUS_COLOURS, ORDER_ITEM_STATUS_LABELS } from "../../core/orders/order-statuses";
import { PlusSign } from "../../core/ui/PlusSign";
import { isWaiterConfirmOn } from "../../core/workflows/journeys";
import { StaffAd } from "../../markets";
import { OnlineOrderInfo, OnlineOrderTasks, RemovedItems } from "../online-orders/OnlineOrderInfo";
import { chosenExtras, type OrderLine } from "../order/lines";
import type { TillOrder } from "../order/queries";
import { orderProps, type Till } from "../till/use-till";

type Props = { till: Till; order: TillOrder };

export function OrderLines({ till, order }: Props) {
  const { view, restaurant } = till;
  // Null while the loading or empty branch is drawn, as neither has the list; the scrolling has to
  // cope with that.
  const listRef = useRef<HTMLUListElement>(null);
  // Called before the early returns below, since React needs the same hooks in the same order on
  // every render.
  useTouchedLineInView(listRef, order.id, view.live);
  const isCancelled = order.status === "cancelled";
  // A cancelled order shows its full set of lines, so that staff can still see what had been
  // ordered.
  const shown = isCancelled ? view.lines : view.live;

  // Without this an order whose dishes are still on their way would flash "Tap dishes to add
  // them".
  if (shown.length === 0 && till.isLoading) return <div className="flex-1" />;
  const isPaidOnline = isDirectOnlineOrder(order);
  // An empty direct online order that isn't cancelled goes on to the list below, because
  // `OnlineOrderInfo` and `RemovedItems` are drawn there and not in this hint.
  if (shown.length === 0 && (isCancelled || !isPaidOnline)) {
    return (
      <div className="grid min-h-0 flex-1 grid-cols-1 content-center justify-items-center gap-2 p-6 text-center text-muted">
        <span className="text-4xl">{isCancelled ? "✕" : "👆"}</span>
        {isCancelled ? "Order cancelled" : "Tap dishes to add them"}
        <OnlineOrderTasks {...orderProps(till, order)} />
        {!isCancelled && (
          // A low screen has no room for it.
          <div className="w-full text-start [@media(height<50rem)]:hidden">
            <StaffAd placement="pos_sidebar" />
          </div>
        )}
      </div>
    );
  }
  // Dish rows must stay the first children of the list, in the order of `shown`: the scrolling
  // finds a row by its index. That is why `RemovedItems` comes after them.
  return (
    <div className="scroll-y min-h-0 flex-1">
      <OnlineOrderInfo {...orderProps(till, order)} />
      <ul ref={listRef} aria-label="Items">
        {shown.map((line) =>
          isCancelled ? (
            <CancelledLine key={line.id} line={line} restaurant={restaurant} />
          ) : (
            <LineRow
              key={line.id}
              line={line}
              isClosed={view.isClosed}
              isPaidOnline={isPaidOnline}
              needsApproval={isWaiterConfirmOn(till.workflows)}
              currency={restaurant.currency}
              locale={restaurant.locale}
              onQuantity={till.setQuantity}
              onOpen={till.openLine}
            />
          ),
        )}
        <RemovedItems {...orderProps(till, order)} />
      </ul>
      <OnlineOrderTasks {...orderProps(till, order)} />
    </div>
  );
}

/** A tap on a dish answers here: its line must be seen, however long the order is. */
function useTouchedLineInView(
  listRef: React.RefObject<HTMLUListElement | null>,
  orderId: string,
  lines: readonly OrderLine[],
) {
  // Quantities by line id as of the last run, with the order they belong to. A ref, because
  // remembering them must not cause another render.
  const seen = useRef<{ orderId: string; quantities: Map<string, number> }>(undefined);
  // A layout effect runs when the new row is already in the page but not yet painted, so the list
  // doesn't visibly jump afterwards.
  useLayoutEffect(() => {
    const before = seen.current;
    // Stored before the early return, so that the first run for an order leaves a basis for the
    // next comparison.
    seen.current = { orderId, quantities: new Map(lines.map(({ id, qty }) => [id, qty])) };
    // On the first run and after a change of order there is nothing to compare with; else each
    // line of the newly opened order would look just added and the list would jump to its end.
    if (before?.orderId !== orderId) return;
    // A line not seen before counts from 0. If a had 1 and b had 2, and b now has 3, the result is
    // 1, the index of b. A lowered quantity gives -1 and leaves the list where it is; if several
    // lines grew, the last one wins.
    const place = lines.findLastIndex(({ id, qty }) => qty > (before.quantities.get(id) ?? 0));
    // `nearest` moves the list no further than needed, and not at all when the row is already in
    // full view.
    if (place >= 0) listRef.current?.children[place]?.scrollIntoView({ block: "nearest" });
  }, [listRef, orderId, lines]);
}

type LineRowProps = {
  line: OrderLine;
  isClosed: boolean;
  /** Whoever has paid for a dish that can't be made gets his money back. */
  isPaidOnline: boolean;
  /**
   * Changes the wording of a guest's draft: "Needs approval" with it, "QR · Not sent" without.
   */
  needsApproval: boolean;
  currency: string;
  locale: string;
  /**
   * Takes the new quantity, not the difference. It can be 0: from "−" on a line of 1, and from "✕
   * Missing" whatever the quantity was.
   */
  onQuantity: (line: OrderLine, qty: number) => void;
  onOpen: (line: OrderLine) => void;
};

/**
 * Memoised so that a tap on one dish needn't redraw a long list. That works as long as unchanged
 * lines keep their object and `onQuantity` and `onOpen` keep their identity; currency and locale
 * come as strings, so a new `restaurant` object does no harm.
 */
const LineRow = memo(function LineRow({
  line,
  isClosed,
  isPaidOnline,
  needsApproval,
  currency,
  locale,
  onQuantity,
  onOpen,
}: LineRowProps) {
  // Drafts of an open order have the plus and minus buttons; after sending, the quantity is plain
  // text and the status chip appears.
  const isDraft = line.status === "draft";
  const extras = chosenExtras(line.modifiers).map(({ name }) => name);
  // The first course goes without saying: course 1 without a seat gives no chip, course 2 at seat
  // 3 gives "Course 2 · Seat 3". Lines from a guest's QR order show their source there instead.
  const places = [line.course > 1 && `Course ${line.course}`, line.seat && `Seat ${line.seat}`];
  const place = places.filter(Boolean).join(" · ");
  // The row holds separate buttons side by side, so changing the quantity doesn't also open the
  // line. On a closed order the line can't be opened.
  return (
    <li
      className={`flex items-center gap-1 border-line border-b border-s-4 ps-1.5 ${isDraft ? "border-s-amber-400" : "border-s-transparent"}`}
    >
      {isDraft && !isClosed ? (
        <span className="flex shrink-0 items-center">
          <button
            type="button"
            className="btn size-10 p-0 text-xl"
            aria-label={`Less ${line.name}`}
            onClick={() => onQuantity(line, line.qty - 1)}
          >
            −
          </button>
          <output className="w-8 text-center font-extrabold text-lg">{line.qty}</output>
          <button
            type="button"
            className="btn size-10 p-0 text-xl"
            aria-label={`More ${line.name}`}
            onClick={() => onQuantity(line, line.qty + 1)}
          >
            <PlusSign />
          </button>
        </span>
      ) : (
        <span className="w-12 shrink-0 text-center font-extrabold text-lg">{line.qty}×</span>
      )}
      <button
        type="button"
        className="focus-ring flex min-h-14 min-w-0 flex-1 items-center gap-2 py-2 ps-2 pe-4 text-start -outline-offset-3"
        disabled={isClosed}
        onClick={() => onOpen(line)}
      >
        <span className="grid min-w-0 flex-1 gap-0.5">
          <span translate="no" className="font-bold text-lg leading-tight">
            {line.name}
          </span>
          {extras.length > 0 && <span className="text-muted text-sm">{extras.join(", ")}</span>}
          {line.note && (
            <span translate="no" className="text-sm">
              📝 {line.note}
            </span>
          )}
          <span className="flex flex-wrap gap-1 empty:hidden">
            {!isDraft && (
              <span className={`chip min-h-0 text-xs ${ITEM_STATUS_COLOURS[line.status]}`}>
                {ORDER_ITEM_STATUS_LABELS[line.status]}
              </span>
            )}
            {line.source === "qr" && (
              <span
                className={`chip min-h-0 text-xs ${isDraft && needsApproval ? "tone-warning" : ""}`}
              >
                {!isDraft ? "Guest QR" : needsApproval ? "Needs approval" : "QR · Not sent"}
              </span>
            )}
            {line.source !== "qr" && place && <span className="chip min-h-0 text-xs">{place}</span>}
          </span>
        </span>
        <span className="font-semibold text-lg">
          {formatMoney(line.line_total, currency, locale)}
        </span>
      </button>
      {isPaidOnline && isDraft && !isClosed && (
        <button
          type="button"
          className="btn btn-ghost btn-sm shrink-0 px-1.5 text-danger"
          data-testid={`remove-direct-item-${line.id}`}
          title={`Remove unavailable item ${line.name}`}
          onClick={() => onQuantity(line, 0)}
        >
          ✕ Missing
        </button>
      )}
    </li>
  );
});

type CancelledLineProps = { line: OrderLine; restaurant: { currency: string; locale: string } };

function CancelledLine({ line, restaurant: { currency, locale } }: CancelledLineProps) {
  // A cancelled line may carry a total of 0, which would hide what it was worth; then the price is
  // worked out again, so 2 dishes at 150 show 300. That fallback covers `unit_price` and quantity
  // alone.
  const amount = line.line_total > 0 ? line.line_total : line.unit_price * line.qty;
  return (
    <li className="flex items-center gap-2 border-line border-b px-3 py-2.5 text-muted line-through">
      <strong>{line.qty}×</strong>
      <span translate="no" className="min-w-0 flex-1">
        {line.name}
      </span>
      <span className="chip tone-danger">Cancelled</span>
      <span>{formatMoney(amount, currency, locale)}</span>
    </li>
  );
}
