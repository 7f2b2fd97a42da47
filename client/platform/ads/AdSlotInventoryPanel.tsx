/*
 * Shows one table row per advertising slot, where pricing, amounts, duration and the active flag
 * are edited, and where an auction can be closed. Untouched rows read straight from the slot
 * query, while the first change to a row starts a draft that is kept per slot id until a save
 * succeeds. Saving and awarding both write to the backend, report the outcome in a toast and then
 * invalidate the cached queries, so the table is redrawn from refetched data rather than patched
 * by hand. Bids are loaded once for the whole panel and divided among the rows while rendering.
 */
import { useQueryClient } from "@tanstack/react-query";
import { Fragment, useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { NumberInput } from "../../core/forms/NumberInput";
import { saveForm } from "../../core/forms/row-form";
import type { Kept } from "../../core/records/kept";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { SideScroll } from "../../core/ui/SideScroll";
import { useConfirm } from "../../core/ui/use-confirm";
import { formatVenueDateTime } from "../../core/venue-time";
import { centsText } from "../../markets";
import { type AdBid, type AdSlot, useAllAdBids, useSlotInventory } from "./queries";
import { rowOfSlot, type SlotEdit, slotEdit } from "./slot-edit";

/**
 * Its length is also the colSpan of the bids row and of the empty message, so a new heading needs
 * a matching cell in the slot row, and both full-width rows then follow by themselves.
 */
const COLUMNS = [
  "Slot",
  "Pricing",
  "Fixed Price (₹)",
  "Min Bid (₹)",
  "Duration (days)",
  "Active",
  "Actions",
];
/**
 * Partial on purpose: a status without an entry gets "tone-neutral" in SlotBids, so a further
 * status needs no change here to be displayed.
 */
const BID_TONES: Partial<Record<Row<"ad_bids">["status"], string>> = {
  active: "tone-warning",
  won: "tone-success",
  paid: "tone-success",
};

/**
 * The part of the close_ad_auction result that the toast reads. Everything is optional because the
 * result is merely cast to this type, not checked, so each use needs its own fallback.
 */
type Award = {
  campaign?: { title?: string; currency?: string };
  invoice?: { invoice_no?: string };
  bid_amount_cents?: number;
  charged_cents?: number;
};

/** What places for advertising cost, and who gets those that are auctioned. */
export function AdSlotInventoryPanel() {
  const cache = useQueryClient();
  const slots = useSlotInventory();
  // Defaults to an empty list, so slots can be drawn before the bids arrive; until then each row
  // shows "Bids (0)" with its button disabled.
  const { data: bids = [] } = useAllAdBids();
  // Drafts by slot id. Next to the edited values, each keeps the slot as it was when editing
  // began, which save needs to tell what the editor had in front of them. A slot without an entry
  // has no changes, and that is what disables its Save button.
  const [edits, setEdits] = useState<Record<string, { edit: SlotEdit; opened: AdSlot }>>({});
  const [savingId, setSavingId] = useState<string>();
  const [closingId, setClosingId] = useState<string>();
  // Holds one id, so opening the bids of one slot closes those of another.
  const [openId, setOpenId] = useState<string>();
  const { confirm, dialog } = useConfirm();
  // Marks every query whose key starts with one of these names as stale, and refetches those on
  // screen. It does not wait for the refetch; save calls invalidateQueries itself where the order
  // matters.
  const refresh = (...keys: Kept[]) => {
    for (const key of keys) cache.invalidateQueries({ queryKey: [key] });
  };

  // Sends the draft of one slot. On an error it returns before the draft is dropped, so what was
  // typed stays in the row and can be sent again.
  async function save(slot: AdSlot) {
    const edited = edits[slot.id];
    if (!edited) return;
    const { edit, opened } = edited;
    setSavingId(slot.id);
    // Both rows go through rowOfSlot: one from the current draft, one from the slot as first
    // opened. As they are built the same way, they differ only where the draft was changed, not
    // through conversion between stored and edited forms.
    const form = { row: rowOfSlot(edit), shown: rowOfSlot(slotEdit(opened)), opened };
    const { error } = await saveForm("ad_placement_slots", { id: slot.id }, form);
    setSavingId(undefined);
    if (error) return showToast(`Failed to save slot: ${error.message}`, "err");
    showToast(`Slot "${slot.name}" saved`);
    // At a fixed price its open bids are lost.
    refresh("ad_bids");
    // Awaited so that the refetched slot is in the cache before the draft goes. Dropping the draft
    // first would make the inputs fall back to the old stored values for a moment.
    await cache.invalidateQueries({ queryKey: ["ad_placement_slots"] });
    // Works on the latest state rather than the one this call started with, so drafts begun in
    // other rows during the save are kept.
    setEdits(({ [slot.id]: _, ...others }) => others);
  }

  // Asks first, then lets the database function settle the auction. Only the slot id is sent: the
  // winner and the amount are determined there, and this side learns them from the result.
  async function award(slot: AdSlot) {
    const question = `Close the auction for "${slot.name}" and award it to the highest active bid? The winner's campaign goes live immediately.`;
    if (!(await confirm(question, "Close & award"))) return;
    setClosingId(slot.id);
    const { data, error } = await supabase.rpc("close_ad_auction", { p_slot_id: slot.id });
    setClosingId(undefined);
    if (error) return showToast(`Failed to close auction: ${error.message}`, "err");
    // A null result becomes an empty object, and the message then falls back to the slot's name
    // and currency and to "—" for the invoice number.
    const { campaign, invoice, bid_amount_cents, charged_cents } = (data ?? {}) as Award;
    const amount = centsText(
      bid_amount_cents ?? charged_cents,
      campaign?.currency || slot.currency,
    );
    showToast(
      `Auction settled: "${campaign?.title || slot.name}" awarded for ${amount} (invoice ${invoice?.invoice_no || "—"})`,
    );
    // An award touches more than the slot: bids change status, a campaign goes live and the
    // platform's figures move, so all four sets of queries are refetched.
    refresh("ad_placement_slots", "ad_bids", "ad_campaigns", "platform_analytics");
  }

  return (
    <section className="card grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h3 className="kv-section-title">Ad Slot Inventory & Auctions</h3>
          <p className="text-muted text-sm">
            Sellable placements: set a fixed price or switch a slot to auction, review bids, then
            close an auction to award the winner.
          </p>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          onClick={() => refresh("ad_placement_slots", "ad_bids")}
        >
          <Icon name="refresh" size={16} /> Refresh
        </button>
      </header>
      <SideScroll label="Ad Slot Inventory & Auctions">
        <table className="w-full min-w-4xl text-start text-sm">
          <thead className="text-muted">
            <tr>
              {COLUMNS.map((column) => (
                <th key={column} className="px-2 py-2 text-start">
                  {column}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {(slots.data ?? []).map((slot) => {
              // The draft wins over the stored slot. A refetch therefore updates untouched rows
              // but leaves a row that is being edited as it is.
              const edit = edits[slot.id]?.edit ?? slotEdit(slot);
              const own = bids.filter(({ slot_id }) => slot_id === slot.id);
              // Merges one changed field into the draft. The first change records the current slot
              // as opened, and later changes keep that one. If a refetch brings a new price
              // between two edits, opened still holds the price that was there at the first edit.
              const change = (part: Partial<SlotEdit>) =>
                setEdits({
                  ...edits,
                  [slot.id]: {
                    edit: { ...edit, ...part },
                    opened: edits[slot.id]?.opened ?? slot,
                  },
                });
              // Follows the draft, so choosing another pricing model switches the two amount
              // inputs at once. The "Close & award" button goes by the stored pricing_model
              // instead: a slot just switched to auction offers it only once that is saved and an
              // active bid exists.
              const isAuction = edit.pricing === "auction";
              return (
                <Fragment key={slot.id}>
                  <tr className={`border-line border-t [&>td]:p-2 ${slot.active ? "" : "bg-sunk"}`}>
                    <td>
                      <b>{slot.name}</b>
                      <code className="block text-muted">{slot.placement}</code>
                    </td>
                    <td>
                      <select
                        className="input w-auto"
                        aria-label={`Pricing model for ${slot.name}`}
                        value={edit.pricing}
                        onChange={({ target }) =>
                          change({ pricing: target.value as SlotEdit["pricing"] })
                        }
                      >
                        <option value="fixed">Fixed</option>
                        <option value="auction">Auction</option>
                      </select>
                    </td>
                    <td>
                      <NumberInput
                        className="input w-28"
                        aria-label={`Fixed price for ${slot.name}`}
                        min={0}
                        decimals={2}
                        disabled={isAuction}
                        value={edit.price}
                        onChange={(price) => change({ price })}
                      />
                    </td>
                    <td>
                      <NumberInput
                        className="input w-28"
                        aria-label={`Minimum bid for ${slot.name}`}
                        min={0}
                        decimals={2}
                        disabled={!isAuction}
                        value={edit.minBid}
                        onChange={(minBid) => change({ minBid })}
                      />
                    </td>
                    <td>
                      <NumberInput
                        className="input w-20"
                        aria-label={`Duration in days for ${slot.name}`}
                        min={1}
                        decimals={0}
                        value={edit.days}
                        onChange={(days) => change({ days })}
                      />
                    </td>
                    <td>
                      <input
                        type="checkbox"
                        className="checkbox checkbox-primary"
                        aria-label={`Active flag for ${slot.name}`}
                        checked={edit.active}
                        onChange={({ target }) => change({ active: target.checked })}
                      />
                    </td>
                    <td>
                      <div className="flex gap-1">
                        <button
                          type="button"
                          className="btn btn-primary btn-sm"
                          disabled={!edits[slot.id] || savingId === slot.id}
                          onClick={() => save(slot)}
                        >
                          {savingId === slot.id ? "Saving…" : "Save"}
                        </button>
                        <button
                          type="button"
                          className="btn btn-sm"
                          aria-expanded={openId === slot.id}
                          disabled={own.length === 0}
                          onClick={() => setOpenId(openId === slot.id ? undefined : slot.id)}
                        >
                          Bids ({own.length})
                        </button>
                        {slot.pricing_model === "auction" &&
                          own.some(({ status }) => status === "active") && (
                            <button
                              type="button"
                              className="btn btn-success btn-sm"
                              disabled={closingId === slot.id}
                              onClick={() => award(slot)}
                            >
                              {closingId === slot.id ? "Closing…" : "Close & award"}
                            </button>
                          )}
                      </div>
                    </td>
                  </tr>
                  {openId === slot.id && own.length > 0 && (
                    <tr>
                      <td colSpan={COLUMNS.length} className="bg-sunk p-3">
                        <SlotBids slot={slot} bids={own} />
                      </td>
                    </tr>
                  )}
                </Fragment>
              );
            })}
            {!slots.isPending && !slots.data?.length && (
              <tr>
                <td colSpan={COLUMNS.length} className="p-4 text-center text-muted">
                  No ad placement slots found.
                </td>
              </tr>
            )}
          </tbody>
        </table>
      </SideScroll>
      {dialog}
    </section>
  );
}

/**
 * Lists the bids it is given in the order they came; the panel has already narrowed them to this
 * slot. An amount uses the bid's own currency, or the slot's if the bid has none. Bidders are
 * shown by the first eight characters of their id.
 */
const SlotBids = ({ slot, bids }: { slot: AdSlot; bids: readonly AdBid[] }) => (
  <table className="w-full text-start">
    <thead className="text-muted">
      <tr>
        {["Campaign Draft", "Bidder", "Amount", "Status", "Placed"].map((column) => (
          <th key={column} className="p-1 text-start">
            {column}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {bids.map((bid) => (
        <tr key={bid.id} className="[&>td]:p-1">
          <td translate="no">{titleOf(bid) || "—"}</td>
          <td>
            <code>{bid.bidder_user_id ? `${bid.bidder_user_id.slice(0, 8)}…` : "—"}</code>
          </td>
          <td>{centsText(bid.amount_cents, bid.currency || slot.currency)}</td>
          <td>
            <span className={`chip ${BID_TONES[bid.status] ?? "tone-neutral"}`}>{bid.status}</span>
          </td>
          <td>{formatVenueDateTime(bid.created_at, "MMM d, HH:mm")}</td>
        </tr>
      ))}
    </tbody>
  </table>
);

/**
 * The draft is stored without a fixed shape and may be null, hence the cast and the optional
 * access. Without a title this gives undefined, and SlotBids prints "—".
 */
const titleOf = ({ campaign_draft }: AdBid) => (campaign_draft as { title?: string } | null)?.title;
