/*
 * Lists the restaurant's tax categories, adds new ones and removes old ones, writing to the
 * database at once. The categories and the dishes that use them come together from the menu data.
 * After a successful write the change is announced, which is how the list is meant to catch up; no
 * copy of it is kept here. The form's two texts and the flag for a running insert are the local
 * state.
 */
import { useState } from "react";
import { Link } from "react-router";
import { addRow, deleteRow } from "../../core/backend/write";
import { counted } from "../../core/counted";
import { NumberInput } from "../../core/forms/NumberInput";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { useMenuData } from "../../menu";
import { SettingCard, type SettingCardStatus } from "../kit/SettingCard";
import { isTaxRate } from "./tax-rate";

type Props = { restaurant: Restaurant; status: SettingCardStatus };

/** Rates for dishes that are taxed differently from the rest. They are saved one by one. */
export function TaxCategories({ restaurant, status }: Props) {
  // The menu is undefined until it has loaded, so the code below has to tell that from a menu with
  // no categories: the "none yet" text needs a real, empty list.
  const { data: menu, isPending } = useMenuData(restaurant.id);
  const changed = useRecordsChanged();
  // The promise from confirm is answered in the dialog element, which therefore has to be rendered
  // at the end of the card.
  const { confirm, dialog } = useConfirm();
  const [name, setName] = useState("");
  // Text, not a number, so that an empty box differs from a rate of 0, which may well be entered.
  const [rate, setRate] = useState("");
  const [isAdding, setIsAdding] = useState(false);

  // Dishes are matched by the category's id, not by name. Without a loaded menu the count is 0.
  const dishesTaxedAs = (id: string) =>
    menu?.items.filter(({ tax_rate_id }) => tax_rate_id === id).length ?? 0;

  async function add() {
    // The same condition disables the button, so there is nothing to explain to the user here.
    if (!name.trim() || !rate.trim()) return;
    // Comes before the busy flag is set, so an early return can't leave the form locked.
    if (!isTaxRate(rate)) return showToast("Enter a valid tax percentage (0–100)", "err");
    setIsAdding(true);
    // " Alcohol " with "18" becomes the name "Alcohol" and the number 18.
    const row = { restaurant_id: restaurant.id, name: name.trim(), rate: Number(rate) };
    const { error } = await addRow("tax_rates", row);
    setIsAdding(false);
    // The typed name and rate are still in the form at this point, so a failed insert can be tried
    // again without retyping.
    if (error) return showToast(`Could not add tax rate: ${error.message}`, "err");
    setName("");
    setRate("");
    showToast(`Added tax category “${row.name}”`);
    // The write went to tax_rates, but the list on screen is part of the menu data, so the change
    // is announced for the menu items.
    changed("menu_items");
  }

  // Removes a category, asking first if dishes depend on it. Their number is taken when the button
  // is pressed and isn't counted again after the answer.
  async function remove(category: { id: string; name: string }) {
    const dishes = dishesTaxedAs(category.id);
    // Names the saved default rate, not one being typed in the card above. With three dishes and a
    // default of 5, the question says that 5% counts for them without the category.
    const question = `Dishes taxed as “${category.name}”: ${dishes}. Without it, ${restaurant.default_tax_rate}% counts for them.`;
    // With no dishes the count is 0 and the condition stops there, so an unused category goes
    // without a question. Declining ends here, before anything is deleted.
    if (dishes && !(await confirm(question, "Remove"))) return;
    const { error } = await deleteRow("tax_rates", category.id);
    // The category's name goes into the message because rows can be removed one after another, and
    // the user must see which one failed.
    if (error) return showToast(`Could not delete “${category.name}”: ${error.message}`, "err");
    showToast(`Removed “${category.name}”`);
    changed("menu_items");
  }

  return (
    <SettingCard
      id="tax-categories"
      icon="tag"
      title="Category-specific tax rates"
      status={status}
      impact={{
        what: "Optional overrides for dishes taxed differently from your default rate (e.g. Alcohol 18%, Packaged Goods 12%).",
        affects: ["Menu Dishes", "Itemised Tax Breakdown on Receipts"],
        preview: { label: "Assign on Menu", to: "/menu" },
      }}
    >
      {isPending && <LoadingRows rows={2} className="h-12" />}
      {menu?.taxRates.length === 0 && (
        <p className="text-muted text-sm">
          No custom tax categories yet — all dishes use the {restaurant.default_tax_rate}% default
          rate.
        </p>
      )}
      {menu && menu.taxRates.length > 0 && (
        <ul className="kv-list">
          {menu.taxRates.map((category) => (
            <li
              key={category.id}
              className="kv-list-row flex flex-wrap items-center gap-x-3 gap-y-1 px-3 py-2"
            >
              <span className="min-w-0 flex-[1_1_8rem] font-semibold" translate="no">
                {category.name}
              </span>
              <Uses dishes={dishesTaxedAs(category.id)} />
              <span className="chip tone-info">{category.rate}%</span>
              <button
                type="button"
                className="btn btn-ghost btn-sm"
                aria-label={`Remove tax rate ${category.name}`}
                onClick={() => remove(category)}
              >
                <Icon name="close" size={16} /> Remove
              </button>
            </li>
          ))}
        </ul>
      )}
      {menu?.taxRates.some(({ id }) => dishesTaxedAs(id) === 0) && (
        <p className="text-muted text-sm">
          Open each dish on the menu and choose its tax rate under “More options”.
        </p>
      )}
      <form onSubmit={submits(add)} className="flex flex-wrap gap-2">
        <input
          className="input min-w-0 flex-[2_1_12rem]"
          placeholder="Category name (e.g. Alcohol 18%)"
          aria-label="Tax category name"
          value={name}
          onChange={(event) => setName(event.target.value)}
        />
        <NumberInput
          min={0}
          max={100}
          className="input min-w-0 flex-[1_1_6rem]"
          placeholder="Rate %"
          aria-label="Tax category percentage"
          value={rate}
          onChange={setRate}
        />
        <button type="submit" className="btn" disabled={isAdding || !name.trim() || !rate.trim()}>
          <Icon name="plus" size={18} /> Add rate
        </button>
      </form>
      {dialog}
    </SettingCard>
  );
}

/** A name alone taxes nothing, not even where a category of the menu has the same one. */
function Uses({ dishes }: { dishes: number }) {
  // A category in use needs just the count; what follows is for one that still has no effect on a
  // bill.
  if (dishes > 0) return <span className="text-muted text-sm">{counted(dishes, "dish")}</span>;
  // The link leads to the menu because the assignment is stored on the dish, as its tax_rate_id,
  // and can't be made in this card.
  return (
    <>
      <span className="chip tone-warning">
        <Icon name="warning" size={14} /> No dish uses it yet
      </span>
      <Link className="btn btn-sm" to="/menu">
        Assign on Menu
      </Link>
    </>
  );
}
