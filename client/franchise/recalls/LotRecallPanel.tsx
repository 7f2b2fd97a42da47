/*
 * Shows a franchise's lot recalls as cards and, in "hq" mode, lets staff start a recall or lift an
 * active one. Recalls, acknowledgements, outlets and catalog come in as props; local state holds
 * just the dialog's form, its open flag and the picked outlets. Both server calls go through
 * write, whose callback returns the success message, while the failure text is passed beside it.
 * The panel never edits the recall list itself, so a changed list has to arrive through new props.
 * In "outlet" mode the same cards show one acknowledgement line and no buttons.
 */
import { useState } from "react";
import type { Row } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { Field, SelectField } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { flip } from "../../core/ui/flip";
import { Modal } from "../../core/ui/Modal";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { outletLabel } from "../outlets/terms";

/**
 * Taken from the HQ inputs by index, so the card type follows the recalls prop without a second
 * declaration.
 */
type Recall = HqInputs["recalls"][number];
/**
 * Typed by the severity column's own values, so a severity added to the schema fails to compile
 * here until it gets a label. The keys are what goes to the server as p_severity; the labels are
 * for the select alone.
 */
const SEVERITIES: Record<Row<"franchise_lot_recalls">["severity"], string> = {
  critical_food_safety: "Critical Food Safety Hazard",
  quality_withdrawal: "Quality / Cold-Chain Excursion",
  packaging_defect: "Packaging / Seal Defect",
};

/** A spoiled batch leaves every kitchen in one press, and each outlet says what it put aside. */
export function LotRecallPanel(inputs: HqInputs | OutletInputs) {
  const { mode, franchisorId, outlets, catalog, recalls, recallAcks, staffName, onRefresh } =
    inputs;
  // One isBusy covers both writes, so while a recall is being sent the lift buttons are disabled
  // too, and the other way round.
  const { isBusy, write } = useWrite(onRefresh);
  const [isOpen, setIsOpen] = useState(false);
  // An empty set means the whole chain, not "nobody": the legend says so and the request leaves
  // the outlet list out. The set is read-only, so a press must put a new set in state through flip
  // instead of changing this one.
  const [targets, setTargets] = useState<ReadonlySet<string>>(new Set());
  // An empty itemId means no choice has been made yet; the select then shows the first ingredient,
  // and triggerLotRecall falls back to that same item.
  const [form, setForm] = useState({
    itemId: "",
    lot: "LOT-MKH-2611A",
    severity: "critical_food_safety",
    reason: "",
    instructions:
      "Immediately pull affected lot from kitchen line & walk-in chiller, seal in red quarantine bag, and confirm count.",
    isOffSale: true,
  });
  // Merges into the form of the current render, so two calls in one handler would keep only the
  // second one's change. Pass fields that change together in one object.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  // Prefers an ingredient, takes any catalog item when there is none, and is undefined for an
  // empty catalog.
  const first = catalog.find(({ category }) => category === "ingredient") ?? catalog[0];

  // Checks the form, sends the recall, and closes the dialog only once write reports success.
  async function triggerLotRecall() {
    const lot = form.lot.trim();
    const reason = form.reason.trim();
    // Both values are trimmed first, so a reason of spaces counts as missing and nothing is sent.
    if (!lot || !reason) return notify("Enter Lot Number and Recall Reason", "err");
    // Must agree with the value the select displays. With itemId "" or an id that has left the
    // catalog, the recall goes out for the default item; with an empty catalog, item stays
    // undefined and the fallback name below is used.
    const item = catalog.find(({ id }) => id === form.itemId) ?? first;
    const isSent = await write(async () => {
      // The casts on the id and SKU only satisfy the argument types; at run time null is really
      // sent when there is no item. An undefined outlet list drops out of the JSON body, so the
      // argument is absent instead of being an empty array.
      const { data } = await done(
        supabase.rpc("trigger_franchise_lot_recall", {
          p_franchisor_id: franchisorId,
          p_catalog_item_id: (item?.id ?? null) as string,
          p_item_name: item?.name ?? "HQ Commissary Batch",
          p_sku: (item?.sku ?? null) as string,
          p_lot_number: lot,
          p_severity: form.severity,
          p_reason: reason,
          p_action_instructions: form.instructions.trim(),
          p_affected_outlet_ids: targets.size > 0 ? [...targets] : undefined,
          p_auto_86: form.isOffSale,
          p_issued_by_name: staffName,
        }),
      );
      // A missing count reads as 0, which selects the message without a number. With a count of 3
      // the toast says 3 menu items were auto-86'd.
      const { auto_86_dishes_count: count = 0 } = data as { auto_86_dishes_count?: number };
      return count > 0
        ? `🚨 Recall broadcast to outlets! Auto-86'd ${count} outlet menu item(s) on POS/KDS.`
        : "🚨 Recall broadcast to outlets! ";
    }, "Failed to trigger recall");
    // After a failed write the dialog stays open with everything typed, so the user can press
    // again without filling it in anew.
    if (!isSent) return;
    setIsOpen(false);
    // The reason belongs to one incident, so it is emptied and the check above demands a new one
    // before the next broadcast.
    set({ reason: "" });
  }

  // Lifts one recall by its id. The restore flag is fixed to true, so lifting from this panel
  // always asks for the menu items back as well, and the toast reports how many the server
  // counted.
  const resolveLotRecall = ({ id }: Recall) =>
    write(async () => {
      const args = { p_recall_id: id, p_restore_menu: true };
      const { data } = await done(supabase.rpc("resolve_franchise_lot_recall", args));
      const { restored_dishes_count: count = 0 } = data as { restored_dishes_count?: number };
      return `Recall resolved & lifted! Restored ${count} menu item(s) on outlet POS.`;
    }, "Could not resolve recall");

  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">
            🚨 Batch / Lot Traceability &amp; 1-Click Food-Safety Recall (HQ → Outlet POS &amp; KDS)
          </h2>
          <p className="hidden text-muted text-sm md:block">
            Triggering a lot recall flashes an immediate red quarantine alert on affected outlets'
            POS, Kitchen KDS, and Floor screens and auto-86s impacted Menu Dish BOM items.
          </p>
        </div>
        {mode === "hq" && (
          <button type="button" className="btn btn-danger" onClick={() => setIsOpen(true)}>
            🚨 Trigger 1-Click Lot Recall
          </button>
        )}
      </div>
      {recalls.length === 0 && (
        <EmptyState icon="🛡️" title="Zero batch recalls" hint="All commissary lots are clear." />
      )}
      {recalls.map((recall) => {
        // Any status other than "active" is drawn as resolved, in green and without the lift
        // button.
        const isActive = recall.status === "active";
        // In HQ mode the length of this list is the confirmed count. The total beside it is the
        // number of affected outlets, or the number of all outlets when that list is empty: 2
        // acknowledgements, no listed outlets and a chain of 5 read "2 / 5".
        const acks = recallAcks.filter(({ recall_id }) => recall_id === recall.id);
        // Takes the first acknowledgement without comparing outlets, so in outlet mode recallAcks
        // must hold that outlet's entries only. It is undefined before the outlet has answered,
        // and the card then points to the alert bar.
        const own = acks[0];
        return (
          <article
            key={recall.id}
            className={`card grid gap-2 p-3 ${isActive ? "tone-danger" : ""}`}
          >
            <p className="flex flex-wrap items-center gap-2">
              <span className="badge" translate="no">
                {recall.recall_code}
              </span>
              <span className={`chip ${isActive ? "tone-danger-solid" : "tone-success"}`}>
                {isActive ? "🚨 ACTIVE RECALL" : "✓ RESOLVED & LIFTED"}
              </span>
              <strong>{`Lot: ${recall.lot_number}`}</strong>
            </p>
            <strong translate="no">
              {recall.sku ? `${recall.sku} · ${recall.item_name}` : recall.item_name}
            </strong>
            <p translate="no">{recall.reason}</p>
            {recall.affected_menu_item_names.length > 0 && (
              <p>
                {`Impacted Menu Dishes (Auto-86): ${recall.affected_menu_item_names.join(", ")}`}
              </p>
            )}
            {mode === "outlet" ? (
              <p className="font-semibold">
                {own
                  ? `✓ Quarantined (${own.quarantined_qty} ${own.unit}) by ${own.acknowledged_by_name}`
                  : "Action Required in Top Alert Bar"}
              </p>
            ) : (
              <>
                <p className="flex flex-wrap items-center gap-3">
                  {`Quarantine Confirmed: ${acks.length} / ${recall.affected_outlet_ids.length || outlets.length} Outlets`}
                  {isActive && (
                    <button
                      type="button"
                      className="btn btn-sm"
                      disabled={isBusy}
                      onClick={() => resolveLotRecall(recall)}
                    >
                      ✓ Lift Recall &amp; Restore Menu
                    </button>
                  )}
                </p>
                {acks.length > 0 && <strong className="text-sm">Outlet Quarantine Log:</strong>}
                {acks.map((ack) => (
                  <p key={ack.id} className="flex flex-wrap justify-between gap-2 text-sm">
                    <span translate="no">
                      {`${outlets.find(({ id }) => id === ack.outlet_id)?.name ?? "Outlet"} · ${ack.acknowledged_by_name}`}
                    </span>
                    {`${ack.quarantined_qty} ${ack.unit} (${ack.disposal_action.replaceAll("_", " ")})`}
                  </p>
                ))}
              </>
            )}
          </article>
        );
      })}
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="🚨 Broadcast 1-Click Batch / Lot Recall to Outlets"
        wide
        footer={
          <CancelOrConfirm
            onCancel={() => setIsOpen(false)}
            onConfirm={triggerLotRecall}
            disabled={isBusy}
            tone="danger"
          >
            {isBusy ? "Broadcasting…" : "🚨 Broadcast Recall & Auto-86 Now"}
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3">
          <SelectField
            label="HQ Commissary / Packaging SKU *"
            value={form.itemId || (first?.id ?? "")}
            onChange={(event) => set({ itemId: event.target.value })}
            options={catalog.map(({ id, sku, name }) => [id, `${sku} · ${name}`])}
          />
          <Field
            label="Affected Batch / Lot Number *"
            placeholder="e.g. LOT-MKH-2611A"
            value={form.lot}
            onChange={(event) => set({ lot: event.target.value })}
          />
          <SelectField
            label="Severity"
            value={form.severity}
            onChange={(event) => set({ severity: event.target.value })}
            options={SEVERITIES}
          />
          <Field
            label="Recall Reason (Shown on Outlet POS & KDS) *"
            placeholder="e.g. Cold-chain sensor excursion above +8°C on batch LOT-MKH-2611A"
            value={form.reason}
            onChange={(event) => set({ reason: event.target.value })}
          />
          <label className="label">
            Quarantine &amp; Disposal Instructions
            <textarea
              className="input"
              rows={2}
              value={form.instructions}
              onChange={(event) => set({ instructions: event.target.value })}
            />
          </label>
          <label className="flex items-center gap-2 py-1">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={form.isOffSale}
              onChange={(event) => set({ isOffSale: event.target.checked })}
            />
            Automatically mark impacted Menu Dish BOM items "86 / Sold-Out" on Outlet POS &amp; QR
            Menu
          </label>
          <fieldset className="flex flex-wrap gap-2">
            <legend className="label mb-1">
              {targets.size > 0
                ? `Target Outlets (${targets.size} Selected)`
                : "Target Outlets (All Chain Outlets)"}
            </legend>
            {outlets.map(({ id, franchise_code, name }) => (
              <button
                key={id}
                type="button"
                className={`btn btn-sm ${targets.has(id) ? "btn-primary" : ""}`}
                aria-pressed={targets.has(id)}
                onClick={() => setTargets(flip(targets, id))}
              >
                {outletLabel({ franchise_code, name })}
              </button>
            ))}
          </fieldset>
        </div>
      </Modal>
    </section>
  );
}
