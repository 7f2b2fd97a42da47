/*
 * Edits the mail server of the platform and tries it out with a test mail. `SmtpForm` owns the
 * draft and shares it with `TestMail`, so a test uses what is typed, saved or not. Both ways go
 * through `trimmed`, which keeps the tested values in line with those a save would write. A test
 * first asks the database function, and only if that reply calls for it does the relay job make
 * the live attempt.
 */
import { useState } from "react";
import { deployment } from "../../core/backend/deployment";
import { APP_ENV, getEnvUrl } from "../../core/backend/environments";
import { supabase } from "../../core/backend/supabase";
import { useFormDraft } from "../../core/forms/draft";
import { Field } from "../../core/forms/Field";
import { runEmailRelayJob } from "../../core/messages/mail";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { WhenRead } from "../../core/ui/WhenRead";
import { type PlatformSettings, usePlatformForm, usePlatformSettings } from "./queries";

/**
 * The stored password is never put into the form; the field starts blank, and blank means that it
 * is left as it is. The port becomes text because the input edits text, and `||` turns a missing
 * port or 0 into 587.
 */
const read = (row: PlatformSettings | null) => ({
  host: row?.smtp_host ?? "",
  port: String(row?.smtp_port || 587),
  user: row?.smtp_user ?? "",
  password: "",
  from_name: row?.smtp_from_name || "Solvenne Platform",
  from_email: row?.smtp_from_email ?? "",
  secure: row?.smtp_secure ?? false,
});
/**
 * Derived from `read`, so a field added there is known to `trimmed`, the form and the test at
 * once.
 */
type Form = ReturnType<typeof read>;

/**
 * Turns the draft into the values that are saved and tested. A port of "465" becomes the number
 * 465, a cleared one 587. The password is passed on untouched, since a space at its start or end
 * may be part of it.
 */
const trimmed = (form: Form) => ({
  ...form,
  host: form.host.trim(),
  port: form.port ? Number.parseInt(form.port, 10) : 587,
  user: form.user.trim(),
  from_name: form.from_name.trim(),
  from_email: form.from_email.trim(),
});

/** Who has a Supabase gets these mails from it. */
const isOwnBackend = getEnvUrl(APP_ENV).startsWith(`${window.location.origin}/backend/`);

/** The server through which the platform itself sends mail. */
export const PlatformSmtpSettings = () => (
  <WhenRead query={usePlatformSettings()}>{(stored) => <SmtpForm stored={stored} />}</WhenRead>
);

/**
 * Holds the draft for both columns of the page. The test card stands beside the form element and
 * not inside it, so its button and recipient field take no part in submitting the settings.
 */
function SmtpForm({ stored }: { stored: PlatformSettings | null }) {
  const { draft: form, set, text } = useFormDraft(() => read(stored));
  const [isSaving, setIsSaving] = useState(false);
  const { host, port, user, password, from_name, from_email, secure } = trimmed(form);
  // The password column is included only if something was typed. Spreading an empty string adds no
  // keys, so with a blank field `smtp_password` is missing from the object altogether, instead of
  // being sent as blank over the stored one.
  const columns = {
    smtp_host: host,
    smtp_port: port,
    smtp_user: user,
    ...(password && { smtp_password: password }),
    smtp_from_name: from_name,
    smtp_from_email: from_email,
    smtp_secure: secure,
  };
  const save = usePlatformForm(stored, columns, "Global SMTP configuration saved");
  // Tells whether the stored password still fits what is typed. It needs a stored user to compare
  // with; then a different host or user makes it true, while a new port or sender doesn't. The
  // trimmed values are compared, so a stray space isn't taken for a change. The hint goes away
  // once a password is typed.
  const isMoved = stored?.smtp_user && (host !== stored.smtp_host || user !== stored.smtp_user);

  async function submit() {
    // Locks the save button until the save has finished; the test button has a state of its own
    // and stays usable.
    setIsSaving(true);
    await save();
    setIsSaving(false);
  }

  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-3">
      <form
        className="card grid grid-cols-1 gap-4 lg:col-span-2"
        onSubmit={submits(submit)}
        autoComplete="off"
      >
        <header className="flex flex-wrap items-start gap-2">
          <div className="min-w-0 flex-1">
            <h2 className="kv-section-title">📬 Mail Transfer Agent (MTA) Credentials</h2>
            <p className="mt-1 text-muted text-sm">
              Sends password resets, notices of market payments and auctions, and the mail of
              restaurants without a mail server of their own.
            </p>
          </div>
          <span className="chip tone-info">Global Relay</span>
        </header>
        {!deployment.hasPublicAppUrl && isOwnBackend && (
          <p className="tone-warning rounded-xl p-3 text-sm">
            Password resets aren't sent yet: their links need the server's address. Start it with
            this setting: <code translate="no">PUBLIC_APP_URL=https://eat.example.com</code>
          </p>
        )}
        <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
          <Field
            label="SMTP Relay Host"
            required
            placeholder="smtp.example.com"
            {...text("host")}
          />
          <Field
            label="SMTP Port"
            type="number"
            required
            min={1}
            max={65535}
            placeholder="587"
            {...text("port")}
          />
          <Field
            label="SMTP Username / API Key"
            placeholder="api-key-or-username"
            autoComplete="off"
            {...text("user")}
          />
          <Field
            label="SMTP Password / Secret"
            type="password"
            placeholder="••••••••••••••••"
            autoComplete="new-password"
            hint={
              isMoved && !password
                ? "Enter the password again: the stored one is for another server or user"
                : undefined
            }
            {...text("password")}
          />
        </div>
        <div className="grid grid-cols-1 gap-4 border-line border-t pt-4 sm:grid-cols-2">
          <Field
            label="Sender Display Name"
            required
            placeholder="Solvenne"
            {...text("from_name")}
          />
          <Field
            label={'Sender Email Address ("From")'}
            type="email"
            required
            placeholder="no-reply@example.com"
            {...text("from_email")}
          />
          <label className="flex items-start gap-3 sm:col-span-2">
            <input
              type="checkbox"
              className="checkbox checkbox-primary mt-0.5"
              checked={form.secure}
              onChange={({ target }) => set({ secure: target.checked })}
            />
            <span>
              <span className="font-semibold">
                Enable Direct SSL/TLS (Implicit encryption on port 465)
              </span>
              <span className="block text-muted text-sm">
                Leave unchecked for standard STARTTLS on port 587 or 2525.
              </span>
            </span>
          </label>
        </div>
        <button type="submit" className="btn btn-primary justify-self-start" disabled={isSaving}>
          {isSaving ? "Saving..." : "Save SMTP Configuration"}
        </button>
      </form>
      <TestMail form={form} />
    </div>
  );
}

/**
 * What the test card shows: the message as a sentence, and the details as formatted JSON unless
 * they are undefined, as they are when the database call itself fails.
 */
type Outcome = { success: boolean; message: string; details?: unknown };
/**
 * The function's answer is cast to this type and not checked, so every field is optional and is
 * tested before use.
 */
type Reply = {
  success?: boolean;
  message?: string;
  requires_relay_dispatch?: boolean;
  relay_token?: string;
};

/** Sends one mail through the server as it is typed, and says how that went. */
async function sendPlatformSmtpTest(form: Form, recipient: string): Promise<Outcome> {
  // The typed settings go along as an override, so a configuration can be tried before it is
  // saved. Supabase reports a failed call in `error` and doesn't throw, hence the check that
  // follows.
  const { data, error } = await supabase.rpc("test_platform_smtp", {
    p_recipient: recipient,
    p_subject: "Platform SMTP Verification Test",
    p_override_smtp: trimmed(form),
    p_is_demo: APP_ENV === "demo",
  });
  if (error) {
    showToast(`SMTP Test Failed: ${error.message}`, "err");
    return { success: false, message: error.message };
  }
  const reply = (data ?? {}) as Reply;
  // Only an explicit false counts as a refusal. A reply without the field goes on to the relay
  // check below.
  if (reply.success === false) {
    showToast(reply.message || "SMTP Verification failed", "err");
    const message = reply.message || "SMTP verification failed";
    return { success: false, message, details: reply };
  }
  // The relay job needs both the flag and the token. If either is missing, the test ends here with
  // the function's own message, which speaks of a queued mail and not of a delivered one.
  if (!reply.requires_relay_dispatch || !reply.relay_token) {
    showToast("SMTP Verification email dispatched!");
    const message = reply.message || "Test verification message queued successfully";
    return { success: true, message, details: reply };
  }

  // A rejected call is turned into the same shape as a relay result that isn't ok, so the single
  // check below covers both, and the card shows the reason instead of the error escaping to the
  // click handler.
  const relay = await runEmailRelayJob(reply.relay_token).catch((failure: Error) => ({
    ok: false,
    error: failure.message,
    latency_ms: undefined,
  }));
  const details = { ...reply, relay };
  if (!relay.ok) {
    const message = relay.error || "Live SMTP connection failed";
    showToast(`SMTP Test Failed: ${message}`, "err");
    return { success: false, message, details };
  }
  // A missing latency is shown as 0, so the text reads "(0ms)"; a relay that reports 340 gives
  // "(340ms)".
  const latency = relay.latency_ms ?? 0;
  showToast(`✓ Live SMTP verification email delivered (${latency}ms)!`);
  const message = `Live SMTP test email delivered to ${recipient} (${latency}ms)`;
  return { success: true, message, details };
}

/**
 * Gets the raw draft from `SmtpForm` and leaves the trimming to the sending function. The
 * recipient is kept here because it belongs to the test and is not saved with the settings.
 */
function TestMail({ form }: { form: Form }) {
  const [recipient, setRecipient] = useState("");
  const [isTesting, setIsTesting] = useState(false);
  const [outcome, setOutcome] = useState<Outcome | null>(null);

  async function test() {
    const address = recipient.trim();
    // The button is disabled only for an empty field, so a recipient made of spaces gets this far
    // and is stopped after trimming. The return comes before any state changes, so an earlier
    // outcome stays on screen.
    if (!address) return showToast("Please enter a destination email address");
    setIsTesting(true);
    // Takes the previous outcome away before the new attempt, so an old success can't be mistaken
    // for the result of the test that is still running.
    setOutcome(null);
    setOutcome(await sendPlatformSmtpTest(form, address));
    setIsTesting(false);
  }

  return (
    <section className="card grid grid-cols-1 gap-3 border-t-4 border-t-(--loyalty-solid)">
      <h2 className="kv-section-title">🚀 Test Mail Dispatcher</h2>
      <p className="text-muted text-sm">
        Verify your mail relay connection by dispatching an interactive test verification packet.
      </p>
      <Field
        label="Recipient Email Address"
        type="email"
        placeholder="you@example.com"
        value={recipient}
        onChange={(event) => setRecipient(event.target.value)}
      />
      <button
        type="button"
        className="btn btn-secondary"
        disabled={isTesting || !recipient}
        onClick={test}
      >
        {isTesting ? "Dispatching Test Mail..." : "📨 Send Test Verification Email"}
      </button>
      {outcome && (
        <output
          className={`grid min-w-0 grid-cols-1 gap-1 rounded-xl p-3 text-sm ${outcome.success ? "tone-success" : "tone-danger"}`}
        >
          <strong>{outcome.success ? "✓ Verification Dispatched" : "✕ Dispatch Failed"}</strong>
          <span>{outcome.message}</span>
          {outcome.details !== undefined && (
            <pre className="wrap-anywhere whitespace-pre-wrap text-xs" translate="no">
              {JSON.stringify(outcome.details, null, 2)}
            </pre>
          )}
        </output>
      )}
    </section>
  );
}
