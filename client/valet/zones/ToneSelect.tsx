/*
 * Lets somebody pick a zone's tone from `VALET_ZONE_TONES`; the parent holds the value and learns
 * of a new one through `onChange`.
 */
import { SelectField } from "../../core/forms/Field";
import { VALET_ZONE_TONES, type ValetZone } from "./zones";

type Tone = ValetZone["tone"];
type Props = { label: string; value: Tone; onChange: (tone: Tone) => void };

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
