import { type ReactNode, useId } from "react";
import { SettingSwitch } from "./SettingSwitch";

type Props = {
  title: ReactNode;
  note?: ReactNode;
  /** What is read aloud, where the title says too little by itself. */
  label?: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
};

/** A switch among the fields of a card; it is saved with them. */
export function SwitchRow({ title, note, label, checked, onChange }: Props) {
  const id = useId();
  return (
    <div className="flex items-center gap-3">
      <label htmlFor={id} className="min-w-0 flex-1 cursor-pointer">
        <span className="block font-semibold">{title}</span>
        {note && <span className="block text-muted text-sm">{note}</span>}
      </label>
      <SettingSwitch
        id={id}
        label={label ?? (typeof title === "string" ? title : "")}
        checked={checked}
        onChange={onChange}
      />
    </div>
  );
}
