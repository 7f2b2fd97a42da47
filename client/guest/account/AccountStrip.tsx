/*
 * Shows a one-line bar with the guest's greeting, points and account button, or the loyalty
 * programme's title with ways to log in and join. Whether `account.guest` is set picks the side,
 * and the buttons only name a dialog through `openDialog`; they hold no state here. Points and
 * their worth arrive ready from the parent, so the bar does no sums.
 */
import type { ReactNode } from "react";
import type { TableLoyalty } from "../table/queries";
import type { GuestAccount } from "./use-guest-account";

type Props = {
  account: GuestAccount;
  /**
   * Used on both sides of the bar: for the title while nobody is signed in, and for whether a
   * guest sees points at all.
   */
  loyalty: TableLoyalty;
  /** The guest's balance as the table knows it by now. */
  points: number;
  /** What they take off a bill. */
  worth: string;
  /** Beside the name, such as the way to the guest's car. */
  children?: ReactNode;
};

export function AccountStrip({ account, loyalty, points, worth, children }: Props) {
  // With the programme off, a guest still gets the chip, reading "Guest Account". The worth needs
  // the programme on and a balance above 0, so "≈" never stands beside "0 pts".
  const { guest, openDialog } = account;
  return (
    <div className="border-line border-b bg-surface text-sm">
      <div className="mx-auto flex min-h-11 max-w-3xl items-center gap-2 px-3">
        <p className="min-w-0 flex-1 truncate font-semibold">
          {guest ? `Hi, ${guest.name}!` : programOf(loyalty)}
        </p>
        {children}
        {guest ? (
          <>
            <span className="chip tone-loyalty">
              {loyalty.enabled ? `${points} pts` : "Guest Account"}
            </span>
            {loyalty.enabled && points > 0 && (
              <span className="text-muted max-sm:hidden">≈ {worth}</span>
            )}
            <button
              type="button"
              className="kv-menu-link min-h-11 px-2"
              onClick={() => openDialog("account")}
            >
              Account
            </button>
          </>
        ) : (
          <>
            <button
              type="button"
              className="kv-menu-link min-h-11 px-2"
              onClick={() => openDialog("login")}
            >
              Log in
            </button>
            <button
              type="button"
              className="kv-menu-link min-h-11 px-2"
              onClick={() => openDialog("join")}
            >
              Quick join
            </button>
          </>
        )}
      </div>
    </div>
  );
}

/**
 * Being switched off outranks scope and name. The fallbacks use `||`, so an empty name gets the
 * default as well as a missing one: scope "global" with no name gives "Global Rewards: Global
 * Pass".
 */
function programOf({ enabled, effective_scope: scope, program_name: name }: TableLoyalty) {
  if (!enabled) return "Guest account";
  if (scope === "global") return `Global Rewards: ${name || "Global Pass"}`;
  if (scope === "restaurant_group") return `Group Rewards: ${name || "Group Club"}`;
  // A programme called just "Rewards" is shown as it is, or the title would read "Rewards:
  // Rewards". "Gold" gives "Rewards: Gold", and no name gives "Rewards: VIP Club".
  return name === "Rewards" ? name : `Rewards: ${name || "VIP Club"}`;
}
