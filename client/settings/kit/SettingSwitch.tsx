/*
 * Draws a button with the switch role that holds no state of its own. A click only reports the
 * opposite of `checked`; the knob moves once the caller passes the new value back. Colour and
 * position follow `aria-checked`, so looks and announced state can't drift apart.
 */
import { Icon } from "../../core/ui/Icon";

type Props = {
  checked: boolean;
  onChange: (checked: boolean) => void;
  disabled?: boolean;
  /**
   * Becomes the `aria-label`, since the button shows no text.
   */
  label: string;
  /**
   * Lets a `label` elsewhere point to the switch with `htmlFor`.
   */
  id?: string;
};

/** The large switch of the settings: its sign tells on from off without colour. */
export function SettingSwitch({ checked, onChange, disabled, label, id }: Props) {
  return (
    <button
      id={id}
      type="button"
      role="switch"
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      onClick={() => onChange(!checked)}
      className="focus-ring group flex h-11 w-17 shrink-0 items-center rounded-full bg-line-strong p-1 transition-colors disabled:opacity-40 aria-checked:bg-(--success-solid)"
    >
      <span className="grid size-9 place-items-center rounded-full bg-white text-slate-600 shadow transition-[translate] group-aria-checked:translate-x-6 group-aria-checked:text-emerald-700">
        <Icon name={checked ? "check" : "close"} size={18} />
      </span>
      <span className="sr-only">{checked ? "On" : "Off"}</span>
    </button>
  );
}
