/*
 * Edits one group of extras as a single form and saves or deletes it on the server. The group is
 * copied into the form once, on opening, and all inputs change only that copy. On every render the
 * form is turned into the values that would be stored; these decide whether the save button is
 * enabled and are what save sends. The parent is told after the server has agreed, while an error
 * stays in the form with everything that was typed.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { deleteRow } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { useOpenedForm } from "../../core/forms/row-form";
import { currencySymbol } from "../../core/money";
import { newId } from "../../core/new-id";
import { PlusSign } from "../../core/ui/PlusSign";
import { useConfirm } from "../../core/ui/use-confirm";
import type { Extra, ExtrasGroup } from "../menu-data";
import {
  EXTRAS_PRESETS,
  emptyOption,
  FEWEST_OF_SEVERAL,
  formFromPreset,
  MOST_OF_SEVERAL,
  type OptionRow,
  openExtrasForm,
  shownExtras,
  storedExtras,
} from "./extras-form";

type Props = {
  restaurantId: string;
  /** Null for a new one. */
  group: ExtrasGroup | null;
  options: readonly Extra[];
  currency: string;
  locale: string;
  /**
   * Save waits for this promise, so the button stays busy until the parent has finished its own
   * work.
   */
  onSaved: (groupId: string) => Promise<void>;
  onCancel: () => void;
  onDeleted: (groupId: string) => void;
};

/** One group of choices, with its options and its limits. */
export function ExtrasEditor({
  restaurantId,
  group,
  options,
  currency,
  locale,
  onSaved,
  onCancel,
  onDeleted,
}: Props) {
  // Known before the first save, so that a save sent twice makes one group.
  const [id] = useState(() => group?.id ?? newId());
  // Kept as they were on opening. The parent can pass a new array on each render, and the form and
  // the values to store have to start from the same options even when the menu is reread
  // meanwhile.
  const [opened] = useState(options);
  // Runs on the first render only. A different group passed later would not reach the form, so the
  // editor must be mounted anew for each group, as the picker does by returning to the list in
  // between.
  const [form, setForm] = useState(() => openExtrasForm(group, opened));
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  // The dialog has to be in the rendered output for confirm to show its question, which is why it
  // stands at the end of the markup.
  const { confirm, dialog } = useConfirm();

  // Merges into the latest form, so a change of one field leaves the others alone. Switching from
  // several to just one therefore keeps the number of "Up to", which is there again on switching
  // back.
  const change = (changes: Partial<typeof form>) => setForm((old) => ({ ...old, ...changes }));
  // Changes the option at a position and reuses the other rows as they are. The row keeps its id,
  // which is its key in the list, so the input isn't rebuilt and keeps the focus while someone
  // types.
  const changeOption = (place: number, changes: Partial<OptionRow>) =>
    change({
      options: form.options.map((row, at) => (at === place ? { ...row, ...changes } : row)),
    });
  const symbol = currencySymbol(currency, locale);
  // Worked out on each render, so the button judges what would be sent and not what is typed: it
  // stays disabled while there is no name or no option left to store.
  const stored = storedExtras(form, opened);
  // Called on each render like any hook, with the current values in the form shownExtras gives
  // them.
  const send = useOpenedForm(shownExtras(stored));

  async function save() {
    setIsBusy(true);
    // Clears the message of an earlier attempt, so that an old error doesn't stand beside the new
    // try.
    setError(null);
    // The group and its options go in one call. For a new group p_shown is null, as there was
    // nothing to show before; for an existing one it is the value the callback receives.
    const { error } = await send(({ shown }) =>
      supabase.rpc("save_extras_group", {
        p_restaurant: restaurantId,
        p_group: id,
        ...stored,
        p_shown: group && shown,
      }),
    );
    // After an error the parent isn't told, so the editor stays open and the form can be sent
    // again with the same id.
    if (error) setError(error.message);
    else await onSaved(id);
    // Comes after both outcomes: a refused save must leave the button usable.
    setIsBusy(false);
  }

  // Its button is rendered only for an existing group, so id is the group's own here and the name
  // in the question is there.
  async function remove() {
    const question = `Delete “${group?.name}”? It is removed from every dish that uses it.`;
    // Declining ends it before anything is sent.
    if (!(await confirm(question, "Delete"))) return;
    const refusal = "Changing the menu requires a manager";
    const { error } = await deleteRow("modifier_groups", id, refusal);
    // The parent drops the id from its selection only once the deletion has succeeded.
    if (error) setError(error.message);
    else onDeleted(id);
  }

  // The presets appear only for a new group and replace the whole form, including what was typed,
  // but not the id. The buttons beside "Up to" are disabled at the two limits, which keeps the
  // steps within them. The last remaining option can't be removed, so there is always a row to
  // type in. Rows are keyed and removed by id, not by position, so taking out the second of three
  // leaves the third with its own inputs.
  return (
    <div className="grid gap-5 pb-2">
      {!group && (
        <div className="grid gap-2">
          <span className="font-semibold">Start from</span>
          <div className="flex flex-wrap gap-2">
            {EXTRAS_PRESETS.map((preset) => (
              <button
                key={preset.label}
                type="button"
                className="btn btn-sm"
                onClick={() => setForm(formFromPreset(preset))}
              >
                {preset.label}
              </button>
            ))}
          </div>
        </div>
      )}
      <Field
        label="Name"
        placeholder="e.g. Extra toppings, Size, Sauce"
        value={form.name}
        onChange={(event) => change({ name: event.target.value })}
      />

      <div className="grid gap-2">
        <span className="font-semibold">Guests can choose</span>
        <div
          role="radiogroup"
          aria-label="How many options guests can choose"
          className="grid grid-cols-2 gap-2"
        >
          {[
            { several: false, title: "🔘 Just one", hint: "e.g. size" },
            { several: true, title: "☑️ Several", hint: "e.g. toppings" },
          ].map(({ several, title, hint }) => (
            // biome-ignore lint/a11y/useSemanticElements: a whole tile is pressed, not a small circle
            <button
              key={title}
              type="button"
              role="radio"
              aria-checked={form.several === several}
              className="btn flex-col gap-0 py-2 aria-checked:border-brand-600 aria-checked:bg-brand-soft aria-checked:text-brand-text"
              onClick={() => change({ several })}
            >
              {title}
              <span className="font-normal text-muted text-sm">{hint}</span>
            </button>
          ))}
        </div>
        <div className="flex flex-wrap items-center justify-between gap-3">
          {form.several && (
            <span className="flex items-center gap-2">
              Up to
              <button
                type="button"
                className="btn px-4"
                aria-label="Fewer"
                disabled={form.upTo <= FEWEST_OF_SEVERAL}
                onClick={() => change({ upTo: form.upTo - 1 })}
              >
                −
              </button>
              <output className="min-w-6 text-center font-bold text-lg">{form.upTo}</output>
              <button
                type="button"
                className="btn px-4"
                aria-label="More"
                disabled={form.upTo >= MOST_OF_SEVERAL}
                onClick={() => change({ upTo: form.upTo + 1 })}
              >
                <PlusSign />
              </button>
            </span>
          )}
          <label className="flex min-h-11 items-center gap-2 font-semibold">
            <input
              type="checkbox"
              className="checkbox checkbox-primary"
              checked={form.required}
              onChange={(event) => change({ required: event.target.checked })}
            />
            Guest must choose
          </label>
        </div>
      </div>

      <div className="grid gap-2">
        <span>
          <span className="font-semibold">Options</span>{" "}
          <span className="text-muted">— leave price empty if free</span>
        </span>
        {form.options.map((row, place) => (
          <div key={row.id} className="flex items-center gap-2">
            <input
              className="input min-w-0 flex-1"
              aria-label={`Option ${place + 1} name`}
              placeholder={`Option ${place + 1}`}
              value={row.name}
              onChange={(event) => changeOption(place, { name: event.target.value })}
            />
            <span className="shrink-0 text-muted">+{symbol}</span>
            <NumberInput
              currency={currency}
              className="input w-24"
              min={0}
              placeholder="0"
              aria-label={`Option ${place + 1} extra price`}
              value={row.price}
              onChange={(text) => changeOption(place, { price: text })}
            />
            <button
              type="button"
              className="btn btn-ghost px-3"
              aria-label={`Remove option ${place + 1}`}
              disabled={form.options.length === 1}
              onClick={() => change({ options: form.options.filter(({ id }) => id !== row.id) })}
            >
              ✕
            </button>
          </div>
        ))}
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          onClick={() => change({ options: [...form.options, emptyOption()] })}
        >
          <PlusSign /> Add option
        </button>
      </div>

      {error && (
        <p role="alert" className="font-semibold text-danger">
          {error}
        </p>
      )}
      <div className="flex gap-2">
        <button type="button" className="btn" onClick={onCancel}>
          Back
        </button>
        <button
          type="button"
          className="btn btn-primary flex-1"
          disabled={!stored.p_name || stored.p_options.length === 0 || isBusy}
          aria-busy={isBusy}
          onClick={save}
        >
          {isBusy ? "Saving…" : group ? "Save extras" : "Create extras"}
        </button>
      </div>
      {group && (
        <button
          type="button"
          className="btn btn-ghost justify-self-center text-danger"
          onClick={remove}
        >
          Delete this extras group
        </button>
      )}
      {dialog}
    </div>
  );
}
