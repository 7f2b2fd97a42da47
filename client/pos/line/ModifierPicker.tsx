/*
 * Lets somebody pick extras group by group and hands them over in one go. The choice maps a
 * group's id to the ids chosen in it; `toggleExtra` works out the next choice on each tap, and
 * `isComplete` keeps the button disabled until each group is satisfied. Nothing leaves the
 * component before it is confirmed.
 */
import { useState } from "react";
import type { Extra, ExtrasGroup } from "../../menu";
import { type ExtrasChoice, groupRule, isComplete, toggleExtra } from "./extras-choice";

/**
 * The extras must carry the id of this very group, since a tap is passed on with the group but
 * looked up by the extra's `group_id`.
 */
export type ModifierGroupEntry = { group: ExtrasGroup; mods: readonly Extra[] };

type Props = {
  groups: readonly ModifierGroupEntry[];
  money: (amount: number) => string;
  onConfirm: (chosen: Extra[]) => void;
};

/**
 * The chosen extras are passed on in the order of the lists, not of the taps. With no groups at
 * all, the button is enabled and confirms an empty list.
 */
export function ModifierPicker({ groups, money, onConfirm }: Props) {
  // Lives as long as the component is mounted, so the next dish needs a fresh mount to begin
  // without extras.
  const [choice, setChoice] = useState<ExtrasChoice>({});
  // A group that has no entry in the choice yet counts as having nothing chosen.
  const isChosen = ({ id, group_id }: Extra) => choice[group_id]?.includes(id) ?? false;

  return (
    <div className="grid gap-5">
      {groups.map(({ group, mods }) => (
        <fieldset key={group.id} className="grid gap-2">
          <legend className="mb-2 font-bold">
            {group.name} <span className="font-normal text-muted">{groupRule(group)}</span>
          </legend>
          <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
            {mods.map((mod) => (
              <button
                key={mod.id}
                type="button"
                aria-pressed={isChosen(mod)}
                className={`btn min-h-14 flex-col gap-0.5 ${isChosen(mod) ? "btn-primary" : ""}`}
                onClick={() => setChoice(toggleExtra(choice, group, mod.id))}
              >
                {mod.name}
                {mod.price_delta !== 0 && (
                  <span className="font-medium text-sm">+{money(mod.price_delta)}</span>
                )}
              </button>
            ))}
          </div>
        </fieldset>
      ))}
      <div className="kv-action-bar sticky bottom-0 bg-surface pt-2 pb-1">
        <button
          type="button"
          className="btn btn-primary btn-op w-full"
          disabled={!groups.every(({ group }) => isComplete(choice, group))}
          onClick={() => onConfirm(groups.flatMap(({ mods }) => mods.filter(isChosen)))}
        >
          Add to ticket
        </button>
      </div>
    </div>
  );
}
