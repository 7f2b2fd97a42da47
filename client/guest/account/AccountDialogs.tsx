import { Modal } from "../../core/ui/Modal";
import { CustomerLoginDialog } from "./CustomerLoginDialog";
import { CustomerPasswordResetDialog } from "./CustomerPasswordResetDialog";
import { ExpressJoinDialog } from "./ExpressJoinDialog";
import { ProveDialog } from "./ProveDialog";
import type { GuestAccount } from "./use-guest-account";

type Props = {
  account: GuestAccount;
  restaurantId: string;
  tableId: string;
  /** What a new guest gets. */
  welcomePoints: number;
  points: number;
};

/** Joining, signing in, a new password and the account: one of them is open at a time. */
export function AccountDialogs({ account, restaurantId, tableId, welcomePoints, points }: Props) {
  const { dialog, openDialog, closeDialog, guest } = account;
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
        restaurantId={restaurantId}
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
        />
      )}
      <Modal
        open={dialog === "account"}
        onClose={() => closeDialog("account")}
        title="Your account"
      >
        <div className="grid gap-3 pb-2">
          <p translate="no" className="font-bold text-lg">
            {guest?.name}
          </p>
          {/* The welcome waits for the first paid bill. */}
          <p>{guest?.waiting ? `⭐ ${points} pts` : `⭐ ${points} points to use here`}</p>
          {guest && !guest.is_proven && (
            <button
              type="button"
              className="btn btn-primary btn-op"
              onClick={() => openDialog("prove")}
            >
              Show my saved points
            </button>
          )}
          <button type="button" className="btn btn-op" onClick={account.leave}>
            Log out
          </button>
        </div>
      </Modal>
    </>
  );
}
