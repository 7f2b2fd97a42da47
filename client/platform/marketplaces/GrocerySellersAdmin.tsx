/*
 * Lists grocery suppliers, filters them by status and carries out decisions about them. Counts,
 * filter and cards are all derived from one query at render, so nothing is moved by hand after a
 * decision. A card reports the chosen status upwards, decide writes it, and invalidating the
 * queries brings the new list back. Inspecting a card only puts its seller into state, which opens
 * the catalogue in a modal.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { sendRelayEmails } from "../../core/messages/mail";
import { runWithToast } from "../../core/toast";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { capitalised, rupees, type SellerWithAccount } from "../../markets";
import { useGrocerySellers } from "./queries";
import { SellerCatalogueView } from "./SellerCatalogueView";
import {
  payoutTarget,
  SELLER_DECISIONS,
  SELLER_FILTERS,
  SELLER_STATUS_TONES,
  type SellerFilter,
} from "./sellers";

/**
 * Replaces every underscore, so pending_approval reads "pending approval".
 */
const inWords = (status: string) => status.replaceAll("_", " ");

export function GrocerySellersAdmin() {
  const query = useGrocerySellers();
  const cache = useQueryClient();
  const [filter, setFilter] = useState<SellerFilter>("all");
  // Doubles as the open state of the modal: undefined means closed. It keeps the row as it was
  // when clicked, so a later refetch of the list doesn't change it.
  const [inspected, setInspected] = useState<SellerWithAccount>();
  // The seller whose decision is being written. Only the decision buttons of that card are
  // disabled meanwhile; inspecting stays possible.
  const [busyId, setBusyId] = useState<string>();

  // Until the first answer arrives, the counts are taken from an empty list and read 0.
  const sellers = query.data ?? [];
  // Serves both the count on each filter button and the cards below, so the two can't disagree.
  const those = (wanted: SellerFilter) =>
    wanted === "all" ? sellers : sellers.filter(({ status }) => status === wanted);
  const shown = those(filter);

  // Runs in three steps: the write, the mail after an approval, the invalidation. The refetch
  // isn't awaited, so the buttons are released before the new list is there.
  async function decide(seller: SellerWithAccount, status: SellerWithAccount["status"]) {
    setBusyId(seller.id);
    const change = { status, updated_at: new Date().toISOString() };
    const { ok } = await runWithToast(
      () => changeRow("grocery_sellers", seller.id, change),
      `${seller.business_name} marked as ${status}`,
    );
    // Reached by a first approval and by a reinstatement alike, since both carry the status
    // approved.
    if (ok && status === "approved") {
      // The decision stands, whatever becomes of the mail.
      const { data: mail } = await supabase.rpc("tell_approved_seller", { p_seller_id: seller.id });
      // Not awaited, so the buttons don't wait for the sending.
      sendRelayEmails([mail ?? ""]);
    }
    setBusyId(undefined);
    // After a refusal, too: a colleague may have decided meanwhile.
    for (const key of [
      "platform_grocery_sellers",
      "platform_analytics",
      "platform_pending_sellers_count",
    ] as const) {
      // The first key is the one that useGrocerySellers reads under; without it the card would
      // keep its old status.
      cache.invalidateQueries({ queryKey: [key] });
    }
  }

  return (
    <div className="grid gap-4">
      <div className="flex flex-wrap items-center gap-2">
        {SELLER_FILTERS.map((id) => {
          // Counted over the whole list, so the numbers stay the same whichever filter is chosen.
          const count = those(id).length;
          // Marks waiting sellers only while another filter is open: with 3 of them and "all"
          // chosen the chip takes the danger tone, and loses it once their own filter is chosen.
          const isUrgent = id === "pending_approval" && count > 0 && filter !== id;
          return (
            <button
              key={id}
              type="button"
              className={`btn btn-sm capitalize ${filter === id ? "btn-primary" : ""}`}
              aria-pressed={filter === id}
              onClick={() => setFilter(id)}
            >
              {inWords(id)}
              <span className={`chip ${isUrgent ? "tone-danger-solid" : ""}`}>{count}</span>
            </button>
          );
        })}
        <span className="ms-auto text-muted text-sm">
          {`Showing ${shown.length} ${shown.length === 1 ? "supplier" : "suppliers"}`}
        </span>
      </div>
      {query.isPending && <LoadingRows />}
      {!query.isPending && shown.length === 0 && (
        <p className="py-8 text-center text-muted">
          {`No grocery suppliers match the selected "${inWords(filter)}" filter.`}
        </p>
      )}
      <div className="grid gap-3 lg:grid-cols-2">
        {shown.map((seller) => (
          <SellerCard
            key={seller.id}
            seller={seller}
            isBusy={busyId === seller.id}
            onInspect={() => setInspected(seller)}
            onDecide={(status) => decide(seller, status)}
          />
        ))}
      </div>
      <Modal
        open={inspected !== undefined}
        onClose={() => setInspected(undefined)}
        title={`Catalog Products · ${inspected?.business_name ?? ""}`}
        wide
      >
        {inspected && <SellerCatalogueView seller={inspected} />}
      </Modal>
    </div>
  );
}

/**
 * Draws one supplier and holds no state of its own. The decision buttons are whatever
 * SELLER_DECISIONS lists for the present status, so a new step between statuses is added there and
 * not here.
 */
function SellerCard(props: {
  seller: SellerWithAccount;
  isBusy: boolean;
  onInspect: () => void;
  /**
   * Receives the status to move to, not the present one.
   */
  onDecide: (status: SellerWithAccount["status"]) => void;
}) {
  const { seller, isBusy, onInspect, onDecide } = props;
  const isPending = seller.status === "pending_approval";
  // Null means that the platform's default applies. A fee of 0 isn't null and is shown as an
  // amount.
  const fee = seller.monthly_fee_cents;
  return (
    <article
      className={`card grid content-start gap-2 text-sm ${isPending ? "ring-2 ring-warning" : ""}`}
    >
      <header className="flex flex-wrap items-start justify-between gap-2">
        <div className="min-w-0">
          <h3 className="flex flex-wrap items-center gap-2 font-bold text-base">
            <span className="wrap-anywhere" translate="no">
              {seller.business_name}
            </span>
            <span className={`chip ${SELLER_STATUS_TONES[seller.status] ?? ""}`}>
              {inWords(seller.status).toUpperCase()}
            </span>
          </h3>
          <p className="text-muted">
            {seller.rating === null
              ? `${capitalised(seller.category)} Supplier • No ratings yet`
              : `${capitalised(seller.category)} Supplier • ⭐ ${seller.rating} (${seller.review_count} reviews)`}
          </p>
        </div>
        <p className="text-end">
          <span className="block text-muted">Lead Time</span>
          <strong>{`${seller.lead_time_hours ?? 24} hrs`}</strong>
        </p>
      </header>
      <p className="wrap-anywhere">
        <span translate="no">{seller.address}</span> {`(${seller.service_radius_km} km radius)`}
      </p>
      <p className="wrap-anywhere" translate="no">
        {[seller.phone, seller.email].filter(Boolean).join(" • ")}
      </p>
      <p className="wrap-anywhere">{`Payout Target: ${payoutTarget(seller)}`}</p>
      <p className="text-muted">
        Monthly fee: {fee === null ? "Platform default" : `${rupees(fee)} / month`}{" "}
        {`• serves ${seller.service_radius_km} km`}
      </p>
      <footer className="flex flex-wrap gap-2 pt-1">
        <button type="button" className="btn btn-sm" onClick={onInspect}>
          Inspect Catalog Products
        </button>
        {SELLER_DECISIONS[seller.status].map(({ label, status, look }) => (
          <button
            key={label}
            type="button"
            className={`btn btn-sm ${look}`}
            disabled={isBusy}
            onClick={() => onDecide(status)}
          >
            {label}
          </button>
        ))}
      </footer>
    </article>
  );
}
