/*
 * Watches one started collection until its money is confirmed. A poll, the window's focus and
 * database changes all lead to the same check, which asks the server and hands a confirmation it
 * finds to confirm. Only the first confirmation counts; it ends both the clock and the watching.
 * When the code runs out, polling stops after one last check, and a new code or the switch to the
 * restaurant's own address sets a new deadline that starts it again.
 */
import { useEffect, useEffectEvent, useRef, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { paymentQrSecondsLeft } from "../../core/payments/qr-time";
import { showToast } from "../../core/toast";
import {
  type LiveUpiConfirmation,
  type LiveUpiSession,
  NO_CODE,
  readConfirmation,
} from "./live-collection";
import { readCollectionStatus, renewCode, switchToDirectVpa } from "./queries";

type Options = {
  started: LiveUpiSession;
  /** While a manager types, the regular checks rest. */
  isPaused: boolean;
  onOrderUpdated: () => void;
};

const textOf = (value: unknown) => (typeof value === "string" ? value : "");
/**
 * A fixed moment instead of a counter, so late or skipped ticks can't make the countdown drift.
 */
const deadlineOf = (code: LiveUpiSession) => Date.now() + paymentQrSecondsLeft(code) * 1000;

/** Follows a collection until its money is confirmed, whoever confirms it first. */
export function useLiveCollection({ started, isPaused, onOrderUpdated }: Options) {
  const [session, setSession] = useState(started);
  const [confirmation, setConfirmation] = useState<LiveUpiConfirmation | null>(null);
  const [gatewayStep, setGatewayStep] = useState("");
  const [guestUtr, setGuestUtr] = useState("");
  const [deadline, setDeadline] = useState(() => deadlineOf(started));
  const [now, setNow] = useState(Date.now);
  const [isRenewing, setIsRenewing] = useState(false);
  // Refs, not state: a check that resumes after its await must see what has happened since, not
  // the values of the render it began in.
  const isSettled = useRef(false);
  const isChecking = useRef(false);

  const id = session.transaction_id;
  // Rounded up, so 200 ms left still shows 1 and the code expires only once the deadline is
  // reached.
  const secondsLeft = Math.max(0, Math.ceil((deadline - now) / 1000));
  const isExpired = secondsLeft === 0;
  const isWaiting = !confirmation;

  /** Overlapping checks may all find the money: the first one tells. */
  function confirm(found: LiveUpiConfirmation, message: string) {
    if (isSettled.current) return;
    isSettled.current = true;
    setConfirmation(found);
    onOrderUpdated();
    showToast(message);
  }

  async function check(force: boolean) {
    // A forced check ignores the pause and any check under way, but nothing is asked once the
    // money is confirmed.
    if (isSettled.current || (!force && (isPaused || isChecking.current))) return;
    isChecking.current = true;
    const { reply } = await readCollectionStatus(id);
    isChecking.current = false;
    // Another check may have settled this during the await. A failed call has no reply and leaves
    // the screen as it is; while the code lasts, the next poll asks again.
    if (!reply || isSettled.current) return;
    setGatewayStep(textOf(reply.gateway_step));
    setGuestUtr(textOf(reply.guest_submitted_utr));
    const found = readConfirmation(reply, session);
    if (found) confirm(found, `✓ Live Payment Confirmed! Ref: ${found.utr_number}`);
  }
  // Lets the effects call the newest check, so a change of isPaused is seen without closing and
  // reopening the channel.
  const checkSoon = useEffectEvent(check);

  useEffect(() => {
    if (!isWaiting) return;
    const tick = () => setNow(Date.now());
    const timer = setInterval(tick, 500);
    // Browsers slow down timers in hidden tabs, so the clock is set right as soon as the page
    // shows again.
    document.addEventListener("visibilitychange", tick);
    return () => {
      clearInterval(timer);
      document.removeEventListener("visibilitychange", tick);
    };
  }, [isWaiting]);

  useEffect(() => {
    if (!isWaiting) return;
    // The guest may have paid in the code's last second.
    if (isExpired) return void checkSoon(true);

    let timer: ReturnType<typeof setTimeout> | undefined;
    let isWatching = true;
    const poll = async () => {
      // The next wait starts only after the answer, so slow replies don't pile up. During a pause
      // the check returns at once and the loop keeps turning.
      await checkSoon(false);
      if (isWatching) timer = setTimeout(poll, 900);
    };
    poll();
    const checkNow = () => void checkSoon(true);
    window.addEventListener("focus", checkNow);
    const changes = { event: "*", schema: "public" } as const;
    const channel = supabase
      .channel(`pos-live-upi-${id}`)
      .on(
        "postgres_changes",
        { ...changes, table: "payment_transactions", filter: `id=eq.${id}` },
        checkNow,
      )
      .on(
        "postgres_changes",
        { ...changes, table: "upi_bank_webhook_feed", filter: `transaction_id=eq.${id}` },
        checkNow,
      )
      .subscribe();
    return () => {
      // Clearing the timer isn't enough: a poll still awaiting its answer would set a new one
      // after the cleanup.
      isWatching = false;
      clearTimeout(timer);
      window.removeEventListener("focus", checkNow);
      supabase.removeChannel(channel);
    };
  }, [id, isWaiting, isExpired]);

  async function renew() {
    if (isRenewing) return;
    setIsRenewing(true);
    const { reply, error } = await renewCode(id);
    setIsRenewing(false);
    if (!reply) {
      showToast(error || "Could not generate a new QR code. Please try again.", "err");
    } else if (reply.already_confirmed || reply.status === "confirmed") {
      // The money came in before the code was renewed, so the regular check fetches the
      // confirmation and no new code is shown.
      await check(true);
    } else {
      // These two fields describe the reply, not the code, and are kept out of the session.
      const { status: _, already_confirmed: __, ...code } = reply;
      show(code);
      showToast("✓ Generated a fresh live QR code!");
    }
  }

  function show(code: Partial<LiveUpiSession>) {
    // Later spreads win, so a field that NO_CODE sets can't survive from the old code, even where
    // the reply leaves it out.
    const fresh = { ...session, ...NO_CODE, ...code };
    setSession(fresh);
    setDeadline(deadlineOf(fresh));
    // The last tick may be up to half a second old, which could make the new countdown start too
    // high.
    setNow(Date.now());
  }

  /** When the gateway's code fails, the restaurant's own address takes over. */
  async function switchToOwnAddress() {
    const { reply, error } = await switchToDirectVpa(id);
    if (!reply) return showToast(error || "Could not switch to the UPI ID.", "err");
    show(reply);
  }

  return {
    session,
    confirmation,
    gatewayStep,
    guestUtr,
    secondsLeft,
    isRenewing,
    check: () => check(true),
    // Reads the ref when called, so a caller gets the present answer even between renders.
    isConfirmed: () => isSettled.current,
    confirm,
    renew,
    switchToOwnAddress,
  };
}
