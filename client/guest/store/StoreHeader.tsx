/*
 * Draws the top of the store: a bar with logo, name, waiting time and delivery cost that stays in
 * view, and below it a strip with address and account that scrolls away. It keeps no state;
 * sign-in, account and sign-out are passed up to the owner. It has to stand inside the guest
 * menu's context, which supplies the money formatter.
 */
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { useGuestMenu } from "../menu/menu-context";
import type { OnlineStoreState } from "./queries";
import { RestaurantAddress } from "./RestaurantAddress";
import type { StoreGuest } from "./store-guest";

type Props = {
  store: OnlineStoreState;
  /**
   * Without a logo the image is left out altogether, and the name takes its room.
   */
  logo?: string;
  /**
   * Null means not signed in and shows the sign-in button. A guest shows his name instead, with
   * one line below it: a saved address comes first, then the phone number, then plain "Signed in".
   */
  guest: StoreGuest | null;
  onSignIn: () => void;
  onAccount: () => void;
  onSignOut: () => void;
};

export function StoreHeader({ store, logo, guest, onSignIn, onAccount, onSignOut }: Props) {
  const { money } = useGuestMenu();
  // The line under the name depends on these rules. With 25 minutes and a fee of 40 it reads "~25
  // min · Delivery" and the formatted 40; a fee of 0 reads "Free Delivery"; without delivery only
  // the minutes remain.
  const { restaurant, direct_online: rules } = store;
  return (
    <>
      <header className="sticky top-0 z-20 border-line border-b bg-surface">
        <div className="mx-auto flex min-h-15 max-w-5xl items-center gap-2.5 px-3 py-1.5">
          {logo && (
            <img
              src={logo}
              alt={`${restaurant.name} logo`}
              className="size-11 shrink-0 rounded-xl bg-white object-contain"
            />
          )}
          <div className="min-w-0 flex-1">
            <h1 className="line-clamp-2 font-extrabold text-lg leading-tight">{restaurant.name}</h1>
            <p className="truncate text-muted text-sm leading-tight">
              ~{rules.estimated_prep_minutes} min
              {rules.allow_delivery &&
                ` · ${rules.delivery_fee > 0 ? `Delivery ${money(rules.delivery_fee)}` : "Free Delivery"}`}
            </p>
          </div>
          <LanguageSelector className="max-sm:[&>button]:w-8" />
        </div>
      </header>
      <div className="mx-auto flex max-w-5xl flex-wrap items-center justify-between gap-x-2 gap-y-1 px-3 pt-2 text-sm">
        <div className="min-w-0">
          <span className="chip tone-success min-h-0 px-2 text-xs">🌐 Direct Online Ordering</span>
          {restaurant.address && (
            <p className="mt-1 line-clamp-2 text-muted">
              <RestaurantAddress restaurant={restaurant} />
            </p>
          )}
        </div>
        {guest ? (
          <div className="flex items-center gap-1">
            <button type="button" className="btn h-auto py-1 text-start" onClick={onAccount}>
              <span>
                👤 <span translate="no">{guest.name}</span>
                <span className="block font-normal text-muted text-xs">
                  {guest.delivery_address ? "Saved address ready" : guest.phone || "Signed in"}
                </span>
              </span>
            </button>
            <button type="button" className="btn btn-ghost btn-sm" onClick={onSignOut}>
              Sign out
            </button>
          </div>
        ) : (
          <button type="button" className="btn btn-sm px-2.5" onClick={onSignIn}>
            👤 Sign in / Save address
          </button>
        )}
      </div>
    </>
  );
}
