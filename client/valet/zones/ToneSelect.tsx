import { SelectField } from "../../core/forms/Field";
import { VALET_ZONE_TONES } from "./zones";

type Props = { label: string; value: string; onChange: (tone: string) => void };

export function ToneSelect({ label, value, onChange }: Props) {
  return (
    <SelectField
      label={label}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      options={VALET_ZONE_TONES}
    />
  );
}
