/*
 * Lists the restaurant's salary positions as expandable rows or as cards, and opens one form for
 * adding or changing them. Both layouts take their texts from the same helper, so they word
 * schedule, overtime and allowances alike. The positions and profiles come in through basics; this
 * tab keeps only what is being edited and which rows are open. After a successful save the form
 * calls refresh, and new data has to arrive through the props.
 */
import { useState } from "react";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import type { PayBasics } from "./queries";
import type { PayrollProfile, SalaryPosition } from "./records";
import { SalaryPositionForm } from "./SalaryPositionForm";

/**
 * Money is formatted by the caller's function, so this tab needs no currency of its own. The
 * basics hold both the positions shown and the staff profiles that are counted for the form.
 */
type Props = {
  restaurant: Restaurant;
  basics: PayBasics;
  money: (amount: number) => string;
  viewMode: ViewMode;
  refresh: () => unknown;
};

/**
 * Takes the position first and returns the test for a profile, so that it can be handed straight
 * to filter. Without a position the test fails for every profile and the count is 0, as wanted for
 * a new position. Only null means "no own pay": of three profiles at this position with
 * custom_base_pay null, 0 and 2500, two are counted.
 */
const hasOwnPayAt = (position?: SalaryPosition) => (profile: PayrollProfile) =>
  position && profile.position_id === position.id && profile.custom_base_pay !== null;

export function PositionsTab({ restaurant, basics, money, viewMode, refresh }: Props) {
  const { can } = useApp();
  // Three states in one value: undefined keeps the form closed, an empty object opens it for a new
  // position, and an object with a position opens it for editing. The wrapping object is what
  // tells "new" apart from "closed".
  const [edited, setEdited] = useState<{ position?: SalaryPosition }>();
  const rows = useRowExpansion();

  // Prepares the wording shared by rows and cards. It formats what the position holds and looks at
  // no staff profile, so a person's custom pay doesn't show here.
  const textsOf = (position: SalaryPosition) => {
    // A missing list counts as empty, and an amount that is no number counts as 0 instead of
    // turning the whole sum into NaN: "500", "abc" and 200 add up to 700. Number() also keeps text
    // amounts from being joined as strings.
    const allowances = (position.allowances ?? []).reduce(
      (sum, { amount }) => sum + (Number(amount) || 0),
      0,
    );
    return {
      pay: `${money(position.base_pay)} / ${position.pay_type}`,
      schedule: `${position.working_days_per_week} days/wk · ${position.daily_working_hours} hrs/day`,
      overtime: position.overtime_eligible
        ? `${position.overtime_rate_multiplier}x multiplier`
        : "Not eligible",
      allowances: `+${money(allowances)}`,
    };
  };
  // Without the "team" right this yields false, which React renders as nothing, so both layouts
  // can place the result without a check of their own.
  const editButton = (position: SalaryPosition) =>
    can("team") && (
      <button type="button" className="btn btn-sm" onClick={() => setEdited({ position })}>
        Edit
      </button>
    );

  // The form is mounted only while something is being edited, so each opening starts with a fresh
  // form. It also gets the number of people with their own pay at the edited position, counted
  // anew at each render.
  return (
    <section className="grid gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="kv-section-title">Custom Restaurant Salary Positions</h2>
          <p className="text-muted">
            Configure department titles, base pay, standard working hours, and preset allowances.
          </p>
        </div>
        {can("team") && (
          <button type="button" className="btn btn-primary" onClick={() => setEdited({})}>
            Add custom position
          </button>
        )}
      </div>
      {viewMode === "list" ? (
        <div className="kv-list">
          {basics.positions.map((position) => {
            // In a row the base pay and its type are passed separately as amount and note, so
            // texts.pay goes unused here; the other three texts show in the details.
            const texts = textsOf(position);
            return (
              <ExpandableListRow
                key={position.id}
                open={rows.isExpanded(position.id)}
                onToggle={() => rows.toggleRow(position.id)}
                toggleLabel={`Toggle details for ${position.title}`}
                actions={editButton(position)}
                summary={
                  <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
                    <b>{position.title}</b>
                    <span className="chip tone-neutral uppercase">{position.department}</span>
                  </span>
                }
                amount={money(position.base_pay)}
                amountNote={`/ ${position.pay_type}`}
              >
                <p className="flex flex-wrap gap-x-6 gap-y-1">
                  <span>Schedule: {texts.schedule}</span>
                  <span>Overtime: {texts.overtime}</span>
                  <span>Allowances: {texts.allowances}</span>
                </p>
              </ExpandableListRow>
            );
          })}
        </div>
      ) : (
        <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
          {basics.positions.map((position) => {
            // A card has no folded part, so it shows all four texts at once, with pay and pay type
            // joined in one.
            const texts = textsOf(position);
            return (
              <article key={position.id} className="card flex flex-col gap-2">
                <span className="chip tone-neutral self-start uppercase">
                  {position.department}
                </span>
                <h3 className="font-bold text-lg">{position.title}</h3>
                <dl className="grid flex-1 grid-cols-[auto_1fr] content-start gap-x-3 gap-y-1 [&_dd]:text-end [&_dt]:text-muted">
                  <dt>Base Pay:</dt>
                  <dd>{texts.pay}</dd>
                  <dt>Working Schedule:</dt>
                  <dd>{texts.schedule}</dd>
                  <dt>Overtime:</dt>
                  <dd>{texts.overtime}</dd>
                  <dt>Preset Allowances:</dt>
                  <dd>{texts.allowances}</dd>
                </dl>
                <div>{editButton(position)}</div>
              </article>
            );
          })}
        </div>
      )}
      {edited && (
        <SalaryPositionForm
          open
          onClose={() => setEdited(undefined)}
          onSuccess={refresh}
          restaurant={restaurant}
          positionToEdit={edited.position}
          ownPays={[...basics.profiles.values()].filter(hasOwnPayAt(edited.position)).length}
        />
      )}
    </section>
  );
}
