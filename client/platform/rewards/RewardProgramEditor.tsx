/*
 * Edits the main terms of a platform reward program in a modal, or creates one when no program is
 * given. Each input has its own state, filled once from the program or from starting values, and
 * every render gathers these into the row to be saved. Switching the scope can also shorten the
 * list of chosen restaurants. Saving reports an error and leaves the modal open, or else shows a
 * toast, announces the change and closes it.
 */
import { useId, useState } from "react";
import { Field, NumberField } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { submits } from "../../core/ui/submits";
import type { PlatformRewardProgram } from "../../marketing";
import { fittingNumber } from "../../marketing";
import {
  fieldsTogether,
  groupNameFor,
  type ListedRestaurant,
  PROGRAM_SCOPES,
  type ProgramScope,
  SAMPLE_GROUP_NAME,
} from "./reward-program";

type Props = {
  /** Null makes a new one. */
  program: PlatformRewardProgram | null;
  restaurants: readonly ListedRestaurant[];
  onClose: () => void;
};

/**
 * One entry per number input. The min and max go to the field as its bounds, while the fallback is
 * handed to fittingNumber along with the typed text. The keys are column names, as the values are
 * spread straight into the saved row.
 */
const NUMBERS = [
  { key: "earn_points", label: "Earn Points", fallback: 10, min: 1 },
  { key: "spend_unit", label: "Per Spend Unit", fallback: 100, min: 1 },
  { key: "redeem_value_per_point", label: "Value per 1 Point", fallback: 1, min: 0.1 },
  { key: "welcome_bonus_points", label: "Welcome Bonus Pts", fallback: 0, min: 0 },
  { key: "min_redeem_points", label: "Min Redeem Pts", fallback: 50, min: 10 },
  {
    key: "max_bill_discount_pct",
    label: "Max Bill Discount %",
    fallback: 25,
    min: 5,
    max: 100,
  },
] as const;
/**
 * Derived from the list, so a key added there must also get a starting value in NEW_NUMBERS, or
 * the code does not compile.
 */
type NumberKey = (typeof NUMBERS)[number]["key"];

/**
 * What a new program starts with. This is separate from the fallbacks above: the welcome bonus
 * starts at 50, but its fallback is 0.
 */
const NEW_NUMBERS: Record<NumberKey, number> = {
  earn_points: 10,
  spend_unit: 100,
  redeem_value_per_point: 1,
  welcome_bonus_points: 50,
  min_redeem_points: 50,
  max_bill_discount_pct: 25,
};

/** Changes what matters most of a program, and leaves the rest of it as it is. */
export function RewardProgramEditor({ program, restaurants, onClose }: Props) {
  // Ties the confirm button in the modal's footer to the form, because the button is rendered
  // outside the form element.
  const formId = useId();
  const changed = useRecordsChanged();
  const [scope, setScope] = useState(program?.program_scope ?? "global");
  // An empty stored name is replaced by the sample as well, not just a missing one, so the group
  // field starts out filled.
  const [groupName, setGroupName] = useState(program?.group_name || SAMPLE_GROUP_NAME);
  const [name, setName] = useState(program?.name ?? "");
  const [description, setDescription] = useState(program?.description ?? "");
  // Runs on the first render only, like the other starting values here. Showing a different
  // program therefore takes a fresh mount, for instance through a key; a changed prop alone would
  // leave the old values in the inputs.
  const [numbers, setNumbers] = useState<Record<NumberKey, number>>(() =>
    program
      ? (Object.fromEntries(NUMBERS.map(({ key }) => [key, program[key]])) as typeof NEW_NUMBERS)
      : NEW_NUMBERS,
  );
  // A new program starts with every restaurant chosen, whereas a stored one keeps its list, even
  // an empty one.
  const [chosen, setChosen] = useState(
    program?.participating_restaurant_ids ?? restaurants.map(({ id }) => id),
  );
  const [isSaving, setIsSaving] = useState(false);
  const typedName = name.trim();

  // Built anew on each render, so saving uses what is in the inputs at that time. A blank
  // description is stored as null, and the group name depends on the scope as well as on the text
  // typed.
  const row = {
    name: typedName,
    description: description.trim() || null,
    program_scope: scope,
    group_name: groupNameFor(scope, groupName),
    ...numbers,
    participating_restaurant_ids: chosen,
  };
  const saveRow = useRowForm("platform_reward_programs", program, row, fieldsTogether(scope));

  function chooseScope(next: ProgramScope) {
    setScope(next);
    // One restaurant at most may remain: b and c become just b. The dropped ones do not come back
    // when the scope is switched again.
    if (next === "single_restaurant") setChosen((ids) => ids.slice(0, 1));
  }

  function chooseRestaurant(id: string) {
    // With a single restaurant a click replaces the choice, so clicking the chosen one keeps it.
    // In the shared scopes a click adds or removes, and the list may become empty.
    if (scope === "single_restaurant") return setChosen([id]);
    setChosen((ids) => (ids.includes(id) ? ids.filter((known) => known !== id) : [...ids, id]));
  }

  async function save() {
    // The required attribute accepts a name made of spaces, so the trimmed name is checked here
    // too.
    if (!typedName) return;
    setIsSaving(true);
    const { error } = await saveRow({ status: "active" });
    setIsSaving(false);
    // Returns before onClose, so everything typed is still there for another attempt.
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast(program ? `Updated "${typedName}"` : `Created reward program "${typedName}"`);
    changed("loyalty_programs");
    onClose();
  }

  return (
    <Modal
      open
      wide
      onClose={onClose}
      title={program ? `✏️ Edit Loyalty Program: ${program.name}` : "🌐 New Loyalty Reward Program"}
      footer={
        <CancelOrConfirm onCancel={onClose} form={formId} disabled={isSaving || !typedName}>
          {isSaving ? "Saving…" : "✓ Save Program"}
        </CancelOrConfirm>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-4" onSubmit={submits(save)}>
        <div className="label">
          Program Tier Scope
          <SegmentedButtons
            label="Program Tier Scope"
            value={scope}
            onChange={chooseScope}
            options={PROGRAM_SCOPES.map(({ scope, short }) => ({ value: scope, label: short }))}
          />
        </div>
        {scope === "restaurant_group" && (
          <Field
            label="Restaurant Group Name *"
            placeholder={`e.g. ${SAMPLE_GROUP_NAME}`}
            value={groupName}
            onChange={(event) => setGroupName(event.target.value)}
          />
        )}
        <Field
          label="Program Name *"
          required
          placeholder="e.g. Dizodad Global Pass"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <label className="label">
          Description
          <textarea
            className="input"
            rows={2}
            placeholder="Coalition reward rules across participating restaurants..."
            value={description}
            onChange={(event) => setDescription(event.target.value)}
          />
        </label>
        <div className="grid grid-cols-2 gap-3 sm:grid-cols-3">
          {NUMBERS.map(({ key, label, fallback, ...bounds }) => (
            <NumberField
              key={key}
              label={label}
              {...bounds}
              value={numbers[key]}
              onChange={(text) =>
                // What lies outside the bounds is for the form to point at.
                setNumbers({ ...numbers, [key]: fittingNumber(text, { fallback, min: -Infinity }) })
              }
            />
          ))}
        </div>
        <div className="label">
          Participating Restaurants
          <div className="flex flex-wrap gap-2">
            {restaurants.map(({ id, name }) => {
              const isChosen = chosen.includes(id);
              return (
                <button
                  key={id}
                  type="button"
                  aria-pressed={isChosen}
                  className={`btn btn-sm ${isChosen ? "tone-success" : ""}`}
                  onClick={() => chooseRestaurant(id)}
                >
                  {isChosen ? "✓" : "+"} {name}
                </button>
              );
            })}
          </div>
        </div>
      </form>
    </Modal>
  );
}
