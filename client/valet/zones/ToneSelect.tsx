import { VALET_ZONE_TONES } from "./zones";

type Props = { label: string; value: string; onChange: (tone: string) => void };

export function ToneSelect({ label, value, onChange }: Props) {
  return (
    <label className="label">
      {label}
      <select className="input" value={value} onChange={(event) => onChange(event.target.value)}>
        {VALET_ZONE_TONES.map((tone) => (
          <option key={tone.id} value={tone.id}>
            {tone.label}
          </option>
        ))}
      </select>
    </label>
  );
}
