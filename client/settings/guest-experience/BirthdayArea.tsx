/*
 * Sets up the birthday greeting of a restaurant and sends today's mails on request. The stored
 * settings are split in two: the on/off switch saves itself at once, while subject, body and gift
 * code form a draft that waits for the unsaved changes bar. GiftHint checks the drafted code
 * against the coupons in force. SendToday counts the guests, has the server prepare the mails and
 * then passes them on for delivery. It works from the restaurant id alone, so text still in the
 * draft is not handed over.
 */
import { useMutation, useQuery } from "@tanstack/react-query";
import { useId } from "react";
import { Link } from "react-router";
import { supabase } from "../../core/backend/supabase";
import { Field } from "../../core/forms/Field";
import { FieldError } from "../../core/forms/FieldError";
import { UnsavedChangesBar } from "../../core/forms/UnsavedChangesBar";
import { useCanSendMail } from "../../core/messages/can-send-mail";
import { emailModeLabel, sendRelayEmails } from "../../core/messages/mail";
import { showToast } from "../../core/toast";
import type { AreaProps } from "../areas/area";
import { AutoSaveToggle } from "../kit/AutoSaveToggle";
import { SettingCard } from "../kit/SettingCard";
import { useSection } from "../kit/section";
import { readBirthdayEmail } from "./birthday-email";

type Fields = { subject: string; body: string; coupon_code: string };

/**
 * An empty message means the field is fine. Text of blanks only counts as missing, as the save
 * trims it anyway. The gift code is not checked because it may be left out.
 */
const validate = ({ subject, body }: Fields) => ({
  subject: subject.trim() ? "" : "Subject line is required",
  body: body.trim() ? "" : "Email body is required",
});

export function BirthdayArea({ restaurant, onSaved }: AreaProps) {
  // The switch is taken out here so that it never becomes part of the draft: flipping it does not
  // raise unsaved changes, and saving the template does not send along a value for it.
  const { enabled, ...stored } = readBirthdayEmail(restaurant.settings);
  const { draft, set, errors, bar } = useSection<Fields>({
    id: "birthday",
    restaurant,
    stored,
    validate,
    // Trims only when saving, so that a blank typed at the end of a word does not vanish while one
    // is still writing.
    toPatch: ({ subject, body, coupon_code }) => ({
      settings: {
        birthday_email: {
          subject: subject.trim(),
          body: body.trim(),
          coupon_code: coupon_code.trim(),
        },
      },
      summary: "Updated birthday email template",
    }),
    saved: "Saved birthday greeting template",
    onSaved,
  });
  // Links the textarea to its error text for screen readers. The other inputs hand their error to
  // Field, but the textarea is built by hand and needs the link made here.
  const bodyId = useId();
  // Compared with false further down, not just tested for being falsy, so the warning does not
  // show while the answer is still undefined.
  const canSend = useCanSendMail(restaurant);

  return (
    <>
      <SettingCard
        id="birthday-toggle"
        icon="mail"
        tone="loyalty"
        title="Automatic birthday emails"
        on={enabled && canSend === false ? undefined : enabled}
        statusNote={
          enabled &&
          canSend === false && (
            <>
              No email can leave yet.{" "}
              <Link className="font-semibold underline" to="/settings/modules-integrations/email">
                Check Email Sending Setup
              </Link>
            </>
          )
        }
        impact={{
          what: "A greeting with a gift code for guests who told you their birthday and agreed to marketing emails.",
          whenOn: "These guests can receive it on their birthday, by your business day.",
          whenOff: "No birthday emails are sent.",
          affects: ["Opted-in Guests", "Outgoing Email Server"],
          preview: { label: "View Guest Directory", to: "/guests" },
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="birthday"
            label="Enable automatic birthday emails"
            checked={enabled}
            buildPatch={(isOn) => ({ birthday_email: { enabled: isOn } })}
            onSaved={onSaved}
          />
        }
      />
      <SettingCard
        id="birthday-template"
        icon="edit"
        tone="info"
        title="Birthday message & gift code"
        impact={{
          what: "{restaurant_name} and {customer_name} are filled in for each guest.",
          preview: {
            label: "Check Email Sending Setup",
            to: "/settings/modules-integrations/email",
          },
        }}
      >
        <Field
          label="Email subject"
          value={draft.subject}
          onChange={(event) => set("subject", event.target.value)}
          error={errors.subject}
        />
        <div className="grid gap-1">
          <label className="label">
            Message body
            <textarea
              className="input"
              rows={8}
              value={draft.body}
              aria-invalid={errors.body ? true : undefined}
              aria-describedby={errors.body ? bodyId : undefined}
              onChange={(event) => set("body", event.target.value)}
            />
          </label>
          <FieldError id={bodyId} message={errors.body} />
        </div>
        <Field
          label="Optional gift / coupon code"
          placeholder="e.g. BDAYGIFT"
          className="max-w-80"
          hint={<GiftHint restaurantId={restaurant.id} code={draft.coupon_code.trim()} />}
          value={draft.coupon_code}
          onChange={(event) => set("coupon_code", event.target.value.toUpperCase())}
        />
        <SendToday restaurantId={restaurant.id} isEnabled={enabled} />
      </SettingCard>
      <UnsavedChangesBar {...bar} />
    </>
  );
}

/** The mail names the code only where a till takes it. */
function GiftHint({ restaurantId, code }: { restaurantId: string; code: string }) {
  // The code is not part of the query key: the list is fetched for the restaurant and each
  // keystroke is checked against it without another request.
  const { data: codes } = useQuery({
    queryKey: ["coupons", "in_force", restaurantId],
    queryFn: async () => {
      const args = { p_restaurant_id: restaurantId };
      // Turns a database error into a rejected promise, so the query fails instead of going on to
      // map over missing data.
      const { data } = await supabase.rpc("get_available_coupons", args).throwOnError();
      return data.map((coupon) => coupon.code);
    },
  });
  // Comes before the check for loaded coupons, since an empty code needs no list to be judged.
  if (!code) return "Without a code the mail is a greeting alone.";
  // While the list is loading, or if it could not be read, nothing is said; otherwise a valid code
  // would briefly be reported as unknown.
  if (!codes) return null;
  // An exact comparison. The caller has trimmed the code, and typing in the field turns it into
  // capitals.
  return codes.includes(code) ? (
    "✓ An active coupon has this code."
  ) : (
    <span className="text-warning">
      No active coupon has this code: the mail leaves it out. Add the coupon under Marketing.
    </span>
  );
}

function SendToday({ restaurantId, isEnabled }: { restaurantId: string; isEnabled: boolean }) {
  const target = { p_restaurant_id: restaurantId };
  // Counts as 0 until the answer is there, which also keeps the send button disabled so long.
  const { data: count = 0 } = useQuery({
    queryKey: ["customers", "birthday_check", restaurantId],
    queryFn: async () =>
      (await supabase.rpc("count_birthday_guests", target).throwOnError()).data ?? 0,
  });
  const send = useMutation({
    // Two steps in a fixed order: the database call returns one-time work as relay tokens, and
    // only with these can sendRelayEmails deliver. The provider is carried along because the
    // success message names it.
    mutationFn: async () => {
      const { data } = await supabase.rpc("send_birthday_emails", target).throwOnError();
      const reply = data as { relay_tokens: string[]; provider: string };
      return { ...(await sendRelayEmails(reply.relay_tokens)), provider: reply.provider };
    },
    // Failures are looked at first, so a mixed result is shown as an error: 3 sent and 1 failed
    // reads “Sent 3 birthday email(s); 1 failed”. With both at 0 there was nobody left to greet.
    onSuccess: ({ sent, failed, lastError, provider }) => {
      if (failed > 0) {
        const reason = lastError || "Check Email sending settings.";
        showToast(`Sent ${sent} birthday email(s); ${failed} failed (${reason}).`, "err");
      } else if (sent > 0) {
        showToast(`Delivered ${sent} birthday email(s) via ${emailModeLabel(provider)}`);
      } else showToast("Everybody whose birthday it is has been greeted today.");
    },
    // Catches what throws, such as a refused database call. Single mails that fail are counted in
    // the reply and are reported by onSuccess.
    onError: ({ message }) => showToast(`Failed: ${message}`, "err"),
  });

  return (
    <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3 text-sm">
      <p className="min-w-0 flex-1 basis-60">
        <strong>Opted-in birthdays today: {count}</strong>
        <span className="block text-muted">The greetings go out when you press the button.</span>
      </p>
      <button
        type="button"
        className="btn btn-sm"
        disabled={send.isPending || count === 0 || !isEnabled}
        onClick={() => send.mutate()}
      >
        {send.isPending ? "Sending…" : "Send today’s emails"}
      </button>
    </div>
  );
}
