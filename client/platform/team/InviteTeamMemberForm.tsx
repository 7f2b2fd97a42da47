/*
 * Collects the details of a new platform team member and sends them as one invitation. The
 * username follows the full name until someone types one, and the password starts out generated
 * but can be changed. After a successful invitation `onDone` receives the credentials from the
 * form's own state, for the card that shows them.
 */
import { useState } from "react";
import { deployment } from "../../core/backend/deployment";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, SelectField } from "../../core/forms/Field";
import { submits } from "../../core/ui/submits";
import { PasswordField } from "../directory/PasswordField";
import { generateTeamPassword } from "../first-passwords";
import { useInviteTeamMember } from "./queries";
import { PLATFORM_ROLES, type PlatformRole } from "./roles";
import { normaliseUsername, usernameFromName } from "./username";

/** Held only while the card that shows them is open. */
export type TeamMemberCredentials = {
  name: string;
  username: string;
  password: string;
  role: string;
};

/**
 * Pairs of value and option text, in the order shown. The credentials carry the label from
 * `PLATFORM_ROLES` instead of these texts.
 */
const ROLES: [PlatformRole, string][] = [
  ["platform_support", "🎧 Platform Support Specialist (Helpdesk & Support Mode)"],
  ["platform_finance", "💳 Platform Financial Officer (Payouts & Revenue)"],
  ["platform_admin", "🛡️ Platform Superadmin (Full Executive Privileges)"],
];

export function InviteTeamMemberForm({
  onDone,
}: {
  onDone: (made: TeamMemberCredentials) => void;
}) {
  const [fullName, setFullName] = useState("");
  const [typedUsername, setTypedUsername] = useState<string>();
  const [email, setEmail] = useState("");
  const [role, setRole] = useState<PlatformRole>("platform_support");
  // The function itself is passed, so React calls it once on mount; calling it here would generate
  // a password on every render.
  const [password, setPassword] = useState(generateTeamPassword);
  // `entryIds` is called once as well, and the `idOf` it returns stays the same for every submit
  // of this form.
  const [idOf] = useState(entryIds);
  const invite = useInviteTeamMember();
  // Undefined means untouched. An emptied field is an empty string, which `??` lets through, so
  // the suggestion does not come back while the user is editing.
  const username = typedUsername ?? usernameFromName(fullName);

  async function submit() {
    const name = fullName.trim();
    // `required` accepts a field of mere spaces, so blank values are stopped here, without a
    // message.
    if (!username.trim() || !name) return;
    const login = normaliseUsername(username);
    // An email left blank is built from the username: a login of `priya.support` gives
    // `priya.support@` followed by the deployment's team login domain.
    const member = {
      p_email: email.trim() || `${login}@${deployment.teamLoginDomain}`,
      p_username: login,
      p_full_name: name,
      p_password: password,
      p_role: role,
    };
    // The id is asked for with the finished member, before `p_new_id` is added, so it cannot
    // depend on itself.
    const invitation = { ...member, p_new_id: idOf(member) };
    const { ok } = await invite.mutateAsync({ invitation, name: fullName });
    // Passes on the normalised login that was sent, not the typed text, so the card shows what was
    // registered. When `ok` is false the form keeps its entries for another try.
    if (ok) onDone({ name, username: login, password, role: PLATFORM_ROLES[role].label });
  }

  return (
    <form className="grid gap-4" onSubmit={submits(submit)}>
      <Field
        label="Full Name"
        required
        autoFocus
        placeholder="Priya Iyer"
        value={fullName}
        onChange={(event) => setFullName(event.target.value)}
      />
      <Field
        label="Platform Username"
        className="[&_input]:font-mono"
        required
        autoCapitalize="none"
        autoComplete="off"
        spellCheck={false}
        placeholder="priya.support"
        value={username}
        onChange={(event) => setTypedUsername(event.target.value)}
      />
      <Field
        label="Work Email"
        type="email"
        autoComplete="off"
        placeholder="priya@example.com"
        value={email}
        onChange={(event) => setEmail(event.target.value)}
      />
      <SelectField
        label="Platform Access Role"
        value={role}
        onChange={(event) => setRole(event.target.value)}
        options={ROLES}
      />
      {role !== "platform_admin" && (
        <p className="tone-warning rounded-xl p-3 text-sm">
          Today this role opens the markets and the person's own support tickets only. Customers'
          tickets and the Platform Console are for Platform Superadmins.
        </p>
      )}
      <PasswordField
        id="team-member-password"
        label="Generated Initial Password"
        required
        value={password}
        onChange={setPassword}
        generate={generateTeamPassword}
        generateLabel="🎲 Regenerate"
      />
      <button
        type="submit"
        className="btn btn-primary"
        disabled={invite.isPending}
        aria-busy={invite.isPending}
      >
        {invite.isPending ? "Creating..." : "Grant Platform Access"}
      </button>
    </form>
  );
}
