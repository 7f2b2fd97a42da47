/*
 * Turns a draft into a stored ticket. checkIn draws a tag, finds the customer, uploads the files,
 * inserts the row and then tries to send the claim, in that order because the row needs the first
 * three and the message needs the row. Losing the connection while drawing the tag or storing the
 * row throws NoConnection; failed uploads and lookups are passed over. The draft's id is the
 * ticket's id, so a repeated attempt hits the same primary key instead of making a second ticket.
 */
import { supabase } from "../../core/backend/supabase";
import { changeRow } from "../../core/backend/write";
import { addressToKeep, readyVideo, smallPhoto, storeFile } from "../../core/files/store";
import { splitEmailOrPhone } from "../../core/guests/contact";
import { provisionGlobalCustomer, syncGlobalGuestIdentity } from "../../core/guests/directory";
import { sendValetTicketSms } from "../../core/messages/sms";
import type { Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { placeOf } from "../occupancy";
import { changeTicket, type NewValetTicket, type ValetTicket } from "../queries";
import type { ValetBay, ValetZone } from "../zones/zones";
import type { CheckInDraft } from "./draft";

const BUCKET = "valet-media";
const MOST_VIDEO_MB = 100;

/**
 * What the restaurant contributes to a check-in, besides the draft. The zones and bays are used to
 * resolve the place; the two flags allow new customers and automatic messages.
 */
type Desk = {
  restaurant: Restaurant;
  zones: readonly ValetZone[];
  bays: readonly ValetBay[];
  allowCustomerRegistration: boolean;
  autoSmsOnIntake: boolean;
};

/** Nobody answered. What was typed stays, and can be sent again. */
export class NoConnection extends Error {}

/** Takes the car in. Only the ticket itself has to succeed; everything around it may fail. */
export async function checkIn(
  desk: Desk,
  draft: CheckInDraft,
  files: readonly File[],
  uploaded: Map<File, string>,
) {
  const { restaurant } = desk;
  // Upper case matters beyond looks: photoPath removes lower-case letters from the plate.
  const plate = draft.plate.trim().toUpperCase();
  const name = draft.name.trim();
  const { phone, email: typedEmail } = splitEmailOrPhone(draft.contact);
  // The email from the chosen record wins over one typed as contact, so a guest contacted by phone
  // still keeps an address.
  const email = draft.keptEmail.trim() || typedEmail;

  // Goes first, so without a connection the check-in stops here, before any upload is tried.
  const tag_number = await drawTag(restaurant.id);
  const customer_id =
    draft.customerId ??
    (desk.allowCustomerRegistration ? await findCustomer(restaurant.id, name, phone, email) : null);
  // Needs a name and at least one contact. Its failure is swallowed, as the ticket does not depend
  // on it.
  if (name && (phone || email)) {
    await syncGlobalGuestIdentity(phone ?? "", name, email ?? "").catch(() => undefined);
  }

  for (const file of files) {
    // The map outlives a failed attempt, so a retry sends only what is still missing.
    if (uploaded.has(file)) continue;
    try {
      // Entered only after the upload succeeds. A failed file has no entry, and flatMap below then
      // leaves it out of media_urls.
      uploaded.set(file, await upload(restaurant.id, plate, file));
    } catch (error) {
      console.warn("A photo of the car was not stored", error);
    }
  }

  const place = placeOf(draft, desk);
  const ticket = await store({
    id: draft.id,
    restaurant_id: restaurant.id,
    tag_number,
    license_plate: plate,
    car_make: draft.make.trim() || null,
    car_model: draft.model.trim() || null,
    car_color: draft.colour.trim() || null,
    ...place,
    customer_id,
    customer_name: name || null,
    customer_phone: phone,
    customer_email: email || null,
    table_id: draft.tableId || null,
    status: place.parking_spot || place.zone_id ? "parked" : "requested",
    media_urls: files.flatMap((file) => uploaded.get(file) ?? []),
    condition_notes: conditionNotes(draft),
    sms_status: "not_sent",
  });
  // Waits for the stored row, since its id is needed to record the outcome of the message.
  const printPaperTag = !(await sendClaim(desk, ticket, draft.contact.trim()));
  // Compares with the saved row: three files and two saved addresses report one missing.
  const missing = files.length - ticket.media_urls.length;
  // The last word: a scratch that nobody can prove is paid for by the house.
  if (missing > 0) showToast(`Photos or videos that could not be stored: ${missing}`, "err");
  return { ticket, printPaperTag };
}

async function drawTag(p_restaurant_id: string): Promise<string> {
  const { data, error, status } = await supabase.rpc("valet_generate_tag", { p_restaurant_id });
  // Status 0 means that no HTTP answer came. An error with a real status is only logged, and the
  // fallback tag is used.
  if (error && status === 0) throw new NoConnection(error.message);
  if (error) console.warn("No tag was drawn", error.message);
  // The fallback runs from VP-100 to VP-999, as the random part is 0 to 899. It is random, so it
  // is not guaranteed to be unique.
  return data || `VP-${100 + Math.floor(Math.random() * 900)}`;
}

/**
 * Without a phone or email there is nothing to search by. With a name the customer is provisioned;
 * without one an existing record is looked up, by phone if there is one and otherwise by email. A
 * failure gives null, and the ticket goes in without a customer.
 */
async function findCustomer(
  restaurantId: string,
  name: string,
  phone: string | null,
  email: string | null,
): Promise<string | null> {
  if (!phone && !email) return null;
  try {
    if (name) return (await provisionGlobalCustomer(restaurantId, { name, phone, email })).id;
    const known = supabase.from("customers").select("id").eq("restaurant_id", restaurantId);
    const found = phone ? known.eq("phone", phone) : known.ilike("email", email ?? "");
    return (await found.maybeSingle()).data?.id ?? null;
  } catch {
    // The car is what counts now.
    return null;
  }
}

/** The path tells the plate to whoever looks for a photo, and nothing of it can lead elsewhere. */
export function photoPath(restaurantId: string, plate: string, extension: string): string {
  // "KA 01  AB" becomes "KA_01_AB", and "../../X" becomes "X" because dots and slashes are
  // removed. A plate with nothing left becomes "CAR".
  const safePlate = plate.replace(/\s+/g, "_").replace(/[^A-Z0-9_-]/g, "") || "CAR";
  // Four base-36 characters separate files stored in the same millisecond; padding covers a random
  // number with too few digits.
  const random = Math.random().toString(36).slice(2, 6).padEnd(4, "0");
  const ending = /^[a-z0-9]{1,5}$/i.test(extension) ? extension.toLowerCase() : "jpg";
  return `${restaurantId}/${safePlate}_${Date.now()}_${random}.${ending}`;
}

/**
 * Photos go through smallPhoto first, while videos are checked against the size limit. A throw
 * from either lands in checkIn's loop and costs only this file.
 */
async function upload(restaurantId: string, plate: string, file: File): Promise<string> {
  const isVideo = file.type.startsWith("video/");
  const { body, type, extension } = isVideo
    ? readyVideo(file, MOST_VIDEO_MB)
    : await smallPhoto(file);
  const path = photoPath(restaurantId, plate, extension);
  return addressToKeep(BUCKET, await storeFile(BUCKET, path, body, { type }));
}

/**
 * Conditions "Scratch" and "Dent" with the note "left door " give "Scratch, Dent · left door". An
 * empty half brings no separator, and two empty halves give null.
 */
function conditionNotes({ conditions, notes }: CheckInDraft): string | null {
  return [conditions.join(", "), notes.trim()].filter(Boolean).join(" · ") || null;
}

type NewTicket = NewValetTicket & { id: string };
/** What was sent when no answer came, by the ticket's id. */
const unanswered = new Map<string, NewTicket>();

/**
 * Inserts the row and returns it as saved. If an earlier insert arrived but its answer was lost,
 * the repeat fails on the primary key; that counts as success, and only what changed since is
 * written.
 */
async function store(row: NewTicket): Promise<ValetTicket> {
  // biome-ignore lint/plugin: the caller gets the row as it came back.
  const added = supabase.from("valet_tickets").insert(row).select().single();
  const { data, error, status } = await added;
  if (data) return data;
  const { id } = row;
  const first = unanswered.get(id) ?? row;
  if (status === 0) {
    // Keeps the first row sent, even after several lost answers, so later edits are compared with
    // it and not with the latest attempt.
    unanswered.set(id, first);
    throw new NoConnection(error.message);
  }
  // It arrived before, and only the answer was lost. What was typed since then counts; a colleague may have parked the car.
  if (error.code === "23505" && error.message.includes("valet_tickets_pkey")) {
    // A retry draws a new tag and works out the status again. Leaving both out keeps the stored
    // tag and any newer status.
    const { tag_number: _, status: __, ...details } = row;
    // Comparing as JSON lets lists such as media_urls match by content; two separate arrays are
    // never equal by identity.
    const typed = Object.entries(details).filter(
      ([key, value]) => JSON.stringify(value) !== JSON.stringify(first[key as keyof NewTicket]),
    );
    if (typed.length > 0) return changeTicket(id, Object.fromEntries(typed));
    return (await supabase.from("valet_tickets").select().eq("id", id).single().throwOnError())
      .data;
  }
  throw new Error(error.message || "Failed to create valet ticket");
}

/** Whether the guest has the link on his phone. */
async function sendClaim({ restaurant, autoSmsOnIntake }: Desk, ticket: ValetTicket, to: string) {
  // Without a phone or with automatic messages off, nothing is sent, and the reason given here
  // leads to a paper tag without a toast.
  const { success, reason, error } =
    ticket.customer_phone && autoSmsOnIntake
      ? await sendValetTicketSms(restaurant, ticket)
      : { success: false, reason: "no_message", error: undefined };
  // Separates a ticket meant for paper from a message that failed, which is stored as "failed" and
  // shown as an error.
  const isPaper = reason === "paper_tag_only" || reason === "no_message";
  await changeRow(
    "valet_tickets",
    ticket.id,
    success
      ? { sms_status: "sent", sms_sent_at: new Date().toISOString() }
      : { sms_status: isPaper ? "paper_tag_only" : "failed" },
  );
  if (success) showToast(`Digital claim ticket sent to ${to} via SMS!`);
  else if (reason === "paper_tag_only") {
    showToast("SMS gateway not configured — paper claim tag generated.");
  } else if (!isPaper) {
    showToast(
      `SMS delivery failed (${error || "Check settings"}). Printing paper tag instead.`,
      "err",
    );
  }
  return success;
}
