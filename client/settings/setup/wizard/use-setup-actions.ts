import { useState } from "react";
import { useRecordsChanged } from "../../../core/records/changes";
import type { KeptTable } from "../../../core/records/kept";
import type { Restaurant } from "../../../core/session/app-context";
import { saveRestaurantSettings } from "../../../core/session/settings";
import { showToast } from "../../../core/toast";
import { isValidTimeZone } from "../../../core/venue-time";
import { applyWorkflowPreset } from "../../../core/workflows/editing";
import { workflowsFromSettings } from "../../../core/workflows/journeys";
import type { SettingsPatch } from "../../kit/section-save";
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
  const [draft, setDraft] = useState(() => setupDraft(restaurant));
  const [isBusy, setIsBusy] = useState(false);
  const recordsChanged = useRecordsChanged();
  const set = (change: Partial<SetupDraft>) => setDraft((now) => ({ ...now, ...change }));
  const refuse = (message: string) => showToast(message, "err");

  /** `write` answers with what went wrong, if something did. */
  async function run(write: () => Promise<string | null>, { toast, next, changed, fields }: Done) {
    if (isBusy) return;
    setIsBusy(true);
    const error = await write();
    if (error) {
      refuse(error);
    } else {
      showToast(toast);
      // What was typed meanwhile stays.
      for (const [key, value] of Object.entries(fields ?? {}) as [keyof SetupDraft, unknown][]) {
        setDraft((now) => (now[key] === draft[key] ? { ...now, [key]: value } : now));
      }
      onSaved();
      const refreshed = recordsChanged("restaurants", ...(changed ? [changed] : []));
      // The next dish or table is numbered by how many there are.
      if (changed) await refreshed;
      if (next) goTo(next);
    }
    setIsBusy(false);
  }

  const save = (section: string, patch: SettingsPatch, done: Done) =>
    run(async () => {
      const { error } = await saveRestaurantSettings({ restaurantId, section, ...patch });
      return error && `Not saved: ${error.message}`;
    }, done);

  return {
    draft,
    set,
    isBusy,

    saveProfileStep() {
      const name = draft.name.trim();
      const address = draft.address.trim();
      if (!name) return refuse("Restaurant name is required");
      if (!isValidTimeZone(draft.timezone)) return refuse("Choose a valid time zone");
      const columns = {
        name,
        legal_name: draft.legalName.trim() || null,
        currency: draft.currency,
        timezone: draft.timezone,
        address: address || null,
      };
      const settings = address ? { location: { address } } : {};
      const summary = `Setup wizard: updated restaurant profile (${name})`;
      const done: Done = { toast: "Saved restaurant details", next: "service" };
      // Guests who pay by UPI are shown this name, so it is renamed with the restaurant.
      if (draft.payee === restaurant.name) done.fields = { payee: name };
      return save("profile", { columns, settings, summary }, done);
    },

    publishServiceStep() {
      const { preset, printout } = draft;
      const workflows = applyWorkflowPreset(preset, workflowsFromSettings(restaurant.settings));
      const publish = async () => {
        const published = await publishServiceWorkflow({
          restaurant,
          draft: workflows,
          summary: `Setup wizard: ${preset} service model`,
        });
        // Either may fail alone; what succeeded stays.
        const printed = isPrintoutLocked
          ? { error: null }
          : await saveRestaurantSettings({
              restaurantId,
              settings: { receipt: { coupon_print_mode: printout } },
              section: "workflow",
              summary: `Setup wizard: printout mode ${printout}`,
            });
        const error = published.error ?? printed.error;
        return error && `Not saved: ${error.message}`;
      };
      return run(publish, { toast: "Service model published", next: "menu" });
    },

    quickAddDish() {
      const dish = draft.dish.trim();
      const price = Number(draft.price);
      if (!dish || !Number.isFinite(price) || price < 0) {
        return refuse("Enter a dish name and valid price");
      }
      const row = { category: draft.category, dish, price, sortOrder: counts.menuItems + 1 };
      const toast = `Added "${dish}" to menu`;
      const done: Done = { toast, changed: "menu_items", fields: { dish: "" } };
      return run(() => addStarterDish(restaurantId, row), done);
    },

    saveTaxStep() {
      const rate = Number(draft.taxRate);
      if (!(rate >= 0 && rate <= 100)) return refuse("Enter a tax rate between 0 and 100%");
      const columns = { default_tax_rate: rate, price_includes_tax: draft.includesTax };
      const kind = draft.includesTax ? "inclusive" : "exclusive";
      const summary = `Setup wizard: tax ${rate}% (${kind})`;
      const done: Done = { toast: "Saved tax configuration", next: "tables" };
      return save("tax", { columns, summary }, done);
    },

    addSetupTables(isStarter: boolean) {
      const tables = isStarter ? starterTables(counts.tables) : [singleTable(draft, counts.tables)];
      const toast = isStarter ? "Created 4 starter tables" : "Table added to floor plan";
      const done: Done = { toast, changed: "floor_plans", fields: { tableLabel: null } };
      return run(() => addTables(restaurantId, tables), done);
    },

    savePaymentsStep(isCashOnly: boolean) {
      const vpa = isCashOnly ? "" : draft.upiId.trim();
      if (vpa && !vpa.includes("@")) {
        return refuse('UPI ID must include "@" (e.g. yourcafe@bank)');
      }
      const merchant_name = draft.payee.trim() || restaurant.name;
      const payments = isCashOnly
        ? { upi: { enabled: false }, bank_direct: { instant_card_settlement: false } }
        : vpa && { upi: { enabled: true, vpa, merchant_name } };
      const settings = {
        ...(payments && { payments }),
        setup: { payments_reviewed: true },
      };
      const summary = `Setup wizard: ${vpa ? `UPI ${vpa}` : "Cash payments confirmed"}`;
      const done: Done = { toast: "Saved payment preferences", next: "qr" };
      return save("payments", { settings, summary }, done);
    },

    saveQrStep() {
      const { allowsQrOrders, asksWaiter } = draft;
      const settings = { qr: { enabled: allowsQrOrders, require_confirmation: asksWaiter } };
      const summary = `Setup wizard: QR ordering ${allowsQrOrders ? "on" : "off"}`;
      const done: Done = { toast: "Saved QR ordering rules", next: "publish" };
      return save("qr", { settings, summary }, done);
    },

    completeSetup() {
      if (!canComplete) {
        return refuse(
          "Add your restaurant profile and at least 1 menu dish before completing setup.",
        );
      }
      const settings = { setup: { completed_at: new Date().toISOString() } };
      const summary = "Completed Guided First-Run Setup Wizard";
      const toast = `${restaurant.name} is ready for live service!`;
      return save("setup", { settings, summary }, { toast });
    },
  };
}
