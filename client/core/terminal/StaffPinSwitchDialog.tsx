import { useApp, useRestaurant } from "../session/app-context";
import { showToast } from "../toast";
import { Modal } from "../ui/Modal";
import { PinPad } from "./PinPad";
import { roleName, verifyStaffPin } from "./staff-pin";
import { usePinCheck } from "./use-pin-check";

type Props = { open: boolean; onClose: () => void };

/** Hands a shared terminal to a colleague; the account that is signed in stays the same. */
export function StaffPinSwitchDialog({ open, onClose }: Props) {
  if (!useApp().restaurant) return null;
  return (
    <Modal open={open} onClose={onClose} title="Switch staff member (PIN)">
      <PinSwitch onClose={onClose} />
    </Modal>
  );
}

function PinSwitch({ onClose }: { onClose: () => void }) {
  const { session, unlockTerminal } = useApp();
  const { id } = useRestaurant();
  const { isChecking, error, check } = usePinCheck();

  const switchTo = (pin: string) =>
    check(async () => {
      const colleague = await verifyStaffPin(id, pin);
      unlockTerminal(colleague);
      showToast(`Switched station to ${colleague.full_name} (${roleName(colleague.role)})`);
      onClose();
    });

  return (
    <div className="grid gap-5">
      <p className="text-muted">
        Temporarily hand this shared terminal to another staff member using their 4-digit PIN (this
        changes the active employee identity and permissions, unlike Workspace layout view).
      </p>
      <PinPad
        label="Enter your 4-digit Staff PIN"
        onComplete={switchTo}
        error={error}
        disabled={isChecking}
      />
      <p className="text-center text-muted text-sm">
        Currently logged in: <strong className="text-ink">{session?.user.email}</strong>
      </p>
    </div>
  );
}
