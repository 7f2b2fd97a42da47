/*
 * Shows a guest how far his order has come. The order, the restaurant's workflows and the state of
 * his car go through trackOrder, which gives the row of steps and the current one; the current
 * step supplies the chip's text and is scrolled into view when it changes. A notice that a waiter
 * still has to confirm depends on draft items alone, so it can appear without any steps.
 */
import { useEffect, useRef } from "react";
import { Icon } from "../../core/ui/Icon";
import type { ServiceWorkflows } from "../../core/workflows/steps";
import { trackOrder } from "./order-journey";
import type { TableOrder } from "./queries";

type Props = {
  order: TableOrder;
  workflows: ServiceWorkflows;
  /** Of the guest's car, while the valet has it. */
  carStatus?: string | null;
};

export function OrderTracker({ order, workflows, carStatus }: Props) {
  const { steps, current } = trackOrder(order, workflows, carStatus);
  // Attached to the current step's list item and to no other, so it is null when no step is
  // current or the section is not drawn.
  const currentRef = useRef<HTMLLIElement>(null);
  // The effect hangs on the key, not on the step object. A refreshed order can bring new objects
  // for the same step, and scrolling again then would undo the guest's own swipe along the row.
  const step = current?.key;

  // Runs after the new row is in the page, when the ref already points at the step that has just
  // become current.
  useEffect(() => {
    const place = currentRef.current;
    // Only the row of steps scrolls, not the bill below the guest's finger.
    if (step && place?.parentElement) {
      // The list is positioned, so offsetLeft counts from its own edge. The 100 pixels keep part
      // of the earlier steps in sight: a step at 340 scrolls the row to 240, and one at 40 would
      // give -60, which the browser takes as 0.
      place.parentElement.scrollTo({ left: place.offsetLeft - 100, behavior: "smooth" });
    }
  }, [step]);

  return (
    <>
      {order.items.some(({ status }) => status === "draft") && (
        <div role="status" className="tone-warning flex gap-3 rounded-2xl p-4">
          <Icon name="clock" size={24} />
          <div>
            <p className="font-bold">Sent to your waiter for confirmation</p>
            <p className="text-sm">
              A waiter will confirm your items shortly before sending them to the kitchen.
            </p>
          </div>
        </div>
      )}
      {steps.length > 0 && (
        <section className="kv-menu-card rounded-2xl border border-line p-4">
          <div className="flex flex-wrap items-center justify-between gap-2">
            <h2 className="font-bold">Order progress</h2>
            {current && (
              <span
                role="status"
                className={`chip flex-initial whitespace-normal text-start tone-${current.tone}`}
              >
                {current.guestText || current.name}
              </span>
            )}
          </div>
          <ol aria-label="Order progress steps" className="kv-pill-rail relative mt-3 gap-1">
            {steps.map(({ key, icon, name, tone, isCurrent, isDone }) => (
              <li
                key={key}
                ref={isCurrent ? currentRef : undefined}
                aria-current={isCurrent ? "step" : undefined}
                className={`grid max-w-28 flex-[1_0_4rem] content-start justify-items-center gap-1 text-center text-xs leading-tight ${isCurrent ? "font-bold" : "text-muted"}`}
              >
                <span
                  className={`grid size-10 place-items-center rounded-full ${
                    isCurrent
                      ? `tone-${tone}-solid`
                      : isDone
                        ? "tone-success"
                        : "border border-line"
                  }`}
                >
                  <Icon name={isDone ? "check" : icon} size={18} />
                </span>
                {name}
              </li>
            ))}
          </ol>
        </section>
      )}
    </>
  );
}
