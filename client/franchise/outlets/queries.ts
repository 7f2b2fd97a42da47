import { useQuery } from "@tanstack/react-query";
import { supabase } from "../../core/backend/supabase";

/** Who leads a store as its partner. */
export function usePartners(outletId: string) {
  return useQuery({
    queryKey: ["franchise", "partners", outletId],
    queryFn: async () => {
      const args = { p_outlet_id: outletId };
      return (await supabase.rpc("partners_of_outlet", args).throwOnError()).data;
    },
  });
}

export type StoreOwner = Awaited<ReturnType<typeof ownersOf>>[number];

async function ownersOf(outletId: string) {
  const args = { p_outlet_id: outletId };
  return (await supabase.rpc("owners_of_outlet", args).throwOnError()).data;
}

/** Who has a store, and who has had it before. */
export const useStoreOwners = (outletId: string) =>
  useQuery({
    queryKey: ["franchise", "owners", outletId],
    queryFn: () => ownersOf(outletId),
    // A store may have been sold a minute ago, and who had it then is no longer the one to compare with.
    gcTime: 0,
  });

export async function endPartnership(outletId: string, partnerId: string) {
  const args = { p_restaurant: outletId, p_user: partnerId, p_active: false };
  const { error } = await supabase.rpc("set_staff_active", args);
  if (error) throw new Error(error.message);
}

const NO_OUTLET = "00000000-0000-0000-0000-000000000000";

/** Without an outlet, the menu goes to all of them: to a few at a time, for others work on the same server. */
export async function pushMasterMenu(hqId: string, outletId: string | null) {
  const done = { items_synced: 0, outlets_synced: 0 };
  let after = outletId ? null : NO_OUTLET;
  do {
    const args = { p_franchisor_id: hqId, p_franchisee_id: outletId, p_after: after };
    const { data, error } = await supabase.rpc("sync_master_menu_to_franchisees", args);
    if (error) throw new Error(error.message);
    const turn = data as typeof done & { next?: string };
    done.items_synced += turn.items_synced;
    done.outlets_synced += turn.outlets_synced;
    after = turn.next ?? null;
  } while (after);
  return done;
}

export type OutletProvisioningPayload = {
  franchisor_id: string;
  outlet_name: string;
  franchise_code: string;
  territory_name: string;
  address: string | null;
  owner_name: string;
  owner_email: string | null;
  owner_phone: string | null;
  royalty_percent: number;
  marketing_fund_percent: number;
  fixed_monthly_fee: number;
  per_order_fee: number;
  minimum_guarantee: number;
  credit_limit: number;
  copy_master_menu: boolean;
  ownership_model: string;
  store_format: string;
  price_tier: string;
  can_modify_menu: boolean;
  can_modify_prices: boolean;
  can_create_local_coupons: boolean;
  owner_password?: string | null;
};

export async function provisionOutlet(payload: OutletProvisioningPayload) {
  const { data, error } = await supabase.rpc("provision_franchise_outlet", { p_payload: payload });
  if (error) throw new Error(error.message);
  const made = data as { franchisee_id: string; owner_login_email: string | null };
  // A partner without a first password chooses his own from a mail; where none can be sent, he asks for it at sign-in.
  if (made.owner_login_email && !payload.owner_password) {
    await supabase.auth.resetPasswordForEmail(made.owner_login_email).catch(() => undefined);
  }
  return made;
}
