/*
 * Shows credit standings worked out from statements and, for the head office, lets the rules
 * behind them be changed. Both views pass their outlet and invoices to computeCreditStanding on
 * each render, so no balance is kept in state and fresh props are enough to update the figures.
 * Editing goes from a card's button through edit, which fills the form and a copy of it, to
 * saveCreditPolicy, which sends the differences between the two. The write goes through useWrite,
 * which is given onRefresh.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { NumberField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { isPlainObject } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { ForChainLeaders } from "../ForChainLeaders";
import { computeCreditStanding } from "./standing";

/** How much credit an outlet has left: its own, or every outlet's with the rules for it. */
export function CreditStandingPanel(inputs: HqInputs | OutletInputs) {
  // The mode check also narrows the union type, so each view gets the inputs its own props demand.
  // Keeping the views as separate components keeps the editing state and its hooks out of the
  // outlet's view.
  return inputs.mode === "outlet" ? <OwnStanding {...inputs} /> : <AllStandings {...inputs} />;
}

function OwnStanding({ outlet, invoices, currency }: OutletInputs) {
  const money = (amount: number) => formatMoney(amount, currency);
  // With a limit of 250,000 and 50,000 open this gives 20% used and 200,000 available. Available
  // credit stops at 0 once the balance passes the limit, while the percentage goes on rising to at
  // most 999.
  const credit = computeCreditStanding(outlet, invoices);
  return (
    <section className={`card grid gap-2 p-4 ${credit.holdActive ? "tone-danger" : ""}`}>
      <h2 className="flex flex-wrap items-center gap-2 font-bold">
        💳 HQ Revolving Credit Line &amp; Standing
        <span className={`chip ${credit.holdActive ? "tone-danger-solid" : "tone-success"}`}>
          {credit.holdActive
            ? "🔒 Credit Hold (Non-Essential Assets Locked)"
            : credit.overrideActive
              ? "✓ HQ Override Active"
              : "✓ Good Standing"}
        </span>
      </h2>
      <p className="text-sm">
        {`Used ${money(credit.openBalance)} of ${money(credit.creditLimit)} limit (${credit.utilizationPct}%) · Available Credit: ${money(credit.availableCredit)}`}
        {credit.overdueCount > 0 &&
          ` · ${credit.overdueCount} Overdue (${money(credit.overdueAmount)})`}
      </p>
      <Bar percent={credit.utilizationPct} isHeld={credit.holdActive} />
    </section>
  );
}

/**
 * The percentage can reach 999, so the width is cut at 100 to stay inside the track. A hold
 * decides the colour before the percentage does: an outlet at 10% with one late statement gets a
 * short red bar. Without a hold, 74 is green and 75 is already amber.
 */
const Bar = ({ percent, isHeld }: { percent: number; isHeld: boolean }) => (
  <div className="h-2 overflow-hidden rounded-full bg-sunk">
    <div
      className="h-full rounded-full"
      style={{
        width: `${Math.min(100, percent)}%`,
        backgroundColor: isHeld ? "#e11d48" : percent >= 75 ? "#f59e0b" : "#10b981",
      }}
    />
  </div>
);

function AllStandings({ outlets, invoices, currency, onRefresh }: HqInputs) {
  const { isBusy, write } = useWrite(onRefresh);
  // The outlet whose dialog is open; null means closed. The dialog takes its title and the save
  // its target from here.
  const [edited, setEdited] = useState<Restaurant | null>(null);
  // Limit and days are kept as text while being typed, so a half-typed or emptied field isn't
  // turned into a number before saving.
  const [rules, setRules] = useState({ limit: "", days: "", isAllowed: false });
  // The values the dialog opened with. Typing must not touch them, since saving compares against
  // them to find out what was changed.
  const [shown, setShown] = useState(rules);
  const money = (amount: number) => formatMoney(amount, currency);

  // Fills the form from what is in force for the outlet, then opens the dialog.
  function edit(outlet: Restaurant) {
    // The policies column may hold something other than an object; an empty one then stands in,
    // and the default terms apply.
    const terms = isPlainObject(outlet.franchise_policies) ? outlet.franchise_policies : {};
    // Taking the limit from the computed standing makes the form show the default really in force
    // when none is stored: 1,000,000 for an outlet with the COCO model, otherwise 250,000. The
    // override counts as set only when the stored value is exactly true.
    const { creditLimit, overrideActive } = computeCreditStanding(outlet, invoices);
    const stored = {
      limit: String(creditLimit),
      days: String(terms.payment_terms_days ?? 10),
      isAllowed: overrideActive,
    };
    // Both states get the same values, so a dialog saved untouched yields an empty patch. Setting
    // just one would make old values of another outlet look like edits.
    setRules(stored);
    setShown(stored);
    setEdited(outlet);
  }

  // Sends the changed fields alone, cleaned into range. A limit that is empty, unreadable or
  // negative becomes 0, which puts an outlet on hold at the first open amount unless it is COCO or
  // overridden. Days that are empty, unreadable or 0 become 10, while -3 becomes 1.
  async function saveCreditPolicy({ id, name }: Restaurant) {
    const isSaved = await write(async () => {
      await done(
        supabase.rpc("patch_franchise_policies", {
          p_outlet_id: id,
          // What wasn't touched here may have been changed by a colleague.
          p_patch: {
            ...(rules.limit !== shown.limit && {
              credit_limit: Math.max(0, Number(rules.limit) || 0),
            }),
            ...(rules.days !== shown.days && {
              payment_terms_days: Math.max(1, Number(rules.days) || 10),
            }),
            ...(rules.isAllowed !== shown.isAllowed && { credit_hold_override: rules.isAllowed }),
          },
        }),
      );
      return `Updated credit guardrail for ${name}`;
    }, "Failed to update credit policy");
    // After a failed write the dialog stays open with the typed values, so they can be sent again.
    if (isSaved) setEdited(null);
  }

  // This return has to stay below the hooks, because React needs the same hooks to run in each
  // render, with or without outlets.
  if (outlets.length === 0) return null;
  return (
    <section className="card grid gap-3 p-4">
      <div>
        <h2 className="font-bold">
          💳 Franchisee Credit Limits &amp; Overdue Asset-Order Guardrails
        </h2>
        <p className="text-muted text-sm">
          Configure credit limits per partner. When open receivables exceed the credit limit or
          statements go past due, non-essential Store Asset/Equipment requisitions auto-hold until
          settled or overridden by HQ.
        </p>
      </div>
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
        {outlets.map((outlet) => {
          // The full invoice list goes in for each card; the function itself picks out the
          // statements of this outlet.
          const credit = computeCreditStanding(outlet, invoices);
          return (
            <article
              key={outlet.id}
              className={`card grid content-start gap-2 p-3 ${credit.holdActive ? "tone-danger" : ""}`}
            >
              <p className="flex flex-wrap items-center justify-between gap-2">
                <strong translate="no">{outlet.name}</strong>
                <span
                  className={`chip ${credit.holdActive ? "tone-danger-solid" : "tone-neutral"}`}
                >
                  {credit.holdActive ? "🔒 HOLD" : `${credit.utilizationPct}% Used`}
                </span>
              </p>
              <p className="text-sm">
                {`${outlet.franchise_code ?? "OUT"} · Limit ${money(credit.creditLimit)}`}
              </p>
              <Bar percent={credit.utilizationPct} isHeld={credit.holdActive} />
              <p className="flex flex-wrap items-center justify-between gap-2 text-sm">
                {`Open: ${money(credit.openBalance)}`}
                <ForChainLeaders>
                  <button
                    type="button"
                    className="btn btn-sm"
                    aria-label={`Credit rules of ${outlet.name}`}
                    onClick={() => edit(outlet)}
                  >
                    ⚙️ Credit Rules
                  </button>
                </ForChainLeaders>
              </p>
            </article>
          );
        })}
      </div>
      {edited && (
        <Modal
          open
          onClose={() => setEdited(null)}
          title={`💳 Credit Limit & Overdue Guardrail — ${edited.name}`}
          footer={
            <CancelOrConfirm
              onCancel={() => setEdited(null)}
              onConfirm={() => saveCreditPolicy(edited)}
              disabled={isBusy}
            >
              {isBusy ? "Saving…" : "✓ Save Credit Policy"}
            </CancelOrConfirm>
          }
        >
          <div className="grid gap-3">
            <NumberField
              label={`Credit Limit (${currency})`}
              min={0}
              value={rules.limit}
              onChange={(limit) => setRules({ ...rules, limit })}
            />
            <NumberField
              label="Net Payment Terms (Days)"
              min={1}
              value={rules.days}
              onChange={(days) => setRules({ ...rules, days })}
            />
            <label className="flex items-center gap-2 py-2">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={rules.isAllowed}
                onChange={(event) => setRules({ ...rules, isAllowed: event.target.checked })}
              />
              HQ Executive Credit Override (Allow store requisitions even if balance exceeds credit
              limit)
            </label>
          </div>
        </Modal>
      )}
    </section>
  );
}
