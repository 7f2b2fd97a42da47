/*
 * The form in which a loyalty program is designed, with a live preview beside it. The draft
 * belongs to the parent: each field builds a changed copy and hands it up through onChange, and
 * the new design comes back as a prop to both form and preview. On submit the draft becomes a
 * database row, which is added as new or saved over the program being edited. After a successful
 * save other records are told of the change and the designer is left; after a failure it stays
 * open with the draft.
 */
import { type ReactNode, useState } from "react";
import { addRow } from "../../core/backend/write";
import { Field, NumberField } from "../../core/forms/Field";
import { certain, saveForm } from "../../core/forms/row-form";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { fittingNumber } from "../../marketing";
import { DesignPreview } from "./DesignPreview";
import {
  DESIGNER_TEMPLATES,
  type Design,
  designOf,
  nextTier,
  restaurantsForScope,
  rowOfDesign,
  type TemplateId,
  toggledButLast,
} from "./designer";
import {
  fieldsTogether,
  type ListedRestaurant,
  PROGRAM_SCOPES,
  REWARD_CHANNEL_OPTIONS,
  type RewardTier,
  SAMPLE_GROUP_NAME,
} from "./reward-program";

type Props = {
  /**
   * Its field edited holds the stored program that is being changed. Without it, saving adds a new
   * one.
   */
  design: Design;
  /**
   * Expects the complete design, not just the fields that changed.
   */
  onChange: (design: Design) => void;
  /**
   * Gets the template's id alone; the parent builds the design and puts it in place of the draft.
   */
  onTemplate: (id: TemplateId) => void;
  /**
   * Every restaurant that can be chosen, not just those taking part.
   */
  restaurants: readonly ListedRestaurant[];
  /**
   * Called by Cancel and after a successful save. Cancel doesn't touch the draft, so the parent
   * still has it.
   */
  onLeave: () => void;
};

/**
 * The names of those fields of Design that hold a plain number: other fields map to never, which
 * drops out of the union. The expiry in days may be null, so it isn't among them and has its own
 * field in the form.
 */
type NumberKey = {
  [Key in keyof Design]: Design[Key] extends number ? Key : never;
}[keyof Design];
/**
 * Describes one number field, so that earning and redemption rules can share numberFields.
 */
type Setting = {
  key: NumberKey;
  label: string;
  /**
   * Handed to fittingNumber for text that gives no number, such as an emptied field.
   */
  fallback: number;
  /**
   * The lower bound for the draft's value, and for the field too unless leastAccepted is set.
   */
  min: number;
  max?: number;
  /** The least that is accepted, where less may be typed. */
  leastAccepted?: number;
};

/**
 * Points and spend unit start at 1, so that a rule like 10 points per 100 spent can't have a zero
 * on either side. The multiplier is the one setting here with an upper bound.
 */
const EARNING: Setting[] = [
  { key: "earnPoints", label: "Points Earned", fallback: 10, min: 1 },
  { key: "spendUnit", label: "Per Spend Unit", fallback: 100, min: 1 },
  { key: "minBill", label: "Min Bill to Earn", fallback: 0, min: 0 },
  { key: "welcomeBonus", label: "Welcome Bonus Pts", fallback: 0, min: 0 },
  { key: "birthdayBonus", label: "Birthday Bonus Pts", fallback: 0, min: 0 },
  {
    key: "happyHourMultiplier",
    label: "Happy Hour Multiplier",
    fallback: 1,
    min: 1,
    max: 5,
  },
];
/**
 * With minRedeem the two lower bounds differ: the field names 10 as its least, while the draft may
 * go down to 0. So a 5 typed on the way to 50 is still within the draft's range.
 */
const REDEMPTION: Setting[] = [
  { key: "pointValue", label: "Value of 1 Point", fallback: 1, min: 0.05 },
  { key: "minRedeem", label: "Min Redeem Pts", fallback: 50, min: 0, leastAccepted: 10 },
  { key: "maxDiscountPct", label: "Max Bill Discount %", fallback: 25, min: 5, max: 100 },
];

/**
 * Keeps no copy of the draft. Its own state is just what concerns saving.
 */
export function ProgramDesigner({ design, onChange, onTemplate, restaurants, onLeave }: Props) {
  const changed = useRecordsChanged();
  // Disables the submit button while a save is under way, so that a second click can't send the
  // program twice.
  const [isSaving, setIsSaving] = useState(false);
  /** What of the program is known to be stored, once an answer was lost. */
  const [uncertain, setUncertain] = useState<object>();
  // Lays the change over the design of the current render. Two calls in one handler would both
  // start from that same design and the second would undo the first, so fields that change
  // together must go in one call.
  const set = (change: Partial<Design>) => onChange({ ...design, ...change });
  const { scope, tiers, channels, restaurantIds } = design;
  // With this scope a restaurant's chip replaces the choice instead of toggling, and "Select All
  // Restaurants" is hidden.
  const isSingle = scope === "single_restaurant";

  // Checks the name, builds the row, writes it and then reports. The order at the end matters:
  // messages and leaving depend on the error, but the state for another try is set before that.
  async function saveDesignedProgram() {
    // Trimmed, so that a name of nothing but spaces counts as empty. The submit button uses the
    // same test.
    const name = design.name.trim();
    if (!name) return showToast("Please enter a program name", "err");
    setIsSaving(true);
    // The restaurants are needed besides the design, for the new row as well as for the one it is
    // compared with.
    const row = rowOfDesign(design, restaurants);
    const { edited } = design;
    // What the database is taken to hold. Normally this is the stored program, sent through the
    // same conversion as the draft so that both have the same form. After a lost answer the
    // remembered state goes first, as the opened program may be out of date by then. For a new
    // program it is undefined.
    const shown = uncertain ?? (edited && rowOfDesign(designOf(edited), restaurants));
    // The last entry depends on the scope and names fields that belong together. This object
    // matters to saveForm alone; adding a row doesn't use it.
    const form = { row, shown: shown ?? {}, opened: edited, together: fieldsTogether(scope) };
    // A program being edited is found by its id; without one the row is inserted.
    const { error, status } = edited
      ? await saveForm("platform_reward_programs", { id: edited.id }, form)
      : await addRow("platform_reward_programs", row);
    // Comes before the checks below, so that the button works again after a failed save too.
    setIsSaving(false);
    // Status 0 means that no answer came, so the update may or may not have been stored. What is
    // still certain is kept for the next try. This must happen before the error returns from the
    // function.
    if (edited && status === 0) setUncertain(certain(row, form.shown));
    // Returning here keeps the designer open, and the draft is there for another try.
    if (error) return showToast(`Failed to save program: ${error.message}`, "err");
    showToast(
      edited
        ? `✓ Updated loyalty program "${name}"`
        : `✓ Published new ${scope.replace("_", " ")} program "${name}"`,
    );
    // Reached after a write without error, so nothing is announced as changed when saving failed.
    changed("loyalty_programs");
    onLeave();
  }

  // Makes the fields for a list of settings. The field shows leastAccepted as its minimum where
  // there is one, but fittingNumber gets min: for minRedeem that is 10 and 0. The computed key
  // writes the result back to the field of Design that the setting names.
  const numberFields = (settings: Setting[]) =>
    settings.map(({ key, label, fallback, min, max, leastAccepted }) => (
      <NumberField
        key={key}
        label={label}
        min={leastAccepted ?? min}
        max={max}
        value={design[key]}
        onChange={(text) => set({ [key]: fittingNumber(text, { fallback, min, max }) })}
      />
    ));
  // Changes one tier by its place and leaves the others as they are; with place 1 just the second
  // is copied. Names wouldn't do, as two can be equal while typing. Removing goes by place as
  // well, and its button is missing when a single tier is left, so the list doesn't become empty
  // through it.
  const setTier = (place: number, change: Partial<RewardTier>) =>
    set({ tiers: tiers.map((tier, at) => (at === place ? { ...tier, ...change } : tier)) });

  // An expiry that reads as no number or as 0 is stored as null, which the placeholder calls
  // "Never expire". Other input goes to fittingNumber as a whole number with a minimum of 30.
  return (
    <div className="grid grid-cols-1 gap-4" data-testid="loyalty-program-designer">
      <div className="tone-loyalty flex flex-wrap items-center gap-2 rounded-2xl px-4 py-3">
        <strong>✨ Quick-Load Designer Blueprint:</strong>
        {DESIGNER_TEMPLATES.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            className="btn btn-sm"
            onClick={() => {
              // The parent swaps the draft in memory and nothing is saved yet, so the message can
              // follow at once.
              onTemplate(id);
              showToast("✓ Loaded template into Program Designer");
            }}
          >
            {label}
          </button>
        ))}
      </div>
      <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[2fr_1fr]">
        <form className="grid grid-cols-1 gap-4" onSubmit={submits(saveDesignedProgram)}>
          <Card
            number={1}
            title="Program Tier Scope & Identity"
            note={
              <span className="chip">
                {design.edited ? "Editing Existing Program" : "Creating New Program"}
              </span>
            }
          >
            <div className="grid gap-2 md:grid-cols-3">
              {PROGRAM_SCOPES.map((option) => {
                // Compared with the scope of the draft, so the mark moves as soon as the parent
                // has taken the change.
                const isChosen = option.scope === scope;
                // A new scope can make the present choice of restaurants unfit, so
                // restaurantsForScope works out the list for it. Both go into one call of set, as
                // a second call would bring back the old scope.
                return (
                  <button
                    key={option.scope}
                    type="button"
                    aria-pressed={isChosen}
                    className={`focus-ring grid content-start rounded-2xl border-2 p-3 text-start ${isChosen ? "border-brand-600 bg-brand-soft" : "border-line"}`}
                    onClick={() =>
                      set({
                        scope: option.scope,
                        restaurantIds: restaurantsForScope(
                          option.scope,
                          restaurantIds,
                          restaurants,
                        ),
                      })
                    }
                  >
                    <strong className="block">
                      {option.icon} {option.title}
                    </strong>
                    <span className="text-muted text-sm">{option.note}</span>
                    {isChosen && (
                      <span className="block font-semibold text-brand-text text-sm">
                        ✓ Selected
                      </span>
                    )}
                  </button>
                );
              })}
            </div>
            <Field
              label="Program Name *"
              required
              placeholder={`e.g. Dizodad Global Pass, ${SAMPLE_GROUP_NAME} Club`}
              value={design.name}
              onChange={(event) => set({ name: event.target.value })}
            />
            {scope === "restaurant_group" && (
              <Field
                label="Restaurant Group / Chain Name *"
                placeholder={`e.g. ${SAMPLE_GROUP_NAME}`}
                value={design.groupName}
                onChange={(event) => set({ groupName: event.target.value })}
              />
            )}
            <label className="label">
              Member Value Proposition / Description
              <textarea
                className="input"
                rows={2}
                placeholder="Describe how guests earn and redeem points in this program..."
                value={design.description}
                onChange={(event) => set({ description: event.target.value })}
              />
            </label>
          </Card>

          <Card
            number={2}
            title="Points Earning & Bonus Rules"
            note={`Earn ${design.earnPoints} pts per ${design.spendUnit} spent`}
          >
            <div className="grid grid-cols-2 gap-3 md:grid-cols-3">{numberFields(EARNING)}</div>
            <fieldset>
              <legend className="label mb-2">Eligible Order Channels for Earning Points</legend>
              <div className="flex flex-wrap gap-2">
                {REWARD_CHANNEL_OPTIONS.map(({ id, label }) => (
                  <ChoiceChip
                    key={id}
                    isChosen={channels.includes(id)}
                    onClick={() => set({ channels: toggledButLast(channels, id) })}
                  >
                    {channels.includes(id) && "✓ "}
                    {label}
                  </ChoiceChip>
                ))}
              </div>
            </fieldset>
          </Card>

          <Card
            number={3}
            title="Redemption & Table Pooling Rules"
            note={`1 pt = ${design.pointValue} currency unit · Max ${design.maxDiscountPct}% off bill`}
          >
            <div className="grid grid-cols-2 gap-3 md:grid-cols-4">
              {numberFields(REDEMPTION)}
              <NumberField
                label="Points Expiry (Days)"
                placeholder="Never expire"
                min={30}
                value={design.expiryDays}
                onChange={(text) =>
                  set({
                    expiryDays: Number.parseInt(text, 10)
                      ? fittingNumber(text, { fallback: 30, min: 30, isWhole: true })
                      : null,
                  })
                }
              />
            </div>
            <div>
              <label className="flex min-h-11 items-center gap-3">
                <input
                  type="checkbox"
                  className="checkbox checkbox-primary"
                  checked={design.allowsPooling}
                  onChange={(event) => set({ allowsPooling: event.target.checked })}
                />
                Allow Multi-Guest Table Points Pooling
              </label>
              <p className="ps-9 text-muted text-sm">
                Multiple guests seated at the same table can pool their points together to pay the
                shared table bill.
              </p>
            </div>
          </Card>

          <Card
            number={4}
            title={`VIP Membership Tiers Designer (${tiers.length} Tiers)`}
            note={
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => set({ tiers: [...tiers, nextTier(tiers)] })}
              >
                ＋ Add Tier
              </button>
            }
          >
            {tiers.map((tier, place) => (
              <div
                // biome-ignore lint/suspicious/noArrayIndexKey: a tier is its place; names are being typed
                key={place}
                className="grid grid-cols-2 items-end gap-3 rounded-xl bg-sunk p-3 md:grid-cols-[1fr_7rem_7rem_2fr_auto]"
              >
                <Field
                  label="Tier Name"
                  value={tier.name}
                  onChange={(event) => setTier(place, { name: event.target.value })}
                />
                <NumberField
                  label="Min Points"
                  min={0}
                  value={tier.min_points}
                  onChange={(text) =>
                    setTier(place, {
                      min_points: fittingNumber(text, { fallback: 0, min: 0, isWhole: true }),
                    })
                  }
                />
                <NumberField
                  label="Multiplier"
                  min={1}
                  max={5}
                  value={tier.multiplier}
                  onChange={(text) =>
                    setTier(place, { multiplier: fittingNumber(text, { fallback: 1, min: 1 }) })
                  }
                />
                <Field
                  label="Member Perks"
                  value={tier.perks}
                  onChange={(event) => setTier(place, { perks: event.target.value })}
                />
                {tiers.length > 1 && (
                  <button
                    type="button"
                    className="btn btn-ghost"
                    title="Remove tier"
                    aria-label="Remove tier"
                    onClick={() => set({ tiers: tiers.filter((_, at) => at !== place) })}
                  >
                    ✕
                  </button>
                )}
              </div>
            ))}
          </Card>

          <Card
            number={5}
            title={`Participating Restaurants (${restaurantIds.length} of ${restaurants.length})`}
            note={
              !isSingle && (
                <button
                  type="button"
                  className="btn btn-ghost btn-sm"
                  onClick={() => set({ restaurantIds: restaurants.map(({ id }) => id) })}
                >
                  Select All Restaurants
                </button>
              )
            }
          >
            <div className="flex flex-wrap gap-2">
              {restaurants.map(({ id, name, currency }) => {
                // Decides the chip's look and its sign; the count in the card's title comes from
                // the same list.
                const isChosen = restaurantIds.includes(id);
                // With a single restaurant a click makes the list just that one: from [a], a click
                // on b gives [b], and a click on b again changes nothing. For the other scopes
                // toggledButLast works out the new list.
                return (
                  <ChoiceChip
                    key={id}
                    isChosen={isChosen}
                    onClick={() =>
                      set({ restaurantIds: isSingle ? [id] : toggledButLast(restaurantIds, id) })
                    }
                  >
                    {isChosen ? "✓" : "+"} 🏪 {name} ({currency})
                  </ChoiceChip>
                );
              })}
            </div>
          </Card>

          <footer className="flex justify-end gap-2">
            <button type="button" className="btn" onClick={onLeave}>
              Cancel
            </button>
            <button
              type="submit"
              className="btn btn-primary"
              disabled={isSaving || !design.name.trim()}
            >
              {isSaving
                ? "Saving Program…"
                : design.edited
                  ? "💾 Update Loyalty Program"
                  : "🚀 Publish Loyalty Program"}
            </button>
          </footer>
        </form>
        <DesignPreview design={design} />
      </div>
    </div>
  );
}

/**
 * A note can be text, a chip or a button. It may also be false, which React draws as nothing; the
 * last card uses that to hide its button.
 */
type CardProps = { number: number; title: string; note: ReactNode; children: ReactNode };

/**
 * Frame of one step of the form. It holds no state, so its content can be moved freely.
 */
function Card({ number, title, note, children }: CardProps) {
  // The number is passed in by the caller and not counted, so a card put in between means
  // renumbering those after it.
  return (
    <section className="card grid grid-cols-1 gap-4">
      <header className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <h3 className="min-w-0 flex-1 font-bold text-lg">
          {number}. {title}
        </h3>
        <span className="text-muted text-sm">{note}</span>
      </header>
      {children}
    </section>
  );
}

/**
 * The chip doesn't remember whether it is chosen; the caller derives that from the draft.
 */
type ChipProps = { isChosen: boolean; onClick: () => void; children: ReactNode };

/**
 * A toggle for channels and restaurants. Colour alone wouldn't tell a screen reader its state, so
 * aria-pressed carries it too.
 */
function ChoiceChip({ isChosen, onClick, children }: ChipProps) {
  // The type is needed because the chips stand inside the form, where a button without one would
  // submit it and so save the program.
  return (
    <button
      type="button"
      aria-pressed={isChosen}
      className={`btn btn-sm ${isChosen ? "tone-success" : ""}`}
      onClick={onClick}
    >
      <span>{children}</span>
    </button>
  );
}
