/*
 * Lists the orders that came in through delivery partners and lets staff filter them, move them
 * along and look into one of them. The hook supplies the orders, the loading and error state and
 * the update function; the portal itself keeps just the chosen partner, the chosen stage and the
 * selected id. Counts and the visible list are derived from the same orders on each render, so
 * they cannot drift apart. Cards and the detail view both report status changes back through the
 * hook's update.
 */
import { useState } from "react";
import { withCount } from "../../core/counted";
import type { Restaurant } from "../../core/session/app-context";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useNow } from "../../core/venue-time";
import { AggregatorOrderDetail } from "../../kitchen";
import { PartnerOrderCard } from "./PartnerOrderCard";
import {
  AGGREGATOR_BADGES,
  countPartnerOrders,
  filterPartnerOrders,
  type PartnerTab,
  type StageFilter,
} from "./partner-stages";
import { usePartnerOrders } from "./use-partner-orders";

type Props = {
  open: boolean;
  restaurant: Restaurant;
  onClose: () => void;
  /**
   * Optional: without it the cards receive no handler for opening an order.
   */
  onOpenOrder?: (orderId: string) => void;
};

/** What delivery partners have sent, on its way from their guests to their riders. */
export function AggregatorPortal({ open, restaurant, onClose, onOpenOrder }: Props) {
  // The hook is told whether the portal is open. busyId names a single order, so a running update
  // marks that card as busy and leaves the others usable.
  const { data, isPending, error, refetch, busyId, update } = usePartnerOrders(restaurant, open);
  const [tab, setTab] = useState<PartnerTab>("all");
  // Starts on active orders, so cancelled ones and the full history appear after a deliberate
  // choice.
  const [stage, setStage] = useState<StageFilter>("active");
  // Holds the id and not the order, so the detail view is fed from the latest list and shows a
  // status change once the list has it.
  const [selectedId, setSelectedId] = useState<string>();
  const now = useNow();
  // Empty both before loading and when there is nothing to show. The render below therefore tests
  // data itself before it says that no orders were found, and keeps a loaded list on screen if a
  // later request fails.
  const orders = data ?? [];
  // Counted over the whole list, before tab and stage are applied, so the numbers stay put while
  // staff switch filters.
  const counts = countPartnerOrders(orders);
  const shown = filterPartnerOrders(orders, tab, stage);
  // Searched in the full list, not in the filtered one. An order moved from placed to preparing
  // would drop out of the Incoming filter, yet its detail view stays open.
  const selected = orders.find(({ id }) => id === selectedId);

  // The literal type on "all" lets the id be passed to setTab; a plain string would not fit
  // PartnerTab.
  const tabs = [
    { id: "all" as const, icon: "🌐", name: "All Aggregators", solid: "btn-primary" },
    ...AGGREGATOR_BADGES,
  ];
  // Until data has arrived, the two counted labels get undefined instead of a number, which keeps
  // "not loaded yet" apart from a real zero.
  const stages: { id: StageFilter; label: string }[] = [
    { id: "active", label: withCount("Active", data && counts.active) },
    { id: "placed", label: "Incoming" },
    { id: "preparing", label: "In Kitchen" },
    { id: "ready", label: "Ready" },
    { id: "cancelled", label: withCount("✕ Cancelled", data && counts.cancelled) },
    { id: "all", label: "All History" },
  ];
  // The chosen stage is drawn as a primary button, except for cancelled, which has warning looks
  // of its own.
  const stageLook = (id: StageFilter) => {
    if (id !== "cancelled") return stage === id ? "btn-primary" : "";
    // With two cancelled orders and another stage chosen, the label turns red to draw attention;
    // with none it looks like the other unchosen stages.
    return stage === id ? "tone-danger-solid" : counts.cancelled > 0 ? "text-danger" : "";
  };

  return (
    <Modal
      open={open}
      wide
      onClose={onClose}
      title="🛵 Online Delivery Aggregators Portal"
      footer={
        <div className="flex flex-wrap items-center justify-between gap-2">
          <p className="flex items-center gap-2 text-muted text-sm">
            <span className="pulse-soft size-2 rounded-full bg-emerald-500" />
            <span>Real-time aggregator order listener active</span>
          </p>
          <button type="button" className="btn" onClick={onClose}>
            Close Portal
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-3">
        <div role="tablist" aria-label="Delivery partner" className="kv-pill-rail">
          {tabs.map(({ id, icon, name, solid }) => (
            <button
              key={id}
              type="button"
              role="tab"
              aria-selected={tab === id}
              className={`btn btn-sm ${tab === id ? solid : "btn-ghost"}`}
              onClick={() => setTab(id)}
            >
              {`${icon} ${name}`}
              {counts.of(id) > 0 && <span className="badge">{counts.of(id)}</span>}
            </button>
          ))}
        </div>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend */}
        <div role="group" aria-label="Order stage" className="kv-pill-rail">
          {stages.map(({ id, label }) => (
            <button
              key={id}
              type="button"
              aria-pressed={stage === id}
              className={`btn btn-sm ${stageLook(id)}`}
              onClick={() => setStage(id)}
            >
              {label}
            </button>
          ))}
        </div>
        {error && !data && <ErrorState error={error} onRetry={refetch} />}
        {isPending && !error && <LoadingRows />}
        {shown.length === 0 && data && (
          <EmptyState
            icon="🛵"
            title={`No ${stage === "all" ? "" : `${stage} `}online orders found`}
            hint="Incoming orders from Swiggy and Zomato will automatically stream into this portal."
          />
        )}
        {shown.map((order) => (
          <PartnerOrderCard
            key={order.id}
            order={order}
            restaurant={restaurant}
            now={now}
            isBusy={busyId === order.id}
            onSelect={() => setSelectedId(order.id)}
            onUpdate={(...step) => update(order.id, ...step)}
            onOpenOrder={
              onOpenOrder &&
              (() => {
                // The portal is closed before the order is handed on, so that it does not stay
                // open over the order's own screen.
                onClose();
                onOpenOrder(order.id);
              })
            }
          />
        ))}
      </div>
      {selected && (
        <AggregatorOrderDetail
          order={selected}
          restaurant={restaurant}
          onClose={() => setSelectedId(undefined)}
          onUpdateStatus={(status, riderStatus) => update(selected.id, status, riderStatus)}
        />
      )}
    </Modal>
  );
}
