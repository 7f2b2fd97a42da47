/*
 * Builds the card body for a partner that is connected without the hub. BODIES supplies the texts
 * that differ by partner, while the inputs and switches read and write the shared form through
 * partners. All possible inputs are prepared in one object, and a list of names then decides which
 * appear and in what order. Dining and voucher sections follow only where the partner has them.
 */
import { Fragment } from "react";
import { SwitchRow } from "../../kit/SwitchRow";
import {
  CheckButton,
  KeyField,
  PartnerCheckStatus,
  SecretField,
  TextField,
  WebhookBox,
} from "./PartnerParts";
import { type DirectPartner, STORE_FIELDS } from "./partner-form";
import { BODIES, NAMES } from "./partner-texts";
import type { PartnersState } from "./use-partners";

/**
 * The order also shapes the two-column layout, since the secret field is two rows high. Here the
 * secret fills the right column beside store and prep, and address starts the third row.
 */
const ORDER = ["store", "secret", "prep", "address", "voucher", "key"] as const;
/**
 * Used for "ubereats" alone. Store and key share the first row, then the secret stands on the left
 * beside prep and address. A name missing from the list isn't shown at all, as with voucher here.
 */
const KEY_FIRST = ["store", "key", "secret", "prep", "address"] as const;

/** An app that reports its orders straight to us. */
export function DirectPartnerBody(props: { partners: PartnersState; partner: DirectPartner }) {
  const { partners, partner } = props;
  // dining may be missing for a partner, and then its whole section is left out. Its field is a
  // prefix: "dineout" leads to dineout_enabled, dineout_outlet_id and dineout_offer, which must
  // match the names in the partner form.
  const { store, secretHint, prep, address, key, webhook, accept, dining } = BODIES[partner];
  const isMagicpin = partner === "magicpin";
  // Gives a SwitchRow both its value and its handler for one field, so the two can't point at
  // different fields. The name must be a boolean field of this partner's form.
  const switchFor = (field: string) => ({
    checked: partners.isOn(partner, field),
    // Changes the shared form. The dining inputs below depend on the same value, so they appear or
    // vanish with their switch.
    onChange: (isOn: boolean) => partners.set(partner, field, isOn),
  });
  // The keys must cover each name in ORDER and KEY_FIRST. voucher is false for partners other than
  // Magicpin, and React renders false as nothing, so ORDER can list it for them too. In the
  // inputs, field stands after the spread texts and therefore wins over a field among them.
  const fields = {
    store: <TextField {...props} {...store} field={STORE_FIELDS[partner]} />,
    secret: <SecretField {...props} portalHint={secretHint} />,
    prep: (
      <TextField
        {...props}
        field="default_prep_time_min"
        label={prep}
        type="number"
        min={5}
        max={120}
      />
    ),
    address: <TextField {...props} {...address} field="api_base_url" />,
    voucher: isMagicpin && (
      <div className="grid content-start gap-1">
        <TextField
          {...props}
          field="voucher_verify_url"
          label="Live Voucher Verification API URL"
          placeholder="https://partner-api.magicpin.in/v1/vouchers/redeem"
        />
        <p className="text-muted text-sm">
          Magicpin has not confirmed how this address is asked. Try it with a real voucher before
          you rely on it.
        </p>
      </div>
    ),
    key: <KeyField {...props} {...key} />,
  };

  return (
    <>
      <div className="grid grid-cols-1 gap-4 @xl:grid-cols-2">
        {(partner === "ubereats" ? KEY_FIRST : ORDER).map((name) => (
          <Fragment key={name}>{fields[name]}</Fragment>
        ))}
      </div>
      <WebhookBox {...props} title={webhook}>
        <CheckButton {...props} label={`⚡ Verify ${NAMES[partner]}`} busyLabel="Verifying…" />
      </WebhookBox>
      <PartnerCheckStatus {...props} />
      <SwitchRow title={accept.title} note={accept.about} {...switchFor("auto_accept")} />
      {dining && (
        <section className="grid grid-cols-1 gap-4 rounded-xl border border-line p-3">
          <SwitchRow
            title={`🍽️ ${dining.title}`}
            note={dining.about}
            {...switchFor(`${dining.field}_enabled`)}
          />
          {partners.isOn(partner, `${dining.field}_enabled`) && (
            <div className="grid grid-cols-1 gap-4 @xl:grid-cols-2">
              <TextField {...props} {...dining.outlet} field={`${dining.field}_outlet_id`} />
              <TextField {...props} {...dining.offer} field={`${dining.field}_offer`} />
            </div>
          )}
        </section>
      )}
      {isMagicpin && (
        <section className="rounded-xl border border-line p-3">
          <SwitchRow
            title="🎟️ In-Store Live Voucher Redemption"
            note="Verifies customer voucher codes at POS checkout against your Live Voucher Verification API URL, webhook-verified Magicpin reservations, or active Marketing coupons (never arbitrary pattern discounts in live mode)."
            {...switchFor("voucher_redemption_enabled")}
          />
        </section>
      )}
    </>
  );
}
