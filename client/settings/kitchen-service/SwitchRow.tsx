/*
 * Lays out one on/off setting as a title with an explanation beside its switch. It keeps no state:
 * the parent owns the checked value and has to pass the new one back after onChange, or the row
 * goes on receiving the old one.
 */
import { SettingSwitch } from "../kit/SettingSwitch";

type Props = {
  title: string;
  text: string;
  /** Where the title would read badly aloud. */
  label?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
};

/**
 * The switch is named by the label when there is one and by the title otherwise; the visible title
 * stays the same either way.
 */
export function SwitchRow({ title, text, label, checked, onChange }: Props) {
  return (
    <div className="flex items-center gap-3">
      <div className="min-w-0 flex-1">
        <p className="font-semibold">{title}</p>
        <p className="text-muted text-sm">{text}</p>
      </div>
      <SettingSwitch label={label ?? title} checked={checked} onChange={onChange} />
    </div>
  );
}
