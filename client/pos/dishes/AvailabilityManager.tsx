/*
 * Shows the whole menu in a modal where dishes can be searched, filtered and switched between
 * available and sold out. The menu comes from useMenuData and is narrowed on each render by three
 * pieces of local state: search words, category and availability. A tap on a row's button runs
 * toggle, which asks the recall hook first, then writes through useAvailabilitySwitch and reports
 * the result in a toast. Row keeps no state: it draws what it is handed, and a recall changes the
 * wording of its button.
 */
import { useState } from "react";
import { withCount } from "../../core/counted";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { isInventoryEnabled } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import {
  type Dish,
  DishMedia,
  type MenuCategory,
  useMenuData,
  useRecalledDishes,
} from "../../menu";
import { useAvailabilitySwitch } from "./availability";
import { NO_CATEGORY_COLOUR } from "./dish-filter";

type Props = { open: boolean; restaurant: Restaurant; onClose: () => void };

type Shown = "all" | "available" | "unavailable";

export function AvailabilityManager({ open, restaurant, onClose }: Props) {
  const { data: menu } = useMenuData(restaurant.id);
  // Until the menu is loaded both lists are empty, so the code below needs no check for it. Only
  // the counts on the pills still look at menu: they pass undefined then, not a 0 that would
  // suggest an empty menu.
  const { items, categories } = menu ?? { items: [], categories: [] };
  const [search, setSearch] = useState("");
  const [categoryId, setCategoryId] = useState("all");
  const [shown, setShown] = useState<Shown>("all");
  // Id of the dish whose switch is under way, undefined when there is none. There is room for one
  // id, so a second switch takes the place of the first.
  const [busyId, setBusyId] = useState<string>();
  const switchAvailability = useAvailabilitySwitch();
  const recalls = useRecalledDishes(restaurant);

  // Counted over the whole menu and not over what was found, so the pills keep their numbers while
  // somebody types. With 40 dishes of which 37 are available they carry 40, 37 and 3.
  const availableCount = items.filter(({ available }) => available).length;
  const filters: { id: Shown; label: string; tone: string }[] = [
    { id: "all", label: withCount("All Items", menu && items.length), tone: "btn-primary" },
    {
      id: "available",
      label: withCount("✓ Available", menu && availableCount),
      tone: "btn-success",
    },
    {
      id: "unavailable",
      label: withCount("🚫 Not Available", menu && items.length - availableCount),
      tone: "btn-danger",
    },
  ];
  // Drops one leading # so that a number can be typed as the row displays it: " #12 " becomes
  // "12". The test below looks for a part of the text, so this also finds number 112 or a
  // description with 12 in it.
  const words = search.trim().toLowerCase().replace(/^#/, "");
  // A dish must pass all three tests. For the pill "unavailable" the inner comparison gives false,
  // which keeps the dishes whose available is false. A missing number or description never
  // matches, while an empty search matches any name.
  const found = items.filter(
    (dish) =>
      (categoryId === "all" || dish.category_id === categoryId) &&
      (shown === "all" || dish.available === (shown === "available")) &&
      [dish.name, dish.item_number, dish.description].some((text) =>
        text?.toLowerCase().includes(words),
      ),
  );

  // Nothing is marked busy or written until mayPutBack has answered, and a false answer ends it
  // there.
  async function toggle(dish: Dish) {
    if (!(await recalls.mayPutBack(dish))) return;
    setBusyId(dish.id);
    const { available, failure } = await switchAvailability(dish);
    // Clears the mark only if it is still this dish's. If A is being written and B is tapped,
    // busyId holds B; when A comes back, B must keep its mark.
    setBusyId((busy) => (busy === dish.id ? undefined : busy));
    // failure has to be tested first: available is the state that was asked for and is filled in
    // even when the write failed.
    if (failure) showToast(`Failed to update item: ${failure}`, "err");
    else if (available) showToast(`✓ "${dish.name}" is now marked as Available`);
    else showToast(`🚫 "${dish.name}" is now marked as NOT Available`);
  }

  return (
    <Modal
      open={open}
      sheet
      onClose={onClose}
      title="Manage Menu Item Availability"
      footer={
        <div className="flex items-center justify-between gap-3">
          <span className="text-muted text-sm">
            Showing {found.length} of {items.length} dishes
          </span>
          <button type="button" className="btn" onClick={onClose}>
            Close
          </button>
        </div>
      }
    >
      <div className="grid gap-3">
        <p className="text-muted text-sm">
          Quickly 86 or restore dishes. Items marked as <strong>Not available</strong> remain
          visible on the menu with an explicit hint, but cannot be selected by guests or staff.
        </p>
        <div className="grid gap-2 sm:grid-cols-[1fr_14rem]">
          <input
            type="search"
            className="input"
            aria-label="Search items"
            placeholder="Search items by name or #number…"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
          <select
            className="input"
            aria-label="Category"
            value={categoryId}
            onChange={(event) => setCategoryId(event.target.value)}
          >
            <option value="all">All Categories</option>
            {categories.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
              </option>
            ))}
          </select>
        </div>
        <div className="kv-pill-rail">
          {filters.map(({ id, label, tone }) => (
            <button
              key={id}
              type="button"
              aria-pressed={shown === id}
              className={`btn btn-sm ${shown === id ? tone : ""}`}
              onClick={() => setShown(id)}
            >
              {label}
            </button>
          ))}
        </div>
        {found.length === 0 && (
          <p className="py-8 text-center text-muted">No items match your filter criteria.</p>
        )}
        <ul className="kv-list">
          {found.map((dish) => (
            <Row
              key={dish.id}
              dish={dish}
              restaurant={restaurant}
              category={categories.find(({ id }) => id === dish.category_id)}
              isBusy={busyId === dish.id}
              recall={recalls.recallOf(dish)}
              onToggle={() => toggle(dish)}
            />
          ))}
        </ul>
      </div>
      {recalls.dialog}
    </Modal>
  );
}

type RowProps = {
  dish: Dish;
  restaurant: Restaurant;
  category: MenuCategory | undefined;
  isBusy: boolean;
  /** What the head office has recalled, where that is why the dish is off. */
  recall: string | undefined;
  onToggle: () => void;
};

function Row({ dish, restaurant, category, isBusy, recall, onToggle }: RowProps) {
  const colour = category?.color ?? NO_CATEGORY_COLOUR;
  // The category name may be undefined here; the filter(Boolean) below takes it out before
  // joining, so no separator is left hanging.
  const facts = [formatMoney(dish.price, restaurant.currency, restaurant.locale), category?.name];
  // Compared with null and not by truth, so that a dish with none left still says "stock: 0".
  if (isInventoryEnabled(restaurant) && dish.stock_qty !== null)
    facts.push(`stock: ${dish.stock_qty}`);
  return (
    <li
      className={`kv-list-row flex flex-wrap items-center gap-3 p-2.5 ${dish.available ? "" : "tone-danger"}`}
    >
      <span className="relative size-14 shrink-0 overflow-hidden rounded-xl">
        <DishMedia
          path={dish.image_path}
          images={dish.images}
          videos={dish.videos}
          name={dish.name}
          category={category?.name}
          color={colour}
          className={`size-14 ${dish.available ? "" : "opacity-50 grayscale"}`}
        />
        {!dish.available && (
          <span className="absolute inset-x-0 bottom-0 bg-red-700 text-center font-bold text-[0.6875rem] text-white">
            86'D
          </span>
        )}
      </span>
      <span className="min-w-0 flex-1 basis-40">
        <span className="flex items-center gap-2">
          <span
            title={category?.name ?? "Uncategorised"}
            className="size-2.5 shrink-0 rounded-full"
            style={{ backgroundColor: colour }}
          />
          <strong translate="no" className="truncate">
            {dish.name}
          </strong>
          {dish.item_number && <span className="text-muted text-sm">#{dish.item_number}</span>}
        </span>
        <span className="block text-muted text-sm">{facts.filter(Boolean).join(" · ")}</span>
        {recall && <strong className="block text-sm">{`⚠️ HQ recall: ${recall}`}</strong>}
      </span>
      <span
        className={`chip max-sm:hidden ${dish.available ? "tone-success" : "tone-danger-solid"}`}
      >
        {dish.available ? "✓ Available" : "🚫 Not available"}
      </span>
      <button
        type="button"
        className="btn btn-sm max-sm:flex-1"
        title={`Mark this item as ${dish.available ? "Not available" : "Available"}`}
        disabled={isBusy}
        onClick={onToggle}
      >
        {isBusy
          ? "Updating…"
          : dish.available
            ? "Mark not available"
            : recall
              ? "⚠️ Put back…"
              : "✓ Mark available"}
      </button>
    </li>
  );
}
