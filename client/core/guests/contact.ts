/** What identifies a guest's phone, however it was typed: its last ten digits. */
export const phoneKey = (text: string) => text.replace(/\D/g, "").slice(-10);

export function normalizePhone(text: string): string {
  return text.replace(/[^\d+]/g, "").replace(/^00/, "+");
}

/** Hosts type either into one field. */
export function splitEmailOrPhone(text: string): { email: string | null; phone: string | null } {
  const contact = text.trim();
  if (contact.includes("@")) return { email: contact.toLowerCase(), phone: null };
  return { email: null, phone: contact || null };
}

export function whatsappChatLink(phone: string, text = ""): string {
  const link = `https://wa.me/${phone.replace(/\D/g, "")}`;
  return text ? `${link}?text=${encodeURIComponent(text)}` : link;
}
