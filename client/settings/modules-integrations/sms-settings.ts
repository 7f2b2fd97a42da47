/*
 * Translates the SMS section of the settings into a form draft and back into the record that is
 * saved. readSmsSettings() fills each field with a string and leaves the secrets empty,
 * secretHint() supplies the little that may be shown of a stored one, and smsRecord() trims the
 * draft and leaves out secrets that weren't typed. All three take the field names from SMS_FIELDS,
 * so a service's plain and secret fields are told apart in one place.
 */
import { CAR_READY_SMS, VALET_TICKET_SMS } from "../../core/messages/sms";
import { sectionOf } from "../../core/plain-object";

/**
 * Field name to value. Every value is a string, so the inputs need no check for missing ones.
 */
type Group = Record<string, string>;
export type SmsDraft = {
  enabled: boolean;
  provider: string;
  twilio: Group;
  vonage: Group;
  messagebird: Group;
  generic_webhook: Group;
  template_valet_tag: string;
  template_car_ready: string;
};
/**
 * These names are at once the keys of SmsDraft, of SMS_FIELDS and of the stored section, so
 * renaming one means moving stored data as well.
 */
export type SmsService = "twilio" | "vonage" | "messagebird" | "generic_webhook";

/** The fields of each service. What is secret goes in and never comes out. */
export const SMS_FIELDS: Record<SmsService, { plain: string[]; secret: string }> = {
  twilio: { plain: ["account_sid", "from_number"], secret: "auth_token" },
  vonage: { plain: ["api_key", "from_name"], secret: "api_secret" },
  messagebird: { plain: ["originator"], secret: "api_key" },
  generic_webhook: { plain: ["endpoint_url", "http_method"], secret: "auth_header" },
};
/**
 * Object.keys() is typed as string[], hence the cast. It holds as long as SMS_FIELDS has no keys
 * besides the services.
 */
const SERVICES = Object.keys(SMS_FIELDS) as SmsService[];

export function readSmsSettings(settings: Record<string, unknown>, isDemoVenue: boolean): SmsDraft {
  const stored = sectionOf(settings, "sms_gateway");
  // A missing or empty provider reads as "none".
  const provider = String(stored.provider || "none");
  // Reads one service's group. Plain fields that aren't stored become "".
  const read = (service: SmsService) => {
    const { plain, secret } = SMS_FIELDS[service];
    const own = sectionOf(stored, service);
    const fields = Object.fromEntries(plain.map((key) => [key, String(own[key] ?? "")]));
    // The secret always starts out empty, whatever is stored. smsRecord() counts on this: a secret
    // that is still empty when saving was not typed.
    return { ...fields, [secret]: "" };
  };
  // The fallbacks use || and not ??, so an empty stored text gives the default as well.
  // http_method has to come after the spread, because read() has already set it to "" when nothing
  // is stored.
  return {
    enabled: stored.enabled === true,
    // Nobody may believe that real guests get messages which nobody sends.
    provider: provider === "simulation" && !isDemoVenue ? "none" : provider,
    twilio: read("twilio"),
    vonage: read("vonage"),
    messagebird: read("messagebird"),
    generic_webhook: {
      ...read("generic_webhook"),
      http_method: String(sectionOf(stored, "generic_webhook").http_method || "POST"),
    },
    template_valet_tag: String(stored.template_valet_tag || VALET_TICKET_SMS),
    template_car_ready: String(stored.template_car_ready || CAR_READY_SMS),
  };
}

/** The end of a stored secret, or nothing. */
export function secretHint(settings: Record<string, unknown>, service: SmsService): string {
  // Goes down two levels, from the settings to the SMS section to the service.
  const own = sectionOf(sectionOf(settings, "sms_gateway"), service);
  const { secret } = SMS_FIELDS[service];
  // The names derive from the secret's own: for Twilio, has_auth_token says whether one is stored
  // and auth_token_hint holds its end. A secret that is stored without a hint shows as four dots,
  // so it still differs from none at all.
  return own[`has_${secret}`] ? String(own[`${secret}_hint`] || "••••") : "";
}

/** What is saved and tested: every service's fields, so that a change of service loses nothing. */
export function smsRecord(draft: SmsDraft) {
  // Only an empty secret is left out; an empty plain field is sent as "", so it can be cleared.
  // For Twilio, account_sid " AC1 ", from_number "" and auth_token "  " become { account_sid:
  // "AC1", from_number: "" }. Values are trimmed before the filter, so a secret of mere spaces
  // counts as not typed.
  const services = SERVICES.map((service) => {
    const { secret } = SMS_FIELDS[service];
    const fields = Object.entries(draft[service])
      .map(([key, value]) => [key, value.trim()] as const)
      .filter(([key, value]) => key !== secret || value);
    return [service, Object.fromEntries(fields)];
  });
  // A template cleared by the user is sent as ""; if it is stored that way, readSmsSettings()
  // shows the default text again.
  return {
    enabled: draft.enabled,
    provider: draft.provider,
    ...Object.fromEntries(services),
    template_valet_tag: draft.template_valet_tag.trim(),
    template_car_ready: draft.template_car_ready.trim(),
  };
}
