/*
 * Edits how a restaurant sends its email and lets the owner try the settings before saving them.
 * EmailArea turns the stored settings into a draft through readEmailSettings, and useSection runs
 * the editing, checking and saving, with its state shown in the unsaved-changes bar. The same
 * draft goes to TestCard, so a test uses what is in the fields at that moment. Saving and testing
 * both build their record with emailRecord, which keeps the two in step.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { Field, SelectField } from "../../core/forms/Field";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { useCanSendMail } from "../../core/messages/can-send-mail";
import { emailModeLabel, runEmailRelayJob } from "../../core/messages/mail";
import { isPlainObject } from "../../core/plain-object";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";
import { checkEmailDraft, type EmailDraft, emailRecord, readEmailSettings } from "./email-settings";

/**
 * The "as const" keeps each id a literal type, so it can be passed to set("provider", id) without
 * a cast; the ids are also the values that get stored.
 */
const MODES = [
  {
    id: "platform",
    title: "Dizodad managed email (default)",
    chip: "Managed",
    about:
      "Zero server setup — uses Dizodad's managed mail relay with your restaurant name as the sender display name.",
  },
  {
    id: "custom",
    title: "Your own mail server (custom SMTP)",
    chip: "Custom",
    about: "Send from your own domain through your mail provider's SMTP service.",
  },
] as const;

/**
 * The provider in the draft decides which fields are drawn: platform mode needs just a sender
 * name, custom mode the whole server form. Switching modes changes nothing but the provider, so
 * server details already typed are still there when the owner switches back.
 */
export function EmailArea({ restaurant, restaurants, onSaved }: AreaProps) {
  // The password itself is never part of stored. What is known about it comes separately as
  // passwordHint, which serves as the placeholder of the password field.
  const { stored, passwordHint } = readEmailSettings(restaurant.settings, restaurant.name);
  const { draft, set, errors, bar } = useSection<EmailDraft>({
    id: "email",
    restaurant,
    stored,
    // A non-empty hint stands for "a password is already stored". The check needs this to tell a
    // blank field that keeps the old password from one that must be filled in because the host or
    // username changed.
    validate: (typed) => checkEmailDraft(typed, stored, passwordHint !== ""),
    // The patch carries the smtp section alone, built from the typed values; an empty sender name
    // is replaced by the restaurant's name on the way.
    toPatch: (typed) => ({
      settings: { smtp: emailRecord(typed, restaurant.name) },
      summary: `Email sending: ${emailModeLabel(typed.provider)}`,
    }),
    saved: ({ provider }) => `Saved email settings (${emailModeLabel(provider)})`,
    secrets: { password: "" },
    onSaved,
  });
  // The warning in the card compares with false strictly, so any other value, such as undefined,
  // doesn't raise it. Its wording depends on the stored provider, not the draft, because unsaved
  // typing has no effect on real mail yet.
  const canSend = useCanSendMail(restaurant);
  // Bundles value, error and change handler for one draft key, to be spread into a Field. The key
  // doubles as the error key, so checkEmailDraft must name its errors after the draft's fields.
  const field = (key: keyof EmailDraft) => ({
    value: draft[key],
    error: errors[key],
    onChange: (event: { target: { value: string } }) => set(key, event.target.value),
  });

  return (
    <>
      <HqPolicyBanner policyKey="integrations" restaurant={restaurant} />
      <SettingCard
        id="email"
        icon="mail"
        tone="info"
        title="Outgoing email delivery"
        status={cardStatusFor(restaurant, restaurants, "integrations")}
        on={canSend}
        impact={{
          what: "Delivers digital customer receipts, table booking confirmations, password resets and birthday greetings.",
          affects: [
            "Emailed Receipts",
            "Booking Confirmations",
            "Birthday Greetings",
            "Guest Password Resets",
          ],
        }}
      >
        {canSend === false && (
          <p className="tone-warning rounded-xl p-3 text-sm">
            No email can leave yet.{" "}
            {stored.provider === "platform"
              ? "This installation has no mail server: enter your own here, or ask whoever looks after it."
              : "Enter your mail server."}
          </p>
        )}
        <fieldset className="grid gap-3 md:grid-cols-2" aria-label="Email delivery mode">
          {MODES.map(({ id, title, chip, about }) => (
            <label
              key={id}
              className={`flex cursor-pointer items-start gap-3 rounded-xl border-2 p-3 ${draft.provider === id ? "border-brand" : "border-line"}`}
            >
              <input
                type="radio"
                name="email-mode"
                className="mt-1"
                checked={draft.provider === id}
                onChange={() => set("provider", id)}
              />
              <span className="min-w-0">
                <span className="flex flex-wrap items-center gap-2 font-semibold">
                  {title} <span className="chip tone-neutral">{chip}</span>
                </span>
                <span className="block text-muted text-sm">{about}</span>
              </span>
            </label>
          ))}
        </fieldset>
        {draft.provider === "platform" ? (
          <Field
            label="Sender display name"
            placeholder="e.g. Your Restaurant"
            {...field("from_name")}
          />
        ) : (
          <div className="grid gap-4 md:grid-cols-2">
            <Field
              label="SMTP host *"
              placeholder="smtp.example.com"
              autoCapitalize="none"
              {...field("host")}
            />
            <div className="grid grid-cols-[7rem_1fr] gap-3">
              <Field label="Port *" type="number" placeholder="587" {...field("port")} />
              <SelectField
                label="Encryption"
                className="content-start"
                value={draft.encryption}
                onChange={(event) => set("encryption", event.target.value)}
              >
                <option value="tls">STARTTLS (Port 587)</option>
                <option value="ssl">SSL / TLS (Port 465)</option>
                <option value="none">Plain (Port 25)</option>
              </SelectField>
            </div>
            <Field
              label="SMTP username *"
              placeholder="hello@example.com"
              autoComplete="off"
              autoCapitalize="none"
              {...field("username")}
            />
            <Field
              label="SMTP password"
              type="password"
              autoComplete="new-password"
              placeholder={passwordHint || "••••••••"}
              {...field("password")}
            />
            <Field
              label="Sender display name"
              placeholder="e.g. Your Restaurant"
              {...field("from_name")}
            />
            <Field
              label="From email address *"
              type="email"
              placeholder="hello@example.com"
              {...field("from_email")}
            />
          </div>
        )}
      </SettingCard>
      <UnsavedChangesBar {...bar} />
      <TestCard restaurant={restaurant} draft={draft} />
    </>
  );
}

/**
 * Sits after the unsaved-changes bar as a form of its own. The recipient is local state and never
 * enters the email draft, so typing an address here doesn't mark the settings as changed.
 */
function TestCard({ restaurant, draft }: Pick<AreaProps, "restaurant"> & { draft: EmailDraft }) {
  const { session } = useApp();
  // The session's address is just the starting value: useState ignores it after the first render,
  // so later session changes don't overwrite what was typed.
  const [recipient, setRecipient] = useState(session?.user.email ?? "");
  const [isTesting, setIsTesting] = useState(false);

  async function test() {
    const to = recipient.trim();
    if (!to.includes("@")) {
      return showToast("Enter a valid recipient email address for the test message.", "err");
    }
    // The button stays disabled until the outcome is in, which prevents a second test from being
    // started by an impatient click.
    setIsTesting(true);
    const outcome = await sendTest(restaurant, draft, to);
    setIsTesting(false);
    // An empty error string means success, so sendTest has to give a non-empty error for every
    // failure.
    if (outcome.error) showToast(`Email test failed: ${outcome.error}`, "err");
    else showToast(outcome.message);
  }

  return (
    <SettingCard id="email-test" icon="play" title="Send a test email">
      <form
        className="flex flex-wrap gap-2"
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and reload the page, losing the
          // unsaved draft.
          event.preventDefault();
          test();
        }}
      >
        <input
          type="email"
          className="input min-w-0 flex-1 basis-60"
          aria-label="Test email recipient"
          placeholder="you@example.com"
          value={recipient}
          onChange={(event) => setRecipient(event.target.value)}
        />
        <button type="submit" className="btn" disabled={isTesting || !recipient.trim()}>
          <Icon name="mail" size={18} /> {isTesting ? "Sending test…" : "Send verification email"}
        </button>
      </form>
    </SettingCard>
  );
}

/** Tests what is typed, saved or not. */
async function sendTest(restaurant: AreaProps["restaurant"], draft: EmailDraft, to: string) {
  // The typed settings go along as an override. When the password field is blank, emailRecord
  // leaves the password out of them altogether.
  const { data, error } = await supabase.rpc("test_smtp_connection", {
    p_restaurant_id: restaurant.id,
    p_target_email: to,
    p_override_smtp: emailRecord(draft, restaurant.name),
  });
  if (error) return { error: error.message, message: "" };
  // The reply is untyped, so anything that isn't a plain object becomes an empty one and falls
  // into the failure branch below instead of throwing on a property read.
  const reply = isPlainObject(data) ? data : {};
  // Strict on purpose of the type: a missing ok, or a value such as "true" or 1, counts as a
  // failure.
  if (reply.ok !== true) {
    return { error: String(reply.message || "Unable to verify mail settings."), message: "" };
  }
  const label = emailModeLabel(reply.provider);
  // The test can end in two ways. Without a relay request and token the server's own answer is
  // final; with both, the message still has to go through the relay job below before success may
  // be reported.
  if (!reply.requires_relay_dispatch || !reply.relay_token) {
    return { error: "", message: `${reply.message} (${label}, ${reply.latency_ms ?? 0}ms)` };
  }
  // A rejected job is turned into the same shape as a failed one, so the caller gets a result
  // either way and can clear its busy state.
  const relay = await runEmailRelayJob(String(reply.relay_token)).catch((failure: Error) => ({
    ok: false,
    latency_ms: 0,
    error: failure.message,
  }));
  // The fallback text keeps the error non-empty; an empty one would be read as success by the
  // caller.
  if (!relay.ok) return { error: relay.error || "Mail server rejected connection.", message: "" };
  return {
    error: "",
    message: `Test email delivered via ${label} (${relay.latency_ms ?? 0}ms)`,
  };
}
