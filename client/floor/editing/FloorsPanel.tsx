/*
 * Lists the floors and lets the user add, rename, delete or switch between them. Each change is
 * written straight to floor_plans; on success changed is called for that table and a toast
 * confirms it. The list comes from the plans prop and is not altered here, so a new name shows
 * only when that prop is renewed. Backend errors go to onError, while refusals decided here appear
 * as toasts.
 */
import { useState } from "react";
import { addRow, changeRow, deleteRow } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import type { FloorPlan } from "../rows";
import type { Studio } from "./use-studio";

type Props = {
  studio: Studio;
  plans: readonly FloorPlan[];
  restaurantId: string;
  onSelectPlan: (id: string) => void;
  onError: (text: string | null) => void;
};

const REFUSAL = "Changing the floor plan requires a manager";

export function FloorsPanel({ studio, plans, restaurantId, onSelectPlan, onError }: Props) {
  const changed = useRecordsChanged();
  const [newName, setNewName] = useState("");
  const [isAdding, setIsAdding] = useState(false);
  const [renamed, setRenamed] = useState<FloorPlan | null>(null);
  // Counts over allTables, not just the floor on the board, since deletion has to be judged for
  // floors that are not open.
  const tablesOn = ({ id }: FloorPlan) =>
    studio.allTables.filter(({ floor_plan_id }) => floor_plan_id === id).length;

  // Adds a floor and moves the board to it. When the backend reports an error, the typed name
  // stays in the field for another try.
  async function createFloor() {
    const name = newName.trim();
    if (!name || isAdding) return;
    onError(null);
    setIsAdding(true);
    // The new floor goes to the end: with three floors numbered from 0 it gets 3.
    const row = { restaurant_id: restaurantId, name, sort_order: plans.length };
    const { data, error } = await addRow("floor_plans", row, REFUSAL);
    // Released before the error check, so the form can be used again after a refusal too.
    setIsAdding(false);
    if (error) return onError(error.message);
    setNewName("");
    // Awaited, unlike in renaming and deleting, because the next line selects a floor that the
    // present plans do not contain yet.
    await changed("floor_plans");
    if (data[0]) onSelectPlan(data[0].id);
    showToast(`Floor "${name}" created`);
  }

  // The form closes first, whatever comes of the write. A blank name or the old one then ends the
  // matter without a request, so a floor cannot be left nameless from here.
  async function renameFloor(floor: FloorPlan, text: string) {
    setRenamed(null);
    const name = text.trim();
    if (!name || name === floor.name) return;
    const { error } = await changeRow("floor_plans", floor.id, { name }, { refusal: REFUSAL });
    if (error) return onError(error.message);
    changed("floor_plans");
    showToast(`Renamed floor to "${name}"`);
  }

  // Two conditions are checked before the request: another floor must remain, and no table may
  // stand on this one. Its tables are not moved or deleted along with it.
  async function deleteFloor(floor: FloorPlan) {
    if (plans.length <= 1) return showToast("At least one floor plan is required.", "err");
    const tables = tablesOn(floor);
    if (tables > 0) {
      const text = `Move or delete the ${tables} table(s) on "${floor.name}" before deleting this floor.`;
      return showToast(text, "err");
    }
    const { error } = await deleteRow("floor_plans", floor.id, REFUSAL);
    if (error) return onError(error.message);
    // In this call plans still holds the deleted floor, hence the search for another id. The board
    // switches only if it was showing the deleted floor: of floors A, B and C, deleting the open A
    // leads to B.
    const next = plans.find(({ id }) => id !== floor.id);
    if (floor.id === studio.plan?.id && next) onSelectPlan(next.id);
    changed("floor_plans");
    showToast(`Floor "${floor.name}" deleted`);
  }

  return (
    <div className="grid gap-4">
      <form onSubmit={submits(createFloor)}>
        <Field
          label="+ New Floor / Dining Zone"
          placeholder="e.g. Terrace, Rooftop, VIP…"
          maxLength={60}
          value={newName}
          onChange={(event) => setNewName(event.target.value)}
        />
        <button
          type="submit"
          className="btn btn-primary mt-2 w-full"
          disabled={!newName.trim() || isAdding}
        >
          Add
        </button>
      </form>
      <section>
        <h3 className="mb-1 font-semibold">Existing Floors ({plans.length})</h3>
        <ul className="grid gap-1">
          {plans.map((floor) => {
            const isActive = floor.id === studio.plan?.id;
            const tables = tablesOn(floor);
            return (
              <li
                key={floor.id}
                className="flex items-center gap-1 rounded-xl border border-line p-1"
              >
                {renamed?.id === floor.id ? (
                  <RenameForm
                    name={floor.name}
                    onSave={(text) => renameFloor(floor, text)}
                    onCancel={() => setRenamed(null)}
                  />
                ) : (
                  <>
                    <button
                      type="button"
                      className="flex min-h-11 min-w-0 flex-1 items-center gap-2 px-1 text-start leading-tight"
                      aria-pressed={isActive}
                      onClick={() => {
                        onSelectPlan(floor.id);
                        // Picking a floor, even the one already open, lets go of whatever was
                        // selected on the board.
                        studio.clearSelection();
                      }}
                    >
                      <span
                        className={`size-3 shrink-0 rounded-full border-2 border-brand-600 ${isActive ? "bg-brand-600" : ""}`}
                      />
                      <span className="min-w-0">
                        <span className="block truncate font-semibold">{floor.name}</span>
                        <span className="text-muted text-sm">
                          {tables} {tables === 1 ? "table" : "tables"}
                        </span>
                      </span>
                    </button>
                    <button
                      type="button"
                      className="btn btn-sm btn-ghost"
                      aria-label={`Rename ${floor.name}`}
                      title="Rename floor"
                      onClick={() => setRenamed(floor)}
                    >
                      ✎
                    </button>
                    {plans.length > 1 && (
                      <button
                        type="button"
                        className="btn btn-sm btn-ghost"
                        aria-label={`Delete ${floor.name}`}
                        title={
                          tables > 0 ? "Remove tables first to delete floor" : "Delete empty floor"
                        }
                        onClick={() => deleteFloor(floor)}
                      >
                        🗑
                      </button>
                    )}
                  </>
                )}
              </li>
            );
          })}
        </ul>
      </section>
    </div>
  );
}

type RenameProps = { name: string; onSave: (name: string) => void; onCancel: () => void };

/**
 * Keeps its own draft, filled from name when it appears, so typing touches nothing outside until
 * the form is submitted. Escape closes it, and the draft is lost with it.
 */
function RenameForm({ name, onSave, onCancel }: RenameProps) {
  const [text, setText] = useState(name);
  return (
    <form
      className="flex w-full gap-1"
      onSubmit={(event) => {
        // The browser would otherwise load the page anew on submit.
        event.preventDefault();
        onSave(text);
      }}
    >
      <input
        // biome-ignore lint/a11y/noAutofocus: the pencil asked for it
        autoFocus
        className="input min-w-0 flex-1"
        aria-label="Floor name"
        maxLength={60}
        value={text}
        onChange={(event) => setText(event.target.value)}
        onKeyDown={(event) => event.key === "Escape" && onCancel()}
      />
      <button type="submit" className="btn btn-sm btn-primary">
        Save
      </button>
    </form>
  );
}
