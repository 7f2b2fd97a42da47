/*
 * Lets staff pick a diner's address or type a new one, then has the backend send the receipt
 * there. The address is worked out on each render from the guest list, the choice and the typed
 * text, so the guests may load late without any state to bring in line. `send` passes it to
 * `sendReceipt`, and success and failure both come back as one `Message` shown below the form.
 */
import { useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { runEmailRelayJob } from "../../core/messages/mail";
import { submits } from "../../core/ui/submits";
import { type PartysBill, useBillCustomer, useTableGuests } from "../guests/queries";

type Props = { order: PartysBill & { customer_id: string | null } };
type Message = { text: string; isError?: boolean };

/** Sends the bill to a guest of the table, or to whatever address somebody spells out. */
export function ReceiptEmail({ order }: Props) {
  const customer = useBillCustomer(order.customer_id);
  const atTable = useTableGuests(order);
  // The bill's own guest comes first.
  const guests = [
    ...(customer ? [customer] : []),
    ...atTable.filter(({ id }) => id !== customer?.id),
  ]
    .map(({ id, name, email, points }) => ({ id, name, email: email?.trim() ?? "", points }))
    .filter(({ email }) => email);
  // Three states: undefined until somebody chooses, which picks the first guest; null for a new
  // address; otherwise a guest's id. An id that has left the list falls back to the first guest,
  // and an empty list falls back to the typed address.
  const [chosen, setChosen] = useState<string | null>();
  const [typed, setTyped] = useState("");
  const [isSending, setIsSending] = useState(false);
  const [message, setMessage] = useState<Message>();

  // Null stands for a new address.
  const guest = chosen === null ? undefined : (guests.find(({ id }) => id === chosen) ?? guests[0]);
  const address = guest ? guest.email : typed.trim();
  const isValid = /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address);

  async function send() {
    if (!isValid) return setMessage({ text: "Please enter a valid email address.", isError: true });
    setIsSending(true);
    setMessage(undefined);
    // A rejection is turned into a message here, so the line after it still runs and the button
    // doesn't stay stuck on "Sending…".
    setMessage(
      await sendReceipt(order.id, address, guest?.id).catch((error: Error) => ({
        text: error.message,
        isError: true,
      })),
    );
    setIsSending(false);
  }
  function choose(id: string | null) {
    setChosen(id);
    setTyped("");
    setMessage(undefined);
  }

  return (
    <form className="flex flex-col gap-3" onSubmit={submits(send)}>
      <h3 className="flex flex-wrap items-center gap-2 font-bold">
        ✉️ Send Receipt by Email <span className="chip tone-neutral">Digital Copy</span>
      </h3>
      {guests.length > 0 ? (
        <fieldset className="grid gap-1">
          <legend className="mb-1 text-muted text-sm">
            Registered diners with email on this table:
          </legend>
          {guests.map(({ id, name, email, points }) => (
            <label key={id} className="flex min-h-10 items-center gap-2">
              <input
                type="radio"
                name="receipt-guest"
                checked={guest?.id === id}
                onChange={() => choose(id)}
              />
              <span className="min-w-0 [overflow-wrap:anywhere]">
                {name} · {email} {points > 0 && `· ⭐ ${points} pts`}
              </span>
            </label>
          ))}
          <label className="flex min-h-10 items-center gap-2">
            <input
              type="radio"
              name="receipt-guest"
              checked={!guest}
              onChange={() => choose(null)}
            />
            ➕ Enter a different / new email address
          </label>
        </fieldset>
      ) : (
        <p className="text-muted text-sm">
          No registered diner email on this table. Enter recipient email:
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        {!guest && (
          <input
            className="input min-w-0 flex-1 basis-56"
            type="email"
            aria-label="Recipient email"
            placeholder="guest@example.com"
            value={typed}
            onChange={({ target }) => {
              setTyped(target.value);
              // The last result was about another address, so it goes as soon as the text changes.
              setMessage(undefined);
            }}
          />
        )}
        <button type="submit" className="btn" disabled={isSending || !isValid}>
          {isSending ? "Sending…" : "✉️ Send Email Receipt"}
        </button>
      </div>
      {message && (
        <p role="status" className={`text-sm ${message.isError ? "text-danger" : "text-success"}`}>
          {message.isError ? "✕" : "✓"} {message.text}
        </p>
      )}
    </form>
  );
}

/**
 * Sending takes one step or two. Without a `relay_token` in the answer, the receipt counts as
 * sent; with one, the relay job has to run, and its outcome decides the message.
 */
async function sendReceipt(orderId: string, email: string, guestId?: string): Promise<Message> {
  // `throwOnError` turns a database error into a rejection, which `send` catches. For a typed
  // address `guestId` is undefined, and the JSON body then leaves that parameter out.
  const { data } = await supabase
    .rpc("send_receipt_email", { p_order_id: orderId, p_email: email, p_customer_id: guestId })
    .throwOnError();
  const { relay_token, recipient = email } = data as { relay_token?: string; recipient?: string };
  if (!relay_token) return { text: `Receipt successfully emailed to ${recipient}!` };
  const { ok, error } = await runEmailRelayJob(relay_token);
  if (ok) return { text: `Receipt delivered via live SMTP to ${recipient}!` };
  // A failed relay is returned, not thrown, and an empty error text gives way to the general one.
  const text = error || "Live SMTP delivery failed. Please check SMTP configuration in Settings.";
  return { text, isError: true };
}
