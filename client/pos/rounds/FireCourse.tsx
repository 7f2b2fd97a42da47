/*
 * Offers one button that sends the next course of an order to the kitchen. The view decides which
 * course that is; the tap closes the surrounding panel and hands the till's send function the
 * drafts of that course, the server call and the message to show.
 */
import { supabase } from "../../core/backend/supabase";
import { keptForLater } from "../../core/orders/order-payments";
import { OrderAction } from "../bill-panel/OrderAction";
import type { OrderProps } from "../till/capability";

type Props = OrderProps & { onClose: () => void };

/** Calls the next course, once an order has more than one. */
export function FireCourse({ restaurant, order, view, isBusy, send, onClose }: Props) {
  const { courses, nextCourse } = view;
  if (courses.length < 2) return null;
  // Several courses but no next one means that all have been fired, so a note takes the button's
  // place.
  if (!nextCourse) {
    return <p className="grid place-items-center text-muted">✓ All courses fired</p>;
  }

  function fire(course: number) {
    onClose();
    // Only drafts of this course are passed along; those of other courses stay out of this call.
    // The signal given as patience lets send abort the request.
    send(
      view.drafts.filter((line) => line.course === course),
      (patience) =>
        supabase
          .rpc("fire_course", { p_order_id: order.id, p_course: course })
          .abortSignal(patience),
      keptForLater(order, restaurant.timezone) ?? `Course ${course} fired to kitchen!`,
    );
  }

  return (
    <OrderAction
      icon="🔥"
      name={`Fire Course ${nextCourse}`}
      title={`Fire Course ${nextCourse} to kitchen`}
      disabled={isBusy}
      onClick={() => fire(nextCourse)}
    />
  );
}
