/*
 * Edits or creates a loyalty program in a dialog and saves it through save_loyalty_program. The
 * form state holds what was typed; windowOf turns its dates into instants, which the overlap check
 * uses to list conflicts while the user is still editing. Saving validates first, then sends, and
 * an overlap reported by the server lands in the same conflict list. Conflicts then offers ways
 * out, which change the form or the note, while storing waits for the next save.
 */
import { useId, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { useFunctionForm } from "../../core/forms/row-form";
import { formatMoney } from "../../core/money";
import { describeRpcError } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { browserTimeZone } from "../../core/venue-time";
import { Conflicts } from "./Conflicts";
import { fittingNumber } from "./fitting-number";
import { type Conflict, useOverlapCheck } from "./overlap-check";
import type { LinkedRestaurant, LoyaltyProgram, ProgramKind } from "./program";
import {
  type ProgramForm,
  problemIn,
  programForm,
  SAMPLE_GROUP_NAME,
  type StoredRates,
  storedProgram,
  wallTime,
  windowOf,
  withKind,
  withRestaurant,
} from "./program-form";

type Props = {
  /** Null makes a new one. */
  program: LoyaltyProgram | null;
  /**
   * The kind a new program starts with, handed to programForm together with the program.
   */
  defaultProgramType: ProgramKind;
  /** Those that can run it. */
  restaurants: readonly LinkedRestaurant[];
  currentRestaurantId: string;
  rates?: StoredRates;
  onClose: () => void;
  onSaved: () => void;
};

/**
 * "as const" keeps each kind a literal type instead of a plain string, so that it can be handed to
 * withKind and compared with form.kind.
 */
const KINDS = [
  {
    kind: "single_restaurant",
    title: "1. Single-Restaurant Program",
    note: "Dedicated local loyalty program for one specific restaurant location.",
  },
  {
    kind: "restaurant_group",
    title: "2. Restaurant Group Program",
    note: "Shared loyalty points & rewards across multiple restaurants in your group.",
  },
] as const;
/**
 * Used twice: as the error when the server refuses without giving one, and as the fallback text
 * for describeRpcError.
 */
const FAILED = "Failed to save loyalty program";
/**
 * Shared by the fields that count whole points: both bonuses and the minimum to redeem. Earn rate
 * and point worth bring their own limits, because 0 is too low there; they start at 1 and 0.01.
 */
const POINTS = { fallback: 0, min: 0, isWhole: true };

/**
 * The shape expected from save_loyalty_program. The reply is cast to it without a check at run
 * time, so a change to the function's result has to be made here too.
 */
type Answer = { ok: boolean; has_overlap: boolean; conflicts?: Conflict[]; message?: string };

export function LoyaltyProgramEditor(props: Props) {
  const { program, defaultProgramType, restaurants, currentRestaurantId, onClose, onSaved } = props;
  // The submit button sits in the dialog's footer, outside the form element, and reaches it
  // through this id.
  const formId = useId();
  // Sets currency, locale and clock for the whole dialog. If the current restaurant isn't among
  // those that can run the program, the first of the list stands in; with an empty list it is
  // undefined, hence the defaults below.
  const reference = restaurants.find(({ id }) => id === currentRestaurantId) ?? restaurants[0];
  const { currency = "", locale } = reference ?? {};
  // With || an empty timezone falls back to the browser's as well, not just a missing one.
  const zone = reference?.timezone || browserTimeZone();
  // Takes the reference's id, so that the current restaurant is one from the list whenever the
  // list has any. Both programForm and withKind work from this object.
  const places = {
    restaurants,
    currentRestaurantId: reference?.id ?? currentRestaurantId,
    zone,
    rates: props.rates,
  };
  // The initial form is built once, on mounting. A different program passed in later doesn't
  // refill it, so the parent has to mount a new editor for another program.
  const [form, setForm] = useState(() => programForm(program, defaultProgramType, places));
  const [error, setError] = useState("");
  const [note, setNote] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  // Merges into the latest state instead of the form of this render, so two changes in one event
  // don't undo each other.
  const set = (change: Partial<ProgramForm>) => setForm((known) => ({ ...known, ...change }));
  // Worked out anew on each render, so the overlap check follows every change of the dates.
  const { from, until } = windowOf(form, zone);
  const { conflicts, setConflicts, isChecking } = useOverlapCheck({
    programId: program?.id ?? null,
    restaurantIds: form.restaurantIds,
    from,
    // An end that isn't chosen yet is checked as if there were none.
    until: form.isOngoing || form.end ? until : null,
  });
  // Goes by the chosen kind, not by the number of ticked restaurants. It decides whether the group
  // name is asked for.
  const isGroup = form.kind === "restaurant_group";
  const send = useFunctionForm(storedProgram(form, zone));

  // The form's own submit passes whether conflicts are listed, the extra footer button passes
  // true. That button is no submit button, so the browser's check of required fields doesn't run
  // for it; problemIn is the check both ways share.
  async function submitLoyaltyProgram(autoFix = false) {
    const problem = problemIn(form, zone);
    // Also clears the message of an earlier try once the form is in order.
    setError(problem ?? "");
    if (problem) return;
    setIsSaving(true);
    const { answer, error } = await send(async (changes) => {
      // The spread comes first, so the arguments named after it win over equal names in changes. A
      // null p_program_id stands for a new program.
      const reply = await supabase.rpc("save_loyalty_program", {
        ...changes,
        p_program_id: program?.id ?? null,
        p_auto_fix: autoFix,
        p_fix_strategy: "end_existing",
      });
      const answer = reply.data as Answer | null;
      // Where it overlaps with another one, nothing is stored.
      return { ...reply, answer, error: answer?.ok ? null : (reply.error ?? { message: FAILED }) };
    });
    setIsSaving(false);
    // No answer means the call itself failed, so the error is put into words and the dialog stays
    // open with the form as typed.
    if (!answer) return setError(describeRpcError(error, FAILED));
    // An overlap arrives as a regular answer with ok false, not as a failed call. The server's
    // list replaces the one from the live check, which brings up the conflict section and the
    // extra button.
    if (!answer.ok && answer.has_overlap) {
      setConflicts(answer.conflicts ?? []);
      setError(
        answer.message ||
          "Scheduling conflict detected: another active program is valid during this time window.",
      );
      return;
    }
    onSaved();
    onClose();
  }

  // Moves this program instead of ending the other one. The end is turned into the restaurant's
  // wall time because the start field holds local time without a zone: an end at 18:30 UTC becomes
  // midnight in a zone 5:30 ahead. The empty string satisfies the type, as Conflicts offers this
  // button just for programs with an end.
  function startAfter({ conflicting_program_name: name, conflicting_valid_until: end }: Conflict) {
    const start = wallTime(end ?? "", zone);
    // The new start changes the window on the next render, so the overlap check gets the shifted
    // dates without further help.
    set({ start });
    // The field's format puts a T between date and time, which is swapped for a space for reading.
    setNote(
      `Auto-fix applied: Start date adjusted to ${start.replace("T", " ")} right after "${name}" ends.`,
    );
  }

  // Ties several things together: the submit label, the extra footer button, the conflict section
  // and the value submit passes as autoFix.
  const hasConflicts = conflicts.length > 0;
  // A conflict takes precedence over the difference between new and existing.
  const submitLabel = hasConflicts
    ? "Save (Check Conflict)"
    : program
      ? "Update Program"
      : "Create Program";

  // Submit is also locked while the overlap check runs, so that it doesn't act on an outdated
  // list. Ticking "Ongoing" disables the end field but keeps its text in form.end, so unticking
  // brings the date back. The choice to end the other program just writes a note here; the request
  // itself is the autoFix flag sent on saving. The note stays until it is cleared by hand or
  // replaced by a newer one.
  return (
    <Modal
      open
      sheet
      onClose={onClose}
      title={program ? `✏️ Edit Loyalty Program: ${program.name}` : "⭐ New Loyalty Program"}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          <button type="button" className="btn" disabled={isSaving} onClick={onClose}>
            Cancel
          </button>
          {hasConflicts && (
            <button
              type="button"
              className="btn btn-success"
              disabled={isSaving}
              onClick={() => submitLoyaltyProgram(true)}
            >
              {isSaving ? "Resolving…" : "⚡ Save & Auto-Fix Overlap"}
            </button>
          )}
          <button
            type="submit"
            form={formId}
            className="btn btn-primary"
            disabled={isSaving || isChecking}
          >
            {isSaving ? "Saving…" : submitLabel}
          </button>
        </div>
      }
    >
      <form
        id={formId}
        className="grid grid-cols-1 gap-5"
        onSubmit={submits(() => submitLoyaltyProgram(hasConflicts))}
      >
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-4 py-2.5">
            {error}
          </p>
        )}
        {note && (
          <output className="tone-success flex items-center gap-3 rounded-xl px-4 py-2">
            <span className="flex-1">✓ {note}</span>
            <button
              type="button"
              className="btn btn-ghost btn-sm"
              aria-label="Clear the note"
              onClick={() => setNote("")}
            >
              ✕
            </button>
          </output>
        )}

        <fieldset className="grid min-w-0 grid-cols-1 gap-3">
          <legend className="label mb-2 flex flex-wrap items-center gap-2">
            🎯 Select Loyalty Program Tier
            <span className="chip">
              {isGroup ? "🏢 Tier 2: Multi-Restaurant Group" : "🏪 Tier 1: Single Restaurant"}
            </span>
          </legend>
          <div className="grid gap-2 sm:grid-cols-2">
            {KINDS.map(({ kind, title, note }) => (
              <button
                key={kind}
                type="button"
                aria-pressed={form.kind === kind}
                className={`focus-ring grid content-start rounded-2xl border-2 p-3 text-start ${form.kind === kind ? "border-brand-600 bg-brand-soft" : "border-line"}`}
                onClick={() => setForm((known) => withKind(known, kind, places))}
              >
                <strong className="block">{title}</strong>
                <span className="text-muted text-sm">{note}</span>
              </button>
            ))}
          </div>
          {isGroup && (
            <label className="label">
              Restaurant Group / Chain Name *
              <input
                className="input"
                placeholder={`e.g. ${SAMPLE_GROUP_NAME}`}
                value={form.groupName}
                onChange={(event) => set({ groupName: event.target.value })}
              />
              <span className="font-normal text-muted text-sm">
                Guests have one shared balance in a group program. The points they hold at a single
                restaurant wait there until the group program ends.
              </span>
            </label>
          )}
        </fieldset>

        <Field
          label="Program Name *"
          required
          placeholder={
            isGroup
              ? "e.g. Hospitality Group Club Rewards"
              : "e.g. Diwali Double Points / Standard VIP Rewards"
          }
          value={form.name}
          onChange={(event) => set({ name: event.target.value })}
        />
        <Field
          label="Description / Member Perk Summary (Optional)"
          placeholder="e.g. Earn 2x points on all food and drinks through the holiday week"
          value={form.description}
          onChange={(event) => set({ description: event.target.value })}
        />
        <div className="grid grid-cols-2 items-end gap-3 sm:grid-cols-4">
          <SelectField
            label="Status"
            className="col-span-2"
            value={form.status}
            onChange={(event) => set({ status: event.target.value })}
          >
            <option value="active">Active (Enforced during valid dates)</option>
            <option value="paused">Paused (Temporarily disabled)</option>
            <option value="draft">Draft</option>
          </SelectField>
          <NumberField
            label="Welcome Bonus Pts"
            min={0}
            value={form.welcomeBonus}
            onChange={(text) => set({ welcomeBonus: fittingNumber(text, POINTS) })}
          />
          <NumberField
            label="Birthday Bonus Pts"
            min={0}
            value={form.birthdayBonus}
            onChange={(text) => set({ birthdayBonus: fittingNumber(text, POINTS) })}
          />
        </div>

        <fieldset className="grid min-w-0 grid-cols-1 gap-2">
          <legend className="label mb-1">
            Applicable Restaurants ({form.restaurantIds.length} of {restaurants.length} selected)
          </legend>
          <p className="text-muted text-sm">
            Define which restaurants will run this loyalty program. You can select one, multiple, or
            all locations.
          </p>
          <div className="scroll-y grid max-h-64 gap-x-3 sm:grid-cols-2">
            {restaurants.map(({ id, name, currency }) => (
              <label key={id} className="flex min-h-11 items-center gap-3">
                <input
                  type="checkbox"
                  className="checkbox checkbox-primary"
                  checked={form.restaurantIds.includes(id)}
                  onChange={() => set({ restaurantIds: withRestaurant(form.restaurantIds, id) })}
                />
                <span className="min-w-0">
                  {name} <span className="text-muted">{currency}</span>
                </span>
              </label>
            ))}
          </div>
          {form.restaurantIds.length < restaurants.length && (
            <button
              type="button"
              className="btn btn-sm justify-self-start"
              onClick={() => set({ restaurantIds: restaurants.map(({ id }) => id) })}
            >
              Select All
            </button>
          )}
        </fieldset>

        <fieldset className="grid min-w-0 grid-cols-1 gap-2">
          <legend className="label mb-1">Validity Period (Date & Time)</legend>
          <p className="text-muted text-sm">
            Times in local timezone ({reference?.timezone || "Local"})
          </p>
          <div className="grid gap-3 sm:grid-cols-2">
            <Field
              label="Valid From (Date & Time) *"
              type="datetime-local"
              required
              value={form.start}
              onChange={(event) => set({ start: event.target.value })}
            />
            <Field
              label="Valid Until (Date & Time)"
              type="datetime-local"
              required={!form.isOngoing}
              disabled={form.isOngoing}
              value={form.end}
              onChange={(event) => set({ end: event.target.value })}
            />
          </div>
          <label className="flex min-h-11 items-center gap-3">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={form.isOngoing}
              onChange={(event) => set({ isOngoing: event.target.checked })}
            />
            Ongoing / No End Date
          </label>
        </fieldset>

        {hasConflicts && (
          <Conflicts
            conflicts={conflicts}
            zone={zone}
            onEndOther={({ conflicting_program_name: name }) =>
              setNote(
                `Auto-fix configured: "${name}" will end on ${form.start.replace("T", " ")} when this program begins.`,
              )
            }
            onStartAfter={startAfter}
          />
        )}

        <div className="grid gap-3 sm:grid-cols-3">
          <NumberField
            label={`Earn Rate (pts per 100 ${currency})`}
            hint={`e.g. 5 pts per 100 ${currency} spent`}
            min={1}
            max={100}
            value={form.earnPer100}
            onChange={(text) => set({ earnPer100: fittingNumber(text, { fallback: 1, min: 1 }) })}
          />
          <NumberField
            label={`1 Point Worth (${currency})`}
            hint={`1 pt = ${formatMoney(form.redeemValue, currency, locale)}`}
            min={0.01}
            value={form.redeemValue}
            onChange={(text) =>
              set({ redeemValue: fittingNumber(text, { fallback: 1, min: 0.01 }) })
            }
          />
          <NumberField
            label="Min Points to Redeem"
            hint="Threshold before bill discount"
            min={0}
            value={form.minRedeem}
            onChange={(text) => set({ minRedeem: fittingNumber(text, POINTS) })}
          />
        </div>
        <div>
          <label className="flex min-h-11 items-center gap-3">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={form.allowsPooling}
              onChange={(event) => set({ allowsPooling: event.target.checked })}
            />
            Allow pooling of loyalty points for a table bill
          </label>
          <p className="ps-9 text-muted text-sm">
            When enabled, multiple customers dining at the same table who have logged into their
            accounts can combine their points together towards paying the bill.
          </p>
        </div>
      </form>
    </Modal>
  );
}
