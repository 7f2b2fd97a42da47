/*
 * Edits the SMS provider, its credentials and the message templates, and sends test messages. The
 * form keeps a draft beside a base copy of what was last stored; their difference drives the
 * unsaved notice and decides what is written. The provider in the draft selects an entry of
 * SERVICES, from which the credential fields are drawn. TestSend gets a record built from the
 * draft, so a gateway can be tried before it is saved.
 */
import { useState } from "react";
import { isDemoEnvironment } from "../../core/backend/app-mode";
import { useRegisterDirtyDraft } from "../../core/forms/discard-guard";
import { useSettingsDraft } from "../../core/forms/draft";
import { Field, SelectField } from "../../core/forms/Field";
import { sendSms } from "../../core/messages/sms";
import { saveRestaurantSettings } from "../../core/session/settings";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import type { IconName } from "../../core/ui/icon-paths";
import type { AreaProps } from "../areas/area";
import { onlyChanges } from "../kit/changes";
import { SettingSwitch } from "../kit/SettingSwitch";
import { restaurantNow, useInvalidateSettings } from "../kit/section-save";
import { readSmsSettings, type SmsService, secretHint, smsRecord } from "./sms-settings";

/**
 * The ids are stored as the provider, so renaming one would orphan saved settings. "none" and
 * "simulation" have no credentials and hence no entry in SERVICES.
 */
const PROVIDERS: { id: string; label: string; icon: IconName }[] = [
  { id: "none", label: "None (Paper Tags)", icon: "printer" },
  { id: "twilio", label: "Twilio", icon: "phone" },
  { id: "vonage", label: "Vonage", icon: "phone" },
  { id: "messagebird", label: "MessageBird", icon: "chat" },
  { id: "generic_webhook", label: "Webhook / REST", icon: "plug" },
  { id: "simulation", label: "Simulation / Demo", icon: "sparkles" },
];

/**
 * Each key must match a property of the service's part of the draft, because the form reads and
 * writes draft[service][key] with it. A type of "password" also makes the stored secret's hint the
 * placeholder; a missing type means plain text.
 */
type ServiceField = { key: string; label: string; placeholder: string; type?: string };
/**
 * Keyed by SmsService, so the type checker demands an entry here when a new service is added to
 * that type.
 */
const SERVICES: Record<SmsService, { title: string; fields: ServiceField[] }> = {
  twilio: {
    title: "🔴 Twilio SMS Configuration",
    fields: [
      {
        key: "account_sid",
        label: "Account SID",
        placeholder: "ACxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxxx",
      },
      { key: "auth_token", label: "Auth Token", placeholder: "••••••••", type: "password" },
      { key: "from_number", label: "From Number / Sender ID", placeholder: "+14155550100" },
    ],
  },
  vonage: {
    title: "🟣 Vonage (Nexmo) SMS Configuration",
    fields: [
      { key: "api_key", label: "API Key", placeholder: "Vonage API Key" },
      { key: "api_secret", label: "API Secret", placeholder: "••••••••", type: "password" },
      { key: "from_name", label: "From Name / Brand", placeholder: "e.g. Dizodad" },
    ],
  },
  messagebird: {
    title: "🐦 MessageBird (Sinch) SMS Configuration",
    fields: [
      { key: "api_key", label: "Live API Access Key", placeholder: "AccessKey", type: "password" },
      { key: "originator", label: "Originator (From)", placeholder: "e.g. Dizodad" },
    ],
  },
  generic_webhook: {
    title: "🌐 Custom HTTP REST / Webhook Gateway",
    fields: [
      {
        key: "endpoint_url",
        label: "Endpoint URL",
        placeholder: "https://sms.example.com/send",
        type: "url",
      },
      {
        key: "auth_header",
        label: "Authorization Header (Optional)",
        placeholder: "Bearer <token> or ApiKey <key>",
        type: "password",
      },
    ],
  },
};

/**
 * Secrets are never filled into the fields from the store; a hint in the placeholder shows that
 * one exists. Provider parts of the draft are kept side by side, so switching from Twilio to
 * Vonage and back loses nothing typed.
 */
export function SmsGatewayForm({ restaurant, onSaved }: Pick<AreaProps, "restaurant" | "onSaved">) {
  // Both the restaurant and the environment must be demo ones. This one flag decides whether the
  // simulation provider is offered and is passed on to the test send.
  const isDemoVenue = restaurant.is_demo && isDemoEnvironment();
  const invalidate = useInvalidateSettings();
  const form = useSettingsDraft(readSmsSettings(restaurant.settings, isDemoVenue));
  const { draft, base, set, commit, dirty } = form;
  const [isSaving, setIsSaving] = useState(false);
  // Registers the unsaved state under "sms" with the discard guard, so that leaving with unsaved
  // edits can be noticed outside this form.
  useRegisterDirtyDraft("sms", dirty);
  // Null for "none", "simulation" and any provider without an entry, which hides the credentials
  // section. Object.hasOwn also keeps inherited names such as "constructor" from passing as a
  // service, which the "in" operator would let through.
  const service = Object.hasOwn(SERVICES, draft.provider) ? (draft.provider as SmsService) : null;
  const { endpoint_url, auth_header } = draft.generic_webhook;
  const isHeaderLeftBehind =
    endpoint_url?.trim() !== base.generic_webhook.endpoint_url &&
    !auth_header &&
    secretHint(restaurant.settings, "generic_webhook") !== "";

  // Picking a real provider also switches SMS on, to save a second click. Picking "none" leaves
  // the switch as it is; the SMS card ignores an enabled flag when the provider is "none".
  function choose(provider: string) {
    set("provider", provider);
    if (provider !== "none") set("enabled", true);
  }

  // Order matters here: the write must succeed before the draft is committed and the secrets are
  // cleared, otherwise a failed save would lose the keys that were typed.
  async function save() {
    setIsSaving(true);
    // Draft and base go through the same smsRecord, so differences between them come from edits
    // and not from formatting. The current restaurant is awaited first, since onlyChanges needs it
    // to build the patch.
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      ...onlyChanges(
        { settings: { sms_gateway: smsRecord(draft) } },
        { settings: { sms_gateway: smsRecord(base) } },
        await restaurantNow(restaurant),
      ),
      section: "sms",
      summary: `SMS gateway: ${draft.enabled ? draft.provider : "off"}`,
    });
    setIsSaving(false);
    // Leaves before the commit, so the typed values stay in the form and the user can simply try
    // again.
    if (error) return showToast(`Failed to save SMS settings: ${error.message}`, "err");
    // Secrets were taken in; from now on only their end is shown.
    commit(draft, {
      ...draft,
      twilio: { ...draft.twilio, auth_token: "" },
      vonage: { ...draft.vonage, api_secret: "" },
      messagebird: { ...draft.messagebird, api_key: "" },
      generic_webhook: { ...draft.generic_webhook, auth_header: "" },
    });
    // Runs after a successful save alone, so that readers of the settings and the parent screen
    // pick up the new values.
    invalidate();
    onSaved();
    showToast("SMS gateway settings saved successfully!");
  }

  // The provider buttons and the test button are of type "button" because they sit inside this
  // form; the default type would submit it, and choosing a provider would save at once. The test
  // section is drawn for every provider except "none".
  return (
    <form
      className="grid gap-5"
      onSubmit={(event) => {
        // Stops the browser's own submit, which would reload the page in place of the save below.
        event.preventDefault();
        save();
      }}
    >
      <header className="flex items-center gap-3">
        <div className="min-w-0 flex-1">
          <h4 className="font-bold">SMS & Text Messaging Provider</h4>
          <p className="text-muted text-sm">
            Deliver digital valet tickets, vehicle ready alerts, and reservation confirmations to
            guests via SMS.
          </p>
        </div>
        <SettingSwitch
          label={draft.enabled ? "Enabled" : "Disabled"}
          checked={draft.enabled}
          onChange={(isOn) => set("enabled", isOn)}
        />
      </header>

      <fieldset className="grid gap-2">
        <legend className="label mb-1">SMS Service Provider</legend>
        <div className="grid grid-cols-2 gap-2 sm:grid-cols-3 xl:grid-cols-6">
          {PROVIDERS.filter(({ id }) => id !== "simulation" || isDemoVenue).map((provider) => (
            <button
              key={provider.id}
              type="button"
              aria-pressed={draft.provider === provider.id}
              className={`flex min-h-20 flex-col items-center justify-center gap-1 rounded-xl border-2 p-2 text-center font-semibold text-sm ${draft.provider === provider.id ? "tone-primary border-brand" : "border-line"}`}
              onClick={() => choose(provider.id)}
            >
              <Icon name={provider.icon} /> {provider.label}
            </button>
          ))}
        </div>
      </fieldset>

      {draft.provider === "none" && (
        <p className="tone-neutral rounded-xl p-3 text-sm">
          <strong>Paper Tag Mode Active:</strong> When SMS is not configured or disabled, the app
          automatically generates high-contrast, printable paper claim receipts with scannable QR
          codes for customers.
        </p>
      )}
      {service && (
        <section className="grid gap-3 rounded-xl bg-sunk p-3">
          <h5 className="font-bold">{SERVICES[service].title}</h5>
          <div className="grid gap-3 md:grid-cols-2 xl:grid-cols-3">
            {SERVICES[service].fields.map(({ key, label, placeholder, type = "text" }) => (
              <Field
                key={key}
                label={label}
                type={type}
                autoComplete={type === "password" ? "new-password" : "off"}
                placeholder={
                  (type === "password" && secretHint(restaurant.settings, service)) || placeholder
                }
                hint={
                  key === "auth_header" && isHeaderLeftBehind
                    ? "Enter it again: the stored one is for another address"
                    : undefined
                }
                value={draft[service][key]}
                onChange={(event) => set(service, { ...draft[service], [key]: event.target.value })}
              />
            ))}
            {service === "generic_webhook" && (
              <SelectField
                label="HTTP Method"
                className="content-start"
                value={draft.generic_webhook.http_method}
                onChange={(event) =>
                  set(service, { ...draft[service], http_method: event.target.value })
                }
              >
                <option value="POST">POST (JSON)</option>
                <option value="GET">GET</option>
              </SelectField>
            )}
          </div>
        </section>
      )}

      <section className="grid gap-3">
        <div>
          <h5 className="font-bold">📝 SMS Templates</h5>
          <p className="text-muted text-sm">
            {
              "Variables: {customer_name}, {restaurant_name}, {tag_number}, {car_make}, {license_plate}, {car_url}"
            }
          </p>
        </div>
        <label className="label">
          Digital Valet Claim Ticket SMS
          <textarea
            className="input field-sizing-content"
            rows={3}
            value={draft.template_valet_tag}
            onChange={(event) => set("template_valet_tag", event.target.value)}
          />
        </label>
        <label className="label">
          Vehicle Ready at Entrance SMS
          <textarea
            className="input field-sizing-content"
            rows={3}
            value={draft.template_car_ready}
            onChange={(event) => set("template_car_ready", event.target.value)}
          />
        </label>
      </section>

      {draft.provider !== "none" && (
        <TestSend restaurant={restaurant} gateway={smsRecord(draft)} isDemo={isDemoVenue} />
      )}

      <footer className="flex flex-wrap items-center justify-end gap-3">
        {dirty && <span className="font-semibold text-sm">Unsaved SMS changes</span>}
        <button type="submit" className="btn btn-primary" disabled={isSaving}>
          <Icon name="check" size={18} /> {isSaving ? "Saving…" : "Save SMS Settings"}
        </button>
      </footer>
    </form>
  );
}

/**
 * The gateway is a finished record from smsRecord, not the draft itself, and is handed to sendSms
 * unopened, hence the unknown type.
 */
type TestProps = Pick<AreaProps, "restaurant"> & { gateway: unknown; isDemo: boolean };

/**
 * Keeps the phone number and busy state to itself, so a test neither marks the SMS form as changed
 * nor saves anything.
 */
function TestSend({ restaurant, gateway, isDemo }: TestProps) {
  const [phone, setPhone] = useState("");
  const [isTesting, setIsTesting] = useState(false);

  async function test() {
    // A number made of spaces counts as empty; the format isn't checked here.
    if (!phone.trim()) {
      return showToast("Please enter a destination phone number for testing.", "err");
    }
    // Disables the button while the message is on its way, so one click can't turn into several
    // messages.
    setIsTesting(true);
    const text = `Test message from ${restaurant.name} SMS gateway! Setup is working perfectly.`;
    const options = { restaurantId: restaurant.id, isDemo };
    const result = await sendSms(gateway, phone, text, options);
    setIsTesting(false);
    const { success, simulated, provider, messageId, error, reason } = result;
    // A failed send comes back as a result, not an exception. The specific error is preferred, and
    // reason fills in when error is empty or absent.
    if (!success) return showToast(`SMS test failed: ${error || reason}`, "err");
    // The id is optional: "abc" gives " · ID: abc", a missing one adds nothing. It appears in the
    // live message but not in the simulated one, which says openly that no real SMS went out.
    const id = messageId ? ` · ID: ${messageId}` : "";
    showToast(
      simulated
        ? `Demo SMS simulated! (Provider: ${provider})`
        : `Live test SMS dispatched! (Provider: ${provider}${id})`,
    );
  }

  return (
    <div className="flex flex-wrap gap-2">
      <input
        type="tel"
        className="input min-w-0 flex-1 basis-52"
        aria-label="Test phone number"
        placeholder="Test phone number"
        value={phone}
        onChange={(event) => setPhone(event.target.value)}
      />
      <button type="button" className="btn" disabled={isTesting} onClick={test}>
        <Icon name="play" size={18} /> {isTesting ? "Testing…" : "Send Test SMS"}
      </button>
    </div>
  );
}
