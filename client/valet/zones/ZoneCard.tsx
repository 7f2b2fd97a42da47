/*
 * Draws one parking zone with its controls for moving, editing and switching it, and below them
 * its named bays with a form to add another. The card itself keeps only what is typed or opened
 * inside it; the zone, its bays and the edit mode come from the parent. Each write is handed to
 * `save` as a function, and where the answer is true the input is emptied or the form closed. New
 * values appear when the parent passes the zone and bays as read again.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRowForm } from "../../core/forms/row-form";
import { Icon } from "../../core/ui/Icon";
import { Switch } from "../../core/ui/Switch";
import { submits } from "../../core/ui/submits";
import { BayChip } from "./BayChip";
import { addBay, type SaveLayout, switchZone } from "./queries";
import { ToneSelect } from "./ToneSelect";
import { capacityOf, describeCapacity, type ValetBay, type ValetZone } from "./zones";

type Props = {
  zone: ValetZone;
  bays: readonly ValetBay[];
  /**
   * Held by the parent, which allows one zone in edit mode at a time.
   */
  isEdited: boolean;
  onEdit: (isEdited: boolean) => void;
  /** Absent where the zone can't move further. */
  onUp?: () => void;
  /**
   * Both handlers are also absent while a change is being saved, so a second move can't start from
   * an order that is about to be replaced. A missing handler disables its button.
   */
  onDown?: () => void;
  /**
   * True during any write made through the shared `save`, also one that began on another card.
   */
  isSaving: boolean;
  save: SaveLayout;
};

export function ZoneCard({ zone, bays, isEdited, onEdit, onUp, onDown, isSaving, save }: Props) {
  const [newBay, setNewBay] = useState("");
  // A single id, so at most one bay of this zone shows its rename form.
  const [renamedId, setRenamedId] = useState<string | null>(null);
  // Bays that are switched off stay in the list as chips but don't count here. `describeCapacity`
  // takes the larger of this number and the stored capacity: 3 active bays in a zone for 2 read as
  // "3 bays (3 named)".
  const activeBays = bays.filter(({ active }) => active).length;

  async function add() {
    const label = newBay.trim();
    // The field is emptied only once the bay is stored; after a refusal the label stays there to
    // be changed. A label of nothing but spaces doesn't get this far, as its button is disabled.
    if (await save(() => addBay(zone, label), `Bay "${label}" added to ${zone.name}`)) {
      setNewBay("");
    }
  }

  return (
    <section
      aria-label={zone.name}
      className={`grid min-w-0 gap-3 rounded-2xl border border-line p-4 ${zone.active ? "" : "kv-off"}`}
    >
      <header className="flex flex-wrap items-center gap-2">
        <div className="min-w-0 flex-1 basis-48">
          <h4 className={`chip tone-${zone.tone} max-w-full font-bold text-base`}>
            <span className="truncate">{zone.name}</span>
          </h4>
          <p className="text-muted text-sm">
            {describeCapacity(zone, activeBays)}
            {!zone.active && " · Inactive"}
          </p>
        </div>
        <div className="flex items-center gap-2">
          <button
            type="button"
            className="btn btn-sm"
            title="Move up"
            disabled={!onUp}
            onClick={onUp}
          >
            <Icon name="chevron-up" size={18} label={`Move ${zone.name} up`} />
          </button>
          <button
            type="button"
            className="btn btn-sm"
            title="Move down"
            disabled={!onDown}
            onClick={onDown}
          >
            <Icon name="chevron-down" size={18} label={`Move ${zone.name} down`} />
          </button>
          <button type="button" className="btn btn-sm" onClick={() => onEdit(!isEdited)}>
            {isEdited ? "Cancel" : "Edit"}
          </button>
          <Switch
            label={`${zone.name} active`}
            checked={zone.active}
            onChange={(active) =>
              save(
                () => switchZone(zone, active),
                `"${zone.name}" ${active ? "activated" : "deactivated"}`,
              )
            }
          />
        </div>
      </header>
      {isEdited && (
        <ZoneForm zone={zone} isSaving={isSaving} save={save} onSaved={() => onEdit(false)} />
      )}
      <p className="font-semibold text-sm">Named parking bays ({activeBays} active)</p>
      {bays.length > 0 && (
        <ul className="flex flex-wrap gap-2">
          {bays.map((bay) => (
            <BayChip
              key={bay.id}
              bay={bay}
              isRenamed={renamedId === bay.id}
              onRename={(isRenamed) => setRenamedId(isRenamed ? bay.id : null)}
              isSaving={isSaving}
              save={save}
            />
          ))}
        </ul>
      )}
      <form className="flex gap-2" onSubmit={submits(add)}>
        <input
          className="input min-w-0 max-w-64 flex-1"
          aria-label={`New bay label for ${zone.name}`}
          placeholder="Add bay (e.g. VIP-05)"
          maxLength={40}
          value={newBay}
          onChange={(event) => setNewBay(event.target.value)}
        />
        <button type="submit" className="btn" disabled={!newBay.trim() || isSaving}>
          Add bay
        </button>
      </form>
    </section>
  );
}

type ZoneFormProps = Pick<Props, "zone" | "isSaving" | "save"> & { onSaved: () => void };

function ZoneForm({ zone, isSaving, save, onSaved }: ZoneFormProps) {
  // These three are copies taken when the form opens. It is mounted only in edit mode, so Cancel
  // throws them away, and a fresh read of the zones in the meantime doesn't overwrite what is
  // being typed.
  const [name, setName] = useState(zone.name);
  const [capacity, setCapacity] = useState(String(zone.capacity));
  const [tone, setTone] = useState(zone.tone);

  // Built again at each render, so the hook below is handed the present inputs: " Porch " with
  // "6.7" becomes "Porch" with 6.
  const row = { name: name.trim(), capacity: capacityOf(capacity), tone };
  // A hook has to run at each render, so it is called here and not inside `saveZone`; the function
  // it returns does the writing later.
  const saveRow = useRowForm("valet_zones", zone, row);

  async function saveZone() {
    // `onSaved` leaves edit mode, which unmounts this form; after a failure it stays with its
    // inputs.
    if (await save(() => saveRow(), `Updated "${row.name}"`)) onSaved();
  }

  return (
    <form
      className="grid items-end gap-3 rounded-xl bg-sunk p-3 sm:grid-cols-3"
      onSubmit={submits(saveZone)}
    >
      <Field
        label="Zone name"
        maxLength={80}
        value={name}
        onChange={(event) => setName(event.target.value)}
      />
      <label className="label">
        Bay capacity
        <NumberInput min={0} max={2000} value={capacity} onChange={setCapacity} />
      </label>
      <ToneSelect label="Badge" value={tone} onChange={setTone} />
      <button
        type="submit"
        className="btn btn-primary justify-self-start"
        disabled={isSaving || !name.trim()}
      >
        {isSaving ? "Saving…" : "Save"}
      </button>
    </form>
  );
}
