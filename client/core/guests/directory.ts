import { useEffect, useEffectEvent, useState } from "react";
import type { Database, Json } from "../../../backend/schema";
import { supabase } from "../backend/supabase";
import { useRestaurant } from "../session/app-context";
import { showToast } from "../toast";
import { type PhoneHome, phoneKey } from "./international-phone";

export type Customer = Database["public"]["Tables"]["customers"]["Row"];
/** A guest as all restaurants know them. */
export type GlobalGuest = Database["public"]["Tables"]["global_guest_directory"]["Row"];

/** An empty list when nothing is found, and when nobody could be asked. */
export async function lookupGlobalGuest(query: string): Promise<GlobalGuest[]> {
  const { data } = await supabase.rpc("lookup_global_guest", { p_query: query.trim() || "*" });
  return Array.isArray(data) ? data : [];
}

type Identity = {
  name?: string | null;
  phone?: string | null;
  email?: string | null;
  identifier?: string | null;
};

/** The restaurant's own record of a guest, made when there is none. */
export async function provisionGlobalCustomer(restaurantId: string, guest: Identity) {
  const isEmail = guest.phone?.includes("@");
  const phone = isEmail ? null : guest.phone || null;
  const email = guest.email || (isEmail && guest.phone) || null;
  const { data } = await supabase
    .rpc("provision_global_customer_for_restaurant", {
      p_restaurant_id: restaurantId,
      p_name: guest.name || null,
      p_phone: phone,
      p_email: email,
      p_identifier: guest.identifier || email || phone,
    })
    .throwOnError();
  return data as Customer;
}

type NewGuest = { id: string; name: string } & Partial<Omit<Customer, "id" | "name">>;

export type Registered = { guest: Customer; isKnown: boolean };

/** The record of a guest whom staff write down: a new one, or the one that is on file under this number. */
export async function registerGuest(
  restaurantId: string,
  guest: NewGuest,
  success: string,
): Promise<Registered | undefined> {
  const args = { p_restaurant_id: restaurantId, p_guest: guest as Json };
  const { data, error } = await supabase.rpc("register_guest", args);
  if (error) {
    showToast(error.message, "err");
    return;
  }
  const isKnown = data.id !== guest.id;
  showToast(isKnown ? `${data.name} is on file under this contact already` : success);
  return { guest: data, isKnown };
}

/** Tells the other restaurants of a guest. The caller's own record is saved already, so nothing here may fail. */
export async function syncGlobalGuestIdentity(phone = "", name = "", email = ""): Promise<void> {
  const guest = { p_phone: phone.trim(), p_name: name.trim(), p_email: email.trim().toLowerCase() };
  const hasContact = guest.p_phone.replace(/\D/g, "").length >= 6 || guest.p_email.includes("@");
  if (!guest.p_name || !hasContact) return;
  await supabase.rpc("sync_global_guest_identity", {
    ...guest,
    p_phone: guest.p_phone || null,
    p_email: guest.p_email || null,
  });
}

const PAUSE_MS = 220;

/** Knows the guest whose phone or e-mail is being typed, and offers the name where none was typed. */
export function useGlobalGuestMatch(
  phone: string,
  name: string,
  onMatch?: (name: string, guest: GlobalGuest) => void,
  email = "",
) {
  const restaurant = useRestaurant();
  const text = phone.trim() || email.trim();
  const [found, setFound] = useState<{
    text: string;
    match: GlobalGuest | null;
    isFilled: boolean;
  }>();
  const [lookingUp, setLookingUp] = useState(false);

  const take = useEffectEvent((guests: readonly GlobalGuest[]) => {
    const match = bestMatch(text, guests, restaurant);
    const isFilled = Boolean(match?.name && !name.trim() && onMatch);
    if (isFilled && match?.name) onMatch?.(match.name, match);
    setFound({ text, match, isFilled });
  });

  useEffect(() => {
    if (!isWorthLookingUp(text)) return;
    let isCurrent = true;
    const pause = setTimeout(async () => {
      setLookingUp(true);
      const guests = await lookupGlobalGuest(text);
      if (!isCurrent) return;
      setLookingUp(false);
      take(guests);
    }, PAUSE_MS);
    return () => {
      isCurrent = false;
      clearTimeout(pause);
      setLookingUp(false);
    };
  }, [text]);

  const current = found?.text === text ? found : undefined;
  return {
    match: current?.match ?? null,
    lookingUp,
    autoFilledName: current?.isFilled ?? false,
  };
}

const digitsIn = (text: string) => text.replace(/\D/g, "").length;

function isWorthLookingUp(text: string) {
  return text.includes("@") ? text.length >= 5 : digitsIn(text) >= 6;
}

/** A number of six or seven digits may be a short one: it must be the guest's whole number. */
export function bestMatch(
  text: string,
  guests: readonly GlobalGuest[],
  home: PhoneHome,
): GlobalGuest | null {
  const isEmail = text.includes("@");
  const exact = guests.find((guest) =>
    isEmail
      ? guest.email?.toLowerCase() === text.toLowerCase()
      : guest.phone_key === phoneKey(text, home),
  );
  return exact ?? (isEmail || digitsIn(text) >= 8 ? guests[0] : undefined) ?? null;
}
