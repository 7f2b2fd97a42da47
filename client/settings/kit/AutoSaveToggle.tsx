/*
 * Joins a switch to the auto-save hook and shows the state of the save beneath it. A flip is shown
 * at once, then saved; the switch is disabled while saving, so two flips can't overlap.
 */
import { useState } from "react";
import { SaveStateIndicator } from "./SaveStateIndicator";
import { SettingSwitch } from "./SettingSwitch";
import { useSectionAutoSave } from "./section-save";

type Props = {
  restaurantId: string | undefined;
  /** Under which name the change history files it. */
  section: string;
  label: string;
  /** What is stored. */
  checked: boolean;
  /**
   * Gets the new position and returns just the settings to store, without the summary.
   */
  buildPatch: (checked: boolean) => Record<string, unknown>;
  disabled?: boolean;
  onSaved?: (checked: boolean) => void;
};

/** A switch that saves with every flip, and flips back when that fails. */
export function AutoSaveToggle(props: Props) {
  const { restaurantId, section, label, checked, buildPatch, disabled, onSaved } = props;
  const { state, error, save, retry } = useSectionAutoSave(restaurantId, section);
  const [shown, setShown] = useState(checked);
  const [stored, setStored] = useState(checked);
  // When the stored value changes from outside, the switch follows it during render, without an
  // effect. `stored` remembers the last value seen, so a flip still being saved isn't undone by an
  // ordinary render.
  if (stored !== checked) {
    setStored(checked);
    setShown(checked);
  }

  async function flip(next: boolean) {
    setShown(next);
    const summary = `${label}: ${next ? "on" : "off"}`;
    // `save` resolves to false on failure, so `onSaved` runs only after a successful save.
    if (await save({ settings: buildPatch(next), summary })) onSaved?.(next);
    else setShown(!next);
  }

  return (
    <div className="grid justify-items-end gap-1">
      <SettingSwitch
        checked={shown}
        onChange={flip}
        disabled={disabled || state === "saving"}
        label={label}
      />
      <SaveStateIndicator state={state} error={error} onRetry={retry} />
    </div>
  );
}
