import { useRegisterDirtyDraft } from "../../core/forms/discard-guard";
import { type FieldErrors, useSettingsDraft } from "../../core/forms/draft";
import { showToast } from "../../core/toast";
import type { AreaProps } from "../areas/area";
import { onlyChanges } from "./changes";
import { restaurantNow, type SettingsPatch, useSectionSave } from "./section-save";

type Section<Fields> = Pick<AreaProps, "restaurant" | "onSaved"> & {
  /** The area's id, under which the change history files its saves too. */
  id: string;
  stored: Fields;
  validate?: (draft: Fields) => FieldErrors<Fields>;
  /** What a save writes, given the fields on screen and those that changed. */
  toPatch: (draft: Fields, dirtyKeys: readonly (keyof Fields)[]) => SettingsPatch;
  /** Fields that are empty again once they are saved. */
  secrets?: Partial<Fields>;
  /** Where whoever reads these settings has the same defaults, only what was touched is stored. */
  hasDefaults?: boolean;
  /** What the toast says after a save. */
  saved: string | ((draft: Fields) => string);
};

/** An area whose fields are edited freely and saved together: its draft, and the bar that goes below it. */
export function useSection<Fields extends object>(section: Section<Fields>) {
  const { id, restaurant, stored, validate, toPatch, secrets, onSaved, saved, hasDefaults } =
    section;
  const draft = useSettingsDraft(stored, validate);
  const save = useSectionSave(restaurant.id, id);
  useRegisterDirtyDraft(id, draft.dirty);

  async function onSave() {
    if (draft.hasErrors) return;
    const patch = toPatch(draft.draft, draft.dirtyKeys);
    const before = toPatch(draft.base, draft.dirtyKeys);
    const changes = hasDefaults
      ? onlyChanges(patch, before)
      : restaurantNow(restaurant).then((stored) => onlyChanges(patch, before, stored));
    if (!(await save.save(changes))) return;
    draft.commit(draft.draft, { ...draft.draft, ...secrets });
    onSaved();
    showToast(typeof saved === "string" ? saved : saved(draft.draft));
  }
  return {
    ...draft,
    bar: {
      dirtyCount: draft.dirtyKeys.length,
      hasErrors: draft.hasErrors,
      saving: save.saving,
      error: save.error,
      savedAt: save.savedAt,
      onSave,
      onCancel() {
        save.clearError();
        draft.reset();
      },
    },
  };
}
