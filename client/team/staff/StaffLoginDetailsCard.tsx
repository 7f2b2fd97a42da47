/*
 * Shows a staff member's username and password with the address to open, so that they can be
 * passed on. The copy button and the WhatsApp link share one text from loginMessage, while the
 * card prints the values straight from login. Nothing is stored here: the details live in the
 * parent's state until onClose.
 */
import { deployment } from "../../core/backend/deployment";
import { copyText } from "../../core/device/copy-text";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { loginMessage, type StaffLoginDetails } from "./first-login";

type Props = { login: StaffLoginDetails; onClose: () => void };

export function StaffLoginDetailsCard({ login, onClose }: Props) {
  const { name } = useRestaurant();
  // The link has to encode this text, because a character such as & would otherwise end it early:
  // "a&b" travels as "a%26b".
  const message = loginMessage(login, name, deployment.address);
  return (
    <div className="grid gap-4 py-2">
      <p>
        Give these to {login.name}. The password is shown only now — they can ask a manager to reset
        it any time.
      </p>
      <div className="card grid gap-1 bg-sunk font-mono text-lg [overflow-wrap:anywhere]">
        <p>Username: {login.username}</p>
        <p>Password: {login.password}</p>
        <p>Open: {deployment.address}</p>
      </div>
      <div className="flex flex-wrap justify-end gap-2">
        <button
          type="button"
          className="btn"
          onClick={async () => (await copyText(message)) && showToast("Copied")}
        >
          Copy
        </button>
        <a
          className="btn"
          href={`https://wa.me/?text=${encodeURIComponent(message)}`}
          target="_blank"
          rel="noreferrer"
        >
          WhatsApp
        </a>
        <button type="button" className="btn btn-primary" onClick={onClose}>
          Done
        </button>
      </div>
    </div>
  );
}
