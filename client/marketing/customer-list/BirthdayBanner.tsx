/*
 * Announces today's birthdays and sends the greeting mails on a button press. The backend function
 * either sends the mails itself or hands back relay tokens, which are then sent from here. The
 * outcome is told in a toast, after which the parent is notified through onSent.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { emailModeLabel, sendRelayEmails } from "../../core/messages/mail";
import { showToast } from "../../core/toast";
import type { CustomerFigures } from "./segments";

type Props = { restaurantId: string; figures: CustomerFigures; onSent: () => void };

export function BirthdayBanner({ restaurantId, figures, onSent }: Props) {
  // The names may be fewer than the count: 12 birthdays with 5 names read as the five followed by
  // "and 7 more". For a single birthday the headline takes the first name. The button counts
  // greetable guests instead, and is disabled at 0.
  const { birthdays_today: count, birthday_names: names, greetable } = figures;
  const [isSending, setIsSending] = useState(false);

  // The button stays disabled while this runs, so a second click can't start another round. Errors
  // the backend returns are shown by sendBirthdayEmails and not thrown, so onSent follows a failed
  // attempt too.
  async function send() {
    setIsSending(true);
    await sendBirthdayEmails(restaurantId);
    setIsSending(false);
    onSent();
  }

  return (
    <section className="tone-loyalty flex flex-wrap items-center gap-3 rounded-2xl px-4 py-3">
      <span className="text-3xl">🎂</span>
      <div className="min-w-0 flex-1 basis-48">
        <strong>
          {count === 1 ? `Today is ${names[0]}'s Birthday!` : `${count} Birthdays Today!`}
        </strong>
        <p className="text-sm max-sm:hidden">
          {names.join(", ")}
          {count > names.length && ` and ${count - names.length} more`} · Send celebratory greetings
          and an exclusive dining treat.
        </p>
      </div>
      <button
        type="button"
        className="btn"
        title="Dispatch birthday emails via configured mail transport (Dizodad managed email or Custom SMTP)"
        disabled={isSending || greetable === 0}
        onClick={send}
      >
        {isSending ? "Sending..." : `✉️ Birthday Emails (${greetable})`}
      </button>
    </section>
  );
}

/**
 * Ends in exactly one toast on each path that returns, and gives the caller no result to act on.
 */
async function sendBirthdayEmails(restaurantId: string) {
  const { data, error } = await supabase.rpc("send_birthday_emails", {
    p_restaurant_id: restaurantId,
  });
  if (error) return showToast(`Failed: ${error.message}`, "err");
  const reply = data as { count: number; provider: string; relay_tokens?: string[] };
  const label = emailModeLabel(reply.provider);
  // No tokens means nothing is left to send from here, and the reply's count is the result. A
  // count of 0 is told as nobody to write to, not as an error.
  if (!reply.relay_tokens?.length) {
    return showToast(
      reply.count > 0
        ? `Dispatched ${reply.count} birthday email(s) via ${label}! 🎉`
        : "No eligible customers with email address found for today.",
    );
  }
  // With tokens the mails still have to go out, so the message relies on what the relay reports
  // and not on the reply's count.
  const { sent, failed, lastError } = await sendRelayEmails(reply.relay_tokens);
  // Past this line something failed: 3 sent and 2 failed gives the mixed message, 0 sent the plain
  // failure, both styled as errors.
  if (failed === 0) return showToast(`Delivered ${sent} birthday email(s) via ${label}`);
  showToast(
    sent > 0
      ? `Sent ${sent} birthday email(s); ${failed} failed (${lastError || "SMTP error"}).`
      : `Birthday email delivery failed: ${lastError || "Check Email sending settings."}`,
    "err",
  );
}
