/*
 * Shows one dish of the terminal's menu in one of two dialogs: its facts, or the choice of its
 * options. The parent's `opened` says which, and with how many to begin. Both hand the dish to
 * `addDish` from the context, which either puts it in the cart or, for a dish with options that
 * haven't been asked for, has the parent switch from the first dialog to the second. That call
 * also closes the dialog, so the dialogs themselves call `onClose` only when the guest turns away.
 */
import { useState } from "react";
import { Field } from "../../core/forms/Field";
import { useInterfaceLanguage } from "../../core/language/interface-language";
import { isPlainObject } from "../../core/plain-object";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import {
  AskUs,
  DietBadge,
  DishMediaGallery,
  dishMediaList,
  translateUiText,
  useDishTexts,
} from "../../menu/dish";
import type { GuestCategory, GuestDish } from "../menu/dishes";
import { useGuestMenu } from "../menu/menu-context";
import { OptionGroupPicker } from "../menu/OptionGroupPicker";
import { useDishChoice } from "../menu/options";
import { allergenNotice, capitalized } from "./dish-facts";
import type { KioskDish } from "./queries";
import { Stepper } from "./Stepper";

/**
 * `qty` matters to the options only; the details begin at 1. `dish` is looked up by the parent and
 * is undefined when the menu no longer has it.
 */
type Props = {
  dish?: KioskDish;
  categories: readonly GuestCategory[];
  opened?: { as: "details" | "options"; qty: number };
  onClose: () => void;
};

/** What a dish is, and what a guest wants of it. */
export function DishDialogs({ dish, categories, opened, onClose }: Props) {
  // A dish that leaves the menu takes its dialog with it, even while `opened` is still set.
  if (!dish || !opened) return null;
  // Both dialogs are keyed by the dish, because quantity, note and choices are their state:
  // another dish has to begin with fresh ones.
  if (opened.as === "options") {
    return <OptionsDialog key={dish.id} dish={dish} quantity={opened.qty} onClose={onClose} />;
  }
  const category = categories.find(({ id }) => id === dish.category_id);
  return <DetailsDialog key={dish.id} dish={dish} category={category} onClose={onClose} />;
}

type OptionsProps = { dish: KioskDish; quantity: number; onClose: () => void };

function OptionsDialog({ dish, quantity, onClose }: OptionsProps) {
  const { money, addDish } = useGuestMenu();
  const { name } = useDishTexts(dish);
  // Begins with the first option of every group that requires one, and with the quantity from
  // before: 3 set in the details are still 3 here.
  const choice = useDishChoice(dish, { isPreset: true, quantity });
  const { groups, missing, mods } = choice;

  // The button isn't disabled while a choice is missing; the tap says what is missing, and the
  // dialog stays with all that was chosen. The preset takes one option per group, so a group with
  // a minimum of 2 is still short at first, as 1 < 2.
  function add() {
    if (missing) {
      showToast(`Please choose at least ${missing.min} option for ${missing.name}`, "err");
      return;
    }
    // `mods` is an array even when nothing was chosen. That tells `addDish` that the guest has
    // been asked; undefined would open this dialog again.
    addDish(dish, mods, choice.quantity, choice.note.trim());
  }
  return (
    <Modal
      open
      onClose={onClose}
      title={`Customize ${name}`}
      closeLabel="Close customization"
      footer={
        <div className="flex items-center gap-3">
          <Stepper name={name} value={choice.quantity} least={1} onChange={choice.setQuantity} />
          <button type="button" className="btn kv-menu-btn btn-op flex-1 px-2" onClick={add}>
            {`Add to Order · ${money(choice.total)}`}
          </button>
        </div>
      }
    >
      <div className="grid gap-4 pb-2">
        {groups.map((group) => (
          <OptionGroupPicker
            key={group.id}
            group={group}
            chosen={choice.chosen}
            money={money}
            onToggle={(option) => choice.toggle(group, option)}
          />
        ))}
        <Field
          label="Kitchen Note (Optional)"
          maxLength={200}
          placeholder="e.g. No onions, extra spicy…"
          value={choice.note}
          onChange={({ target }) => choice.setNote(target.value)}
        />
      </div>
    </Modal>
  );
}

/**
 * An unknown level gives undefined, and the dish then shows no spice at all, which differs from 0,
 * "Not Spicy". Level 1 reads index 0, "Mild", and level 3 index 2, "Spicy"; level 4 finds nothing
 * at index 3 and falls to "Extra Hot", as does anything higher.
 */
function spiceLabel(level: number | null | undefined) {
  if (level === null || level === undefined) return;
  if (level <= 0) return "Not Spicy";
  return ["🌶️ Mild", "🌶️🌶️ Medium", "🌶️🌶️🌶️ Spicy"][level - 1] ?? "🌶️🌶️🌶️🌶️ Extra Hot";
}

/** Translations of the dish lie among them, too, and are no facts about it. */
function attributesOf({ attributes }: GuestDish): [string, string][] {
  if (!isPlainObject(attributes)) return [];
  // Nested values are written as JSON. Null and blank texts end as "" and are dropped, while false
  // and 0 stay, as the texts "false" and "0". So { origin: " Goa ", note: null } leaves one pair,
  // with the value "Goa".
  return Object.entries(attributes)
    .filter(([key]) => key !== "translations")
    .map(([key, value]): [string, string] => [
      capitalized(key),
      typeof value === "object" && value ? JSON.stringify(value) : String(value ?? "").trim(),
    ])
    .filter(([, value]) => value);
}

type DetailsProps = { dish: KioskDish; category?: GuestCategory; onClose: () => void };

function DetailsDialog({ dish, category, onClose }: DetailsProps) {
  const { money, addDish } = useGuestMenu();
  const [language] = useInterfaceLanguage();
  const { name, description } = useDishTexts(dish);
  const [quantity, setQuantity] = useState(1);
  // With `??` a happy hour price of 0 counts as a price; only a missing one falls back to the
  // usual. What options add isn't in it, and comes in with the options dialog.
  const price = dish.happy_hour_price ?? dish.price;
  // Empty groups are left out by the same rule that `addDish` applies, so the button says
  // "Customize" exactly when the tap leads to the options.
  const groups = dish.groups.filter(({ options }) => options.length > 0);
  const spice = spiceLabel(dish.spice_level);
  const allergens = allergenNotice(dish.allergens);
  const media = dishMediaList(dish);
  const photos = media.filter(({ type }) => type === "photo").length;
  // Whatever isn't a photo is counted as a video.
  const videos = media.length - photos;
  // Entries without a value are skipped when drawn. `Boolean` keeps a prep time of 0 from getting
  // through as the number 0, which React would print. Any station other than "bar" is shown as the
  // kitchen.
  const facts: [string, string | false | undefined][] = [
    ["Prep Time", Boolean(dish.prep_minutes) && `⏱️ ~${dish.prep_minutes} mins`],
    ["Prepared At", dish.station && (dish.station === "bar" ? "🍹 Bar & Drinks" : "🍳 Kitchen")],
    ["Spice Level", spice],
    ...attributesOf(dish),
  ];

  return (
    <Modal
      open
      onClose={onClose}
      title={name}
      closeLabel="Close dish details"
      footer={
        <div className="flex items-center gap-3">
          <Stepper name="quantity" value={quantity} least={1} onChange={setQuantity} />
          <button
            type="button"
            className="btn kv-menu-btn btn-op flex-1 px-2"
            onClick={() => addDish(dish, undefined, quantity)}
          >
            {groups.length > 0
              ? `Customize & Add (${money(price * quantity)})`
              : `+ Add to Order · ${money(price * quantity)}`}
          </button>
        </div>
      }
    >
      <div className="grid gap-4 pb-2">
        <p className="flex flex-wrap items-center gap-2 text-muted">
          <DietBadge dietLabels={dish.diet_labels} size="sm" />
          {category && <span>{translateUiText(category.name, language)}</span>}
          {dish.item_number && <span>#{dish.item_number}</span>}
          {photos > 0 && <span>{photos === 1 ? "📸 1 photo" : `📸 ${photos} photos`}</span>}
          {videos > 0 && <span>{videos === 1 ? "🎬 1 video" : `🎬 ${videos} videos`}</span>}
        </p>
        <DishMediaGallery item={{ ...dish, category: category?.name, color: category?.color }} />
        <p className="flex flex-wrap items-center gap-2">
          <b className="text-2xl">{money(price)}</b>
          {dish.diet_labels?.map((label) => (
            <span key={label} className="chip">
              {capitalized(label)}
            </span>
          ))}
          {spice && <span className="chip">{spice}</span>}
        </p>
        <section>
          <h3 className="font-bold">Description</h3>
          <p className="whitespace-pre-line">
            {description || "Freshly prepared to order with quality seasonal ingredients."}
          </p>
        </section>
        <section>
          <h3 className="font-bold">Dish Details & Attributes</h3>
          <dl className="mt-1 grid grid-cols-2 gap-2">
            {facts.map(
              ([label, value]) =>
                value && (
                  <div key={label} className="rounded-xl bg-sunk p-2">
                    <dt className="text-muted text-sm">{label}</dt>
                    <dd className="font-bold [overflow-wrap:anywhere]">{value}</dd>
                  </div>
                ),
            )}
          </dl>
        </section>
        {allergens && (
          <p className={`rounded-xl p-3 font-semibold ${allergens.tone}`}>{allergens.text}</p>
        )}
        <AskUs allergens={dish.allergens} className="tone-warning rounded-xl p-3 font-semibold" />
        {groups.length > 0 && (
          <section>
            <h3 className="font-bold">✨ Available Customizations & Add-ons:</h3>
            {groups.map(({ id, name, min, options }) => (
              <p key={id}>
                <b translate="no">{name}</b> {min > 0 ? `(Required · min ${min})` : "(Optional)"}{" "}
                <span translate="no">
                  {options
                    .map((option) =>
                      option.price_delta > 0
                        ? `${option.name} (+${money(option.price_delta)})`
                        : option.name,
                    )
                    .join(", ")}
                </span>
              </p>
            ))}
          </section>
        )}
      </div>
    </Modal>
  );
}
