import { useDeferredValue, useState } from "react";
import { AiSetupNotice } from "../../ai";
import { NumberInput } from "../../core/forms/NumberInput";
import { currencySymbol } from "../../core/money";
import { newId } from "../../core/new-id";
import { useRecordsChanged } from "../../core/records/changes";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { isInventoryEnabled } from "../../core/session/settings-sections";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { Switch } from "../../core/ui/Switch";
import { useConfirm } from "../../core/ui/use-confirm";
import type { Station } from "../../kitchen";
import { DishExtrasPicker } from "../extras/DishExtrasPicker";
import { extrasGroupSummary } from "../extras/extras-form";
import type { MenuData } from "../menu-data";
import { CategoryEditor } from "../studio/CategoryEditor";
import { AiButton } from "./ai/AiButton";
import { AllergenSuggestion, type Suggestion } from "./ai/AllergenSuggestion";
import { MediaStudio } from "./ai/MediaStudio";
import { useDishAi, useDraft } from "./ai/use-dish-ai";
import { DescriptionFields } from "./DescriptionFields";
import { DishMediaPanel } from "./DishMediaPanel";
import {
  canBeSaved,
  type DishStart,
  dishFault,
  openDishForm,
  type RecipeLine,
  recipeFault,
} from "./dish-form";
import { Allergens, DietAndSpice } from "./FoodFacts";
import { MediaUpload } from "./MediaUpload";
import { addMedia, removeMedia, selectMedia } from "./media-state";
import { deleteDish, saveDish, useRecipe, useStockItems } from "./queries";
import { RecipeFields } from "./RecipeFields";
import { Section } from "./Section";

type Props = {
  /** The dish to edit, or what a new one starts with. */
  initial: DishStart;
  data: MenuData;
  restaurant: Restaurant;
  stations: readonly Station[];
  /** Outlets may have to keep to the prices of their head office. */
  canEditPrice: boolean;
  onClose: () => void;
  /** The form stays until this is done: whoever opens the dish again must find it as it was saved. */
  onSaved: () => Promise<void>;
};

export function DishEditor({
  initial,
  data,
  restaurant,
  stations,
  canEditPrice,
  onClose,
  onSaved,
}: Props) {
  const { can } = useApp();
  const isNew = !initial.id;
  // Uploads carry the dish's id, so a new dish has one before it is saved.
  const [dishId] = useState(() => initial.id ?? newId());
  const [openedExtras] = useState(() =>
    data.links.filter(({ item_id }) => item_id === initial.id).map(({ group_id }) => group_id),
  );
  const [form, setForm] = useState(() => openDishForm(initial, openedExtras, stations[0]?.code));
  const [uploadStatus, setUploadStatus] = useState<string | null>(null);
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [isPickingExtras, setIsPickingExtras] = useState(false);
  const [isAddingCategory, setIsAddingCategory] = useState(false);
  const changed = useRecordsChanged();
  const { confirm, dialog } = useConfirm();
  // A slow tablet shows the name's field at once, and what is further down when it is there.
  const isOpen = useDeferredValue(true, false);

  const ai = useDishAi(restaurant);
  const allergenCheck = useDraft<Suggestion>();

  const isStockTracked = isInventoryEnabled(restaurant);
  const stockItems = useStockItems(restaurant.id, isStockTracked);
  const storedRecipe = useRecipe(initial.id, isStockTracked);
  const [recipe, setRecipe] = useState<RecipeLine[]>();

  const change = (changes: Partial<typeof form>) => setForm((old) => ({ ...old, ...changes }));
  const linked = data.groups.filter(({ id }) => form.extras.includes(id));

  /** What a person chose stays; nobody reads a suggestion against the recipe twice. */
  function applySuggestion({ allergens, diet, spice }: Suggestion) {
    change({ allergens, diet: form.diet ?? diet, spice: form.spice ?? spice });
    allergenCheck.setDraft(null);
    showToast("Allergen suggestion applied to form — verify ingredients before saving");
  }

  /** Keeps the form open when something went wrong. */
  async function finish(write: () => Promise<string | null>, success: string) {
    setIsBusy(true);
    setError(null);
    const failure = await write();
    if (failure) setError(failure);
    else {
      showToast(success);
      await onSaved();
    }
    setIsBusy(false);
  }
  function save() {
    const fault = dishFault(initial, form) ?? recipeFault(recipe);
    if (fault) return setError(fault);
    finish(
      () =>
        saveDish({
          restaurantId: restaurant.id,
          dishId,
          dish: initial,
          form,
          openedExtras,
          recipe,
        }),
      isNew ? "Dish added to the menu" : "Dish saved",
    );
  }
  async function remove() {
    const question = `Delete “${initial.name}” from the menu? This can't be undone.`;
    if (await confirm(question, "Delete")) finish(() => deleteDish(dishId), "Dish deleted");
  }

  return (
    <Modal
      open
      sheet
      onClose={onClose}
      title={isNew ? "New dish" : `Edit · ${initial.name}`}
      footer={
        <div className="flex flex-wrap gap-2">
          {error && (
            <p role="alert" className="tone-danger w-full rounded-xl px-3 py-2 font-semibold">
              {error}
            </p>
          )}
          {!isNew && can("menu") && (
            <button
              type="button"
              className="btn btn-ghost text-danger"
              aria-label="Delete dish"
              title="Delete dish"
              onClick={remove}
            >
              Delete
            </button>
          )}
          <button type="button" className="btn ms-auto" onClick={onClose}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-primary min-w-36"
            disabled={!canBeSaved(form) || isBusy || uploadStatus !== null}
            aria-busy={isBusy}
            onClick={save}
          >
            {isBusy ? "Saving…" : isNew ? "Add to menu" : "Save dish"}
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-7 pb-2">
        <AiSetupNotice
          availability={ai.availability}
          label="AI dish assistant is unavailable"
          compact
        />
        <Section title="Dish details">
          <div className="grid gap-3 sm:grid-cols-[1fr_12rem]">
            <label className="label">
              Name
              <input
                className="input"
                // biome-ignore lint/a11y/noAutofocus: a new dish begins with its name
                autoFocus={isNew}
                placeholder="e.g. Butter Chicken"
                value={form.name}
                onChange={(event) => change({ name: event.target.value })}
              />
            </label>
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
                  onChange={(text) => change({ price: text })}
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
        </Section>

        <DietAndSpice
          diet={form.diet}
          onDiet={(diet) => change({ diet })}
          spice={form.spice}
          onSpice={(spice) => change({ spice })}
        />

        {isOpen && (
          <>
            <Section
              title="Photos & videos"
              hint={
                form.media.cover
                  ? "The starred cover photo or video is shown on the menu (cover videos play after 2s in Card view)."
                  : undefined
              }
            >
              <DishMediaPanel
                name={form.name}
                media={form.media}
                canDelete={can("menu")}
                onSelect={(path) => change({ media: selectMedia(form.media, path) })}
                onSetCover={(cover) => change({ media: { ...form.media, cover } })}
                onRemove={(path) => change({ media: removeMedia(form.media, path) })}
              />
              <MediaUpload
                restaurantId={restaurant.id}
                dishId={dishId}
                status={uploadStatus}
                onStatus={setUploadStatus}
                onUploaded={(kind, paths) =>
                  setForm((old) => ({ ...old, media: addMedia(old.media, kind, paths) }))
                }
              />
              <MediaStudio
                ai={ai}
                dishId={dishId}
                isNew={isNew}
                name={form.name}
                description={form.description}
                diet={form.diet}
                media={form.media}
                onMedia={(media) => change({ media })}
              />
            </Section>

            <DescriptionFields
              ai={ai}
              texts={{ name: form.name, description: form.description }}
              categoryName={data.categories.find(({ id }) => id === form.categoryId)?.name}
              onTexts={change}
              translations={form.translations}
              onTranslate={(language, texts) =>
                // An AI's translation arrives late: what was typed meanwhile stays.
                setForm((old) => ({
                  ...old,
                  translations: { ...old.translations, [language]: texts },
                }))
              }
            />

            <Allergens
              allergens={form.allergens}
              onAllergens={(allergens) => change({ allergens })}
              action={
                <AiButton
                  label="Suggest allergens"
                  busyLabel="Suggesting…"
                  isBusy={allergenCheck.isBusy}
                  disabled={!ai.availability.available}
                  onClick={() =>
                    allergenCheck.make(() =>
                      ai.ask("allergen_suggest", {
                        name: form.name,
                        description: form.description,
                      }),
                    )
                  }
                />
              }
            >
              {allergenCheck.draft && (
                <AllergenSuggestion
                  suggestion={allergenCheck.draft}
                  onApply={() => allergenCheck.draft && applySuggestion(allergenCheck.draft)}
                  onDiscard={() => allergenCheck.setDraft(null)}
                />
              )}
            </Allergens>

            <button
              type="button"
              className="card flex items-center gap-3 text-start"
              onClick={() => setIsPickingExtras(true)}
            >
              <span className="min-w-0 flex-1">
                <span className="block font-bold">Extras</span>
                <span className="block text-muted text-sm">
                  {linked
                    .map((group) => `${group.name} (${extrasGroupSummary(group)})`)
                    .join(" · ") || "Size, toppings, sides… — tap to add"}
                </span>
              </span>
              {linked.length > 0 && <span className="badge badge-brand">{linked.length}</span>}
              <span aria-hidden>›</span>
            </button>

            <div className="card flex items-center justify-between gap-3">
              <span>
                <span className="block font-bold">
                  {form.available ? "Available to order" : "Not available"}
                </span>
                <span className="block text-muted text-sm">
                  {form.available
                    ? "Guests and staff can order it."
                    : "Shown as “Not available” and can’t be ordered."}
                </span>
              </span>
              <Switch
                label="Available to order"
                checked={form.available}
                onChange={(available) => change({ available })}
              />
            </div>

            <details className="card">
              <summary className="min-h-8 font-bold">More options & recipe ingredients</summary>
              <div className="mt-4 grid gap-4 sm:grid-cols-2">
                <label className="label">
                  Kitchen station
                  <select
                    className="input"
                    value={form.station}
                    onChange={(event) => change({ station: event.target.value })}
                  >
                    {!stations.some(({ code }) => code === form.station) && (
                      <option value={form.station}>{form.station}</option>
                    )}
                    {stations.map(({ code, name, icon }) => (
                      <option key={code} value={code}>
                        {icon} {name}
                      </option>
                    ))}
                  </select>
                </label>
                <label className="label">
                  Tax rate
                  <select
                    className="input"
                    value={form.taxRateId}
                    onChange={(event) => change({ taxRateId: event.target.value })}
                  >
                    <option value="">Restaurant default</option>
                    {data.taxRates.map(({ id, name }) => (
                      <option key={id} value={id}>
                        {name}
                      </option>
                    ))}
                  </select>
                </label>
                <label className="label">
                  Prep time (min)
                  <NumberInput
                    decimals={0}
                    min={0}
                    value={form.prepMinutes}
                    onChange={(text) => change({ prepMinutes: text })}
                  />
                </label>
                <label className="label">
                  Item number
                  <input
                    className="input"
                    value={form.itemNumber}
                    onChange={(event) => change({ itemNumber: event.target.value })}
                  />
                </label>
                {isStockTracked && (
                  <RecipeFields
                    stockItems={stockItems}
                    stockQty={form.stockQty}
                    onStockQty={(stockQty) => change({ stockQty })}
                    recipe={recipe ?? storedRecipe}
                    onRecipe={setRecipe}
                  />
                )}
              </div>
            </details>
          </>
        )}
      </div>

      <DishExtrasPicker
        open={isPickingExtras}
        onClose={() => setIsPickingExtras(false)}
        data={data}
        restaurant={restaurant}
        selected={form.extras}
        onChange={(extras) => change({ extras })}
      />
      {isAddingCategory && (
        <CategoryEditor
          restaurantId={restaurant.id}
          category={null}
          categoryCount={data.categories.length}
          onClose={() => setIsAddingCategory(false)}
          onSaved={async (categoryId) => {
            await changed("menu");
            change({ categoryId });
            setIsAddingCategory(false);
          }}
        />
      )}
      {dialog}
    </Modal>
  );
}
