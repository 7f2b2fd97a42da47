/*
 * Draws the form in which staff set up the gateways that receive the platform's money. The stored
 * row is read first and merged once, on mount, with the starting values of the current
 * environment; after that the fields work on local state alone. A static table of cards decides
 * which inputs are drawn and which property each one edits, so its ids and keys have to match the
 * gateway values. A check sends credentials taken from the form as it stands, saved or not, and
 * keeps its outcome outside the form. Saving writes all gateways together, then empties the two
 * secret inputs and marks the settings query stale.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import type { Row } from "../../../backend/schema";
import { APP_ENV } from "../../core/backend/environments";
import { supabase } from "../../core/backend/supabase";
import { Field, SelectField } from "../../core/forms/Field";
import { describeRpcError, runWithToast, showToast } from "../../core/toast";
import { Switch } from "../../core/ui/Switch";
import { submits } from "../../core/ui/submits";
import { WhenRead } from "../../core/ui/WhenRead";
import { useMarketSettings } from "../../markets";
import {
  credentialsOf,
  type GatewayId,
  type Gateways,
  startingGateways,
  toStored,
  withStored,
} from "./gateways";
import { useMarketForm } from "./queries";
import { UpiQrPreview } from "./UpiQrPreview";

/**
 * `key` is the property of the gateway's values that the input reads and writes. The kind of input
 * follows from the optional members: `options` gives a select, otherwise `isSecret` gives a masked
 * input, otherwise it is plain text. `listName` is read for selects only, while `placeholder` and
 * `isRequired` have no effect on them.
 */
type CardField = {
  key: string;
  label: string;
  placeholder?: string;
  hint?: string;
  isRequired?: boolean;
  isSecret?: boolean;
  options?: { value: string; label: string }[];
  listName?: string;
};
/**
 * `chipLabel` is the short name in the list of active gateways, whereas `chip` is the remark
 * beside the panel's title. `tone` colours both of these and also the result of a successful
 * check; a failed one is drawn in the danger tone instead.
 */
type GatewayCard = {
  id: GatewayId;
  chipLabel: string;
  title: string;
  chip: string;
  tone: string;
  description: string;
  check: string;
  enable: string;
  fields: CardField[];
};

/**
 * Spread into both secret fields so that they behave alike. It leaves out `isRequired` on purpose
 * of the flow: the inputs are blank again after each successful save, and a required blank would
 * block the next submit.
 */
const SECRET = {
  isSecret: true,
  placeholder: "Stored in server vault — type to replace",
  hint: "Stored in the staff-only secrets vault; leave blank to keep the current value",
};

/**
 * The order here is the order of the panels and of the active chips. The star in a label is plain
 * text and does not make a field required; `isRequired` does that, so the two must be changed
 * together. A new field needs a `key` that exists in the values of its gateway, because the panel
 * reads it through a cast and the compiler won't notice a misspelt one.
 */
const CARDS: GatewayCard[] = [
  {
    id: "upi",
    chipLabel: "UPI",
    title: "Direct UPI & Dynamic QR Gateway",
    chip: "Zero MDR in India",
    tone: "tone-loyalty",
    description:
      "Instant payments from participants' UPI apps, straight into the platform's escrow.",
    check: "Ping VPA",
    enable: "Enable UPI",
    fields: [
      {
        key: "vpa",
        label: "Platform VPA (Virtual Payment Address) *",
        placeholder: "platform@bank",
        hint: "All participant checkout QR codes point to this VPA",
        isRequired: true,
      },
      {
        key: "merchant_name",
        label: "Merchant Display Name *",
        placeholder: "Market Escrow",
        hint: "Shown in the buyer's UPI app",
        isRequired: true,
      },
      {
        key: "mcc",
        label: "Merchant Category Code (MCC)",
        placeholder: "5411",
        hint: "5411 (Grocery), 5812 (Restaurants), 7399 (Business)",
      },
    ],
  },
  {
    id: "stripe",
    chipLabel: "Stripe",
    title: "Stripe Card Gateway",
    chip: "International Cards",
    tone: "tone-info",
    description: "The major card networks and corporate cards, from restaurants and vendors.",
    check: "Ping Stripe",
    enable: "Enable Stripe",
    fields: [
      {
        key: "publishable_key",
        label: "Publishable API Key *",
        placeholder: "pk_test_...",
        hint: "Used by client-side checkout drawer",
        isRequired: true,
      },
      { key: "secret_key", label: "Secret API Key", ...SECRET },
      {
        key: "mode",
        label: "Environment Mode",
        listName: "Stripe Environment Mode",
        hint: "Switch to Live once billing is approved",
        options: [
          { value: "sandbox", label: "Sandbox / Test Mode (No Real Charges)" },
          { value: "live", label: "Live Production (Real Credit Cards)" },
        ],
      },
    ],
  },
  {
    id: "razorpay",
    chipLabel: "Razorpay",
    title: "Razorpay Merchant Gateway",
    chip: "Net Banking & RuPay",
    tone: "tone-active",
    description: "Domestic cards, corporate net banking and UPI autopay within India.",
    check: "Ping Razorpay",
    enable: "Enable Razorpay",
    fields: [
      {
        key: "key_id",
        label: "Razorpay Key ID *",
        placeholder: "rzp_test_...",
        hint: "Public Key identifier",
        isRequired: true,
      },
      { key: "key_secret", label: "Key Secret", ...SECRET },
      {
        key: "mode",
        label: "Environment Mode",
        listName: "Razorpay Environment Mode",
        hint: "Direct merchant settlement mode",
        options: [
          { value: "sandbox", label: "Sandbox / Test Mode" },
          { value: "live", label: "Live Production" },
        ],
      },
    ],
  },
  {
    id: "bank_escrow",
    chipLabel: "Bank Escrow",
    title: "Platform Escrow Trust Bank Account (Wire / NEFT)",
    chip: "High-Value Orders",
    tone: "tone-success",
    description:
      "Beneficiary details displayed for large bulk wholesale deliveries and commercial equipment transactions.",
    check: "Verify Account",
    enable: "Enable Escrow Account",
    fields: [
      {
        key: "account_name",
        label: "Escrow Beneficiary Entity Name *",
        placeholder: "Market Escrow Trust",
        isRequired: true,
      },
      { key: "bank_name", label: "Bank Name *", placeholder: "Example Bank", isRequired: true },
      {
        key: "account_number",
        label: "Current Account Number *",
        placeholder: "00112233445566",
        isRequired: true,
      },
      {
        key: "routing_ifsc",
        label: "Routing / IFSC Code *",
        placeholder: "EXMP0001234",
        isRequired: true,
      },
      { key: "swift_code", label: "SWIFT / BIC Code (International)", placeholder: "EXMPINBB" },
      {
        key: "escrow_terms",
        label: "Escrow Guarantee Terms",
        placeholder: "Funds held until buyer inspects goods",
      },
    ],
  },
];

/**
 * The latest outcome for one gateway. `time` is already formatted for the browser's locale, so it
 * is fit for display but not for sorting or comparing.
 */
type Check = { ok: boolean; message: string; time: string };

/** Where the platform takes the markets' money. */
export const MarketplaceGatewaySettings = () => (
  <WhenRead query={useMarketSettings()}>{(stored) => <GatewaysForm stored={stored} />}</WhenRead>
);

/**
 * Mounted with the settings row once it has been read. `stored` may be null when there is no row,
 * in which case the merge gets null in place of saved providers.
 */
function GatewaysForm({ stored }: { stored: Row<"marketplace_settings"> | null }) {
  const cache = useQueryClient();
  // The initialiser runs on mount only. When the settings are read again, for instance after a
  // save, the new row does not replace what is in the fields, so edits in progress survive.
  const [form, setForm] = useState(() =>
    withStored(startingGateways(APP_ENV), stored?.payment_providers ?? null, APP_ENV),
  );
  // Keyed by gateway, so checking one leaves the results of the others on screen. An entry stays
  // through later edits until the same gateway is checked again, which is why the time is shown
  // with it.
  const [checks, setChecks] = useState<Partial<Record<GatewayId, Check>>>({});
  const [checking, setChecking] = useState<GatewayId>();
  const [isSaving, setIsSaving] = useState(false);

  // Called on each render with that render's form, so a submit writes the values the fields show
  // at that moment. The whole set of gateways goes into the one `payment_providers` column.
  const saveRow = useMarketForm(stored, { payment_providers: toStored(form) });

  // Copies the outer object and the one gateway, so `change("upi", "mcc", "5812")` leaves the VPA
  // and the other gateways as they were. Working from `now` keeps two edits made before the next
  // render from undoing each other. The enable switch takes this same path with a boolean.
  const change = (id: GatewayId, key: string, value: string | boolean) =>
    setForm((now) => ({ ...now, [id]: { ...now[id], [key]: value } }));

  // Asks the backend about one gateway without saving anything. A failed call and an answer
  // without a true `ok` are separate cases, but both end in an entry for the panel and an error
  // toast.
  async function check(id: GatewayId) {
    setChecking(id);
    const { data, error } = await supabase.rpc("simulate_platform_gateway_ping", {
      p_provider: id,
      p_credentials: credentialsOf(id, form),
    });
    // Comes before the branch on `error`, so the button is freed after either outcome.
    setChecking(undefined);
    const time = new Date().toLocaleTimeString();
    if (error) {
      const message = describeRpcError(error);
      setChecks((now) => ({ ...now, [id]: { ok: false, message, time } }));
      showToast(`Verification failed: ${message}`, "err");
      return;
    }
    // An empty answer counts as a failure: null becomes `{}`, `ok` becomes false and the panel
    // reads "Verification failed". A true `ok` without a message gives "Verified" in the panel and
    // "✓ Verified UPI" in the toast. Because of `||`, an empty message takes the default as well.
    const answer = (data ?? {}) as { ok?: boolean; message?: string };
    const ok = Boolean(answer.ok);
    const message = answer.message || (ok ? "Verified" : "Verification failed");
    setChecks((now) => ({ ...now, [id]: { ok, message, time } }));
    const name = id.toUpperCase();
    if (ok) showToast(`✓ ${answer.message || `Verified ${name}`}`);
    else showToast(answer.message || `${name} verification failed`, "err");
  }

  async function save() {
    setIsSaving(true);
    const { ok } = await runWithToast(
      saveRow,
      "Platform payment gateways & provider configuration saved",
    );
    setIsSaving(false);
    // After a failed save the typed secrets stay in their inputs, so the user can submit again
    // without retyping them.
    if (!ok) return;
    // Once saved, the keys are dropped from the page's state, and the inputs return to the blank
    // that the hint describes as keeping the current value. Starting from `now` preserves edits
    // made while the save was running.
    setForm((now) => ({
      ...now,
      stripe: { ...now.stripe, secret_key: "" },
      razorpay: { ...now.razorpay, key_secret: "" },
    }));
    cache.invalidateQueries({ queryKey: ["marketplace_settings"] });
  }

  // Taken from the form and not from the stored row, so a chip appears or goes as soon as its
  // switch is flipped, before any save.
  const active = CARDS.filter(({ id }) => form[id].enabled);
  return (
    <form className="grid grid-cols-1 gap-4" onSubmit={submits(save)}>
      <header className="card flex flex-wrap items-start justify-between gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h3 className="kv-section-title">
            Platform Marketplace Payment Providers{" "}
            <span className="chip tone-neutral">Receiving Gateways</span>
          </h3>
          <p className="text-muted text-sm">
            Configure how the platform receives payments from marketplace participants: equipment &
            auction listing fees from sellers, escrow payments from wholesale grocery buyers, and
            auction settlements.
          </p>
        </div>
        <p className="flex flex-wrap items-center gap-2 text-sm">
          Active Gateways:
          {active.map(({ id, chipLabel, tone }) => (
            <span key={id} className={`chip ${tone}`}>
              {chipLabel}
            </span>
          ))}
        </p>
      </header>
      <div className="grid gap-4 xl:grid-cols-2">
        {CARDS.map((card) => (
          <GatewayPanel
            key={card.id}
            card={card}
            values={form[card.id]}
            check={checks[card.id]}
            isChecking={checking === card.id}
            onCheck={() => check(card.id)}
            onChange={(key, value) => change(card.id, key, value)}
          >
            {card.id === "upi" && <UpiQrPreview payee={form.upi} />}
          </GatewayPanel>
        ))}
      </div>
      <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
        {isSaving ? "Saving Payment Gateways…" : "Save Platform Payment Providers"}
      </button>
    </form>
  );
}

/**
 * `values` is a union of the different gateway shapes, so a field cannot be looked up by a plain
 * string without a cast. `check` is undefined until the gateway has been checked once, and then no
 * result is drawn.
 */
type PanelProps = {
  card: GatewayCard;
  values: Gateways[GatewayId];
  check?: Check;
  isChecking: boolean;
  onCheck: () => void;
  onChange: (key: string, value: string | boolean) => void;
  children: ReactNode;
};

/**
 * Holds no state of its own: each edit goes up as a key and a value, and the new value comes back
 * through `values`. `children` is drawn below the fields; for the cards without a preview it is
 * false, which React renders as nothing.
 */
function GatewayPanel(props: PanelProps) {
  const { card, values, check, isChecking, onCheck, onChange, children } = props;
  return (
    <section className="card grid content-start gap-4" aria-label={card.title}>
      <header className="flex flex-wrap items-start justify-between gap-3">
        <div className="min-w-0 flex-1 basis-60">
          <h4 className="font-semibold">
            {card.title} <span className={`chip ${card.tone}`}>{card.chip}</span>
          </h4>
          <p className="text-muted text-sm">{card.description}</p>
        </div>
        <div className="flex items-center gap-3">
          <button type="button" className="btn btn-sm" disabled={isChecking} onClick={onCheck}>
            {card.check}
          </button>
          <Switch
            checked={values.enabled}
            onChange={(enabled) => onChange("enabled", enabled)}
            label={card.enable}
          />
        </div>
      </header>
      {check && (
        <output className={`rounded-xl p-3 text-sm ${check.ok ? card.tone : "tone-danger"}`}>
          {check.ok ? "✓" : "✗"} <span>{check.message}</span>{" "}
          <time className="opacity-80">{check.time}</time>
        </output>
      )}
      <div className="grid gap-4 sm:grid-cols-2">
        {card.fields.map((field) => {
          // A property that is missing or null becomes an empty string, which keeps the input
          // controlled and keeps the word "undefined" out of it.
          const value = String((values as Record<string, unknown>)[field.key] ?? "");
          const set = (text: string) => onChange(field.key, text);
          // Tested before `isSecret`, so a field that had both would be drawn as a select.
          if (field.options) return <ModeField key={field.key} {...{ field, value, set }} />;
          if (field.isSecret) return <SecretField key={field.key} {...{ field, value, set }} />;
          return (
            <Field
              key={field.key}
              label={field.label}
              hint={field.hint}
              placeholder={field.placeholder}
              required={field.isRequired}
              autoComplete="off"
              value={value}
              onChange={({ target }) => set(target.value)}
            />
          );
        })}
      </div>
      {children}
    </section>
  );
}

/**
 * The panel has already bound the field's key into `set`, so these inputs hand back only the new
 * text.
 */
type FieldProps = { field: CardField; value: string; set: (value: string) => void };

/**
 * Two cards label this select "Environment Mode". The `listName`, such as "Stripe Environment
 * Mode", gives assistive technology a name that tells them apart.
 */
const ModeField = ({ field, value, set }: FieldProps) => (
  <div className="grid content-start gap-1">
    <SelectField
      label={field.label}
      aria-label={field.listName}
      value={value}
      onChange={({ target }) => set(target.value)}
    >
      {field.options?.map((option) => (
        <option key={option.value} value={option.value}>
          {option.label}
        </option>
      ))}
    </SelectField>
    <p className="text-muted text-sm">{field.hint}</p>
  </div>
);

/**
 * Masks its input until the user asks to see it. The state is local, so revealing one secret
 * leaves the other hidden, and a fresh mount starts masked. The toggle has to be of type "button",
 * since a default button would submit the surrounding form.
 */
function SecretField({ field, value, set }: FieldProps) {
  const [isShown, setIsShown] = useState(false);
  return (
    <div className="relative">
      <Field
        label={field.label}
        hint={field.hint}
        placeholder={field.placeholder}
        type={isShown ? "text" : "password"}
        autoComplete="new-password"
        value={value}
        onChange={({ target }) => set(target.value)}
      />
      <button
        type="button"
        className="absolute top-0 right-0 font-semibold text-brand-text text-sm underline after:absolute after:-inset-x-2 after:-inset-y-3"
        onClick={() => setIsShown(!isShown)}
      >
        {isShown ? "Hide" : "Reveal"}
      </button>
    </div>
  );
}
