/*
 * Lets a venue fill its menu during setup by scanning, by starter pack or by typing a dish, or put
 * it off. The dishes shown come from the `venue` prop, not from local state: after a change,
 * `readAgain` invalidates the venue query and announces new menu items, and the fresh list arrives
 * through the props. `menuChoice` in the answers decides which panel is open. A locked menu
 * replaces the choices with a notice and drops the remove buttons, which leaves a read-only
 * preview.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { deleteRow } from "../../core/backend/write";
import { NumberInput } from "../../core/forms/NumberInput";
import { formatMoneySmart } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import { useConfirm } from "../../core/ui/use-confirm";
import { insertStarterDishes, insertTypedDish, type VenueSnapshot, venueKey } from "../queries";
import { localeForCurrency } from "../region";
import { STARTER_MENU_PACKS, starterDishPrice } from "../starter-menu";
import type { Assistant } from "../use-assistant";
import { Picture, RadioCards, StepPanel } from "./parts";
import { ScanMenu } from "./ScanMenu";

type Props = {
  assistant: Assistant;
  restaurant: Restaurant;
  venue: VenueSnapshot;
  isMenuLocked: boolean;
};
type Dish = VenueSnapshot["items"][number];

/**
 * Limits the preview only, while the chip counts the whole menu. With 14 dishes the list shows 10
 * and the line under it says "and 4 more".
 */
const SHOWN = 10;
/**
 * Wider than the starter packs, whose type knows no vegan. The form holds the diet as a plain
 * string, so this list is what limits the choice.
 */
const DIETS = [
  { value: "veg", label: "🟢 Veg" },
  { value: "non-veg", label: "🔴 Non-Veg" },
  { value: "egg", label: "🟡 Egg" },
  { value: "vegan", label: "🌱 Vegan" },
];

export function MenuStep({ assistant, restaurant, venue, isMenuLocked }: Props) {
  const { answers, change, step, steps } = assistant;
  const { currency, stations, menuChoice } = answers;
  const { items } = venue;
  const cache = useQueryClient();
  const recordsChanged = useRecordsChanged();
  const { confirm, dialog } = useConfirm();
  // Id of the pack being added, or null when idle. One value serves two ends: it disables every
  // pack button during an insert and marks the one that reads "Adding…".
  const [addingPack, setAddingPack] = useState<string | null>(null);
  // Covers the typed-dish form alone; packs are tracked by `addingPack`.
  const [isBusy, setIsBusy] = useState(false);
  /** What was on the menu before is somebody's work, and goes only after a question. */
  const [knownBefore] = useState(() => new Set(items.map(({ id }) => id)));
  // The price stays as typed text, which keeps an empty field distinct from a price of 0.
  const [dish, setDish] = useState({ category: "Mains", name: "", price: "", diet: "veg" });
  // Shared by both inserts and rebuilt on each render, so they follow the currency and stations
  // given in earlier steps.
  const place = { restaurantId: restaurant.id, currency, stations };
  // A missing or empty restaurant locale falls back to "en-GB" before the currency's locale is
  // worked out.
  const money = (amount: number) =>
    formatMoneySmart(amount, currency, localeForCurrency(currency, restaurant.locale || "en-GB"));

  // Refreshes the snapshot this step draws from and reports the change to `menu_items`. The joint
  // promise lets callers keep their buttons disabled until both are done; `ScanMenu` gets the same
  // function for after an import.
  const readAgain = () =>
    Promise.all([
      cache.invalidateQueries({ queryKey: venueKey(restaurant.id) }),
      recordsChanged("menu_items"),
    ]);

  async function addStarterPack(id: string) {
    setAddingPack(id);
    const { added, error } = await insertStarterDishes(place, id);
    // Also set when `added` is 0: a pack that was already on the menu still means the user chose
    // to add dishes now.
    if (!error) change({ menuChoice: "quick_add_now" });
    // Runs after an error too, so the preview shows what is really stored should part of the pack
    // have gone in. The buttons stay disabled until it is done.
    await readAgain();
    setAddingPack(null);
    if (error) return showToast(`Could not add starter dishes: ${error}`, "err");
    showToast(
      added
        ? `Added ${added} starter dishes — you can edit or rename them anytime!`
        : "Those starter dishes are already on your menu!",
    );
  }

  // Checks the form, inserts the dish, reads the menu again and only then clears the fields. A
  // failed check, an error or a duplicate returns early, so what was typed stays there to be
  // corrected.
  async function addOnboardingDish() {
    const price = Number(dish.price);
    // Comparing with NaN is false, so `!(price >= 0)` turns away "abc" as well as -1, while "0"
    // passes as a free dish. Blank text needs its own test because `Number("")` is 0.
    if (!dish.name.trim() || !dish.price.trim() || !(price >= 0)) {
      return showToast("Enter a dish name and valid price", "err");
    }
    setIsBusy(true);
    // The parsed number has to follow the spread, or the typed text would overwrite it.
    const { added, error } = await insertTypedDish(place, { ...dish, price });
    if (added) await readAgain();
    setIsBusy(false);
    if (error) return showToast(`Could not add dish: ${error}`, "err");
    // No error and nothing added means the name is already taken, which gets a message of its own.
    if (!added) return showToast(`“${dish.name.trim()}” is already on your menu`, "err");
    // Category and diet are kept so that several dishes of one section can be typed in a row. The
    // updater form works on the latest state, so a category changed during the insert is not lost.
    setDish((typed) => ({ ...typed, name: "", price: "" }));
    change({ menuChoice: "quick_add_now" });
    // `dish` is still the value captured at submit, so its name can be read after the form was
    // cleared.
    showToast(`Added "${dish.name.trim()}"`);
  }

  // Deletes one dish by id. It leaves the preview only once the menu has been read again, so after
  // a failed delete it is still listed.
  async function removeOnboardingDish({ id, name }: Dish) {
    const question = `Remove “${name}” from your menu? This can't be undone.`;
    // The question comes up only for dishes in `knownBefore`; one added since this step mounted
    // skips `confirm` and goes at once. Declining returns before anything is deleted.
    if (knownBefore.has(id) && !(await confirm(question, "Remove"))) return;
    const { error } = await deleteRow("menu_items", id);
    if (error) return showToast(error.message, "err");
    await readAgain();
  }

  const counted = `${items.length} ${items.length === 1 ? "dish" : "dishes"}`;
  // The step number is computed because the menu is fifth of six for an outlet but third of four
  // for a head office; `step` counts from 0. `dialog` is rendered at the end, outside the locked
  // and unlocked branches, as the question from `confirm` needs it on the page to appear.
  return (
    <StepPanel
      kicker={`Step ${step + 1} of ${steps.length}`}
      title="Would you like to add your menu now or later?"
      text="Scan a printed menu photo, tap a quick starter pack, or skip and add dishes later."
      beside={
        <div className="grid grid-cols-1 gap-4">
          <Picture
            name="menu"
            alt="Illustrated restaurant menu with coffee, pasta, salad and smartphone scanner"
          />
          <section className="card grid grid-cols-1 gap-2 p-4" aria-label="Current Menu Preview">
            <header className="flex items-center justify-between gap-2">
              <h3 className="font-bold">🍽️ Current Menu Preview</h3>
              <span className={`chip ${items.length ? "tone-success" : ""}`}>{counted}</span>
            </header>
            {items.length === 0 && (
              <p className="text-muted text-sm">
                No dishes added yet — pick a starter pack, scan a menu, or choose “Do Menu Later”.
              </p>
            )}
            <ul className="grid grid-cols-1 gap-1">
              {items.slice(0, SHOWN).map((item) => (
                <li key={item.id} className="flex items-center gap-2">
                  <span className="min-w-0 flex-1 truncate">{item.name}</span>
                  <span>{money(item.price)}</span>
                  {!isMenuLocked && (
                    <button
                      type="button"
                      className="btn btn-ghost btn-sm"
                      onClick={() => removeOnboardingDish(item)}
                    >
                      <Icon name="close" size={16} label={`Remove ${item.name}`} />
                    </button>
                  )}
                </li>
              ))}
            </ul>
            {items.length > SHOWN && (
              <p className="text-muted text-sm">and {items.length - SHOWN} more</p>
            )}
          </section>
        </div>
      }
    >
      {isMenuLocked ? (
        <p className="rounded-xl p-4 tone-info">
          ✓ Synced from Brand HQ: Your outlet already has {items.length} brand menu items ready for
          service! Click Next below.
        </p>
      ) : (
        <>
          <RadioCards
            label="Menu setup choice"
            question=""
            className="sm:grid-cols-3 lg:grid-cols-1 xl:grid-cols-3"
            value={menuChoice}
            onChange={(choice) => change({ menuChoice: choice })}
            options={[
              {
                value: "scan_now",
                title: "📸 Scan Paper Menu",
                text: "Take a photo or PDF — AI extracts dishes & prices",
              },
              {
                value: "quick_add_now",
                title: "⚡ Quick Add Now",
                text: "1-tap sample pack or add a few dishes in seconds",
              },
              {
                value: "later",
                title: "🕒 Do Menu Later",
                text: "Finish setup now & add your menu whenever ready",
              },
            ]}
          />
          {menuChoice === "scan_now" && <ScanMenu restaurant={restaurant} onImported={readAgain} />}
          {menuChoice === "quick_add_now" && (
            <>
              <div className="grid gap-2">
                <p className="font-bold">1-Tap Sample Starter Menu (editable anytime):</p>
                <div className="grid gap-2 sm:grid-cols-2">
                  {STARTER_MENU_PACKS.map(({ id, title, emoji, dishes }) => (
                    <button
                      key={id}
                      type="button"
                      disabled={addingPack !== null}
                      className="focus-ring flex items-center gap-3 rounded-2xl border-2 border-line p-3 text-start hover:bg-sunk disabled:opacity-60"
                      onClick={() => addStarterPack(id)}
                    >
                      <span className="text-3xl">{emoji}</span>
                      <span className="min-w-0 flex-1">
                        <span className="flex flex-wrap items-center justify-between gap-2 font-bold">
                          {title}
                          <span className="chip tone-primary">
                            {addingPack === id ? "Adding…" : `+ Add ${dishes.length}`}
                          </span>
                        </span>
                        <span className="block text-muted text-sm">
                          {dishes
                            .slice(0, 2)
                            .map((one) => `${one.name} (${money(starterDishPrice(one, currency))})`)
                            .join(" · ")}
                        </span>
                      </span>
                    </button>
                  ))}
                </div>
              </div>
              <form onSubmit={submits(addOnboardingDish)} className="grid gap-2">
                <p className="font-bold">Or type a dish of your own:</p>
                <div className="grid grid-cols-2 gap-2 sm:grid-cols-[1fr_2fr_1fr_1fr]">
                  <input
                    className="input"
                    aria-label="Category"
                    placeholder="Category"
                    list="onboarding-categories"
                    value={dish.category}
                    onChange={(event) => setDish({ ...dish, category: event.target.value })}
                  />
                  <datalist id="onboarding-categories">
                    {venue.categories.map(({ id, name }) => (
                      <option key={id} value={name} />
                    ))}
                  </datalist>
                  <input
                    className="input"
                    aria-label="Dish name"
                    placeholder="Dish name (e.g. Greek Salad)"
                    value={dish.name}
                    onChange={(event) => setDish({ ...dish, name: event.target.value })}
                  />
                  <NumberInput
                    currency={currency}
                    min={0}
                    aria-label="Price"
                    placeholder="Price"
                    value={dish.price}
                    onChange={(text) => setDish({ ...dish, price: text })}
                  />
                  <select
                    className="input"
                    aria-label="Diet"
                    value={dish.diet}
                    onChange={(event) => setDish({ ...dish, diet: event.target.value })}
                  >
                    {DIETS.map(({ value, label }) => (
                      <option key={value} value={value}>
                        {label}
                      </option>
                    ))}
                  </select>
                </div>
                <button type="submit" className="btn justify-self-start" disabled={isBusy}>
                  {isBusy ? "Adding dish…" : "Add Dish to Menu"}
                </button>
              </form>
            </>
          )}
          {menuChoice === "later" && (
            <div className="grid gap-1 rounded-xl bg-sunk p-4">
              <strong>🕒 Sounds great — we'll leave the menu for later!</strong>
              <p className="text-muted text-sm">
                Your tables, POS billing, kitchen stations, tax rules, and payment methods will all
                be ready now. Whenever you're ready, open Menu in the sidebar to scan a paper menu
                or add dishes.
              </p>
            </div>
          )}
        </>
      )}
      {dialog}
    </StepPanel>
  );
}
