/*
 * Shows the inputs for name, price and category. Their values come from editing.form and edits go
 * back through change as small patches, so nothing typed is kept in this component. Its one piece
 * of state is whether the category editor is open; a category made there becomes the dish's
 * category once it has been saved.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { NumberInput } from "../../core/forms/NumberInput";
import { currencySymbol } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { PlusSign } from "../../core/ui/PlusSign";
import type { MenuData } from "../menu-data";
import { CategoryEditor } from "../studio/CategoryEditor";
import { Section } from "./Section";
import type { DishEditing } from "./use-dish-editor";

type Props = {
  editing: DishEditing;
  data: MenuData;
  restaurant: Restaurant;
  /**
   * False locks the price of an existing dish only. A new dish can be given a price either way, as
   * it has none to keep to.
   */
  canEditPrice: boolean;
};

/** Name, price and category: with these a dish can be sold. */
export function DishDetails({ editing, data, restaurant, canEditPrice }: Props) {
  const { isNew, form, change } = editing;
  // The category editor is mounted only while this is true, so its own state starts afresh at each
  // opening.
  const [isAddingCategory, setIsAddingCategory] = useState(false);
  const changed = useRecordsChanged();

  return (
    <Section title="Dish details">
      <div className="grid gap-3 sm:grid-cols-[1fr_12rem]">
        <Field
          label="Name"
          autoFocus={isNew}
          placeholder="e.g. Butter Chicken"
          value={form.name}
          onChange={(event) => change({ name: event.target.value })}
        />
        <label className="label">
          Price
          <span className="relative">
            <span className="absolute inset-y-0 start-3.5 grid place-items-center font-normal text-muted">
              {currencySymbol(restaurant.currency, restaurant.locale)}
            </span>
            <NumberInput
              currency={restaurant.currency}
              className="input ps-10"
              min={0}
              placeholder="0.00"
              disabled={!canEditPrice && !isNew}
              value={form.price}
              onChange={(price) => change({ price })}
            />
          </span>
        </label>
      </div>
      <span className="font-semibold">Category</span>
      <div className="flex flex-wrap gap-2">
        {data.categories.map(({ id, name, color }) => (
          <button
            key={id}
            type="button"
            aria-pressed={form.categoryId === id}
            className="btn btn-sm rounded-full aria-pressed:border-brand-600 aria-pressed:bg-brand-soft aria-pressed:text-brand-text"
            onClick={() => change({ categoryId: id })}
          >
            <span className="size-2.5 rounded-full" style={{ backgroundColor: color }} />
            {name}
          </button>
        ))}
        <button
          type="button"
          className="btn btn-sm rounded-full"
          onClick={() => setIsAddingCategory(true)}
        >
          <PlusSign /> New category
        </button>
      </div>
      {isAddingCategory && (
        <CategoryEditor
          restaurantId={restaurant.id}
          category={null}
          categoryCount={data.categories.length}
          onClose={() => setIsAddingCategory(false)}
          onSaved={async (categoryId) => {
            // The change is announced and waited for before the dish gets the new category. Set
            // earlier, the id could name a category that data.categories does not list yet, and no
            // button would show as pressed. If the wait fails, the dish keeps its old category and
            // the editor stays open.
            await changed("menu_items");
            change({ categoryId });
            setIsAddingCategory(false);
          }}
        />
      )}
    </Section>
  );
}
