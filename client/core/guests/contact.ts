import { internationalDigits, type PhoneHome } from "./international-phone";

export function normalizePhone(text: string): string {
  return text.replace(/[^\d+]/g, "").replace(/^00/, "+");
}

/** Hosts type either into one field. */
export function splitEmailOrPhone(text: string): { email: string | null; phone: string | null } {
  const contact = text.trim();
  if (contact.includes("@")) return { email: contact.toLowerCase(), phone: null };
  return { email: null, phone: contact || null };
}

/** Without a home the digits go as typed: nobody knows which country they belong to. */
export function whatsappChatLink(phone: string, text = "", home?: PhoneHome): string {
  const digits = home ? internationalDigits(phone.trim(), home) : phone.replace(/\D/g, "");
  const link = `https://wa.me/${digits}`;
  return text ? `${link}?text=${encodeURIComponent(text)}` : link;
}
