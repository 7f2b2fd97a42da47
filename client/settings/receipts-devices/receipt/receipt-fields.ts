/*
 * Turns the loosely typed receipt settings of a restaurant into the fields of a form, and an
 * edited draft back into a settings patch. Reading replaces a value of the wrong type or an
 * unknown choice with a default; writing trims the free texts and sends the whole receipt section.
 * The layout itself lies apart from that section, under receipt_template, and is only written when
 * a built-in one was picked.
 */
import { isPlainObject, sectionOf } from "../../../core/plain-object";
import { BUILTIN_RECEIPT_TEMPLATES, type ReceiptTemplate } from "../../../receipts";
import type { SettingsPatch } from "../../kit/section-save";

/**
 * The values are what gets stored, and readReceiptFields compares against them. Renaming one would
 * make restaurants that stored it fall back to "bill_only".
 */
export const COUPON_PRINT_MODES = [
  {
    value: "bill_only",
    title: "Standard Bill Only",
    description: "Prints 1 customer tax bill. Best for classic table service.",
  },
  {
    value: "bill_and_food_coupon",
    title: "Bill + Tear-Off Food Coupon",
    description: "Prints the customer bill plus a tear-off food token for the pickup counter.",
  },
  {
    value: "bill_as_food_coupon",
    title: "Bill AS Food Coupon",
    description: "Single combined bill-cum-token with large order number (saves paper).",
  },
] as const;

export const SPLIT_MODES = [
  { value: "single_coupon", title: "Single combined food coupon" },
  { value: "per_item", title: "Separate tear-off coupon per dish" },
] as const;

const DEFAULT_FOOD_COUNTER_INSTRUCTIONS =
  "HAND OVER THIS COUPON AT THE FOOD COUNTER TO COLLECT YOUR FOOD";

export type ReceiptFields = {
  header: string;
  footer: string;
  tax_id: string;
  coupon_print_mode: string;
  food_coupon_split_mode: string;
  food_counter_instructions: string;
  /** Empty until a layout was saved: bills are plain text. */
  active_template_id: string;
};

export const findBuiltin = (id: string) =>
  BUILTIN_RECEIPT_TEMPLATES.find((template) => template.id === id);

/** The layout that bills are printed in, once one was saved. */
export function storedTemplate(settings: Record<string, unknown>): ReceiptTemplate | undefined {
  // Anything but an object with a list of elements counts as no layout.
  const template = settings.receipt_template;
  return isPlainObject(template) && Array.isArray(template.elements)
    ? (template as ReceiptTemplate)
    : undefined;
}

export function readReceiptFields(settings: Record<string, unknown>): ReceiptFields {
  const template = storedTemplate(settings);
  const receipt = sectionOf(settings, "receipt");
  // An empty string is kept, so a footer that was cleared stays empty; the default is for a
  // missing or non-text value.
  const text = (key: string, otherwise: string) => {
    const value = receipt[key];
    return typeof value === "string" ? value : otherwise;
  };
  // A stored choice that isn't in the list reads as the default: "per_dish" would become
  // "single_coupon".
  const oneOf = (key: string, known: readonly { value: string }[], otherwise: string) =>
    known.find(({ value }) => value === receipt[key])?.value ?? otherwise;
  return {
    header: text("header", "Thank you for dining with us!"),
    footer: text("footer", "Please leave us a review!"),
    tax_id: text("tax_id", ""),
    coupon_print_mode: oneOf("coupon_print_mode", COUPON_PRINT_MODES, "bill_only"),
    food_coupon_split_mode: oneOf("food_coupon_split_mode", SPLIT_MODES, "single_coupon"),
    food_counter_instructions: text("food_counter_instructions", DEFAULT_FOOD_COUNTER_INSTRUCTIONS),
    active_template_id: template ? text("active_template_id", "") || template.id : "",
  };
}

/** Choosing a built-in layout replaces the stored one; every other save leaves what the designer saved. */
export function receiptPatch(
  draft: ReceiptFields,
  dirtyKeys: readonly (keyof ReceiptFields)[],
): SettingsPatch {
  // The draft carries the layout's id on every save, so dirtyKeys has to decide. Otherwise a mere
  // change of the footer could put a built-in layout over an edited one that kept its id.
  const builtin = dirtyKeys.includes("active_template_id")
    ? findBuiltin(draft.active_template_id)
    : undefined;
  return {
    settings: {
      receipt: {
        ...draft,
        header: draft.header.trim(),
        footer: draft.footer.trim(),
        tax_id: draft.tax_id.trim(),
        food_counter_instructions: draft.food_counter_instructions.trim(),
      },
      ...(builtin && { receipt_template: builtin }),
    },
    summary: `Updated receipt layout (${draft.coupon_print_mode})`,
  };
}
