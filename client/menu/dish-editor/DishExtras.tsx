/*
 * Shows which extras groups a dish has, as one button that opens the picker. The form holds only
 * the ids, so names and summaries are looked up in the menu data. Choices made in the picker go
 * straight into the form.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { DishExtrasPicker } from "../extras/DishExtrasPicker";
import { extrasGroupSummary } from "../extras/extras-form";
import type { MenuData } from "../menu-data";
import type { DishEditing } from "./use-dish-editor";

type Props = { editing: DishEditing; data: MenuData; restaurant: Restaurant };

export function DishExtras({ editing, data, restaurant }: Props) {
  const { form, change } = editing;
  const [isPicking, setIsPicking] = useState(false);
  // Follows the order of data.groups, not of the ids: groups A, B, C with extras [C, A] read "A ·
  // C" with a badge of 2. An id without a group is neither listed nor counted.
  const linked = data.groups.filter(({ id }) => form.extras.includes(id));
  return (
    <>
      <button
        type="button"
        className="card flex items-center gap-3 text-start"
        onClick={() => setIsPicking(true)}
      >
        <span className="min-w-0 flex-1">
          <span className="block font-bold">Extras</span>
          <span className="block text-muted text-sm">
            {linked.map((group) => `${group.name} (${extrasGroupSummary(group)})`).join(" · ") ||
              "Size, toppings, sides… — tap to add"}
          </span>
        </span>
        {linked.length > 0 && <span className="badge badge-brand">{linked.length}</span>}
        <span aria-hidden>›</span>
      </button>
      <DishExtrasPicker
        open={isPicking}
        onClose={() => setIsPicking(false)}
        data={data}
        restaurant={restaurant}
        selected={form.extras}
        onChange={(extras) => change({ extras })}
      />
    </>
  );
}
