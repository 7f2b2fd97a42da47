/*
 * Shows one of three setup steps, for the menu, the taxes or the tables, picked by the `step` it
 * is given. The fields read from one shared draft and write back through `set`, so the steps hold
 * no state of their own. Saving is left to the callbacks, which get no field values passed to
 * them: they work from the same draft. The menu and tables steps show live counts and have a
 * separate button for moving on, while the tax step saves and continues with one submit.
 */
import { Link } from "react-router";
import { counted } from "../../../core/counted";
import { Field, NumberField } from "../../../core/forms/Field";
import { Icon } from "../../../core/ui/Icon";
import { SettingSwitch } from "../../kit/SettingSwitch";
import type { SetupCounts } from "../setup-health";
import type { StepProps } from "./draft";
import { LiveStatus, NextButton, SaveButton, StepForm } from "./StepForm";
import { nextTableLabel } from "./starter-tables";
import type { SetupStepId } from "./steps";

/**
 * `counts` tells what the restaurant already has, while `draft` holds what is typed and not yet
 * saved. `onAddTables` takes true for the starter set and false for the single table described by
 * the fields.
 */
type Props = StepProps & {
  counts: SetupCounts;
  currency: string;
  onAddDish: () => void;
  onSaveTax: () => void;
  onAddTables: (isStarter: boolean) => void;
  goTo: (step: SetupStepId) => void;
};

/** What the guests order, what is added to it, and where they sit. */
export function SetupMenuTaxTablesPanel({ step, ...props }: Props & { step: SetupStepId }) {
  // `step` is taken out of the props before they are spread, so the inner steps get just `Props`.
  // Any id other than "menu" and "taxes" ends at the tables, so a new step needs a branch of its
  // own here.
  if (step === "menu") return <MenuStep {...props} />;
  return step === "taxes" ? <TaxesStep {...props} /> : <TablesStep {...props} />;
}

/**
 * Submitting adds one dish and the step stays open for another. The add button waits for a name
 * that isn't blank; the price is judged later, in `quickAddDish`. Going on to the taxes saves
 * nothing, so a dish that is typed but not added stays in the draft.
 */
function MenuStep({ draft, set, isBusy, counts, currency, onAddDish, goTo }: Props) {
  return (
    <StepForm
      onSubmit={onAddDish}
      buttons={
        <>
          <button type="submit" className="btn btn-success" disabled={isBusy || !draft.dish.trim()}>
            <Icon name="plus" size={18} /> Add dish to menu
          </button>
          <Link className="btn sm:mr-auto" to="/menu">
            <Icon name="menu" size={18} /> Open full Menu Admin
          </Link>
          <NextButton title="Taxes" onClick={() => goTo("taxes")} />
        </>
      }
    >
      <LiveStatus icon="menu" isDone={counts.menuItems > 0} title="Live menu count:">
        {counted(counts.menuItems, "dish")} across {counted(counts.categories, "category")}.
      </LiveStatus>
      <aside className="tone-info flex flex-wrap items-center gap-3 rounded-xl p-4">
        <p className="min-w-0 flex-1 basis-60 text-sm">
          <strong className="block">📷 Fastest way: Snap your printed paper menu with AI</strong>
          Take photos of your menu pages — AI reads dishes, prices, 🟢 Veg / 🔴 Non-Veg / 🟡 Egg
          symbols, and optionally generates matching dish photos.
        </p>
        <Link className="btn" to="/menu?import=ai">
          📷 Scan Paper Menu (AI)
        </Link>
      </aside>
      <div className="grid gap-4 sm:grid-cols-3">
        <Field
          label="Category"
          value={draft.category}
          onChange={(event) => set({ category: event.target.value })}
        />
        <Field
          label="Starter dish name"
          placeholder="e.g. Wood-fired Margherita"
          value={draft.dish}
          onChange={(event) => set({ dish: event.target.value })}
        />
        <NumberField
          currency={currency}
          min={0}
          label={`Price (${currency})`}
          value={draft.price}
          onChange={(text) => set({ price: text })}
        />
      </div>
    </StepForm>
  );
}

/**
 * Saving is the submit, so Enter in the rate field saves too. Back is a plain button that changes
 * the step without writing. The 0 to 100 limits on the field don't stop a submit, because
 * `StepForm` turns off the browser's validation; `saveTaxStep` repeats the check.
 */
function TaxesStep({ draft, set, isBusy, onSaveTax, goTo }: Props) {
  return (
    <StepForm
      onSubmit={onSaveTax}
      buttons={
        <>
          <button type="button" className="btn sm:mr-auto" onClick={() => goTo("menu")}>
            Back
          </button>
          <SaveButton isBusy={isBusy} busyText="Saving…">
            Save Taxes & Continue
          </SaveButton>
        </>
      }
    >
      <NumberField
        min={0}
        max={100}
        className="max-w-60"
        label="Default tax rate (%)"
        value={draft.taxRate}
        onChange={(text) => set({ taxRate: text })}
      />
      <div className="flex max-w-xl items-center gap-3 rounded-xl bg-sunk p-3">
        <span className="flex-1 font-semibold">Menu prices include tax</span>
        <SettingSwitch
          label="Menu prices include tax"
          checked={draft.includesTax}
          onChange={(includesTax) => set({ includesTax })}
        />
      </div>
    </StepForm>
  );
}

/**
 * Enter and the first button add the single table from the fields. The starter button is offered
 * while there are no tables, and ignores the label and seats typed below. The label shows the next
 * free number until something is typed: with 4 tables and a null `tableLabel` it reads "T5". An
 * emptied field is "" and not null, so `??` leaves it empty on screen, and `singleTable` puts the
 * number back when the table is added.
 */
function TablesStep({ draft, set, isBusy, counts, onAddTables, goTo }: Props) {
  return (
    <StepForm
      onSubmit={() => onAddTables(false)}
      buttons={
        <>
          <button type="submit" className="btn btn-success" disabled={isBusy}>
            <Icon name="plus" size={18} /> Add single table
          </button>
          {counts.tables === 0 && (
            <button
              type="button"
              className="btn btn-success"
              disabled={isBusy}
              onClick={() => onAddTables(true)}
            >
              <Icon name="tables" size={18} /> Add 4 starter tables (T1–T4)
            </button>
          )}
          <Link className="btn sm:mr-auto" to="/floor">
            <Icon name="map" size={18} /> Open Floor Plan Designer
          </Link>
          <NextButton title="Staff" onClick={() => goTo("staff")} />
        </>
      }
    >
      <LiveStatus icon="tables" isDone={counts.tables > 0} title="Live floor plan:">
        {counted(counts.tables, "dining table")} configured.
      </LiveStatus>
      <div className="grid max-w-xl grid-cols-2 gap-4">
        <Field
          label="Table label"
          value={draft.tableLabel ?? nextTableLabel(counts.tables)}
          onChange={(event) => set({ tableLabel: event.target.value })}
        />
        <NumberField
          min={1}
          max={24}
          label="Seats"
          value={draft.seats}
          onChange={(text) => set({ seats: text })}
        />
      </div>
    </StepForm>
  );
}
