/*
 * Lets staff change what a bill costs by coupon, by loyalty points or by a manager's discount, one
 * tab for each. The tabs collect input, while the panel here makes the server calls, so busy
 * state, refresh and closing are handled in one place. Coupon, discount and points-return calls go
 * through one helper that reports by toast; spending points has its own path, since a refusal
 * there can be followed by a retry. The manual tab needs either the user's own permission or an
 * approval by manager PIN.
 */
import { type ComponentProps, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { formatMoney } from "../../core/money";
import { useApp } from "../../core/session/app-context";
import { ManagerPinDialog } from "../../core/terminal/ManagerPinDialog";
import { runWithToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { Tabs } from "../../core/ui/Tabs";
import { useActiveHappyHour } from "../../floor";
import { PointsRefusal } from "../guests/PointsRefusal";
import type { OrderDialog } from "../till/capability";
import { CouponTab } from "./CouponTab";
import { ManagerDiscountForm } from "./ManagerDiscountForm";
import { PointsTab } from "./PointsTab";

export function OffersDialog(props: ComponentProps<OrderDialog>) {
  return (
    <Modal open={props.open} onClose={props.onClose} title="Offers & discounts">
      <OffersAndDiscountsPanel {...props} />
    </Modal>
  );
}

type Tab = "coupon" | "points" | "manual";
/**
 * Taken from runWithToast's own signature, so the helper below accepts what that function accepts.
 */
type Call = Parameters<typeof runWithToast>[0];

function OffersAndDiscountsPanel(props: ComponentProps<OrderDialog>) {
  const { order, view, restaurant, isBusy, whileBusy, refresh, onClose } = props;
  const [tab, setTab] = useState<Tab>("coupon");
  // Held in this panel's state alone: the approval unlocks the manual form here and does not alter
  // the user's permissions.
  const [isApproved, setIsApproved] = useState(false);
  const [isAsking, setIsAsking] = useState(false);
  // Keeps the number of points next to the error, so that once PointsRefusal reports the spend as
  // allowed, the same number can be sent again without being typed anew.
  const [refused, setRefused] = useState<{ points: number; error: { message: string } } | null>(
    null,
  );
  // Undefined while loading becomes null, the value the tabs take to mean that no happy hour is
  // known.
  const { data: happyHour = null } = useActiveHappyHour(restaurant.id);
  // Switches three things together: the manual tab, its form and the PIN button, which is offered
  // while this is false. The button also gives way on the points tab while a refusal is on
  // display.
  const canDiscount = useApp().can("discount") || isApproved;
  const money = (amount: number) => formatMoney(amount, restaurant.currency, restaurant.locale);

  /** A change of the bill ends the panel; a refusal leaves everything as it was typed. */
  const change = (call: Call, success?: string) =>
    whileBusy(async () => {
      // The failure is reported through runWithToast, so stopping on a false ok is enough here.
      // Refreshing or closing at that point would throw away what staff had entered.
      const { ok } = await runWithToast(call, success);
      if (!ok) return;
      refresh();
      onClose();
    });

  // Calls the server directly instead of through change, because the error itself must reach
  // PointsRefusal. It serves both the first attempt and the retry after a refusal.
  const spend = (points: number) =>
    whileBusy(async () => {
      const args = { p_order: order.id, p_points: points };
      // supabase-js returns a database error in the result instead of throwing it, so it has to be
      // checked by hand.
      const { error } = await supabase.rpc("redeem_points", args);
      // On success error is null, and so is the stored value, which clears a refusal left by an
      // earlier attempt.
      setRefused(error && { points, error });
      if (error) return;
      refresh();
      onClose();
    });

  const tabs: { id: Tab; label: string; isOff?: boolean }[] = [
    { id: "coupon", label: "🎟 Coupon code" },
    { id: "points", label: "⭐ Points" },
    { id: "manual", label: "％ Manager discount", isOff: !canDiscount },
  ];
  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap gap-2">
        <Tabs label="Kind of discount" isSmall tabs={tabs} value={tab} onChange={setTab} />
        {!canDiscount && !(tab === "points" && refused) && (
          <button
            type="button"
            className="btn btn-sm"
            title="Authorize with manager PIN"
            onClick={() => setIsAsking(true)}
          >
            🔑 Manager PIN
          </button>
        )}
      </div>
      {tab === "coupon" && (
        <CouponTab
          order={order}
          happyHour={happyHour}
          isBusy={isBusy}
          money={money}
          onApply={(code) =>
            change(() => supabase.rpc("apply_coupon", { p_order: order.id, p_code: code }))
          }
          onRemove={() =>
            change(() => supabase.rpc("remove_coupon", { p_order: order.id }), "Coupon removed")
          }
        />
      )}
      {tab === "points" && (
        <>
          <PointsTab
            order={order}
            gross={view.gross}
            restaurant={restaurant}
            happyHour={happyHour}
            isBusy={isBusy}
            money={money}
            onUse={spend}
            onReturn={() =>
              change(
                () => supabase.rpc("clear_redeemed_points", { p_order: order.id }),
                "Points returned",
              )
            }
            onCustomer={refresh}
          />
          {refused && (
            <PointsRefusal
              refusal={refused.error}
              orderId={order.id}
              onAllowed={() => spend(refused.points)}
            />
          )}
        </>
      )}
      {tab === "manual" && canDiscount && (
        <ManagerDiscountForm
          gross={view.gross}
          isBusy={isBusy}
          money={money}
          onApply={(amount, reason) =>
            change(
              () =>
                supabase.rpc("apply_discount", {
                  p_order: order.id,
                  p_amount: amount,
                  p_reason: reason,
                }),
              "Discount applied",
            )
          }
        />
      )}
      <ManagerPinDialog
        open={isAsking}
        actionLabel="Apply Manager Discount"
        orderId={order.id}
        onClose={() => setIsAsking(false)}
        onApproved={() => {
          // Both updates are needed: the manual form is drawn only if its tab is selected and
          // canDiscount is true. Changing the tab without recording the approval would leave the
          // area below the tabs empty.
          setIsApproved(true);
          setTab("manual");
        }}
      />
    </div>
  );
}
