import { useState } from "react";
import { guestClient } from "../../core/backend/guest-client";
import { type GuestCustomer, joinExpress, register } from "../account/queries";
import type { AccountDesk, AccountDialog } from "../account/use-guest-account";

type SavedAddress = { label: string; address: string; phone?: string };

/** Who has signed in at a store, with the addresses that he may see. */
export type StoreGuest = GuestCustomer & {
  delivery_address?: string | null;
  saved_addresses?: SavedAddress[];
};

/** As whom the restaurant knows a guest who gives no name. */
export const UNKNOWN_GUEST = "Online Customer";

/** By restaurant, and only as long as the page lives: the next one to use this browser is somebody else. */
export const onlineCustomerCache = new Map<string, StoreGuest>();

export const addressOf = (guest: StoreGuest) =>
  guest.delivery_address || guest.saved_addresses?.[0]?.address;

const sessionOf = ({ id, token }: GuestCustomer) => ({ p_customer_id: id, p_session_token: token });

async function withProfile(guest: GuestCustomer): Promise<StoreGuest> {
  const { data } = await guestClient.rpc("online_customer_get_profile", sessionOf(guest));
  const { ok, customer } = (data ?? {}) as { ok?: boolean; customer?: StoreGuest };
  return ok && customer ? { ...guest, ...customer, token: guest.token } : guest;
}

type Details = { name: string; phone: string; address: string | null; password: string };

/** Keeps for next time what a guest typed. The order never waits for it: what fails is left out. */
async function saveDetails(restaurantId: string, { name, phone, address, password }: Details) {
  const place = { p_restaurant_id: restaurantId };
  const joining =
    password.length >= 8
      ? register(place, { p_name: name, p_phone: phone, p_email: null, p_password: password })
      : joinExpress(place, name, phone);
  const guest = await joining.catch(() => null);
  if (!guest) return null;
  const { data } = await guestClient.rpc("online_customer_save_profile", {
    ...sessionOf(guest),
    p_name: name,
    p_phone: phone,
    p_delivery_address: address,
    p_label: "Home",
  });
  const { customer } = (data ?? {}) as { customer?: StoreGuest };
  return { ...guest, ...customer, token: guest.token };
}

/** The account of a store's guest. `onAdopted` fills in what is known of him. */
export function useStoreGuest(restaurantId: string, onAdopted: (guest: StoreGuest) => void) {
  const [guest, setGuest] = useState(onlineCustomerCache.get(restaurantId) ?? null);
  const [dialog, openDialog] = useState<AccountDialog | null>(null);

  function remember(next: StoreGuest | null) {
    if (next) onlineCustomerCache.set(restaurantId, next);
    else onlineCustomerCache.delete(restaurantId);
    setGuest(next);
  }
  async function adopt(next: GuestCustomer) {
    const known = await withProfile(next);
    remember(known);
    onAdopted(known);
  }
  const desk: AccountDesk = {
    guest,
    dialog,
    openDialog,
    closeDialog: (closed) => openDialog((shown) => (shown === closed ? null : shown)),
    signedIn: adopt,
    seen: remember,
    proven: adopt,
    leave() {
      remember(null);
      openDialog(null);
    },
  };
  return {
    ...desk,
    guest,
    async save(details: Details) {
      const saved = await saveDetails(restaurantId, details);
      if (saved) remember(saved);
      return saved;
    },
  };
}
export type StoreAccount = ReturnType<typeof useStoreGuest>;
