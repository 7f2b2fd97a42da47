/*
 * Collects the restaurant's name, legal name, currency, time zone and address. Every field is
 * bound to the shared draft, and the submit hands over to `onSave`, which gets no values. The only
 * local state is the list of time zones, from which the choices are built on each render.
 */
import { useState } from "react";
import { Link } from "react-router";
import { Field, SelectField } from "../../../core/forms/Field";
import { listTimeZones } from "../../../core/time-zones";
import { Icon } from "../../../core/ui/Icon";
import { withRestaurantParam } from "../../areas/entries";
import { currencyChoices } from "../../restaurant/currencies";
import type { StepProps } from "./draft";
import { SaveButton, StepForm } from "./StepForm";

/**
 * `restParam` is passed on to the link to the map settings, and may be null.
 */
type Props = StepProps & { restParam: string | null; onSave: () => void };

export function SetupRestaurantPanel({ draft, set, isBusy, restParam, onSave }: Props) {
  // The function itself is handed to `useState`, so React calls it for the initial state and not
  // again on every keystroke.
  const [allZones] = useState(listTimeZones);
  // A stored zone that the list lacks is put first, or the select would have no option for its own
  // value. If "UTC" were missing, the choices would be "UTC" followed by the whole list. Once a
  // listed zone is chosen, the extra one is gone.
  const zones = allZones.includes(draft.timezone) ? allZones : [draft.timezone, ...allZones];
  return (
    <StepForm
      onSubmit={onSave}
      buttons={
        <>
          <Link
            className="btn sm:mr-auto"
            to={withRestaurantParam("/settings/restaurant/location", restParam)}
          >
            <Icon name="pin" size={18} /> Pin exact GPS on map
          </Link>
          <SaveButton isBusy={isBusy} busyText="Saving…">
            Save & Continue
          </SaveButton>
        </>
      }
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Restaurant name *"
          value={draft.name}
          onChange={(event) => set({ name: event.target.value })}
        />
        <Field
          label="Legal / company name"
          placeholder="Optional"
          value={draft.legalName}
          onChange={(event) => set({ legalName: event.target.value })}
        />
        <SelectField
          label="Currency"
          value={draft.currency}
          onChange={(event) => set({ currency: event.target.value })}
          options={currencyChoices(draft.currency)}
        />
        <SelectField
          label="Time zone"
          value={draft.timezone}
          onChange={(event) => set({ timezone: event.target.value })}
          options={zones}
        />
        <Field
          className="sm:col-span-2"
          label="Street address"
          placeholder="e.g. 42 High Street, City"
          autoComplete="street-address"
          value={draft.address}
          onChange={(event) => set({ address: event.target.value })}
        />
      </div>
    </StepForm>
  );
}
