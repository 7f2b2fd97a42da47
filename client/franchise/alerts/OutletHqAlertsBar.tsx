/*
 * Puts urgent notices from the head office above an outlet's screens and records the outlet's
 * answers. loadAlerts fetches notices and earlier answers together and keeps what is still
 * unanswered; the bar repeats this every 20 seconds. A recall is answered through
 * QuarantineDialog, a bulletin with one click. Both write a row through sayOnce and then call
 * refresh(), so a notice disappears because the reload finds its answer, not because the screen
 * removes it. Answers count for the outlet as a whole, not for the person who gave them.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { Link } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { sayOnce } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { useApp } from "../../core/session/app-context";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { SellerDetails } from "./SellerDetails";

/**
 * Pairs of stored value and label. The value is written to disposal_action, so changing one breaks
 * the link with rows already saved, while labels can be reworded freely. The first pair is the
 * form's default.
 */
const DISPOSALS = [
  ["quarantined_for_pickup", "Sealed in Quarantine Bin for HQ Cold-Truck Return"],
  ["destroyed_with_photo", "Destroyed & Disposed per Food Safety Protocol"],
  ["zero_stock_on_hand", "Inspected Walk-In & Dry Store — Zero Stock of This Lot on Hand"],
] as const;

/**
 * Needs both ids to be real, which the query's enabled flag ensures. The outlet id selects the
 * answers, the head office id the notices.
 */
async function loadAlerts(outletId: string, hqId: string) {
  // Reads this outlet's answers whoever gave them. throwOnError turns a failed read into a
  // rejection, which Promise.all needs in order to fail as a whole; otherwise missing answers
  // could make settled notices look open.
  const own = (table: "franchise_lot_recall_acks" | "franchise_bulletin_reads") =>
    supabase.from(table).select("*").eq("outlet_id", outletId).throwOnError();
  const newest = { ascending: false };
  // A read that fails fails them all: the last alerts then stay in sight.
  const [recalls, acks, bulletins, reads] = await Promise.all([
    supabase
      .from("franchise_lot_recalls")
      .select("*")
      .eq("franchisor_id", hqId)
      .eq("status", "active")
      .order("created_at", newest)
      .throwOnError(),
    own("franchise_lot_recall_acks"),
    supabase
      .from("franchise_bulletins")
      .select("*")
      .eq("franchisor_id", hqId)
      .eq("is_pinned", true)
      .order("created_at", newest)
      .limit(5)
      .throwOnError(),
    own("franchise_bulletin_reads"),
  ]);
  // Sets of answered ids, so that each notice below is checked by a single lookup.
  const confirmed = new Set((acks.data as { recall_id: string }[]).map((ack) => ack.recall_id));
  const read = new Set((reads.data as { bulletin_id: string }[]).map((one) => one.bulletin_id));
  // An empty list addresses the whole chain. With ["a", "b"] the notice reaches outlets a and b,
  // with [] it reaches them and everyone else.
  const concerns = (ids: string[]) => ids.length === 0 || ids.includes(outletId);
  // Recalls need no more than being active, unanswered and meant for this outlet. Bulletins must
  // also be urgent and ask for acknowledgement; these tests run here, on the at most five pinned
  // bulletins the server returned, newest first.
  return {
    recalls: recalls.data.filter(
      ({ id, affected_outlet_ids }) => !confirmed.has(id) && concerns(affected_outlet_ids),
    ),
    bulletins: bulletins.data.filter(
      (one) =>
        one.priority === "urgent" &&
        one.requires_acknowledgment &&
        !read.has(one.id) &&
        concerns(one.target_outlet_ids),
    ),
  };
}
/**
 * Derived from the loader's result, so a change to the recall columns reaches the dialog without a
 * second type to maintain.
 */
type Recall = Awaited<ReturnType<typeof loadAlerts>>["recalls"][number];

/** What the head office needs an outlet to know at once, over every screen. */
export function OutletHqAlertsBar() {
  const { restaurant, profile, session, role } = useApp();
  const cache = useQueryClient();
  const hqId = restaurant?.parent_franchise_id ?? "";
  // Having a parent makes an outlet, unless the account is itself a franchise company. For other
  // accounts the query stays off and nothing is drawn.
  const isOutlet = Boolean(hqId) && restaurant?.account_type !== "franchise_company";
  // The outlet and head office ids are part of the key, so switching restaurants does not show the
  // alerts of the previous one. If a later poll fails, the query keeps its last data and the bars
  // remain.
  const alerts = useQuery({
    queryKey: ["outlet_live_recalls_and_bulletins", restaurant?.id, hqId],
    enabled: isOutlet,
    refetchInterval: 20_000,
    // The cast holds because the query runs only when hqId is filled, and hqId comes from the
    // restaurant.
    queryFn: () => loadAlerts(restaurant?.id as string, hqId),
  });
  // Keeps the recall object itself and not its id, so an open dialog keeps its content even when a
  // poll drops that recall from the list.
  const [recall, setRecall] = useState<Recall | null>(null);
  // Stands after the hooks, whose order must not change between renders, and lets the code below
  // treat restaurant as present.
  if (!isOutlet || !restaurant) return null;

  // The name written into the records: the profile's full name, else the part of the e-mail before
  // "@", else a general label, so the field is never left blank.
  const person = {
    name: profile?.full_name || session?.user.email?.split("@")[0] || "Outlet Staff",
    role: role ?? "staff",
  };
  // The first key is a prefix of the alert key and so reaches it whatever ids follow. The console
  // data is refreshed as well, since it may show these answers.
  async function refresh() {
    await cache.invalidateQueries({ queryKey: ["outlet_live_recalls_and_bulletins"] });
    await cache.invalidateQueries({ queryKey: ["franchise_console_v2"] });
  }
  // Spread into both kinds of answer, so that each row names the same head office and outlet.
  const owner = { franchisor_id: hqId, outlet_id: restaurant.id };

  // The columns passed last name what makes an answer unique: one bulletin at one outlet. The
  // reader is not among them, so a colleague's click concerns the same answer.
  async function acknowledge(bulletin: { id: string; bulletin_code: string }) {
    const { error } = await sayOnce(
      "franchise_bulletin_reads",
      {
        ...owner,
        bulletin_id: bulletin.id,
        reader_name: person.name,
        reader_role: person.role,
        read_at: new Date().toISOString(),
      },
      "bulletin_id,outlet_id",
    );
    // On failure nothing is refreshed and the bulletin stays in view, ready for another try.
    if (error) return notify(error.message || "Failed to acknowledge bulletin", "err");
    notify(`Acknowledged HQ Bulletin ${bulletin.bulletin_code}`);
    await refresh();
  }

  // Empty lists stand in until the first load has finished, so the bar shows no notices while
  // waiting.
  const { recalls = [], bulletins = [] } = alerts.data ?? {};
  // A recall outranks bulletins, and bulletins come one at a time. With 2 recalls and 3 bulletins
  // two red bars appear and no bulletin; once both recalls are confirmed the newest bulletin
  // follows, and acknowledging it brings up the next.
  const bulletin = recalls.length === 0 ? bulletins[0] : undefined;
  // The dialog is keyed by the recall's id, so opening another recall starts with a fresh form and
  // not with the quantity or note typed for the previous lot.
  return (
    <>
      {recalls.map((one) => (
        <div
          key={one.id}
          role="alert"
          className="tone-danger-solid flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2 print:hidden"
        >
          <span className="badge">{`🚨 HQ 1-CLICK RECALL · ${one.recall_code}`}</span>
          <p className="min-w-0 flex-1 basis-72">
            <strong>
              STOP USING{" "}
              <span translate="no">
                {one.sku && `[${one.sku}] `}
                {one.item_name} — <u>Lot {one.lot_number}</u>
              </span>
            </strong>{" "}
            <span translate="no">({one.reason})</span>
            {one.affected_menu_item_names.length > 0 && (
              <span className="chip ms-2">
                {`Auto-86'd on POS: ${one.affected_menu_item_names.join(", ")}`}
              </span>
            )}
          </p>
          <button type="button" className="btn btn-sm" onClick={() => setRecall(one)}>
            🔒 Quarantine Lot &amp; Confirm
          </button>
        </div>
      ))}
      {bulletin && (
        <div
          role="alert"
          className="tone-warning flex flex-wrap items-center gap-x-3 gap-y-1 px-4 py-2 print:hidden"
        >
          <span className="badge">📢 HQ URGENT BULLETIN</span>
          <strong className="min-w-0 flex-1 basis-60" translate="no">
            {bulletin.title}
          </strong>
          <Link className="btn btn-sm" to="/franchise?tab=governance">
            Read Full Notice →
          </Link>
          <button
            type="button"
            className="btn btn-sm btn-primary"
            onClick={() => acknowledge(bulletin)}
          >
            ✓ Acknowledge
          </button>
        </div>
      )}
      <SellerDetails />
      {recall && (
        <QuarantineDialog
          key={recall.id}
          recall={recall}
          owner={owner}
          staffName={person.name}
          onClose={() => setRecall(null)}
          onDone={refresh}
        />
      )}
    </>
  );
}

type QuarantineProps = {
  recall: Recall;
  /**
   * Spread as it is into the saved row, so its field names must be those of the table's columns.
   */
  owner: { franchisor_id: string; outlet_id: string };
  staffName: string;
  onClose: () => void;
  /**
   * Returns a promise because confirm() waits for the reload it starts.
   */
  onDone: () => Promise<void>;
};

/**
 * Asks what the outlet found and did with a recalled lot, and saves that as its confirmation. It
 * holds its own form state and leaves closing and reloading to the parent.
 */
function QuarantineDialog({ recall, owner, staffName, onClose, onDone }: QuarantineProps) {
  // The quantity is kept as text, as the input delivers it, and becomes a number when saved. It
  // starts at 0, which is also the right answer when none of the lot was on hand.
  const [form, setForm] = useState({
    qty: "0",
    unit: "kg",
    action: DISPOSALS[0][0] as (typeof DISPOSALS)[number][0],
    note: "",
  });
  const [isBusy, setIsBusy] = useState(false);

  async function confirm() {
    setIsBusy(true);
    // Input is tidied while the row is built: a quantity that is no number becomes 0, a blank unit
    // becomes "kg" and a blank note null. So " 2.5 " with an empty unit is saved as 2.5 kg. The
    // recall and outlet columns passed last make this one confirmation per outlet.
    const { error } = await sayOnce(
      "franchise_lot_recall_acks",
      {
        ...owner,
        recall_id: recall.id,
        quarantined_qty: Number(form.qty) || 0,
        unit: form.unit.trim() || "kg",
        disposal_action: form.action,
        acknowledged_by_name: staffName,
        notes: form.note.trim() || null,
        acknowledged_at: new Date().toISOString(),
      },
      "recall_id,outlet_id",
    );
    // Comes before the error check, so that the button works again after a refusal and the form
    // can be sent once more with its input intact.
    setIsBusy(false);
    if (error) return notify(error.message || "Could not confirm recall quarantine", "err");
    notify(`Lot ${recall.lot_number} quarantined & confirmed to Brand HQ!`);
    // Closing comes first so that the user need not wait for the reload. The recall's bar goes a
    // moment later, when onDone has fetched the new confirmation.
    onClose();
    await onDone();
  }

  return (
    <Modal
      open
      onClose={onClose}
      title={`🚨 Quarantine & Confirm Recall — ${recall.recall_code}`}
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={confirm} disabled={isBusy} tone="danger">
          {isBusy ? "Submitting…" : "🔒 Confirm Lot Quarantined"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-3">
        <div className="tone-danger grid gap-1 rounded-xl p-3" translate="no">
          <strong>
            {recall.sku && `${recall.sku} · `}
            {recall.item_name} — Lot {recall.lot_number}
          </strong>
          <p>{recall.reason}</p>
          {recall.action_instructions && <p>Instructions: {recall.action_instructions}</p>}
        </div>
        <div className="grid grid-cols-2 gap-3">
          <NumberField
            label="Quarantined Qty Found on Hand"
            min={0}
            value={form.qty}
            onChange={(qty) => setForm({ ...form, qty })}
          />
          <Field
            label="Unit"
            value={form.unit}
            onChange={(event) => setForm({ ...form, unit: event.target.value })}
          />
        </div>
        <SelectField
          label="Action Taken at Store"
          value={form.action}
          onChange={(event) => setForm({ ...form, action: event.target.value })}
          options={DISPOSALS}
        />
        <textarea
          className="input"
          rows={2}
          aria-label="Manager verification note"
          placeholder="Manager verification note (e.g., Replaced line pan with fresh Lot #2612B)"
          value={form.note}
          onChange={(event) => setForm({ ...form, note: event.target.value })}
        />
      </div>
    </Modal>
  );
}
