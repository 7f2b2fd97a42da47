/*
 * Draws the guest's account dialogs from the state and handlers of one `account` object. Its
 * `dialog` value names the open one, and links between dialogs simply call `openDialog` with
 * another name. Join, login and reset stay mounted and get `open` as a flag, so their fields
 * outlive a closing; the prove dialog and the portal need a guest before they are mounted. Results
 * flow back through `signedIn`, `proven`, `seen` and `leave`.
 */
import { lazyScreen } from "../../core/ui/lazy-screen";
import { ScreenBoundary } from "../../core/ui/ScreenBoundary";
import { CustomerLoginDialog } from "./CustomerLoginDialog";
import { CustomerPasswordResetDialog } from "./CustomerPasswordResetDialog";
import { ExpressJoinDialog } from "./ExpressJoinDialog";
import { ProveDialog } from "./ProveDialog";
import type { AccountDesk } from "./use-guest-account";

/**
 * The portal comes in through a dynamic import, so its code can load apart from the dialogs above;
 * the string must match the name that module exports.
 */
const CustomerAccountPortal = lazyScreen(
  () => import("./CustomerAccountPortal"),
  "CustomerAccountPortal",
);

type Props = {
  account: AccountDesk;
  restaurantId: string;
  /**
   * Left out when the guest isn't at a table; `p_table_id` is then undefined.
   */
  tableId?: string;
  /** What a new guest gets. */
  welcomePoints: number;
};

/** Joining, signing in, a new password and the account: one of them is open at a time. */
export function AccountDialogs({ account, restaurantId, tableId, welcomePoints }: Props) {
  const { dialog, openDialog, closeDialog, guest } = account;
  // Keys carry the `p_` names that the join, login and reset dialogs hand on to their requests.
  const place = { p_restaurant_id: restaurantId, p_table_id: tableId };
  return (
    <>
      <ExpressJoinDialog
        open={dialog === "join"}
        place={place}
        welcomePoints={welcomePoints}
        onClose={() => closeDialog("join")}
        onSuccess={account.signedIn}
        onSwitchToLogin={() => openDialog("login")}
      />
      <CustomerLoginDialog
        open={dialog === "login"}
        place={place}
        onClose={() => closeDialog("login")}
        onSuccess={account.signedIn}
        onSwitchToRegister={() => openDialog("join")}
        onForgotPassword={() => openDialog("reset")}
      />
      <CustomerPasswordResetDialog
        open={dialog === "reset"}
        place={place}
        onSuccess={account.proven}
        onClose={() => closeDialog("reset")}
        onReturnToLogin={() => openDialog("login")}
      />
      {guest && !guest.is_proven && (
        <ProveDialog
          key={guest.token}
          open={dialog === "prove"}
          guest={guest}
          onClose={() => closeDialog("prove")}
          onProven={account.proven}
          onSeen={account.seen}
          onLogIn={() => openDialog("login")}
        />
      )}
      {guest && dialog === "account" && (
        <ScreenBoundary>
          <CustomerAccountPortal
            open
            guest={guest}
            onClose={() => closeDialog("account")}
            onSeen={account.seen}
            onProfileUpdated={account.proven}
            onLogout={account.leave}
            onExpired={() => {
              // The old guest is dropped first, as on a log-out, and the login dialog is asked for
              // last, so that it is what remains on screen.
              account.leave();
              openDialog("login");
            }}
            onProve={() => openDialog("prove")}
          />
        </ScreenBoundary>
      )}
    </>
  );
}
