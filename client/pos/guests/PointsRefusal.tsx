import { useState } from "react";
import { ManagerPinDialog } from "../../core/terminal/ManagerPinDialog";

type Props = {
  /** As the server gives it. Its details name what a manager can allow: whose points, with which phone and e-mail. */
  refusal: { message: string; details?: string };
  orderId: string;
  /** Tries again what was refused. */
  onAllowed: () => void;
};

/** Why points weren't used, and the manager's PIN where that is all it needs. */
export function PointsRefusal({ refusal: { message, details }, orderId, onAllowed }: Props) {
  const [isAsking, setIsAsking] = useState(false);
  const action = details?.startsWith("Use points: ") ? details : undefined;
  return (
    <div className="grid gap-2">
      <p role="alert" className="text-danger">
        {message}
      </p>
      {action && (
        <>
          <button type="button" className="btn" onClick={() => setIsAsking(true)}>
            🔑 Manager PIN
          </button>
          <ManagerPinDialog
            open={isAsking}
            actionLabel={action}
            orderId={orderId}
            onClose={() => setIsAsking(false)}
            onApproved={onAllowed}
          />
        </>
      )}
    </div>
  );
}
