/*
 * Shows who offers an item, at what price, and how to reach them by phone or e-mail. Nothing is
 * sent from here: the links hand over to WhatsApp or the reader's mail program. The dialog is open
 * for as long as it is mounted, so `onClose` has to make the caller remove it.
 */
import type { ReactNode } from "react";
import { whatsappChatLink } from "../../core/guests/contact";
import { Modal } from "../../core/ui/Modal";
import { centsText } from "../cents";
import type { Listing } from "./listing";

type Props = { listing: Listing; onClose: () => void };

export function ContactSellerDialog({ listing, onClose }: Props) {
  // Phone and e-mail may each be missing. Without a phone a note says so, whereas without an
  // e-mail the row is simply left out.
  const { title, contact_phone: phone, contact_email: email } = listing;
  // Address and subject are both encoded in the mail link, so a "?" or "&" in them can't be read
  // as a further mail field: "Oven & Hood" goes in as "Oven%20%26%20Hood". The "@" is put back
  // afterwards, as mail links expect it unencoded.
  return (
    <Modal
      open
      onClose={onClose}
      title={`Contact Seller: ${title}`}
      footer={
        <button type="button" className="btn w-full" onClick={onClose}>
          Close
        </button>
      }
    >
      <div className="grid gap-4">
        <div>
          <p>
            Listing Price: <b>{centsText(listing.price_cents, listing.currency)}</b>
          </p>
          <p>
            Seller:{" "}
            <span translate="no">
              {listing.restaurant_name} ({listing.seller_name})
            </span>
          </p>
        </div>
        <section className="grid gap-2">
          <h3 className="font-semibold">Direct Contact Channels</h3>
          {phone ? (
            <Channel name="WhatsApp / Phone" value={phone}>
              <a
                className="btn btn-success btn-sm"
                href={whatsappChatLink(phone)}
                target="_blank"
                rel="noopener noreferrer"
              >
                Open Chat
              </a>
            </Channel>
          ) : (
            <p className="text-muted">No phone provided by seller.</p>
          )}
          {email && (
            <Channel name="Email" value={email}>
              <a
                className="btn btn-sm"
                href={`mailto:${encodeURIComponent(email).replace("%40", "@")}?subject=${encodeURIComponent(`Inquiry about ${title}`)}`}
              >
                Send Email
              </a>
            </Channel>
          )}
        </section>
      </div>
    </Modal>
  );
}

type ChannelProps = { name: string; value: string; children: ReactNode };

/**
 * Gives each channel the same row: name and value on the left, and on the right the link passed as
 * `children`. Long values may break anywhere, and `translate="no"` keeps page translation from
 * altering them.
 */
const Channel = ({ name, value, children }: ChannelProps) => (
  <div className="flex items-center justify-between gap-3 rounded-xl bg-sunk p-3">
    <p className="min-w-0">
      <span className="block text-muted text-sm">{name}</span>
      <b translate="no" className="[overflow-wrap:anywhere]">
        {value}
      </b>
    </p>
    {children}
  </div>
);
