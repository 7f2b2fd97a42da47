import type { Session } from "@supabase/supabase-js";
import { createContext, use } from "react";
import type { Row } from "../../../backend/schema";
import type { AppMode } from "../backend/app-mode";
import type { Rights } from "./access";
import type { WorkspaceDefinition } from "./workspaces";

export type Restaurant = {
  id: string;
  client_id: string;
  brand_id: string | null;
  name: string;
  legal_name: string | null;
  timezone: string;
  business_day_start: string;
  currency: string;
  locale: string;
  price_includes_tax: boolean;
  default_tax_rate: number;
  languages: string[];
  /** The last part of its online store's address. */
  online_store_slug: string | null;
  settings: Record<string, unknown>;
  theme: Record<string, unknown>;
  opening_hours: Record<string, unknown>;
  is_demo: boolean;
  account_type: AccountType;
  parent_franchise_id: string | null;
  hq_policy: Record<string, unknown> | null;
  franchise_policies: Record<string, unknown> | null;
  franchise_contract: Record<string, unknown> | null;
  franchise_code: string | null;
  territory_name: string | null;
  address: string | null;
  lat: number | null;
  lng: number | null;
  geofence_radius: number | null;
  created_at: string;
  updated_at: string;
};
export type AccountType = Row<"restaurants">["account_type"];

export type Profile = {
  id: string;
  full_name: string | null;
  username: string | null;
  platform_role: string;
  account_type: AccountType | null;
  avatar_url: string | null;
  phone: string | null;
  preferences: Record<string, unknown>;
};

/** The staff member who took over a shared terminal by PIN. */
export type SwitchedUser = {
  user_id: string;
  full_name: string | null;
  username: string | null;
  role: string;
  category: string | null;
  avatar_url: string | null;
  /** Where he works: the terminal shows him no other place of the account. */
  restaurant_id?: string;
  /** What he may do beyond his role, or not. */
  extra_perms?: string[];
};

export type LockedUser = {
  id: string;
  full_name: string;
  role: string;
  username: string | null;
  avatar_url: string | null;
  locked_at: string;
  /** What a locked terminal shows is this one's alone. */
  restaurant_id?: string;
  /** Guests order there by themselves. */
  takes_orders?: boolean;
};

export type AppContextValue = Rights & {
  appMode: AppMode;
  session: Session | null;
  /** The signed-in person's, with a switched-in colleague's identity laid over it. */
  profile: Profile | null;
  restaurants: Restaurant[];
  restaurant: Restaurant | null;
  /** Never while a colleague has taken over the terminal. */
  isPlatformAdmin: boolean;
  supportModeRestaurantId: string | null;
  enterSupportMode: (restaurantId: string) => void;
  exitSupportMode: () => void;
  loading: boolean;
  theme: "light" | "dark";
  setTheme: (theme: "light" | "dark") => void;
  workspace: string;
  setWorkspace: (id: string) => void;
  availableWorkspaces: WorkspaceDefinition[];
  savePreferences: (patch: Record<string, unknown>) => Promise<void>;
  setRestaurantId: (id: string) => void;
  signOut: () => Promise<void>;
  /** Only where demo data may be reset. */
  resetDemo?: () => Promise<void>;
  refreshRestaurants: () => void;
  isTerminalLocked: boolean;
  lockedUser: LockedUser | null;
  lockTerminal: (way?: Pick<LockedUser, "restaurant_id" | "takes_orders">) => void;
  /** Hands the terminal over, where somebody is named, and answers what he may do there. */
  unlockTerminal: (person?: SwitchedUser) => Rights;
  switchedUser: SwitchedUser | null;
  clearSwitchedUser: () => void;
};

export const AppContext = createContext<AppContextValue | null>(null);

export function useApp(): AppContextValue {
  const app = use(AppContext);
  if (!app) throw new Error("useApp must be used inside AppProvider");
  return app;
}

/** For widgets that guest pages show too. */
export function useOptionalApp(): AppContextValue | null {
  return use(AppContext);
}

/** Whether somebody is the person who stands here, or the one whose account is signed in: neither decides about himself. */
export function useIsOneself(): (userId: string | null | undefined) => boolean {
  const { session, profile } = useApp();
  return (userId) => Boolean(userId) && [session?.user.id, profile?.id].includes(userId ?? "");
}

/** For screens behind a restaurant guard. */
export function useRestaurant(): Restaurant {
  const { restaurant } = useApp();
  if (!restaurant) throw new Error("No active restaurant");
  return restaurant;
}
