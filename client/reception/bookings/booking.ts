import type { Database } from "../../../backend/schema";
import { isPlainObject } from "../../core/plain-object";

export type Booking = Database["public"]["Tables"]["reservations"]["Row"];

/** A booking keeps its e-mail apart only when it has a phone number, too. */
export function reservationEmail({ meta, phone }: Pick<Booking, "meta" | "phone">): string {
  const email = isPlainObject(meta) ? meta.email : undefined;
  if (typeof email === "string" && email.trim()) return email.trim();
  return phone?.includes("@") ? phone.trim() : "";
}

/** What a partner has promised the guests. */
export function partnerOffer({ meta }: Pick<Booking, "meta">): string {
  const { offer_name, offer_label } = isPlainObject(meta) ? meta : {};
  return String(offer_name || offer_label || "");
}

export const reservationPhone = ({ phone }: Pick<Booking, "phone">) =>
  !phone || phone.includes("@") ? "" : phone.trim();

/** The party stands at the host's desk. */
export const hasArrived = ({ status, arrived_at }: Pick<Booking, "status" | "arrived_at">) =>
  status === "confirmed" && arrived_at !== null;

/** How long before its guests a booking's reminder is due. */
export const REMINDER_LEAD_MS = 7_200_000;

/** The end of a half-hour slot; the hours go on after 24, so that it stays later than its start. */
export function addHalfHour(time: string): string {
  const [hours = 0, minutes = 0] = time.split(":").map(Number);
  const end = hours * 60 + minutes + 30;
  return [Math.trunc(end / 60), end % 60].map((part) => String(part).padStart(2, "0")).join(":");
}
