/*
 * Shows a dish in full and lets the guest pick options, a quantity and a note before adding it to
 * the order. The picks live here as one set of option ids; the chosen options, the first unmet
 * requirement and the total are derived from it on every render. The footer shows either a reason
 * why the dish cannot be ordered or the stepper with the add button. Nothing reaches the cart
 * until onAdd is called.
 */
import { useState } from "react";
import { roundMoney } from "../../core/money";
import { Modal } from "../../core/ui/Modal";
import { DietBadge, DishMediaGallery, spiceLevelInfo, useDishTexts } from "../../menu/dish";
import { guestCartUnitPrice, MOST_PER_LINE } from "./cart";
import type { Money } from "./menu";
import { chosenOptions, isShort, missingGroup, pickHint, toggleOption } from "./options";
import type { DishOption, GuestCategory, GuestDish, OptionGroup } from "./queries";

type Props = {
  dish: GuestDish;
  category?: GuestCategory;
  money: Money;
  canOrder: boolean;
  /**
   * Called with the full option objects rather than their ids, and with the note trimmed.
   */
  onAdd: (mods: DishOption[], qty: number, note: string) => void;
  onClose: () => void;
};

/**
 * The modal is always open while this component is mounted, so the caller opens and closes it by
 * mounting and unmounting. Each mount starts with no options, a quantity of 1 and an empty note.
 */
export function GuestDishOptionsDialog(props: Props) {
  const { dish, category, money, canOrder, onAdd, onClose } = props;
  // One set serves all groups, so option ids have to be unique across the whole dish. It is
  // replaced on each toggle, never changed in place, since React compares the reference.
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  const [quantity, setQuantity] = useState(1);
  const [note, setNote] = useState("");

  const { name, description } = useDishTexts(dish);
  const spice = spiceLevelInfo(dish.spice_level);
  // A group without options could never be satisfied if it were required, and would block the add
  // button for good. Everything below works on this filtered list.
  const groups = dish.groups.filter(({ options }) => options.length > 0);
  const mods = chosenOptions(groups, chosen);
  const missing = missingGroup(groups, chosen);
  // Rounded after multiplying, because floating point leaves a tail: 1.1 * 3 is
  // 3.3000000000000003.
  const total = roundMoney(guestCartUnitPrice({ item: dish, mods }) * quantity);

  // Holds the text of the refusal, or false when the dish can be ordered. An unavailable dish is
  // named as such even if ordering is turned off as well.
  const refusal = !dish.available
    ? "Not available"
    : !canOrder && "Ordering from the table is turned off — please order with your waiter";
  // While a group is missing, the add button stays disabled and the line above it names that group
  // and how many options it needs. The stepper keeps working meanwhile.
  const orderBar = refusal ? (
    <button type="button" className="btn w-full" disabled>
      {refusal}
    </button>
  ) : (
    <div className="grid gap-2">
      {missing && (
        <p className="text-center font-semibold text-sm">
          {`“${missing.name}” is required — pick ${missing.min} option${missing.min > 1 ? "s" : ""} to add this dish.`}
        </p>
      )}
      <div className="flex items-center gap-3">
        <Stepper value={quantity} onChange={setQuantity} />
        <button
          type="button"
          className="btn kv-menu-btn btn-op flex-1 px-2 text-[0.9375rem]"
          disabled={Boolean(missing)}
          onClick={() => onAdd(mods, quantity, note.trim())}
        >
          Add to order · {money(total)}
        </button>
      </div>
    </div>
  );

  return (
    <Modal open onClose={onClose} title={name || "Item"} footer={orderBar}>
      <div className="grid gap-4">
        <DishMediaGallery item={{ ...dish, category: category?.name, color: category?.color }} />
        {dish.happy_hour_price !== null && (
          <p className="tone-success flex flex-wrap gap-x-2 rounded-xl px-3 py-2 font-semibold">
            {`🏷️ ${dish.offer_name || "Special Offer"} (${dish.happy_hour_discount}% off)`}
            <s className="font-normal">{money(dish.price)}</s>
            <b>{money(dish.happy_hour_price)}</b>
          </p>
        )}
        <div className="flex flex-wrap gap-2 empty:hidden">
          <DietBadge dietLabels={dish.diet_labels} size="sm" showDescription />
          {spice && (
            <span className="chip">
              {spice.icon} {spice.label}
            </span>
          )}
        </div>
        {description && <p className="whitespace-pre-line leading-relaxed">{description}</p>}
        {dish.allergens && dish.allergens.length > 0 && (
          <p className="font-semibold text-warning">⚠ Contains: {dish.allergens.join(", ")}</p>
        )}
        {groups.map((group) => (
          <OptionGroupPicker
            key={group.id}
            group={group}
            chosen={chosen}
            money={money}
            onToggle={(option) => setChosen(toggleOption(chosen, group, option))}
          />
        ))}
        {canOrder && (
          <label className="label">
            Note for the kitchen (optional)
            <input
              className="input"
              maxLength={200}
              placeholder="e.g. no onion, extra spicy"
              value={note}
              onChange={(event) => setNote(event.target.value)}
            />
          </label>
        )}
      </div>
    </Modal>
  );
}

type PickerProps = {
  group: OptionGroup;
  chosen: ReadonlySet<string>;
  money: Money;
  onToggle: (optionId: string) => void;
};

/**
 * Draws one group and reports taps; it keeps no state. What a tap does to the other options of the
 * group is decided by toggleOption in the parent.
 */
function OptionGroupPicker({ group, chosen, money, onToggle }: PickerProps) {
  // A group with min 1 and max 3 reads "required, up to 3", one with min 0 and max 1 just
  // "optional".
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
          // The extra price below is left out at 0. A surcharge gets a plus sign, while a negative
          // amount goes to money unchanged.
          const isChosen = chosen.has(id);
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

/**
 * Keeps the quantity between 1 and MOST_PER_LINE by disabling the button at each end. Comparing
 * for equality is enough because the value starts at 1 and moves in steps of one.
 */
function Stepper({ value, onChange }: { value: number; onChange: (value: number) => void }) {
  return (
    <div className="flex items-center">
      <button
        type="button"
        className="btn size-11 p-0 text-2xl"
        aria-label="Decrease quantity"
        disabled={value === 1}
        onClick={() => onChange(value - 1)}
      >
        −
      </button>
      <output className="min-w-9 text-center font-extrabold text-xl">{value}</output>
      <button
        type="button"
        className="btn size-11 p-0 text-2xl"
        aria-label="Increase quantity"
        disabled={value === MOST_PER_LINE}
        onClick={() => onChange(value + 1)}
      >
        +
      </button>
    </div>
  );
}
