import { useState } from "react";
import { listTimeZones } from "../../core/venue-time";

type Props = { id: string; listId: string; value: string; onChange: (zone: string) => void };

export function TimeZoneField({ id, listId, value, onChange }: Props) {
  const [zones] = useState(listTimeZones);
  return (
    <label className="label" htmlFor={id}>
      Timezone
      <input
        id={id}
        className="input"
        list={listId}
        value={value}
        onChange={(event) => onChange(event.target.value)}
      />
      <datalist id={listId}>
        {zones.map((zone) => (
          <option key={zone} value={zone} />
        ))}
      </datalist>
    </label>
  );
}
