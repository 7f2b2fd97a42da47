/*
 * Puts together the sheet in which a dish is added or edited. useDishEditor holds the form and
 * does the saving and removing; the sections below read that form and send their edits back
 * through change. The AI helper and the recalls are set up once here and handed down or asked
 * where needed. The footer shows the last error and saves only when the form can be saved, no save
 * is running and no upload is under way.
 */
import { useDeferredValue, useState } from "react";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { Modal } from "../../core/ui/Modal";
import { Switch } from "../../core/ui/Switch";
import type { Station } from "../../kitchen";
import type { MenuData } from "../menu-data";
import { useRecalledDishes } from "../recalled/use-recalled-dishes";
import { useDishAi } from "./ai/use-dish-ai";
import { DescriptionFields } from "./DescriptionFields";
import { DishAllergens } from "./DishAllergens";
import { DishDetails } from "./DishDetails";
import { DishExtras } from "./DishExtras";
import { DishMedia } from "./DishMedia";
import { canBeSaved, type DishStart } from "./dish-form";
import { DietAndSpice } from "./FoodFacts";
import { KitchenOptions } from "./KitchenOptions";
import { useDishEditor } from "./use-dish-editor";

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

export function DishEditor(props: Props) {
  // onSaved is not taken out here, because it reaches useDishEditor with the whole props.
  const { initial, data, restaurant, stations, canEditPrice, onClose } = props;
  // Decides whether Delete is shown, together with isNew: a dish that was never added has nothing
  // to delete.
  const { can } = useApp();
  const editing = useDishEditor(props);
  // change takes a patch or a function of the form. Translations use the function: when Hindi and
  // Korean arrive one after the other, the second is added to a form that already has the first,
  // whereas spreading this render's translations could drop it.
  const { isNew, form, change, isBusy, error } = editing;
  const ai = useDishAi(restaurant);
  const recalls = useRecalledDishes(restaurant);
  // Only changes the wording under the switch. Whether the dish may go back on sale is asked
  // separately, through mayPutBack.
  const recall = recalls.recallOf(initial);
  // Kept here and not in DishMedia because the save button needs it too. Anything but null blocks
  // saving, so a dish is not saved while its photo is still on the way.
  const [uploadStatus, setUploadStatus] = useState<string | null>(null);
  // A slow tablet shows the name's field at once, and what is further down when it is there.
  const isOpen = useDeferredValue(true, false);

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
              onClick={editing.remove}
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
            onClick={editing.save}
          >
            {isBusy ? "Saving…" : isNew ? "Add to menu" : "Save dish"}
          </button>
        </div>
      }
    >
      <div className="grid grid-cols-1 gap-7 pb-2">
        <DishDetails
          editing={editing}
          data={data}
          restaurant={restaurant}
          canEditPrice={canEditPrice}
        />
        <DietAndSpice
          diet={form.diet}
          onDiet={(diet) => change({ diet })}
          spice={form.spice}
          onSpice={(spice) => change({ spice })}
        />
        {isOpen && (
          <>
            <DishMedia
              editing={editing}
              ai={ai}
              uploadStatus={uploadStatus}
              onUploadStatus={setUploadStatus}
            />
            <DescriptionFields
              ai={ai}
              texts={{ name: form.name, description: form.description }}
              categoryName={data.categories.find(({ id }) => id === form.categoryId)?.name}
              onTexts={change}
              translations={form.translations}
              onTranslate={(language, texts) =>
                change((now) => ({ translations: { ...now.translations, [language]: texts } }))
              }
            />
            <DishAllergens editing={editing} ai={ai} />
            <DishExtras editing={editing} data={data} restaurant={restaurant} />

            <div className="card flex items-center justify-between gap-3">
              <span>
                <span className="block font-bold">
                  {form.available ? "Available to order" : "Not available"}
                </span>
                <span className="block text-muted text-sm">
                  {form.available
                    ? "Guests and staff can order it."
                    : recall
                      ? `⚠️ HQ recall: ${recall}`
                      : "Shown as “Not available” and can’t be ordered."}
                </span>
              </span>
              <Switch
                label="Available to order"
                checked={form.available}
                onChange={async (available) => {
                  // Switching off goes straight to the form. Switching on waits for mayPutBack
                  // first; if that says no, change is not called and the switch, which shows
                  // form.available, stays off.
                  if (!available || (await recalls.mayPutBack(initial))) change({ available });
                }}
              />
            </div>
            <KitchenOptions editing={editing} data={data} stations={stations} />
          </>
        )}
      </div>
      {editing.dialog}
      {recalls.dialog}
    </Modal>
  );
}
