import { useApp, useRestaurant } from "../session/app-context";
import { showToast } from "../toast";
import { Modal } from "../ui/Modal";
import { DemoPins } from "./DemoPins";
import { PinPad } from "./PinPad";
import { authorizeAction } from "./staff-pin";
import { usePinCheck } from "./use-pin-check";

type Props = {
  open: boolean;
  /** Names the one thing that the manager allows, such as "Void item: Lassi". */
  actionLabel?: string;
  /** The bill on which it is allowed. */
  orderId?: string;
  onClose: () => void;
  onApproved: (managerId: string, managerName: string) => void;
};

/** A manager allows one action on the spot. The server remembers it for the call that follows. */
export function ManagerPinDialog({ open, ...props }: Props) {
  if (!useApp().restaurant) return null;
  return (
    <Modal open={open} onClose={props.onClose} title="🛡️ Manager PIN Required">
      <ManagerApproval {...props} />
    </Modal>
  );
}

function ManagerApproval({
  actionLabel = "Authorize Action",
  orderId,
  onClose,
  onApproved,
}: Omit<Props, "open">) {
  const { id } = useRestaurant();
  const { isChecking, error, check } = usePinCheck();

  const approve = (pin: string) =>
    check(async () => {
      const { manager_id, manager_name } = await authorizeAction(id, pin, actionLabel, orderId);
      showToast(`Approved by ${manager_name}`);
      onApproved(manager_id, manager_name);
      onClose();
    });

  return (
    <div className="grid gap-5">
      <p className="tone-warning rounded-xl px-4 py-3">
        <strong>{actionLabel}</strong> requires manager authorization. Ask a manager to enter their
        4-digit PIN below.
      </p>
      <PinPad
        label="Manager 4-digit PIN"
        onComplete={approve}
        error={error}
        disabled={isChecking}
      />
      <DemoPins />
    </div>
  );
}
