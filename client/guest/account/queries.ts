import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { Row } from "../../../backend/schema";
import { guestClient } from "../../core/backend/guest-client";
import { runEmailRelayJob } from "../../core/messages/mail";
import { thisPhone } from "../page/this-phone";
import type { Offer, TableLoyalty } from "../table/queries";

/** A guest who has signed in, as the server answered. The token is the only proof of it. */
export type GuestCustomer = {
  id: string;
  token: string;
  /**
   * Whether it is sure that this is the guest himself. If not, he orders and collects points, and the record holds only
   * what he typed and earned in this session: nothing that is on file.
   */
  is_proven: boolean;
  /** Shown by the platform's mail: a new password then counts at every restaurant, else at this one. */
  is_known_everywhere?: boolean;
  name: string;
  points: number;
  /** Of these, the welcome that can be spent after the first paid bill. */
  waiting: number;
  phone: string | null;
  email: string | null;
  gender: string;
  /** "yyyy-MM-dd", or empty. */
  birthday: string;
  /** Staff who know the guest type it at the till; gone once he is proven. */
  desk_number?: string;
  /** He is known by another phone or e-mail since he has signed in here. */
  has_old_contact?: boolean;
};

type Reply = {
  customer?: GuestCustomer;
  message?: string;
  relay_token?: string;
  ok?: boolean;
  sent_to?: string;
  unconfirmed?: string;
  marketing_opt_in?: boolean;
};
type Call = PromiseLike<{ data: unknown; error: { message: string; details?: string } | null }>;

async function ask(call: Call, failure: string): Promise<Reply> {
  const { data, error } = await call;
  if (error) {
    throw Object.assign(new Error(error.message || failure), { details: error.details });
  }
  return (data ?? {}) as Reply;
}

/** Whether the server no longer knows by this phone who the guest is. */
export const isSignedOut = (error: Error) => "details" in error && error.details === "signed_out";

async function customerOf(call: Call, failure: string): Promise<GuestCustomer> {
  const { customer, message } = await ask(call, failure);
  if (!customer) throw new Error(message || failure);
  return customer;
}

/** Where the guest signs in. */
export type Place = { p_restaurant_id: string; p_table_id?: string };

const JOIN_FAILED = "Registration failed";

export const joinExpress = (place: Place, p_name: string, p_contact: string) =>
  customerOf(
    guestClient.rpc("customer_express_join", { ...place, p_name, p_contact }),
    JOIN_FAILED,
  );

type NewAccount = {
  p_name: string;
  p_phone: string | null;
  p_email: string | null;
  p_password: string;
};
export const register = (place: Place, account: NewAccount) =>
  customerOf(guestClient.rpc("customer_register", { ...place, ...account }), JOIN_FAILED);

export const logIn = (place: Place, p_identifier: string, p_password: string) =>
  customerOf(
    guestClient.rpc("customer_login", { ...place, p_identifier, p_password }),
    "Login failed",
  );

const sessionOf = ({ id, token }: GuestCustomer) => ({ p_customer_id: id, p_session_token: token });

export const agreeToOffers = (guest: GuestCustomer, p_opt_in = true) =>
  guestClient.rpc("customer_set_marketing_consent", { ...sessionOf(guest), p_opt_in });

/** The guest as this phone may see him by now. */
export const readSession = (guest: GuestCustomer) =>
  customerOf(guestClient.rpc("customer_get_session", sessionOf(guest)), "Login failed");

/**
 * Sends a code to the contact with which the guest has signed in, or to a new one that he adds, and says where it went.
 */
export async function sendProof(guest: GuestCustomer, newContact?: string): Promise<string> {
  const failure = "The code could not be sent";
  const { sent_to, message, relay_token } = await ask(
    guestClient.rpc("customer_request_code", { ...sessionOf(guest), p_contact: newContact }),
    failure,
  );
  if (!sent_to) throw new Error(message || failure);
  if (relay_token) {
    const { ok, error } = await runEmailRelayJob(relay_token);
    if (!ok) throw new Error(error || failure);
  }
  return sent_to;
}

export const confirmProof = (guest: GuestCustomer, p_code: string, password = "") =>
  customerOf(
    guestClient.rpc("customer_confirm_code", {
      ...sessionOf(guest),
      p_code,
      p_new_password: password || undefined,
    }),
    "This code is wrong or too old.",
  );

/** Has a code sent, and says what the guest may know of it. */
export async function requestCode(p_restaurant_id: string, p_email: string): Promise<string> {
  const failure = "Failed to request reset";
  const { message, relay_token } = await ask(
    guestClient.rpc("customer_forgot_password", { p_restaurant_id, p_email }),
    failure,
  );
  if (relay_token) {
    const { ok, error } = await runEmailRelayJob(relay_token);
    if (!ok) throw new Error(error || failure);
  }
  return message || "If an account exists for this email, a reset code has been sent.";
}

export async function setPassword(
  p_restaurant_id: string,
  p_email: string,
  p_token: string,
  p_new_password: string,
) {
  const failure = "Failed to update password";
  const { ok, message } = await ask(
    guestClient.rpc("customer_reset_password", {
      p_restaurant_id,
      p_email,
      p_token,
      p_new_password,
    }),
    failure,
  );
  if (!ok) throw new Error(message || failure);
}

const at = (p_token: string, { id, token }: GuestCustomer) => ({
  p_token,
  p_customer_id: id,
  p_session_token: token,
});

export const redeemPoints = (
  table: string,
  guest: GuestCustomer,
  p_points: number,
  p_use_pooling: boolean,
) =>
  ask(
    guestClient.rpc("qr_redeem_points", {
      ...at(table, guest),
      p_points,
      p_use_pooling,
      p_phone: thisPhone(),
    }),
    "Failed to redeem points",
  );

export const clearPoints = (table: string, guest: GuestCustomer) =>
  ask(
    guestClient.rpc("qr_clear_points", { ...at(table, guest), p_phone: thisPhone() }),
    "Failed to clear points",
  );

/**
 * A phone stays signed in for months, its guest leaves with each paid bill. Here he joins the bill that is open now; without
 * one nothing happens.
 */
export const sitDown = (table: string, guest: GuestCustomer) =>
  ask(
    guestClient.rpc("qr_sit_down", { ...at(table, guest), p_phone: thisPhone() }),
    "Failed to collect points",
  );

export const leaveTable = (table: string, guest: GuestCustomer) =>
  guestClient.rpc("qr_leave_table_session", at(table, guest));

// The account ---------------------------------------------------------------------------------------

export type PastOrder = {
  id: string;
  order_no: number;
  created_at: string;
  status: Row<"orders">["status"];
  total: number;
  loyalty_points_used: number;
  items: { qty: number; name: string; total: number }[];
};

export type GuestCoupon = {
  id: string;
  code: string;
  kind: string;
  value: number;
  usage_scope: Row<"coupons">["usage_scope"] | null;
  description: string | null;
  min_order: number;
  max_order: number | null;
  valid_to: string | null;
};

export type PointsEntry = { reason: string | null; created_at: string; delta: number };

export type CustomerPortalData = {
  restaurant: { id: string; currency: string; locale: string; timezone: string };
  customer: Omit<GuestCustomer, "token">;
  loyalty: TableLoyalty & { worth?: number; earn_per_100?: number };
  orders: PastOrder[];
  offers: (Offer & { description: string | null })[];
  active_offers: { id: string }[];
  coupons: GuestCoupon[];
  ledger: PointsEntry[];
};

export function usePortalData(guest: GuestCustomer, enabled: boolean) {
  return useQuery({
    // Each sign-in sees the account its own way.
    queryKey: ["customer_portal", guest.id, guest.token, guest.is_proven],
    enabled,
    queryFn: async () => {
      const { data } = await guestClient
        .rpc("customer_get_portal_data", sessionOf(guest))
        .throwOnError();
      return data as CustomerPortalData;
    },
  });
}

export function useMarketingConsent(guest: GuestCustomer) {
  const cache = useQueryClient();
  const queryKey = ["customer_marketing_consent", guest.id] as const;
  const { data } = useQuery({
    queryKey,
    queryFn: async () => {
      const { data } = await guestClient.rpc("customer_get_marketing_consent", sessionOf(guest));
      return (data as Reply | null)?.marketing_opt_in === true;
    },
  });
  const change = useMutation({
    mutationFn: async (wantsOffers: boolean) => {
      const { error } = await agreeToOffers(guest, wantsOffers);
      if (error) throw new Error(error.message);
    },
    onSuccess: () => cache.invalidateQueries({ queryKey }),
  });
  return { wantsOffers: data === true, change };
}

export type Profile = {
  name: string;
  phone: string;
  email: string;
  gender: string;
  birthday: string;
  password: string;
};

/** `unconfirmed` is a new contact: it is stored once the guest has typed the code that was sent there. */
export async function saveProfile(guest: GuestCustomer, profile: Profile, shown: Profile) {
  const failure = "Failed to update profile";
  const { customer, unconfirmed, message } = await ask(
    guestClient.rpc("customer_update_profile", {
      ...sessionOf(guest),
      p_name: profile.name.trim(),
      p_phone: profile.phone.trim() || null,
      p_email: profile.email.trim() || null,
      p_gender: profile.gender || null,
      p_dob: profile.birthday || null,
      p_new_password: profile.password.trim() || null,
      p_shown: {
        name: shown.name.trim(),
        phone: shown.phone.trim() || null,
        email: shown.email.trim() || null,
        gender: shown.gender || null,
        birthday: shown.birthday || null,
      },
    }),
    failure,
  );
  if (!customer) throw new Error(message || failure);
  return { customer, unconfirmed };
}
