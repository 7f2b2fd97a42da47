/*
 * Shows the money monitor in a wide modal. The open flag and the close handler go to the modal,
 * and the remaining props pass unchanged to the monitor.
 */
import type { ComponentProps } from "react";
import { Modal } from "../../core/ui/Modal";
import { IncomingMoneyMonitor } from "./IncomingMoneyMonitor";

type Props = ComponentProps<typeof IncomingMoneyMonitor> & { open: boolean; onClose: () => void };

export function IncomingMoneyDialog({ open, onClose, ...monitor }: Props) {
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title="💸 Live & Historical Incoming Money (UPI · Cashfree · SoftPOS · Card · Cash)"
    >
      <IncomingMoneyMonitor {...monitor} />
    </Modal>
  );
}
