import { whatsappChatLink } from "../../core/guests/contact";
import { centsText } from "../cents";
import { type Handover, useHandovers } from "./queries";

/** What was sold by auction and is paid: who hands it over to whom. */
export function Handovers({ isSignedIn }: { isSignedIn: boolean }) {
  // The sign-in state is handed to the query hook. With no data the array is empty and the
  // component draws nothing, not even a heading.
  const { data = [] } = useHandovers(isSignedIn);
  // The wording depends on two flags: whether the payment is confirmed, which also sets the
  // colour, and whether the reader is the seller. While it isn't confirmed, both sides are told to
  // wait with the handover.
  return data.map((handover) => (
    <section
      key={handover.listing_id}
      aria-label="Handover"
      className={`grid gap-2 rounded-xl p-4 ${handover.is_payment_checked ? "tone-success" : "tone-warning"}`}
    >
      <p>
        <b translate="no">{handover.title}</b>{" "}
        {handover.is_seller ? (
          <span>is sold for {centsText(handover.price_cents, handover.currency)}.</span>
        ) : (
          <span>is yours.</span>
        )}{" "}
        {handover.is_payment_checked
          ? "The payment has arrived: arrange the handover."
          : handover.is_seller
            ? "The winner has recorded the payment, and the platform is still looking for it. Arrange the handover for afterwards."
            : "The platform is still looking for your payment. Arrange the handover for afterwards."}
      </p>
      <ContactLines {...handover} />
    </section>
  ));
}

/** How to reach the other side of a sale, as far as it has said. */
export function ContactLines({ name, phone, email, is_seller }: Handover) {
  // `is_seller` describes the reader, not the person shown: a seller sees the contact under
  // "Winner:", a buyer under "Seller:". The closing sentence appears only if both phone and e-mail
  // are missing.
  return (
    <p className="flex flex-wrap items-center gap-2">
      <span>
        {is_seller ? "Winner:" : "Seller:"} <b translate="no">{name}</b>
      </span>
      {phone && (
        <a
          className="btn btn-sm"
          href={whatsappChatLink(phone)}
          target="_blank"
          rel="noopener noreferrer"
          translate="no"
        >
          {phone}
        </a>
      )}
      {email && (
        <a className="btn btn-sm" href={`mailto:${email}`} translate="no">
          {email}
        </a>
      )}
      {!phone && !email && <span>has left no phone number or e-mail address.</span>}
    </p>
  );
}
