/*
 * Offers a timezone input with suggestions from a datalist. The input and datalist are tied by
 * `list`, so its value must be unique on the page.
 */
import { type ComponentProps, useState } from "react";
import { Field } from "../../core/forms/Field";
import { listTimeZones } from "../../core/time-zones";

export function TimeZoneField({ list, ...input }: ComponentProps<"input"> & { list: string }) {
  const [zones] = useState(listTimeZones);
  return (
    <>
      <Field {...input} label="Timezone" list={list} />
      <datalist id={list}>
        {zones.map((zone) => (
          <option key={zone} value={zone} />
        ))}
      </datalist>
    </>
  );
}
