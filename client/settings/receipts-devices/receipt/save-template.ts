/*
 * Provides the save step of the designer: one call stores the layout, its id as the active one and
 * the list of templates. A failure is shown as a toast and thrown on to the caller; only after a
 * success are the settings invalidated and onSaved called.
 */
import { saveRestaurantSettings } from "../../../core/session/settings";
import { showToast } from "../../../core/toast";
import type { ReceiptTemplate } from "../../../receipts";
import { useInvalidateSettings } from "../../kit/section-save";

/** Saves what the designer hands over, and prints bills in it from now on. */
export function useSaveTemplate(restaurantId: string, onSaved: () => void) {
  const invalidate = useInvalidateSettings();
  return async (template: ReceiptTemplate, templates: readonly ReceiptTemplate[]) => {
    const { error } = await saveRestaurantSettings({
      restaurantId,
      section: "receipt",
      summary: `Saved custom receipt template "${template.name}"`,
      settings: {
        receipt: { active_template_id: template.id },
        receipt_template: template,
        receipt_templates: templates,
      },
      // Of the others none was changed here.
      shown: {
        receipt_templates: templates.map((one) => (one.id === template.id ? { id: one.id } : one)),
      },
    });
    if (error) {
      showToast(`Error saving template: ${error.message}`, "err");
      // Without this the awaiting designer would report the save as successful.
      throw new Error(error.message);
    }
    showToast(`Saved receipt template "${template.name}"`);
    invalidate();
    onSaved();
  };
}
