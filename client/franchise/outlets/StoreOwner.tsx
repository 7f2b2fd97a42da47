/*
 * Draws the fields for who has a store, with every value and handler passed in as its own prop. It
 * keeps no state: a choice, a name or a date goes up through its callback and comes back as a
 * prop. Comparing the chosen id with `newOwner` and with the list of partners decides the hint and
 * whether a name is asked for.
 */
import { Field, SelectField } from "../../core/forms/Field";
import { formatShortDate } from "../../core/short-date";
import type { StoreOwner } from "./queries";

type Props = {
  /** All who have had the store. Nothing to choose from where it is the company's. */
  partners: readonly StoreOwner[];
  /**
   * False hides the partner choice and the name, and leaves only the date.
   */
  isPartners: boolean;
  /**
   * An account id, `newOwner`, or an empty string while nobody is chosen, which adds the "Choose…"
   * option.
   */
  chosen: string;
  onChoose: (id: string) => void;
  /** The id that somebody else gets. */
  newOwner: string;
  name: string;
  onName: (name: string) => void;
  /**
   * Spread onto the date field as it is, so its keys must be props of `Field`.
   */
  since: { value: string; min?: string; max?: string; hint?: string };
  onSince: (day: string) => void;
};

/**
 * Only a null or undefined name falls through. The present holder is tested before `last_day`, so
 * a last day does not turn them into a former partner.
 */
const nameOf = ({ name, is_holder, last_day }: StoreOwner) =>
  name ??
  (is_holder
    ? "The present partner"
    : last_day
      ? `The partner until ${formatShortDate(last_day)}`
      : "A former partner");

/** Whose store it is: nothing else tells a sale from a slip that is put right. */
export function StoreOwnerFields(props: Props) {
  const { partners, isPartners, chosen, onChoose, newOwner, name, onName, since, onSince } = props;
  const isNew = chosen === newOwner;
  // The present holder is in the list too, but nothing comes back for them, so they get no hint.
  const isBack = partners.some((one) => one.account_id === chosen && !one.is_holder);
  return (
    <fieldset className="card grid gap-3 p-3 sm:grid-cols-2">
      <legend className="font-semibold">🤝 Who has this store?</legend>
      {isPartners && (
        <SelectField
          label="Partner"
          value={chosen}
          onChange={({ target }) => onChoose(target.value)}
          hint={
            isNew
              ? "Account, contract, receipts and payments begin anew. To let the new partner sign in, add them under Team at this store."
              : isBack
                ? "Legal name, tax number, contract and payments come back."
                : undefined
          }
        >
          {chosen === "" && <option value="">Choose…</option>}
          {partners.map((one) => (
            <option key={one.account_id} value={one.account_id}>
              {`${nameOf(one)}, as before`}
            </option>
          ))}
          <option value={newOwner}>Somebody else</option>
        </SelectField>
      )}
      {isPartners && isNew && (
        <Field
          label="Name of the new partner"
          value={name}
          onChange={({ target }) => onName(target.value)}
        />
      )}
      <Field
        label="Has the store since"
        type="date"
        {...since}
        onChange={({ target }) => onSince(target.value)}
      />
    </fieldset>
  );
}
