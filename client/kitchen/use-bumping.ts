/*
 * Sends a cook's taps to the server and keeps those that get no answer in an outbox, one for each
 * app mode and restaurant. A tap goes out directly only while that outbox is empty; otherwise it
 * is queued, so that it can't overtake an earlier one. Kept taps are laid over the server's lists,
 * and callers draw that mixture. The outbox brings its jobs through deliverTo, which reads a
 * line's stored status again before it moves the line. Once a direct call is answered or kept taps
 * are delivered, the affected queries are invalidated so that the display returns to what the
 * server holds.
 */
import { type QueryClient, useQueryClient } from "@tanstack/react-query";
import { useEffect, useMemo, useState, useSyncExternalStore } from "react";
import { getAppMode } from "../core/backend/app-mode";
import { isUnanswered } from "../core/backend/lost-connection";
import { createOutbox, type Outbox } from "../core/backend/outbox";
import { supabase } from "../core/backend/supabase";
import { deviceStore } from "../core/device/device-store";
import type { Kept } from "../core/records/kept";
import { keepsWrites, keptWrites } from "../core/session/kept-writes";
import { showToast } from "../core/toast";
import type { LineStatus } from "./bump-actions";
import { type KeptTap, tapOn, withKeptTaps } from "./kept-taps";
import type { KitchenLine, Ticket } from "./tickets";

/** A cook doesn't wait longer to see that his tap counts. */
const PATIENCE_MS = 4000;
/**
 * The time starts running when the signal is made, so each request needs one of its own; a shared
 * signal would already have expired for later calls.
 */
const patience = () => AbortSignal.timeout(PATIENCE_MS);

const refresh = (cache: QueryClient, ...keys: Kept[]) =>
  Promise.all(
    (["kds", "kds_completed", ...keys] as const).map((key) =>
      cache.invalidateQueries({ queryKey: [key] }),
    ),
  );

type Props = {
  restaurantId: string;
  /** As the server told last. */
  active: readonly KitchenLine[];
  completed: readonly KitchenLine[];
};

/**
 * Moves lines on or back. What the display then shows is what the server holds; while nobody answers,
 * it shows what the cook tapped.
 */
export function useBumping({ restaurantId, ...lists }: Props) {
  const cache = useQueryClient();
  const [error, setError] = useState<string | null>(null);
  const outbox = outboxOf(restaurantId, cache);
  const taps = useSyncExternalStore(outbox.subscribe, outbox.jobs);
  // The rest object is new on every render. Its two arrays are taken out so that the memo below
  // depends on them and not on the wrapper.
  const { active, completed } = lists;
  const shown = useMemo(() => withKeptTaps({ active, completed }, taps), [active, completed, taps]);
  // Taps kept from an earlier visit are tried as soon as the screen opens, and again whenever the
  // browser reports a connection.
  useEffect(() => {
    outbox.resume();
    window.addEventListener("online", outbox.resume);
    return () => window.removeEventListener("online", outbox.resume);
  }, [outbox]);

  const keep = (lines: readonly KitchenLine[], to: LineStatus) => {
    // The lines passed in may already show a kept tap. They are swapped for the server's own rows,
    // so that the new tap is built on the stored status; a line in neither list is used as it
    // came.
    const stored = new Map([...active, ...completed].map((line) => [line.id, line]));
    outbox.put(
      tapOn(
        lines.map((line) => stored.get(line.id) ?? line),
        to,
        outbox.jobs(),
      ),
    );
  };

  async function bumpTicket(
    ticket: Pick<Ticket, "orderId" | "lines">,
    to: LineStatus,
    from?: LineStatus,
  ) {
    setError(null);
    // With a from status only lines in exactly that status move. Without it, lines already at the
    // target and served ones stay: for a move to "preparing", a ticket with new, preparing and
    // served lines sends only the new one.
    const lines = ticket.lines.filter(({ status }) =>
      from ? status === from : status !== to && status !== "served",
    );
    // The taps before this one go first.
    if (taps.size > 0) return keep(lines, to);
    const moved = await supabase
      .rpc("set_order_items_status", {
        p_order_id: ticket.orderId,
        p_status: to,
        p_from_status: from ?? null,
        // Without a station: these lines are meant under whatever code it has by now.
        p_items: lines.map(({ id }) => id),
      })
      .abortSignal(patience());
    // Silence is handled before errors: an unanswered call is kept for later and must not start
    // the line-by-line calls below.
    if (isUnanswered(moved)) return keep(lines, to);
    // When the server refuses the move of the whole ticket, each line is moved by a call of its
    // own.
    if (moved.error) {
      await Promise.all(
        lines.map((line) => supabase.rpc("set_item_status", { p_item: line.id, p_status: to })),
      );
    }
    await refresh(cache);
  }

  async function setLineStatus(lineId: string, to: LineStatus) {
    setError(null);
    const lines = [...shown.active, ...shown.completed].filter(({ id }) => id === lineId);
    if (taps.size > 0) return keep(lines, to);
    const moved = await supabase
      .rpc("set_item_status", { p_item: lineId, p_status: to })
      .abortSignal(patience());
    if (isUnanswered(moved)) return keep(lines, to);
    if (moved.error) setError(moved.error.message);
    await refresh(cache);
  }

  async function updateOnlineOrderFromDetail(
    orderId: string,
    status: string,
    riderStatus?: string,
  ) {
    setError(null);
    const step = { status, riderStatus: riderStatus ?? null };
    // An online order's step is kept under the order's id, whereas kitchen taps are kept under
    // line ids.
    if (taps.size > 0) return outbox.put([[orderId, step]]);
    const moved = await moveOnlineOrder(orderId, step);
    if (isUnanswered(moved)) return outbox.put([[orderId, step]]);
    if (moved.error) setError(moved.error.message);
    await refresh(cache, "aggregator_orders", "orders");
  }

  const handOverOnlineOrder = (orderId: string) =>
    updateOnlineOrderFromDetail(orderId, "paid", "picked_up");

  return {
    ...shown,
    keptCount: taps.size,
    error,
    bumpTicket,
    setLineStatus,
    handOverOnlineOrder,
    updateOnlineOrderFromDetail,
  };
}

const moveOnlineOrder = (
  orderId: string,
  { status, riderStatus }: Extract<KeptTap, { status: string }>,
) =>
  supabase
    .rpc("update_aggregator_order_status", {
      p_order_id: orderId,
      p_status: status,
      p_rider_status: riderStatus,
    })
    .abortSignal(patience());

/**
 * The returned function answers whether a job is settled. It gives false only when nobody
 * answered; a refusal counts as settled, since the same call would otherwise be repeated.
 */
function deliverTo(restaurantId: string) {
  const bring = keptWrites(restaurantId, "kds", "pos");
  return async (id: string, tap: KeptTap): Promise<boolean> => {
    if ("status" in tap) return isAnswered(await bring(() => moveOnlineOrder(id, tap)));
    const line = await bring(() =>
      supabase.from("order_items").select("status").eq("id", id).abortSignal(patience()),
    );
    if (isUnanswered(line)) return false;
    const [stored] = line.data ?? [];
    // The line may have moved on while the tap was waiting. If it is gone, or its status is no
    // longer one the tap started from, the tap is dropped as settled: one from "new" to
    // "preparing" does nothing to a line that is served by now.
    if (!stored || !tap.from.includes(stored.status as LineStatus)) return true;
    const step = { p_item: id, p_status: tap.to };
    return isAnswered(
      await bring(() => supabase.rpc("set_item_status", step).abortSignal(patience())),
    );
  };
}

/** Says a refusal: the cook has long turned to something else. */
function isAnswered(moved: { status: number; error: { message: string } | null }): boolean {
  if (isUnanswered(moved)) return false;
  if (moved.error) showToast(moved.error.message, "err");
  return true;
}

const outboxes = new Map<string, Outbox<KeptTap>>();

/** One for each restaurant and as long as the page lives, so that leaving the kitchen's screen forgets no tap. */
function outboxOf(restaurantId: string, cache: QueryClient) {
  const mode = getAppMode();
  // The app mode is part of the key, so taps made in one mode are not mixed with those of another
  // for the same restaurant.
  const key = `${mode} ${restaurantId}`;
  let outbox = outboxes.get(key);
  if (!outbox) {
    const device = deviceStore(mode);
    const name = `kitchen-unsent-${restaurantId}`;
    outbox = createOutbox<KeptTap>({
      deliver: deliverTo(restaurantId),
      memory: {
        read: () => device.readJson(name),
        write: (jobs) => {
          // An empty queue removes its entry from the device instead of storing an empty list.
          if (jobs.length === 0) device.remove([name], "Failed to forget kept taps");
          else device.write(name, JSON.stringify(jobs), "Failed to keep taps");
        },
      },
      onDelivered: () => refresh(cache, "aggregator_orders", "orders"),
    });
    outboxes.set(key, outbox);
    // Registered here, where the outbox is built, so that it happens once for each outbox and not
    // on every render.
    keepsWrites(outbox.resume);
  }
  return outbox;
}
