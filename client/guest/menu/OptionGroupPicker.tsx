/*
 * Draws one group of options as buttons below a heading with the group's rules. It keeps no choice
 * of its own: the ids in chosen decide what looks pressed, and a press reports its id to the
 * owner.
 */
import type { OptionGroup } from "./dishes";
import type { Money } from "./menu-context";
import { isShort, pickHint } from "./options";

type Props = {
  group: OptionGroup;
  chosen: ReadonlySet<string>;
  money: Money;
  /**
   * Called for chosen options as well, so the owner has to handle both adding and removing.
   */
  onToggle: (optionId: string) => void;
};

export function OptionGroupPicker({ group, chosen, money, onToggle }: Props) {
  // A max of 0 means no limit, and neither 0 nor 1 is spelled out. A min of 1 with a max of 3
  // reads "required, up to 3".
  const rules = [group.min > 0 ? "required" : "optional", group.max > 1 && `up to ${group.max}`];
  return (
    <fieldset>
      <legend className="mb-1 font-bold">
        {group.name}
        <span className="font-normal text-muted text-sm">
          {" "}
          · {rules.filter(Boolean).join(", ")}
        </span>
      </legend>
      {isShort(group, chosen) && (
        <p className="mb-1 font-semibold text-sm text-warning">{pickHint(group)}</p>
      )}
      <div className="grid gap-2">
        {group.options.map(({ id, name, price_delta }) => {
          const isChosen = chosen.has(id);
          // A surcharge gets its plus sign here, a reduction relies on money for its sign, and a
          // difference of 0 shows nothing.
          return (
            <button
              key={id}
              type="button"
              aria-pressed={isChosen}
              onClick={() => onToggle(id)}
              className={`flex min-h-12 items-center gap-3 rounded-xl border-2 px-4 py-2 text-start ${
                isChosen ? "kv-menu-soft border-brand-600 font-bold" : "border-line"
              }`}
            >
              <span className="min-w-0 flex-1">
                {isChosen && "✓ "}
                {name}
              </span>
              {price_delta !== 0 && (
                <span>{price_delta > 0 ? `+${money(price_delta)}` : money(price_delta)}</span>
              )}
            </button>
          );
        })}
      </div>
    </fieldset>
  );
}
