/*
 * Builds the links behind the greeting buttons, one for mail and one for WhatsApp, each with a
 * birthday text and an ordinary one. Nothing is sent from here: the text is prepared and the
 * person who opens the link decides.
 */
import { whatsappChatLink } from "../../core/guests/contact";
import type { PhoneHome } from "../../core/guests/international-phone";

/**
 * The few fields a greeting needs, so a full customer row fits as well as a small test object.
 */
type Guest = { name: string; email: string | null; phone: string | null };

/** A mail in the sender's own mail program, written but not sent. */
export function greetingMailLink({ name, email }: Guest, restaurant: string, isBirthday: boolean) {
  const subject = isBirthday
    ? `Happy Birthday from ${restaurant}! 🎂🎉`
    : `Greetings from ${restaurant}`;
  const body = isBirthday
    ? [
        `Dear ${name},`,
        "",
        `Wishing you a very Happy Birthday from all of us at ${restaurant}! 🥂`,
        "",
        "Celebrate your special day with us and enjoy a complimentary dessert or special treat!",
        "",
        "Warm regards,",
        restaurant,
      ]
    : [`Hi ${name},`, "", `We hope to see you soon at ${restaurant}!`];
  // Names are free text, so both parts are encoded: an "&" becomes %26 and can't begin another
  // mail field, and each line break becomes %0A.
  const texts = [subject, body.join("\n")].map(encodeURIComponent);
  // The address must be present, as a null would be written out as text; the customer list draws
  // the link for guests with an email.
  return `mailto:${email}?subject=${texts[0]}&body=${texts[1]}`;
}

export function greetingWhatsappLink(
  { name, phone }: Guest,
  venue: PhoneHome & { name: string },
  isBirthday: boolean,
) {
  const text = isBirthday
    ? `Happy Birthday from ${venue.name}, ${name}! 🎂🥂 We wish you a wonderful year ahead. Celebrate with us today and enjoy a special birthday treat! 🎉`
    : `Hi ${name}, we miss you at ${venue.name}! 🍽`;
  // The venue goes along as the phone's home, since a guest's number may be stored without a
  // country code.
  return whatsappChatLink(phone ?? "", text, venue);
}
