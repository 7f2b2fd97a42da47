import { copyText } from "../../core/device/copy-text";
import { whatsappChatLink } from "../../core/guests/contact";
import type { PhoneHome } from "../../core/guests/international-phone";

type Contact = { phone?: string | null; email?: string | null };

/** Gives an order to its supplier: by chat, else by mail, else copied, to be pasted. Nothing where that fails, too. */
export async function handOverOrder(
  { phone, email }: Contact,
  { subject, text }: { subject: string; text: string },
  home: PhoneHome,
  showChat: (link: string) => void = (link) => window.open(link, "_blank", "noopener"),
): Promise<"sent" | "copied" | undefined> {
  if (phone) {
    showChat(whatsappChatLink(phone, text, home));
    return "sent";
  }
  if (email) {
    const [title, body] = [subject, text].map(encodeURIComponent);
    window.location.href = `mailto:${email}?subject=${title}&body=${body}`;
    return "sent";
  }
  return (await copyText(text)) ? "copied" : undefined;
}
