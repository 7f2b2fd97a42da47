/*
 * Shows one dish in full and collects what the guest wants of it. useDishChoice holds the chosen
 * options, quantity and note and derives the total and the group that still lacks a choice; the
 * pickers and fields below write back to it. The footer hands the result to onAdd, so this dialog
 * itself never changes the cart and reads it only for the limit per line.
 */
import { clearAllergens } from "../../core/allergens";
import { Field } from "../../core/forms/Field";
import { Modal } from "../../core/ui/Modal";
import { AskUs, DietBadge, DishMediaGallery, spiceLevelInfo, useDishTexts } from "../../menu/dish";
import type { DishOption, GuestCategory, GuestDish } from "./dishes";
import { useGuestMenu } from "./menu-context";
import { OptionGroupPicker } from "./OptionGroupPicker";
import { useDishChoice } from "./options";
import { QuantityStepper } from "./QuantityStepper";

type Props = {
  dish: GuestDish;
  category?: GuestCategory;
  /** What the button says while nothing can be ordered here. */
  orderingOff: string;
  /**
   * Gets the note trimmed, and is not called while a required group lacks options.
   */
  onAdd: (mods: DishOption[], qty: number, note: string) => void;
  onClose: () => void;
};

export function GuestDishOptionsDialog(props: Props) {
  const { dish, category, orderingOff, onAdd, onClose } = props;
  const { money, canOrder, cart, isStore } = useGuestMenu();
  const { groups, missing, mods, ...choice } = useDishChoice(dish, { isPreset: isStore });
  const { name, description } = useDishTexts(dish);
  const spice = spiceLevelInfo(dish.spice_level);
  // A dish without a list counts as having an empty one, which leaves the "Contains" line out.
  // AskUs below is given the list unfiltered.
  const allergens = clearAllergens(dish.allergens ?? []);

  // An unavailable dish says so even where ordering is off. The text in orderingOff must not be
  // empty, because a falsy refusal brings up the order bar.
  const refusal = !dish.available ? "Not available" : !canOrder && orderingOff;
  // While a group is missing, its name and minimum are shown and the button is disabled: a minimum
  // of 2 reads "pick 2 options". The stepper gets the cart's limit because cart.add caps a
  // quantity only when it joins an existing line. In the store there is no stepper, so the
  // quantity stays as useDishChoice gives it.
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
        {!isStore && (
          <QuantityStepper
            value={choice.quantity}
            most={cart.mostPerLine}
            onChange={choice.setQuantity}
          />
        )}
        <button
          type="button"
          className="btn kv-menu-btn btn-op flex-1 px-2 text-[0.9375rem]"
          disabled={Boolean(missing)}
          onClick={() => onAdd(mods, choice.quantity, choice.note.trim())}
        >
          {isStore ? "Add to Cart" : "Add to order"} · {money(choice.total)}
        </button>
      </div>
    </div>
  );

  // Open for as long as it is rendered, so the caller closes it by no longer rendering it. The
  // note field appears only where ordering is possible.
  return (
    <Modal open onClose={onClose} title={name || "Item"} footer={orderBar}>
      <div className="grid gap-4">
        <DishMediaGallery item={{ ...dish, category: category?.name, color: category?.color }} />
        {typeof dish.happy_hour_price === "number" && (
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
        {allergens.length > 0 && (
          <p className="font-semibold text-warning">⚠ Contains: {allergens.join(", ")}</p>
        )}
        <AskUs allergens={dish.allergens} />
        {groups.map((group) => (
          <OptionGroupPicker
            key={group.id}
            group={group}
            chosen={choice.chosen}
            money={money}
            onToggle={(option) => choice.toggle(group, option)}
          />
        ))}
        {canOrder && (
          <Field
            label={isStore ? "Kitchen note (optional)" : "Note for the kitchen (optional)"}
            maxLength={200}
            placeholder={isStore ? "e.g. Less spicy, no onions" : "e.g. no onion, extra spicy"}
            value={choice.note}
            onChange={(event) => choice.setNote(event.target.value)}
          />
        )}
      </div>
    </Modal>
  );
}
