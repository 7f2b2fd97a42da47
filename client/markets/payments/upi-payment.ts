/*
 * Creates UPI payment requests on the server and follows one until it is settled. `useUpiPayment`
 * asks for its state again and again through `verify`, and the same call carries the payer's
 * transaction number or their word that they have paid. A check and a submitted number can both
 * bring the confirmation, so they share `isOver`: the first one sets it, and the other drops its
 * answer.
 */
import { useQuery } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useRef, useState } from "react";
import type { Json, Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { fetchManualUpiConfig } from "../../core/payments/manual-upi";
import { describeRpcError, showToast } from "../../core/toast";

type ManualUpiPaymentKind = Row<"manual_upi_payment_requests">["kind"];

/**
 * The server's answer is cast to this shape without a check at run time, so a change there has to
 * be matched here by hand.
 */
export type ManualUpiPaymentRequest = {
  request_id: string;
  request_ref: string;
  upi_uri: string;
  upi_vpa: string;
  upi_merchant_name: string;
  amount_cents: number;
  currency: string;
  /** Another code for the same, which the payer may have paid already. */
  open_payment?: OpenPayment | null;
};

export type OpenPayment = {
  request_ref: string;
  amount_cents: number;
  currency: string;
  created_at: string;
};

/** The server works out the amount from what is bought. */
export async function createManualUpiPaymentRequest(
  kind: ManualUpiPaymentKind,
  payload: { [key: string]: Json | undefined },
) {
  const { data, error } = await supabase.rpc("create_manual_upi_payment_request", {
    p_kind: kind,
    p_payload: payload,
  });
  // Supabase returns errors rather than throwing them. Throwing here lets callers handle a failure
  // as a rejected promise.
  if (error) throw new Error(describeRpcError(error));
  return data as ManualUpiPaymentRequest;
}

/**
 * Components that use this share one cache entry, which counts as fresh for 30 seconds, so opening
 * the dialog just after the picker needs no new request.
 */
export const usePublicManualUpiConfig = () =>
  useQuery({
    queryKey: ["public_manual_upi_config"],
    queryFn: () => fetchManualUpiConfig(),
    staleTime: 30_000,
  });

/**
 * Pause between the end of one check and the start of the next, so slow answers never pile up.
 */
const CHECK_MS = 1800;

type ManualUpiVerification = {
  /** `pending` until the payment is settled. */
  status: string;
  result?: Json;
  error?: string | null;
  utr_error?: string;
};

/**
 * Serves three uses: a plain check sends null and false, a submitted number sends that number, and
 * a call for manual confirmation sends null and true. It throws on failure, so each caller decides
 * whether to swallow the error or show it.
 */
async function verify(requestId: string, utr: string | null, isPaid = false) {
  const { data, error } = await supabase.rpc("verify_manual_upi_payment_request", {
    p_request_id: requestId,
    p_utr_number: utr as string,
    p_mark_paid_notify: isPaid,
  });
  if (error) throw error;
  return data as ManualUpiVerification;
}

/** Waits until a payment is settled, and hands in what the payer knows of it. `onConfirmed` runs once. */
export function useUpiPayment(
  requestId: string,
  onConfirmed: (result: Json | undefined) => unknown,
) {
  const [error, setError] = useState("");
  const [task, setTask] = useState<"verifying" | "notifying">();
  const [hasNotified, setHasNotified] = useState(false);
  /** The platform has looked, and found no payment. */
  const [isRejected, setIsRejected] = useState(false);
  // Counting up runs the effect again, which starts new checks even after a cancelled payment had
  // ended them.
  const [rounds, setRounds] = useState(0);
  // A ref, because answers arrive long after the render that asked for them and need the present
  // value.
  const isOver = useRef(false);

  // An effect event sees the latest `onConfirmed` without making it a dependency; an inline
  // callback would otherwise restart the timer on each render. The flag is set before the await,
  // so a second confirmation in the meantime is ignored.
  const confirm = useEffectEvent(async (result: Json | undefined) => {
    if (isOver.current) return;
    isOver.current = true;
    await onConfirmed(result);
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever announces a payment that was given up waits anew
  useEffect(() => {
    // The cleanup of the previous run left this true, and without the reset a new round would drop
    // its first answer and stop.
    isOver.current = false;
    let timer: ReturnType<typeof setTimeout>;
    async function check() {
      // Whatever goes wrong on the way, the payment may still arrive.
      const answer = await verify(requestId, null).catch(() => undefined);
      // While the call was under way the panel may have gone, or a submitted number may have been
      // confirmed.
      if (isOver.current) return;
      if (answer?.status === "confirmed") {
        // If the caller's own work fails, its error is shown, but the payment stays settled and
        // checking doesn't resume.
        await confirm(answer.result).catch((problem) => setError(describeRpcError(problem)));
      } else if (answer?.status === "rejected" || answer?.status === "cancelled") {
        // Both answers end the checks. A rejected payment also takes away the manual route, while
        // a cancelled one keeps it, and clearing `hasNotified` brings its button back.
        setError(answer.error || "Payment could not be verified.");
        setIsRejected(answer.status === "rejected");
        setHasNotified(false);
      } else wait();
    }
    const wait = () => {
      timer = setTimeout(check, CHECK_MS);
    };
    wait();
    return () => {
      isOver.current = true;
      clearTimeout(timer);
    };
  }, [requestId, rounds]);

  async function run(name: typeof task, work: () => Promise<void>) {
    setTask(name);
    setError("");
    try {
      await work();
    } catch (problem) {
      setError(describeRpcError(problem));
    }
    setTask(undefined);
  }

  return {
    error,
    clearError: () => setError(""),
    task,
    hasNotified,
    isRejected,
    submitUtr(utr: string) {
      if (!utr) {
        setError("Please enter your 12-digit UPI Transaction ID / UTR.");
        return;
      }
      return run("verifying", async () => {
        const answer = await verify(requestId, utr);
        if (isOver.current) return;
        // The error about the number itself comes before the general one, and having neither
        // clears the message.
        setError(answer.utr_error || answer.error || "");
        if (answer.status === "confirmed") {
          // Set before the callback runs, so a check still under way can't confirm a second time.
          // With other answers the regular checks simply go on.
          isOver.current = true;
          await onConfirmed(answer.result);
        }
      });
    },
    askOperator: () =>
      run("notifying", async () => {
        await verify(requestId, null, true);
        setHasNotified(true);
        // Reached only when the server took the notice; after a failure the button stays, and the
        // error is shown.
        setRounds((count) => count + 1);
        showToast("Platform Admin notified — keep this window open or check back shortly.");
      }),
  };
}
