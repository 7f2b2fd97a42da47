/*
 * Shows the groups of extras as switches for one dish, and swaps the list for an editor when a
 * group is made or changed. The selection belongs to the parent: each change hands it a whole new
 * list of ids, and the switches follow when that comes back as a prop. Only which group is being
 * edited is kept here. After a save or a deletion the menu is reread, the selection is adjusted
 * and the list returns.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import type { ExtrasGroup, MenuData } from "../menu-data";
import { ExtrasEditor } from "./ExtrasEditor";
import { extrasGroupSummary } from "./extras-form";

type Props = {
  open: boolean;
  onClose: () => void;
  data: MenuData;
  restaurant: { id: string; currency: string; locale: string };
  /** The ids of the groups offered with the dish. */
  selected: readonly string[];
  /**
   * Gets the complete new selection, not just the id that changed.
   */
  onChange: (selected: string[]) => void;
};

/** Switches groups of choices on and off for one dish, and makes new ones. */
export function DishExtrasPicker({ open, onClose, data, restaurant, selected, onChange }: Props) {
  const changed = useRecordsChanged();
  // Null makes a new group, undefined shows the list.
  const [edited, edit] = useState<ExtrasGroup | null>();
  const { currency, locale } = restaurant;
  const optionsOf = (group: ExtrasGroup) =>
    data.modifiers.filter(({ group_id }) => group_id === group.id);
  // Used before adding an id as well as for removing it, so that no id is in the selection twice.
  const without = (id: string) => selected.filter((other) => other !== id);
  const reread = () => changed("menu_items");

  // Going back to the list before closing matters because this state can outlive the closed
  // window: otherwise the next opening would start in the editor. What was typed there and not
  // saved is lost.
  function close() {
    edit(undefined);
    onClose();
  }

  // Compared with undefined on purpose. A plain truth test would take the null of a new group for
  // "nothing edited" and show the list.
  if (edited !== undefined) {
    return (
      <Modal
        open={open}
        sheet
        onClose={close}
        title={edited ? `Edit “${edited.name}”` : "New extras"}
      >
        <ExtrasEditor
          restaurantId={restaurant.id}
          group={edited}
          options={edited ? optionsOf(edited) : []}
          currency={currency}
          locale={locale}
          onCancel={() => edit(undefined)}
          onSaved={async (id) => {
            // The selection changes only once the reread has finished, and the editor stays busy
            // until then.
            await reread();
            // A saved group is switched on, even if it was off when it was opened for editing, and
            // moves to the end: a, b, c becomes a, c, b after b is saved.
            onChange([...without(id), id]);
            showToast("✓ Extras saved");
            edit(undefined);
          }}
          onDeleted={(id) => {
            // The id leaves the selection at once, without waiting for the reread, so the dish no
            // longer refers to the deleted group.
            onChange(without(id));
            reread();
            edit(undefined);
          }}
        />
      </Modal>
    );
  }
  return (
    <Modal
      open={open}
      sheet
      onClose={close}
      title="➕ Extras for this dish"
      footer={
        <button type="button" className="btn btn-primary w-full" onClick={close}>
          Done · {selected.length} selected
        </button>
      }
    >
      <div className="grid gap-3 pb-2">
        <p className="text-muted">
          Extras are choices guests can add to this dish — like size, toppings, sides or sauces. Tap
          to switch them on or off.
        </p>
        {data.groups.length === 0 && <p>No extras yet — create the first one.</p>}
        {data.groups.map((group) => {
          const isOn = selected.includes(group.id);
          // A price of zero or none shows just the name; any other adds a plus sign and the amount
          // in the restaurant's currency.
          const options = optionsOf(group).map(({ name, price_delta }) =>
            price_delta ? `${name} +${formatMoney(price_delta, currency, locale)}` : name,
          );
          return (
            <div key={group.id} className="kv-list-row flex items-center pe-2">
              <button
                type="button"
                role="switch"
                aria-checked={isOn}
                className="group flex min-w-0 flex-1 items-center gap-3 p-3 text-start"
                onClick={() => onChange(isOn ? without(group.id) : [...selected, group.id])}
              >
                <span
                  aria-hidden
                  className="grid size-6 shrink-0 place-items-center rounded-md border-2 border-line-strong text-transparent group-aria-checked:border-brand-600 group-aria-checked:bg-brand-600 group-aria-checked:text-on-brand"
                >
                  ✓
                </span>
                <span className="min-w-0">
                  <strong>{group.name}</strong>
                  <span className="text-muted"> · {extrasGroupSummary(group)}</span>
                  <span className="block text-muted text-sm">
                    {options.join(" · ") || "No options yet"}
                  </span>
                </span>
              </button>
              <button type="button" className="btn btn-sm" onClick={() => edit(group)}>
                Edit
              </button>
            </div>
          );
        })}
        <button type="button" className="btn" onClick={() => edit(null)}>
          <PlusSign /> Create new extras
        </button>
      </div>
    </Modal>
  );
}
