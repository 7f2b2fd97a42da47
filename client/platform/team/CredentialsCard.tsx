/*
 * Shows the new sign-in details of a team member in a modal and offers them as text to copy. They
 * arrive as a prop and are not stored here, so they are gone from view once the parent reacts to
 * `onClose`.
 */
import { copyText } from "../../core/device/copy-text";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import type { TeamMemberCredentials } from "./InviteTeamMemberForm";

type Props = { credentials: TeamMemberCredentials; onClose: () => void };

/** The only place that ever shows the password. */
export function CredentialsCard({ credentials, onClose }: Props) {
  const { name, username, password, role } = credentials;
  const { origin } = window.location;
  // Shared by the copied and the displayed text, which differ only in the labels of their first
  // and last lines.
  const rest = [`Username: ${username}`, `Password: ${password}`];

  async function copy() {
    const lines = [`Platform Console: ${origin}`, ...rest, `Role: ${role}`];
    // The toast depends on the result of `copyText`, so a copy that reports failure is not
    // announced as done.
    if (await copyText(lines.join("\n"))) showToast("Credentials copied to clipboard");
  }

  // The `pre` selects as a whole on a click, for copying by hand, and is exempt from browser
  // translation, which could alter the username or password.
  return (
    <Modal open onClose={onClose} title="Platform Team Member Created">
      <div className="grid grid-cols-1 justify-items-center gap-4 text-center">
        <span className="tone-success grid size-16 place-items-center rounded-full bg-(--face) text-3xl">
          🔑
        </span>
        <h3 className="font-bold text-lg">{`Credentials Generated for ${name}`}</h3>
        <p className="text-muted">
          Copy and securely share these credentials. The password will not be shown again.
        </p>
        <pre
          className="wrap-anywhere w-full select-all whitespace-pre-wrap rounded-xl bg-slate-900 p-4 text-start font-mono text-slate-100 text-sm"
          translate="no"
        >
          {[`Portal URL: ${origin}`, ...rest, `Assigned Role: ${role}`].join("\n")}
        </pre>
        <div className="flex flex-wrap justify-center gap-2">
          <button type="button" className="btn" onClick={copy}>
            📋 Copy Details
          </button>
          <button type="button" className="btn btn-primary" onClick={onClose}>
            Close &amp; Finish
          </button>
        </div>
      </div>
    </Modal>
  );
}
