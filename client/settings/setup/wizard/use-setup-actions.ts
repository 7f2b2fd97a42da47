/*
 * Holds the draft for the whole setup and the actions behind its buttons. An action checks its
 * fields, then passes a writing function to `run`, which blocks a second save, shows the result,
 * refreshes the records and moves to the next step. Settings go through `write`, which sends only
 * what differs from `base`; dishes and tables are inserted through the query functions instead.
 * `draft` is what is typed and `base` what it is compared with, so a save must move its fields
 * into `base` as well.
 */
import { useState } from "react";
import { useFollowingDraft } from "../../../core/forms/draft";
import { useRecordsChanged } from "../../../core/records/changes";
import type { KeptTable } from "../../../core/records/kept";
import type { Restaurant } from "../../../core/session/app-context";
import { deepMergeDefined, saveRestaurantSettings } from "../../../core/session/settings";
import { showToast } from "../../../core/toast";
import { isValidTimeZone } from "../../../core/venue-time";
import { applyWorkflowPreset } from "../../../core/workflows/editing";
import { workflowsFromSettings } from "../../../core/workflows/journeys";
import { onlyChanges } from "../../kit/changes";
import { restaurantNow, type SettingsPatch } from "../../kit/section-save";
import { publishServiceWorkflow } from "../../kitchen-service/workflow/queries";
import type { SetupCounts } from "../setup-health";
import { type SetupDraft, setupDraft } from "./draft";
import { addStarterDish, addTables } from "./queries";
import { singleTable, starterTables } from "./starter-tables";
import type { SetupStepId } from "./steps";

type Setup = {
  restaurant: Restaurant;
  counts: SetupCounts;
  canComplete: boolean;
  /** The head office decides what is printed. */
  isPrintoutLocked: boolean;
  goTo: (step: SetupStepId) => void;
  onSaved: () => void;
};
/**
 * Describes what follows a successful write. Without `next` the step stays open, and `changed`
 * names records to refresh besides the restaurant.
 */
type Done = {
  toast: string;
  next?: SetupStepId;
  changed?: KeptTable;
  /** What stands in the fields afterwards, where that isn't what was saved. */
  fields?: Partial<SetupDraft>;
};

/** The fields of all steps, and what their buttons write: each straight into the restaurant. */
export function useSetupActions(setup: Setup) {
  const { restaurant, counts, canComplete, isPrintoutLocked, goTo, onSaved } = setup;
  const restaurantId = restaurant.id;
  const { base, draft, setState } = useFollowingDraft(setupDraft(restaurant));
  const [isBusy, setIsBusy] = useState(false);
  const recordsChanged = useRecordsChanged();
  // Merges into the latest state and not the one from this render, so two changes in quick
  // succession both hold.
  const set = (change: Partial<SetupDraft>) =>
    setState((now) => ({ ...now, draft: { ...now.draft, ...change } }));
  const refuse = (message: string) => showToast(message, "err");

  /** `write` answers with what went wrong, if something did. */
  async function run(write: () => Promise<string | null>, { toast, next, changed, fields }: Done) {
    // A second action during a save is dropped without a message.
    if (isBusy) return;
    setIsBusy(true);
    // An error skips all the follow-up: the fields stay as typed and the step doesn't change, so
    // the user can try again.
    const error = await write();
    if (error) {
      refuse(error);
    } else {
      showToast(toast);
      // What was typed meanwhile stays.
      for (const [key, value] of Object.entries(fields ?? {}) as [keyof SetupDraft, unknown][]) {
        // `draft` is from the render that started the save and `now.draft` is current. If "Soup"
        // was saved and the field still says "Soup", it is cleared; if it now says "Soup of the
        // day", it is kept.
        setState((now) =>
          now.draft[key] === draft[key] ? { ...now, draft: { ...now.draft, [key]: value } } : now,
        );
      }
      onSaved();
      const refreshed = recordsChanged("restaurants", ...(changed ? [changed] : []));
      // The next dish or table is numbered by how many there are.
      if (changed) await refreshed;
      if (next) goTo(next);
    }
    setIsBusy(false);
  }

  /**
   * Of what `patchOf` makes of the fields, whatever nobody touched here is left alone. `said` is what the button itself
   * says. Answers what went wrong.
   */
  async function write(
    section: string,
    fields: readonly (keyof SetupDraft)[],
    patchOf: (fields: SetupDraft) => SettingsPatch,
    said: Record<string, unknown> = {},
  ) {
    // The patch is built twice, from the draft and from `base`, and the two are compared.
    // `patchOf` must therefore take the values to be saved from its argument: one read from
    // outside would be equal on both sides and look untouched.
    const changes = onlyChanges(patchOf(draft), patchOf(base), await restaurantNow(restaurant));
    // `said` is merged in after the comparison, so it is sent even when no field was changed.
    const { error } = await saveRestaurantSettings({
      restaurantId,
      section,
      ...changes,
      settings: deepMergeDefined(changes.settings, said),
    });
    if (error) return `Not saved: ${error.message}`;
    // Only the fields of this save move into `base`; edits in other steps still count as unsaved.
    const saved = Object.fromEntries(fields.map((field) => [field, draft[field]]));
    setState((now) => ({ ...now, base: { ...now.base, ...saved } }));
    return null;
  }

  return {
    draft,
    set,
    isBusy,

    saveProfileStep() {
      const name = draft.name.trim();
      if (!name) return refuse("Restaurant name is required");
      if (!isValidTimeZone(draft.timezone)) return refuse("Choose a valid time zone");
      // The address goes into the column and into `settings.location`. A blank one clears the
      // column to null and adds nothing to the settings.
      const patchOf = (fields: SetupDraft) => {
        const address = fields.address.trim();
        return {
          columns: {
            name: fields.name.trim(),
            legal_name: fields.legalName.trim() || null,
            currency: fields.currency,
            timezone: fields.timezone,
            address: address || null,
          },
          settings: address ? { location: { address } } : {},
          summary: `Setup wizard: updated restaurant profile (${name})`,
        };
      };
      // With the restaurant and payee both "Marigold", renaming to "Marigold Bar" renames the
      // payee in the draft too. A payee that differs is left alone. This changes the field only;
      // the payments step is what stores it.
      const done: Done = { toast: "Saved restaurant details", next: "service" };
      // Guests who pay by UPI are shown this name, so it is renamed with the restaurant.
      if (draft.payee === restaurant.name) done.fields = { payee: name };
      const fields = ["name", "legalName", "currency", "timezone", "address"] as const;
      return run(() => write("profile", fields, patchOf), done);
    },

    publishServiceStep() {
      const { preset, printout } = draft;
      const published = workflowsFromSettings(restaurant.settings);
      const workflows = applyWorkflowPreset(preset, published);
      // The workflow and the printout are two separate writes, run one after the other, and the
      // second is tried even if the first fails. Where the printout is locked, only the workflow
      // is written.
      const publish = async () => {
        const { error } = await publishServiceWorkflow({
          restaurant,
          draft: workflows,
          shown: published,
          summary: `Setup wizard: ${preset} service model`,
        });
        // Either may fail alone; what succeeded stays.
        const fault = isPrintoutLocked
          ? null
          : await write("workflow", ["printout"], ({ printout: coupon_print_mode }) => ({
              settings: { receipt: { coupon_print_mode } },
              summary: `Setup wizard: printout mode ${printout}`,
            }));
        // If both fail, the workflow's message is the one shown. Either failure keeps the user on
        // this step.
        return error ? `Not saved: ${error.message}` : fault;
      };
      return run(publish, { toast: "Service model published", next: "menu" });
    },

    quickAddDish() {
      const dish = draft.dish.trim();
      const price = Number(draft.price);
      // Text such as "abc" becomes NaN and is refused, as is -1; a price of 0 passes.
      if (!dish || !Number.isFinite(price) || price < 0) {
        return refuse("Enter a dish name and valid price");
      }
      // With 7 dishes stored the new one gets 8. That is why `changed` is set below: `run` then
      // waits for the refresh before it allows another dish.
      const row = { category: draft.category, dish, price, sortOrder: counts.menuItems + 1 };
      const toast = `Added "${dish}" to menu`;
      const done: Done = { toast, changed: "menu_items", fields: { dish: "" } };
      return run(() => addStarterDish(restaurantId, row), done);
    },

    saveTaxStep() {
      const rate = Number(draft.taxRate);
      // The range is tested and then negated so that NaN is refused too; `rate < 0 || rate > 100`
      // would let it through.
      if (!(rate >= 0 && rate <= 100)) return refuse("Enter a tax rate between 0 and 100%");
      const kind = draft.includesTax ? "inclusive" : "exclusive";
      // The saved values come from the argument so that they can be compared with `base`; the
      // summary uses the values checked above.
      const patchOf = ({ taxRate, includesTax }: SetupDraft) => ({
        columns: { default_tax_rate: Number(taxRate), price_includes_tax: includesTax },
        summary: `Setup wizard: tax ${rate}% (${kind})`,
      });
      const done: Done = { toast: "Saved tax configuration", next: "tables" };
      return run(() => write("tax", ["taxRate", "includesTax"], patchOf), done);
    },

    addSetupTables(isStarter: boolean) {
      const tables = isStarter ? starterTables(counts.tables) : [singleTable(draft, counts.tables)];
      const toast = isStarter ? "Created 4 starter tables" : "Table added to floor plan";
      // Setting `tableLabel` to null, and not "", lets the field show the next number again.
      const done: Done = { toast, changed: "floor_plans", fields: { tableLabel: null } };
      return run(() => addTables(restaurantId, tables), done);
    },

    savePaymentsStep(isCashOnly: boolean) {
      // Cash alone empties `vpa`, which skips the "@" check and leaves the typed UPI details out
      // of the patch.
      const vpa = isCashOnly ? "" : draft.upiId.trim();
      if (vpa && !vpa.includes("@")) {
        return refuse('UPI ID must include "@" (e.g. yourcafe@bank)');
      }
      const patchOf = ({ upiId, payee }: SetupDraft) => ({
        settings: vpa
          ? {
              payments: {
                upi: { vpa: upiId.trim(), merchant_name: payee.trim() || restaurant.name },
              },
            }
          : {},
        summary: `Setup wizard: ${vpa ? `UPI ${vpa}` : "Cash payments confirmed"}`,
      });
      // Cash alone turns UPI and instant card settlement off; a UPI ID turns UPI on. With a blank
      // ID and the normal save, this is "" and no payment switch is sent.
      const payments = isCashOnly
        ? { upi: { enabled: false }, bank_direct: { instant_card_settlement: false } }
        : vpa && { upi: { enabled: true } };
      // `payments_reviewed` is sent in every case, which is what completes the payments step for a
      // restaurant that takes cash only.
      const said = { ...(payments && { payments }), setup: { payments_reviewed: true } };
      // Cash alone saves neither field, so `base` must not take them over; what was typed still
      // counts as a change later.
      const fields = isCashOnly ? [] : (["upiId", "payee"] as const);
      const done: Done = { toast: "Saved payment preferences", next: "qr" };
      return run(() => write("payments", fields, patchOf, said), done);
    },

    saveQrStep() {
      // `set` names differ from the stored ones: `allowsQrOrders` is kept as `qr.enabled` and
      // `asksWaiter` as `qr.require_confirmation`.
      const patchOf = ({ allowsQrOrders, asksWaiter }: SetupDraft) => ({
        settings: { qr: { enabled: allowsQrOrders, require_confirmation: asksWaiter } },
        summary: `Setup wizard: QR ordering ${draft.allowsQrOrders ? "on" : "off"}`,
      });
      const done: Done = { toast: "Saved QR ordering rules", next: "publish" };
      return run(() => write("qr", ["allowsQrOrders", "asksWaiter"], patchOf), done);
    },

    completeSetup() {
      // Checked here as well as on the button, so the rule doesn't depend on how the action is
      // called.
      if (!canComplete) {
        return refuse(
          "Add your restaurant profile and at least 1 menu dish before completing setup.",
        );
      }
      // `setupStepCompletion` reads `completed_at` to mark the last step done. No field belongs to
      // this save, so the patch holds just a summary and the time travels in `said`.
      const said = { setup: { completed_at: new Date().toISOString() } };
      const summary = "Completed Guided First-Run Setup Wizard";
      const toast = `${restaurant.name} is ready for live service!`;
      return run(() => write("setup", [], () => ({ summary }), said), { toast });
    },
  };
}
