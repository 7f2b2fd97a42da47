/*
 * Collects a username, a role and an optional section, and sends them to inviteStaff for one
 * restaurant. The form keeps its own state and reports only success, through onDone, so closing
 * and refreshing are left to the parent. If the call does not succeed, the entries stay in place
 * and can be sent again.
 */
import { useState } from "react";
import { SelectField } from "../../core/forms/Field";
import { staffRoleLabel } from "../../core/session/roles";
import { submits } from "../../core/ui/submits";
import { SectionPicker } from "./editor/BasicTab";
import { inviteStaff } from "./editor/queries";
import { assignableRoles } from "./roles";

type Props = { restaurantId: string; isAdmin: boolean; onDone: () => void };

/** For somebody who works at another restaurant here, or did: they keep their account and password. */
export function InviteStaffForm({ restaurantId, isAdmin, onDone }: Props) {
  const [username, setUsername] = useState("");
  // Sent when nobody touches the picker, so it has to be one of the roles assignableRoles offers,
  // or the select would not show what is sent.
  const [role, setRole] = useState("waiter");
  // Null stands for no section. SectionPicker also gives null back when the chosen section is
  // clicked again.
  const [section, setSection] = useState<string | null>(null);
  const [isSending, setIsSending] = useState(false);

  async function send() {
    setIsSending(true);
    const { ok } = await inviteStaff(restaurantId, username, role, section);
    // Cleared before the outcome is looked at, so the button works again after a failed attempt.
    setIsSending(false);
    if (ok) onDone();
  }

  return (
    <form className="grid gap-4 py-2" onSubmit={submits(send)}>
      <label className="label">
        Their username
        <input
          className="input"
          // biome-ignore lint/a11y/noAutofocus: the dialog is opened to type this
          autoFocus
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          value={username}
          onChange={(event) => setUsername(event.target.value)}
        />
        <span className="font-normal text-muted text-sm">
          The name they already sign in with. They are asked to join at their next sign-in.
        </span>
      </label>
      <SelectField
        label="Role"
        value={role}
        onChange={(event) => setRole(event.target.value)}
        options={assignableRoles(isAdmin).map((key) => [key, staffRoleLabel(key)])}
      />
      <SectionPicker chosen={section} onChoose={setSection} />
      <button
        type="submit"
        className="btn btn-primary justify-self-end"
        disabled={!username.trim() || isSending}
      >
        Send invitation
      </button>
    </form>
  );
}
