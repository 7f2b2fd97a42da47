/*
 * Collects the terms of a new outlet and asks the server to create it. The form edits one draft
 * object, payloadOf turns that draft into the request, and the checks run on this finished
 * payload, not on the raw draft. After a success the dialog closes, the texts are cleared and the
 * parent reloads, in that order. The busy flag belongs to the parent, which shares it with its
 * other dialog.
 */
import { useState } from "react";
import { NumberField, SelectField } from "../../core/forms/Field";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import type { HqInputs } from "../console/inputs";
import { type OutletProvisioningPayload, provisionOutlet } from "./queries";
import {
  FRANCHISE_OWNERSHIP_MODELS,
  FRANCHISE_PRICE_TIERS,
  FRANCHISE_STORE_FORMATS,
  type OwnershipModel,
  USUAL_FEES,
} from "./terms";

/**
 * The texts that belong to one outlet, kept apart from the terms in START. A successful launch
 * spreads this object over the draft, so a field added here is cleared with the rest, the password
 * included.
 */
const TEXTS = {
  name: "",
  code: "",
  territory: "",
  address: "",
  ownerName: "",
  ownerEmail: "",
  ownerPhone: "",
  password: "",
};
/**
 * Gives the first draft and, through Draft, its type. The cast holds model to OwnershipModel,
 * where plain inference would allow any string.
 */
const START = {
  ...TEXTS,
  model: "FOFO" as OwnershipModel,
  format: "qsr_counter",
  tier: "standard",
  royalty: USUAL_FEES.royalty_percent,
  adFund: USUAL_FEES.marketing_fund_percent,
  fixedFee: 15000,
  guarantee: 20000,
  credit: 200000,
  withMenu: true,
  mayEditMenu: false,
  mayEditPrices: false,
  mayMakeCoupons: false,
};
type Draft = typeof START;

/**
 * Puts ten random characters behind a fixed start of six, so the result always passes the minimum
 * length that launchOutlet asks for.
 */
function newPassword() {
  // Leaves out I, O, 0 and 1, which are easily misread. These 32 characters divide 256 evenly, so
  // the remainder picks each with the same chance: a byte of 37 gives 37 % 32 = 5, the letter F. A
  // length that does not divide 256 would favour some of them.
  const letters = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  const picks = crypto.getRandomValues(new Uint8Array(10));
  return `Store@${Array.from(picks, (pick) => letters[pick % letters.length]).join("")}`;
}

/** What the server makes an outlet of. A company pays itself no fees, and its outlet needs no account of its own. */
export function payloadOf(draft: Draft, hq: { id: string; name: string }) {
  // Only COCO counts as the company's own; FOCO is handled like FOFO, with fees and a partner as
  // owner.
  const isOwn = draft.model === "COCO";
  // Text made only of spaces becomes null, so the fallbacks after ?? apply to it as well.
  const text = (value: string) => value.trim() || null;
  // The draft keeps what was entered under another model, so the royalty, fixed fee, guarantee and
  // password have to be blanked here for COCO: a fixedFee of 15000 goes out as 0 for COCO and as
  // 15000 for FOFO. A store code typed as sr-del-01 goes out as SR-DEL-01.
  return {
    franchisor_id: hq.id,
    outlet_name: draft.name.trim(),
    franchise_code: draft.code.trim().toUpperCase(),
    territory_name: text(draft.territory) ?? "Metro Zone",
    address: text(draft.address),
    owner_name: isOwn ? `${hq.name} Corporate Ops` : (text(draft.ownerName) ?? "Franchise Partner"),
    owner_email: text(draft.ownerEmail),
    owner_phone: text(draft.ownerPhone),
    royalty_percent: isOwn ? 0 : draft.royalty,
    marketing_fund_percent: draft.adFund,
    fixed_monthly_fee: isOwn ? 0 : draft.fixedFee,
    per_order_fee: 0,
    minimum_guarantee: isOwn ? 0 : draft.guarantee,
    credit_limit: draft.credit,
    copy_master_menu: draft.withMenu,
    ownership_model: draft.model,
    store_format: draft.format,
    price_tier: draft.tier,
    can_modify_menu: draft.mayEditMenu,
    can_modify_prices: draft.mayEditPrices,
    can_create_local_coupons: draft.mayMakeCoupons,
    owner_password: isOwn ? null : text(draft.password),
  } satisfies OutletProvisioningPayload;
}

type Props = HqInputs & {
  open: boolean;
  isBusy: boolean;
  setIsBusy: (isBusy: boolean) => void;
  onClose: () => void;
};

export function LaunchOutletDialog(props: Props) {
  const { hq, currency, open, isBusy, setIsBusy, onClose, onRefresh } = props;
  // Cancel only calls onClose, so the draft is still there on reopening as long as this component
  // stays mounted.
  const [draft, setDraft] = useState(START);
  const set = (part: Partial<Draft>) => setDraft({ ...draft, ...part });
  const isOwn = draft.model === "COCO";
  const tier = FRANCHISE_PRICE_TIERS.find(({ id }) => id === draft.tier);

  async function launchOutlet() {
    const payload = payloadOf(draft, hq);
    // Only the first problem found is shown. The form is marked noValidate, so these tests do the
    // checking and not the browser. A blank password is null by now and passes, while abc12 with
    // its five characters is refused; for COCO the password is null and the email is not asked
    // for.
    const problem =
      !payload.outlet_name || !payload.franchise_code
        ? "Enter Outlet Name and Store Code (e.g. SR-DEL-01)"
        : !isOwn && !payload.owner_email
          ? "Enter the Franchisee Partner Email so their portal login account can be created"
          : payload.owner_password && payload.owner_password.length < 6
            ? "Franchisee initial password must be at least 6 characters"
            : null;
    if (problem) return showToast(problem, "err");
    setIsBusy(true);
    try {
      // Closing and clearing come after this call, so if it throws, the dialog stays open with the
      // draft intact for another try. A login in the reply decides which success notice appears.
      const { owner_login_email: login } = await provisionOutlet(payload);
      showToast(
        login
          ? `Outlet "${payload.outlet_name}" & Franchisee login (${login}) provisioned!`
          : `Outlet "${payload.outlet_name}" (${draft.model}) launched with standard tables, POS & menu!`,
        "ok",
      );
      onClose();
      // Clears the texts but keeps the model, format, tier, fees and locks as a start for the next
      // outlet.
      setDraft({ ...draft, ...TEXTS });
      await onRefresh();
    } catch (failure) {
      showToast((failure as Error).message || "Failed to refresh outlets", "err");
    } finally {
      setIsBusy(false);
    }
  }

  // Builds a labelled input for one of the TEXTS keys. The uppercase class changes only how the
  // code looks; payloadOf does the real conversion.
  const text = (key: keyof typeof TEXTS, label: string, placeholder = "", type = "text") => (
    <label className="label">
      {label}
      <input
        className={`input ${key === "code" ? "uppercase" : ""}`}
        type={type}
        placeholder={placeholder}
        autoComplete="off"
        value={draft[key]}
        onChange={(event) => set({ [key]: event.target.value })}
      />
    </label>
  );
  // Number() keeps the draft numeric, as payloadOf passes these values on without converting them.
  const number = (
    key: "royalty" | "adFund" | "fixedFee" | "guarantee" | "credit",
    label: string,
  ) => (
    <NumberField
      label={label}
      min={0}
      value={draft[key]}
      onChange={(value) => set({ [key]: Number(value) })}
    />
  );
  const tick = (
    key: "withMenu" | "mayEditMenu" | "mayEditPrices" | "mayMakeCoupons",
    label: string,
  ) => (
    <label className="flex items-center gap-2">
      <input
        type="checkbox"
        className="checkbox checkbox-primary"
        checked={draft[key]}
        onChange={(event) => set({ [key]: event.target.checked })}
      />
      {label}
    </label>
  );

  // The submit button sits in the footer, outside the form element, and reaches it through its
  // form attribute. That has to equal the form's id, or a click would submit nothing.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="🏪 Launch New Brand Outlet (Company-Owned COCO or Franchisee FOFO)"
      wide
      sheet
      footer={
        <>
          <button type="button" className="btn" onClick={onClose}>
            Cancel
          </button>
          <button type="submit" form="launch-outlet" className="btn btn-primary" disabled={isBusy}>
            {isBusy ? "Provisioning Store…" : "🚀 Launch Outlet"}
          </button>
        </>
      }
    >
      <form id="launch-outlet" className="grid gap-4" noValidate onSubmit={submits(launchOutlet)}>
        <fieldset className="grid gap-2 sm:grid-cols-3">
          <legend className="sr-only">Ownership Model</legend>
          {(["FOFO", "COCO", "FOCO"] as const).map((id) => {
            // The order of the cards comes from the list above; FRANCHISE_OWNERSHIP_MODELS only
            // supplies the texts. A model missing there would leave its card without text, but
            // still selectable.
            const model = FRANCHISE_OWNERSHIP_MODELS.find((one) => one.id === id);
            return (
              <button
                key={id}
                type="button"
                aria-pressed={draft.model === id}
                className={`card grid content-start gap-1 p-3 text-start ${draft.model === id ? "ring-2 ring-brand" : ""}`}
                onClick={() => set({ model: id })}
              >
                <strong>{model?.short}</strong>
                <span className="text-muted text-sm">{model?.description}</span>
              </button>
            );
          })}
        </fieldset>
        <div className="grid gap-3 sm:grid-cols-2">
          {text("name", "Outlet Name *")}
          {text("code", "Store Code *", "e.g. SR-GGN-01")}
          {text("territory", "Territory / Zone")}
          <SelectField
            label="Store Format"
            value={draft.format}
            onChange={(event) => set({ format: event.target.value })}
            options={FRANCHISE_STORE_FORMATS}
          />
          <SelectField
            label="Regional Price Tier (Applied on Master Menu Sync)"
            value={draft.tier}
            onChange={(event) => set({ tier: event.target.value })}
            options={FRANCHISE_PRICE_TIERS}
          />
          {text("address", "Street Address", "Full store address for receipts & delivery")}
        </div>
        {!isOwn && (
          <fieldset className="card grid gap-3 p-3 sm:grid-cols-2">
            <legend className="font-semibold">
              🤝 Franchisee Partner Registration &amp; Fee Terms
            </legend>
            <p className="sm:col-span-2">
              <span className="chip tone-info">Creates Franchisee Login Account</span>
            </p>
            {text("ownerName", "Franchisee Owner Full Name *")}
            {text("ownerEmail", "Owner Login Email *", "", "email")}
            {text("ownerPhone", "Owner Phone", "", "tel")}
            <div className="flex items-end gap-2">
              <div className="min-w-0 flex-1">
                {text("password", "Initial Password (min 6 chars)")}
              </div>
              <button
                type="button"
                className="btn"
                onClick={() => set({ password: newPassword() })}
              >
                ⚡ Generate
              </button>
            </div>
            {number("royalty", "Royalty %")}
            {number("adFund", "Ad-Fund %")}
            {number("fixedFee", `Fixed Tech/Brand Fee (${currency})`)}
            {number("guarantee", `Monthly Min Guarantee (${currency})`)}
            {number("credit", `Supply Credit Limit (${currency})`)}
          </fieldset>
        )}
        <fieldset className="card grid gap-2 p-3">
          <legend className="font-semibold">
            🔒 Initial Outlet Governance Locks (Controlled by HQ)
          </legend>
          {tick(
            "withMenu",
            `Immediately push HQ Master Menu (with ${tier?.label ?? draft.tier} pricing)`,
          )}
          {tick(
            "mayEditMenu",
            "Allow this outlet to add/edit menu dishes (leave unchecked to lock to HQ Master Menu)",
          )}
          {tick("mayEditPrices", "Allow this outlet to override item prices locally")}
          {tick("mayMakeCoupons", "Allow this outlet to create local discount coupons")}
        </fieldset>
      </form>
    </Modal>
  );
}
