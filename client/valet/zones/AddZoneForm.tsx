/*
 * Takes the name, capacity, colour and optional bay prefix of a new parking zone and sends them
 * off together. The inputs are kept as typed; on submit the name is trimmed and the capacity
 * becomes a number. The write itself is handed to the parent's `save`, which reports the outcome
 * and reads the layout again, so the form only learns whether it went through.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { submits } from "../../core/ui/submits";
import { addZone, type SaveLayout } from "./queries";
import { ToneSelect } from "./ToneSelect";
import { capacityOf, type ValetZone } from "./zones";

type Props = { restaurantId: string; save: SaveLayout };

export function AddZoneForm({ restaurantId, save }: Props) {
  const [name, setName] = useState("");
  // Text and not a number, so the field may be empty while somebody types. `capacityOf` converts
  // it on submit: "6" gives 6 and "" gives 0.
  const [capacity, setCapacity] = useState("6");
  const [bayPrefix, setBayPrefix] = useState("");
  const [tone, setTone] = useState<ValetZone["tone"]>("primary");
  // Belongs to this form alone: it locks the button against a second submit while the zone is
  // being added.
  const [isAdding, setIsAdding] = useState(false);

  async function add() {
    const zone = { name: name.trim(), capacity: capacityOf(capacity), tone, bayPrefix };
    setIsAdding(true);
    // The fields are emptied only after success, so a refused zone can be corrected and sent
    // again. Capacity and tone stay as they are for the next zone.
    if (await save(() => addZone(restaurantId, zone), `Zone "${zone.name}" created`)) {
      setName("");
      setBayPrefix("");
    }
    setIsAdding(false);
  }

  return (
    <form className="grid gap-3 rounded-2xl bg-sunk p-4" onSubmit={submits(add)}>
      <div>
        <h4 className="font-bold">Add parking zone</h4>
        <p className="text-muted text-sm">
          Create named parking areas (e.g. Front Porch, Basement B1, Overflow Lot) and set bay
          capacity.
        </p>
      </div>
      <div className="grid items-end gap-3 sm:grid-cols-2">
        <Field
          label="Zone name"
          placeholder="e.g. Basement Level 2"
          maxLength={80}
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <label className="label">
          Bay capacity
          <NumberInput min={0} max={2000} value={capacity} onChange={setCapacity} />
        </label>
        <Field
          label="Auto-create bay labels (optional)"
          placeholder="e.g. B2 (creates B2-01…)"
          maxLength={20}
          value={bayPrefix}
          onChange={(event) => setBayPrefix(event.target.value)}
        />
        <ToneSelect label="Colour badge" value={tone} onChange={setTone} />
      </div>
      <button
        type="submit"
        className="btn btn-primary justify-self-start"
        disabled={!name.trim() || isAdding}
      >
        {isAdding ? "Adding zone…" : "Add zone"}
      </button>
    </form>
  );
}
