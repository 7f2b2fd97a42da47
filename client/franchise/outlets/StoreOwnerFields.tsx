/*
 * Draws the fields for who has a store from the `sale` object that the terms dialog gets from
 * `useStoreSale`. The date is written straight to the sale, while the choice of partner and the
 * new name go through the dialog, which keeps them in step with its contract draft. A first sale
 * also brings a notice about the accounts that leave with the seller.
 */
import { Field, SelectField } from "../../core/forms/Field";
import { formatShortDate } from "../../core/short-date";
import type { StoreOwner } from "./queries";
import type { StoreSale } from "./use-store-sale";

type Props = {
  /**
   * Must be the same object the dialog saves from, or the owner shown here and the one stored
   * could differ.
   */
  sale: StoreSale;
  isPartners: boolean;
  /**
   * Passed separately from `sale` because the dialog's handler also resets fees and owner name;
   * calling `sale.choose` here would leave the old fees in the draft.
   */
  onChoose: (id: string) => void;
  name: string;
  onName: (name: string) => void;
};

/**
 * The name wins if there is one, then being the present holder, then the last day. A nameless
 * former partner without a last day is "A former partner".
 */
const nameOf = ({ name, is_holder, last_day }: StoreOwner) =>
  name ??
  (is_holder
    ? "The present partner"
    : last_day
      ? `The partner until ${formatShortDate(last_day)}`
      : "A former partner");

/** Whose store it is: nothing else tells a sale from a slip that is put right. */
export function StoreOwnerFields({ sale, isPartners, onChoose, name, onName }: Props) {
  const { partners, owner, newOwner } = sale;
  const isNew = owner === newOwner;
  // True only for an earlier partner. The present holder and an empty choice both give false, and
  // so no hint.
  const isBack = partners.some((one) => one.account_id === owner && !one.is_holder);
  return (
    <fieldset className="card grid gap-3 p-3 sm:grid-cols-2">
      <legend className="font-semibold">🤝 Who has this store?</legend>
      {isPartners && (
        <SelectField
          label="Partner"
          value={owner}
          // Until the partners are known, the only one to choose would be somebody else.
          disabled={!sale.isLoaded}
          onChange={({ target }) => onChoose(target.value)}
          hint={
            isNew
              ? "Account, contract and receipts begin anew. To let the new partner sign in, add them under Team at this store."
              : isBack
                ? "Legal name, tax number, contract and accounts come back. To let them sign in, reactivate them under Team at this store."
                : undefined
          }
        >
          {owner === "" && <option value="">Choose…</option>}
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
        {...sale.since}
        onChange={({ target }) => sale.setSince(target.value)}
      />
      {sale.isFirstTime && (
        <p className="text-muted text-sm sm:col-span-2">
          The seller's accounts for payments, delivery partners, SMS, mail and AI leave with them.
          Connect new ones in this store's settings: until then guests can't pay on their phones,
          and delivery partners can't send orders.
        </p>
      )}
    </fieldset>
  );
}
