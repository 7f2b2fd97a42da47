/*
 * Shows the dishes on trial at a few outlets, starts new trials and widens a trial to the whole
 * chain. The cards come from the pilots handed in, while the launch form is one state object that
 * the modal's fields edit. A launch stores a pilot row, passes its id to a server function for the
 * rollout and then has the parent reload; a promotion calls the same function with its flag turned
 * on. Both run through one wrapper that holds the busy flag and turns a thrown error into a
 * notice.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { addRow } from "../../core/backend/write";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import type { HqInputs } from "../console/inputs";
import { ForChainLeaders, useLeadsChain } from "../ForChainLeaders";

/**
 * Gives a whole number from from up to from + count - 1, since Math.random() stays below 1. With
 * (100, 900) a draw of 0.5 gives 100 + 450 = 550 and the largest result is 999, so pilot codes
 * keep three digits.
 */
const random = (from: number, count: number) => from + Math.floor(Math.random() * count);

async function deploy(pilotId: string, isForAll: boolean) {
  const args = { p_pilot_id: pilotId, p_promote_all: isForAll };
  const { data, error } = await supabase.rpc("deploy_franchise_pilot_rollout", args);
  // supabase-js hands a failed call back as a value instead of throwing. Throwing here lets
  // attempt catch it; without this line a failed launch would go on to its success notice.
  if (error) throw new Error(error.message);
  return data as { outlets_synced?: number };
}

/** New dishes at a few stores first, and everywhere once they sell. */
export function MenuPilotSandbox(inputs: HqInputs) {
  const { hq, currency, outlets, items, boms, sops, courses, pilots, onRefresh } = inputs;
  const leadsChain = useLeadsChain();
  const [isOpen, setIsOpen] = useState(false);
  // One flag for the whole panel: while a launch or promotion runs, the confirm button and the
  // promote buttons on the cards are all disabled.
  const [isBusy, setIsBusy] = useState(false);
  // Price and target are kept as text while being typed and become numbers at launch. The first
  // two outlets start out picked, or fewer if the chain has fewer. React uses this value on the
  // first render only, so a later change to outlets leaves the picks alone.
  const [form, setForm] = useState({
    name: "",
    price: "279",
    code: "",
    target: "25",
    dish: "",
    bom: "",
    sop: "",
    course: "",
    outlets: outlets.slice(0, 2).map(({ id }) => id),
  });
  // Merges a change into the form as this render saw it. A second call in the same handler would
  // start from the same old form and undo the first, so a handler has to pass its whole change at
  // once.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  const money = (amount: number) => formatMoney(amount, currency);

  // Runs one action with the buttons locked. An action reports failure by throwing; the notice
  // shows the error's own message, and the failure text stands in only when that is empty. The
  // finally block unlocks the buttons either way.
  async function attempt(act: () => Promise<void>, failure: string) {
    setIsBusy(true);
    try {
      await act();
    } catch (problem) {
      notify((problem as Error).message || failure, "err");
    } finally {
      setIsBusy(false);
    }
  }

  async function launchPilot() {
    const name = form.name.trim();
    // The trimmed name is tested, so one made of spaces is refused. This comes before attempt, so
    // a refused form neither locks the buttons nor writes a row.
    if (!name || form.outlets.length === 0) {
      return notify("Enter LTO Dish Name and pick at least 1 pilot outlet", "err");
    }
    await attempt(async () => {
      // Built once and kept, because the stored row and the notice must show the same code.
      const code = `PILOT-${new Date().getFullYear()}-${random(100, 900)}`;
      // A link left unchosen is sent as null, not as blank text. Price and target fall back when
      // they give 0 or no number, so a cleared price becomes 249 while "279" becomes 279. A blank
      // item code gets SR-LTO- and a number from 10 to 98.
      const { data, error } = await addRow("franchise_pilot_rollouts", {
        pilot_code: code,
        franchisor_id: hq.id,
        menu_item_id: form.dish || null,
        bom_recipe_id: form.bom || null,
        sop_id: form.sop || null,
        course_id: form.course || null,
        dish_name: name,
        dish_item_number: form.code.trim() || `SR-LTO-${random(10, 89)}`,
        pilot_price: Number(form.price) || 249,
        pilot_outlet_ids: form.outlets,
        target_daily_units: Number(form.target) || 25,
        status: "active_pilot",
      });
      if (error) throw new Error(error.message);
      // The rollout is asked for by id, so it has to follow the insert, and data is read only
      // after the error check.
      await deploy(data[0]?.id as string, false);
      notify(`🧪 Launched Test-Market Pilot ${code} to ${form.outlets.length} pilot outlet(s)!`);
      setIsOpen(false);
      // Clears only the name, so the price, links and picked outlets stay filled in for the next
      // pilot.
      set({ name: "" });
      await onRefresh();
    }, "Could not launch pilot");
  }

  const promotePilotChainwide = (pilot: (typeof pilots)[number]) =>
    attempt(async () => {
      const { outlets_synced } = await deploy(pilot.id, true);
      // The notice falls back to the number of outlets at hand when the server's count is missing
      // or 0.
      notify(
        `🚀 Promoted "${pilot.dish_name}" across all ${outlets_synced || outlets.length} chain outlets with tier pricing!`,
      );
      await onRefresh();
    }, "Chainwide promotion failed");

  // Builds the selects for the linked records. The key names both the form field that is read and
  // the one that is written, and the blank option is what launchPilot turns into null.
  const choice = (
    key: "dish" | "bom" | "sop" | "course",
    label: string,
    none: string,
    options: { id: string; label: string }[],
  ) => (
    <SelectField
      label={label}
      value={form[key]}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options}
    >
      <option value="">{none}</option>
    </SelectField>
  );
  // An id that is not among the outlets handed in shows as Store instead of leaving a gap in the
  // list.
  const nameOf = (id: string) => outlets.find((outlet) => outlet.id === id)?.name ?? "Store";

  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <span className="chip tone-loyalty">🧪 Menu R&amp;D Sandbox</span>
          <h2 className="font-bold text-lg">
            {`Test-Market / Pilot LTO Rollouts (${pilots.length})`}
          </h2>
          <p className="text-muted text-sm">
            Deploy experimental dishes + BOM + SOP + Training Video to selected pilot stores first,
            measure prep speed &amp; guest rating, then 1-click promote chainwide.
          </p>
        </div>
        <ForChainLeaders note="Those who lead the chain try new dishes.">
          <button type="button" className="btn btn-primary" onClick={() => setIsOpen(true)}>
            <PlusSign /> Launch Test-Market Pilot
          </button>
        </ForChainLeaders>
      </div>
      {pilots.length > 0 && (
        <div className="grid gap-3 lg:grid-cols-2">
          {pilots.map((pilot) => {
            // Any status other than promoted_chainwide is shown as an active pilot and keeps the
            // promote button for chain leaders.
            const isPromoted = pilot.status === "promoted_chainwide";
            return (
              <article key={pilot.id} className="card grid content-start gap-2 p-3">
                <p className="flex flex-wrap items-center gap-2">
                  <span className="badge" translate="no">
                    {pilot.pilot_code}
                  </span>
                  <span className={`chip ${isPromoted ? "tone-success" : "tone-loyalty"}`}>
                    {isPromoted
                      ? "🚀 Promoted Chainwide"
                      : `🧪 Active Pilot (${pilot.pilot_outlet_ids.length} Stores)`}
                  </span>
                </p>
                <h3 className="font-bold" translate="no">
                  {pilot.dish_item_number && `${pilot.dish_item_number} · `}
                  {pilot.dish_name} ({money(pilot.pilot_price)})
                </h3>
                <p className="text-muted text-sm">
                  Pilot Stores:{" "}
                  <span translate="no">{pilot.pilot_outlet_ids.map(nameOf).join(", ")}</span> ·{" "}
                  {`${formatShortDate(pilot.start_date)} – ${formatShortDate(pilot.end_date)}`}
                </p>
                <dl className="grid grid-cols-3 gap-2 rounded-xl bg-sunk p-3 text-sm">
                  <Figure label="Pilot Sold">
                    {`${pilot.recorded_units_sold} (${money(pilot.recorded_revenue ?? 0)})`}
                  </Figure>
                  <Figure label="Avg Prep Speed">
                    {pilot.avg_prep_minutes !== null &&
                      `${pilot.avg_prep_minutes}m (Target ≤${pilot.target_prep_minutes}m)`}
                  </Figure>
                  <Figure label="Guest Rating">
                    {pilot.avg_guest_rating !== null &&
                      `★ ${pilot.avg_guest_rating} (Target ${pilot.target_guest_rating})`}
                  </Figure>
                </dl>
                {pilot.notes && <p translate="no">{pilot.notes}</p>}
                {!isPromoted && leadsChain && (
                  <button
                    type="button"
                    className="btn"
                    disabled={isBusy}
                    onClick={() => promotePilotChainwide(pilot)}
                  >
                    {`🚀 1-Click Promote Pilot to All ${outlets.length} Outlets`}
                  </button>
                )}
              </article>
            );
          })}
        </div>
      )}
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="🧪 Launch New Test-Market / LTO Pilot"
        wide
        sheet
        footer={
          <CancelOrConfirm
            onCancel={() => setIsOpen(false)}
            onConfirm={launchPilot}
            disabled={isBusy}
          >
            {isBusy ? "Deploying…" : "🧪 Deploy to Selected Pilot Stores"}
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3 sm:grid-cols-2">
          <Field
            label="Pilot Dish Name *"
            placeholder="e.g. Truffle Butter Naan Bombs (LTO)"
            value={form.name}
            onChange={(event) => set({ name: event.target.value })}
          />
          <NumberField
            label={`Base Price (${currency})`}
            min={0}
            currency={currency}
            value={form.price}
            onChange={(price) => set({ price })}
          />
          <Field
            label="Item Code"
            placeholder="SR-LTO-12"
            value={form.code}
            onChange={(event) => set({ code: event.target.value })}
          />
          <NumberField
            label="Target Daily Portions / Store"
            min={0}
            decimals={0}
            value={form.target}
            onChange={(target) => set({ target })}
          />
          {choice(
            "dish",
            "Link Existing Master Dish",
            "— New Pilot Dish —",
            items.map(({ id, item_number, name }) => ({
              id,
              label: [item_number, name].filter(Boolean).join(" · "),
            })),
          )}
          {choice(
            "bom",
            "Link Dish BOM",
            "— Optional —",
            boms.map(({ id, code, name }) => ({ id, label: `${code} · ${name}` })),
          )}
          {choice(
            "sop",
            "Link Prep SOP",
            "— Optional —",
            sops.map(({ id, code, title }) => ({ id, label: `${code} · ${title}` })),
          )}
          {choice(
            "course",
            "Link Academy Video",
            "— Optional —",
            courses.map(({ id, code, title }) => ({ id, label: `${code} · ${title}` })),
          )}
          <fieldset className="flex flex-wrap gap-2 sm:col-span-2">
            <legend className="label mb-1">Select Pilot Test Stores *</legend>
            {outlets.map(({ id, name, franchise_code }) => {
              // A click removes a picked outlet and appends one that is not picked: with A and B
              // picked, clicking A and then C leaves B and C. The last pick can be removed too,
              // and launchPilot then refuses the form.
              const isPicked = form.outlets.includes(id);
              return (
                <button
                  key={id}
                  type="button"
                  className={`btn btn-sm ${isPicked ? "btn-primary" : ""}`}
                  aria-pressed={isPicked}
                  onClick={() =>
                    set({
                      outlets: isPicked
                        ? form.outlets.filter((one) => one !== id)
                        : [...form.outlets, id],
                    })
                  }
                >
                  {`${franchise_code || "OUT"} · ${name}`}
                </button>
              );
            })}
          </fieldset>
        </div>
      </Modal>
    </section>
  );
}

/**
 * React renders false as nothing, so a figure whose value is null keeps its label above an empty
 * value. A const placed below its user works here because MenuPilotSandbox reads it while
 * rendering, after the module has run.
 */
const Figure = ({ label, children }: { label: string; children: React.ReactNode }) => (
  <div>
    <dt className="text-muted">{label}</dt>
    <dd className="font-bold">{children}</dd>
  </div>
);
