/*
 * Decides which bill is open after a payment and whether it prints by itself. Payments taken here
 * enter through `showOwn`, and those confirmed elsewhere come over a realtime channel and wait in
 * a queue of their own. A bill prints by itself only after `claimBillPrint` has granted it.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { recordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { normalizeReceiptSettings } from "../../core/session/settings-sections";
import { claimBillPrint } from "../bill/queries";
import { wasStartedHere } from "../checkout/queries";

type PaidBill = { orderId: string; change: number; printsItself: boolean };
type Arrived = { orderId: string; tookPayment: boolean };

/**
 * The bills that open after payments, one at a time. That of a payment taken here comes at once. Those of guests who
 * paid by themselves wait until nobody is being charged, and open on one till of all that hear of them.
 */
export function useBills(restaurant: Restaurant, isCharging: boolean) {
  const [bills, setBills] = useState<PaidBill[]>([]);
  const [arrived, setArrived] = useState<Arrived[]>([]);
  const printsAlone = normalizeReceiptSettings(restaurant.settings).autoPrintOnPayment;
  // While someone is being charged the bill is only held back. It stays first in the list and
  // shows afterwards.
  const bill = isCharging ? undefined : bills[0];

  async function showOwn(orderId: string, change: number) {
    // Goes to the front and opens before the claim is answered, so a slow network doesn't delay
    // it. Only a granted claim turns its printing on.
    setBills((waiting) => [{ orderId, change, printsItself: false }, ...waiting]);
    if (!printsAlone || !(await claimBillPrint(orderId, true))) return;
    setBills((open) =>
      open.map((each) => (each.orderId === orderId ? { ...each, printsItself: true } : each)),
    );
  }

  const openArrived = useEffectEvent(async ({ orderId, tookPayment }: Arrived) => {
    // Taken off the queue before the wait, so the same payment isn't claimed twice. If the claim
    // is refused, no bill opens here.
    setArrived(([, ...later]) => later);
    if (!(await claimBillPrint(orderId, tookPayment))) return;
    setBills((waiting) => [...waiting, { orderId, change: 0, printsItself: true }]);
  });
  // One at a time: the next is taken only when nobody is being charged and no bill is open.
  const next = isCharging || bill ? undefined : arrived[0];
  useEffect(() => {
    if (next) openArrived(next);
  }, [next]);

  usePaymentsFromElsewhere(restaurant.id, (payment) => {
    if (printsAlone) setArrived((waiting) => [...waiting, payment]);
  });
  return { bill, showOwn, closeBill: () => setBills(([, ...later]) => later) };
}

function usePaymentsFromElsewhere(restaurantId: string, onArrival: (payment: Arrived) => void) {
  const cache = useQueryClient();
  const tell = useEffectEvent(onArrival);
  useEffect(() => {
    const channel = supabase.channel(`pos-auto-print-money-${restaurantId}`);
    const changes = {
      event: "*",
      schema: "public",
      table: "payment_transactions",
      filter: `restaurant_id=eq.${restaurantId}`,
    } as const;
    channel.on<{ id: string; status: string; order_id: string | null }>(
      "postgres_changes",
      changes,
      ({ new: after, old: before }) => {
        if (!("status" in after) || after.status !== "confirmed") return;
        // Only the step to confirmed counts. A later change to a payment that was already
        // confirmed would otherwise announce it again.
        if ("status" in before && before.status === "confirmed") return;
        recordsChanged(cache, "orders", "order_items");
        if (after.order_id)
          tell({ orderId: after.order_id, tookPayment: wasStartedHere(after.id) });
      },
    );
    channel.subscribe();
    return () => void supabase.removeChannel(channel);
  }, [restaurantId, cache]);
}
