/*
 * Edits one outlet's terms in a modal and saves them in a fixed order. Store code, territory,
 * policies and contract are local drafts seeded from the outlet, while the question of who has the
 * store lives in `useStoreSale` and is laid over the contract draft when the terms are built.
 * Saving writes the row first, then ends the partnerships of those who leave, then pushes the
 * master menu if asked, and closes before refreshing. The busy flag and the menu checkbox belong
 * to the parent.
 */
import { useState } from "react";
import type { Json } from "../../../backend/schema";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { venueBusinessDate } from "../../core/venue-time";
import type { HqInputs } from "../console/inputs";
import { endPartnership, pushMasterMenu, usePartners } from "./queries";
import { StoreOwnerFields } from "./StoreOwnerFields";
import {
  contractDraft,
  FRANCHISE_PRICE_TIERS,
  FRANCHISE_STORE_FORMATS,
  feesFrom,
  type OutletPolicies,
  policiesOf,
  storedTerms,
  termsToStore,
} from "./terms";
import { useStoreSale } from "./use-store-sale";

/**
 * Rendered in this order as checkboxes. The type admits every policy key, but the checkbox casts
 * the value to boolean, so only boolean policies belong here.
 */
const SWITCHES: [keyof OutletPolicies, string][] = [
  ["can_modify_menu", "Allow outlet to modify standard menu items & categories"],
  [
    "allow_local_specials",
    "Allow outlet to add regional / local specials while keeping core menu locked",
  ],
  ["can_modify_prices", "Allow outlet to change menu item selling prices locally"],
  [
    "can_create_local_coupons",
    "Allow outlet to create local store coupons (in addition to HQ campaigns)",
  ],
  [
    "mandatory_hq_supply",
    "Enforce mandatory HQ purchasing for proprietary sauces, premixes & branded packaging",
  ],
  [
    "enforce_brand_receipt",
    "Enforce standard Brand HQ receipt header, footer & food-counter coupon format",
  ],
];

/**
 * Shown under the tax field only while `sale.news` is unset, which is also when the "Fees hold
 * from" field it refers to is on screen.
 */
const TAX_HINT =
  "Holds for statements to come. One that is written keeps its rate: choose below from which day the right one held, cancel the statement, and press again.";

type Props = HqInputs & {
  outlet: Restaurant;
  isBusy: boolean;
  setIsBusy: (isBusy: boolean) => void;
  withMenu: boolean;
  setWithMenu: (withMenu: boolean) => void;
  onClose: () => void;
};

/** What one outlet may do, and what it pays. */
export function OutletTermsDialog(props: Props) {
  const { hq, outlet, currency, isBusy, setIsBusy, onClose, onRefresh } = props;
  // A null code or territory becomes an empty string, which keeps the inputs controlled from the
  // first render.
  const [code, setCode] = useState(outlet.franchise_code ?? "");
  const [territory, setTerritory] = useState(outlet.territory_name ?? "");
  // Policies and contract are read from the outlet on the first render only: a refreshed `outlet`
  // prop does not overwrite what has been typed.
  const [policies, setPolicies] = useState(() => policiesOf(outlet));
  const [contract, setContract] = useState(() => contractDraft(outlet));
  // Prices of another currency are set at the outlet.
  const canSyncMenu = outlet.currency === currency;
  // The parent's wish counts only when the currencies match. With the flag set, an INR outlet
  // under a USD head office still gets false, so the box shows unticked and the save skips the
  // push.
  const withMenu = props.withMenu && canSyncMenu;
  // Undefined for a stored tier id that is not in the list; the sync label then shows the raw id.
  const tier = FRANCHISE_PRICE_TIERS.find(({ id }) => id === policies.price_tier);
  // Merges into the policies of the current render, so two calls within one event would keep only
  // the second. Put several changes into one `part`.
  const change = (part: Partial<OutletPolicies>) => setPolicies({ ...policies, ...part });
  const { data: partners = [] } = usePartners(outlet.id);
  // Holds those who stay, not those who leave: with the empty list, every partner is ticked as
  // leaving, including ones that load later.
  const [staying, setStaying] = useState<readonly string[]>([]);

  // True for FOFO and FOCO alike. It decides whether a partner must be chosen and whether the fee
  // fields are shown.
  const isPartners = policies.ownership_model !== "COCO";
  const sale = useStoreSale(outlet, isPartners);
  // A team is asked to leave only when the store was a partner's before and this save hands it on.
  const hasLeavers = sale.wasPartners && sale.isSold;

  // Choosing an owner replaces all six fees with those of that owner's contract and drops
  // `terms_since`. Where that contract names no fees, `feesFrom` fills in the usual ones, such as
  // 6 % royalty and 2 % ad fund. The name is blanked for a new owner, so the save insists on one;
  // otherwise it returns to the outlet's stored name, discarding what was typed.
  function choose(id: string) {
    sale.choose(id);
    const { owner_name } = contractDraft(outlet);
    setContract({
      ...{ ...contract, ...feesFrom(sale.contractOf(id)), terms_since: undefined },
      owner_name: id === sale.newOwner ? "" : owner_name,
    });
  }

  // `sale.news` is spread last, so its keys win over the draft; when it is undefined the spread
  // adds nothing. A COCO outlet with 7 % royalty in the draft gets 0 here.
  const terms = termsToStore(outlet, policies, { ...contract, ...sale.news });
  // Blank fields fall back to the stored values, so clearing an input does not erase the code or
  // territory. " ab1 " is saved as "AB1".
  const saveTerms = useRowForm("restaurants", storedTerms(outlet), {
    franchise_code: code.trim().toUpperCase() || outlet.franchise_code,
    territory_name: territory.trim() || outlet.territory_name,
    franchise_policies: terms.franchise_policies as Json,
    franchise_contract: terms.franchise_contract as Json,
  });

  async function saveOutletGovernance() {
    // These checks return before the busy flag is set, since the `finally` that clears it would
    // not run for them. They are skipped for a company-owned outlet, where there is no partner to
    // name.
    if (isPartners && sale.isSold) {
      if (!sale.owner) return showToast("Choose who has this store from now on", "err");
      if (sale.owner === sale.newOwner && !contract.owner_name.trim()) {
        return showToast("Enter the name of the new partner", "err");
      }
    }
    setIsBusy(true);
    try {
      // A failed write comes back as `error`; throwing it keeps the steps below from running on
      // terms that were not stored.
      const { error } = await saveTerms();
      if (error) throw new Error(error.message);
      // One after another, and `endPartnership` throws on failure: the remaining partners and the
      // menu are then left alone, while the saved terms stay saved. With partners A and B and only
      // B in `staying`, just A is ended.
      for (const { user_id } of hasLeavers ? partners : []) {
        if (!staying.includes(user_id)) await endPartnership(outlet.id, user_id);
      }
      // After the save, so the new tier and its multiplier are stored before the sync is
      // requested.
      if (withMenu) await pushMasterMenu(hq.id, outlet.id);
      showToast(
        withMenu
          ? `Saved HQ governance policies & synced tier prices for ${outlet.name}`
          : `Saved HQ governance policies for ${outlet.name}`,
        "ok",
      );
      onClose();
      await onRefresh();
    } catch (problem) {
      // An error without a message would give an empty toast, hence the fallback text. The dialog
      // stays open if a step before `onClose` failed, with the drafts intact.
      showToast((problem as Error).message || "Failed to update outlet policies", "err");
    } finally {
      // Runs on success and failure alike; otherwise the save button would stay disabled.
      setIsBusy(false);
    }
  }

  // `as const` keeps the keys as literals, so `contract[key]` is typed as a number rather than any
  // contract field.
  const fees = [
    ["royalty_percent", "Royalty %"],
    ["marketing_fund_percent", "Ad-Fund %"],
    ["fixed_monthly_fee", `Fixed Monthly (${currency})`],
    ["minimum_guarantee", `Min Guarantee (${currency})`],
    ["fee_tax_percent", "GST / Tax %"],
  ] as const;

  return (
    <Modal
      open
      onClose={onClose}
      title={`⚙️ Outlet Governance & Terms — ${outlet.name}`}
      wide
      sheet
      footer={
        <CancelOrConfirm
          onCancel={onClose}
          onConfirm={saveOutletGovernance}
          disabled={isBusy || !sale.isLoaded}
        >
          {isBusy ? "Saving…" : "✓ Save Outlet Settings"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-4">
        <div className="grid gap-3 sm:grid-cols-2">
          <label className="label">
            Store Code
            <input
              className="input uppercase"
              value={code}
              onChange={(event) => setCode(event.target.value)}
            />
          </label>
          <Field
            label="Territory"
            value={territory}
            onChange={(event) => setTerritory(event.target.value)}
          />
          <SelectField
            label="Ownership Model"
            value={policies.ownership_model}
            onChange={({ target }) => {
              change({ ownership_model: target.value });
              // Before it is known who has had it, nobody is chosen: a former partner may take it back.
              const isAnybodys = sale.isLoaded && sale.partners.length === 0;
              // `change` touches the policies and `choose` the contract, so both take effect in
              // the same event. An outlet no partner has ever had can only go to somebody new,
              // which is why that choice is made at once.
              if (!sale.wasPartners && isAnybodys) choose(sale.newOwner);
            }}
          >
            <option value="FOFO">FOFO (Franchisee)</option>
            <option value="COCO">COCO (Company-Owned)</option>
            <option value="FOCO">FOCO (Company-Operated)</option>
          </SelectField>
          <SelectField
            label="Store Format"
            value={policies.store_format}
            onChange={({ target }) => change({ store_format: target.value })}
            options={FRANCHISE_STORE_FORMATS}
          />
          <SelectField
            label="Price Tier"
            value={policies.price_tier}
            onChange={({ target }) => change({ price_tier: target.value })}
            options={FRANCHISE_PRICE_TIERS}
          />
        </div>
        <StoreOwnerFields
          {...{ sale, isPartners }}
          onChoose={choose}
          name={contract.owner_name}
          onName={(owner_name) => setContract({ ...contract, owner_name })}
        />
        <fieldset className="card grid gap-2 p-3">
          <legend className="font-semibold">
            🔒 What is this outlet allowed to customize locally?
          </legend>
          <p className="text-muted text-sm">
            Note: Outlets can ALWAYS toggle individual dishes Sold-Out (86) in real time if they run
            out of stock.
          </p>
          {SWITCHES.map(([key, label]) => (
            <label key={key} className="flex items-center gap-2">
              <input
                type="checkbox"
                className="checkbox checkbox-primary"
                checked={policies[key] as boolean}
                onChange={({ target }) => change({ [key]: target.checked })}
              />
              {label}
            </label>
          ))}
        </fieldset>
        {isPartners && (
          <fieldset className="card grid gap-3 p-3 sm:grid-cols-2">
            <legend className="font-semibold">🧾 Commercial &amp; Royalty Agreement</legend>
            {fees.map(([key, label]) => (
              <NumberField
                key={key}
                label={label}
                min={0}
                value={contract[key]}
                onChange={(text) => setContract({ ...contract, [key]: Number(text) })}
                hint={key === "fee_tax_percent" && !sale.news ? TAX_HINT : undefined}
              />
            ))}
            {!sale.news && (
              <Field
                label="Fees hold from"
                type="date"
                min={sale.firstDay}
                max={venueBusinessDate(outlet.timezone, outlet.business_day_start)}
                value={contract.terms_since ?? ""}
                onChange={({ target }) =>
                  setContract({ ...contract, terms_since: target.value || undefined })
                }
                hint="Empty: from today. Earlier days are billed at the old fees. To correct a wrong entry, choose the day from which it held."
              />
            )}
          </fieldset>
        )}
        {hasLeavers && partners.length > 0 && (
          <fieldset className="card grid gap-2 p-3">
            <legend className="font-semibold">Who leaves the team with this sale?</legend>
            <p className="text-muted text-sm">
              Whoever stays sees this store's guests and sales, and leads it as before.
            </p>
            {partners.map(({ user_id, name }) => (
              <label key={user_id} className="flex items-center gap-2">
                <input
                  type="checkbox"
                  className="checkbox checkbox-primary"
                  checked={!staying.includes(user_id)}
                  onChange={({ target }) =>
                    setStaying(
                      target.checked
                        ? staying.filter((id) => id !== user_id)
                        : [...staying, user_id],
                    )
                  }
                />
                <span translate="no">{name}</span>
              </label>
            ))}
          </fieldset>
        )}
        <label className="flex items-center gap-2">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={withMenu}
            disabled={!canSyncMenu}
            onChange={(event) => props.setWithMenu(event.target.checked)}
          />
          {`Immediately sync HQ Master Menu & ${tier?.label ?? policies.price_tier} prices to this outlet`}
        </label>
      </div>
    </Modal>
  );
}
