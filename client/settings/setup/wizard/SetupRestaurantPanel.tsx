import { useState } from "react";
import { Link } from "react-router";
import { Field } from "../../../core/forms/Field";
import { Icon } from "../../../core/ui/Icon";
import { listTimeZones } from "../../../core/venue-time";
import { withRestaurantParam } from "../../areas/entries";
import { currencyChoices } from "../../restaurant/currencies";
import type { StepProps } from "./draft";
import { SaveButton, StepForm } from "./StepForm";

type Props = StepProps & { restParam: string | null; onSave: () => void };

export function SetupRestaurantPanel({ draft, set, isBusy, restParam, onSave }: Props) {
  const [allZones] = useState(listTimeZones);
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
        <label className="label">
          Currency
          <select
            className="input"
            value={draft.currency}
            onChange={(event) => set({ currency: event.target.value })}
          >
            {currencyChoices(draft.currency).map((currency) => (
              <option key={currency}>{currency}</option>
            ))}
          </select>
        </label>
        <label className="label">
          Time zone
          <select
            className="input"
            value={draft.timezone}
            onChange={(event) => set({ timezone: event.target.value })}
          >
            {zones.map((zone) => (
              <option key={zone}>{zone}</option>
            ))}
          </select>
        </label>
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
