/*
 * Shows a person as a round initial with the name beside it and, if known, the role and the hours
 * on a second line.
 */
import { entryOf } from "../../core/plain-object";
import { staffRoleLabel } from "../../core/session/roles";
import type { Person } from "./roster";
import { ROSTER_ROLE_COLOURS } from "./roster-roles";

type Props = { person: Person; isSelf?: boolean; hours?: string };

/**
 * The hours come as finished text, so the caller decides which span they cover.
 */
export function PersonLabel({ person, isSelf, hours }: Props) {
  // The second line is left out when there is neither a role nor hours. The name is kept from
  // browser translation, which might turn it into a common word.
  return (
    <span className="flex min-w-0 items-center gap-2">
      <span
        aria-hidden
        className="grid size-8 shrink-0 place-items-center rounded-full bg-brand-soft font-bold text-brand-text text-sm"
      >
        {person.name.slice(0, 1).toUpperCase()}
      </span>
      <span className="grid min-w-0 gap-0.5">
        <span className="truncate font-semibold text-sm">
          <span translate="no">{person.name}</span>
          {isSelf && <span className="font-normal text-muted"> (you)</span>}
        </span>
        {(person.role || hours) && (
          <span className="flex items-center gap-1.5 text-muted text-xs">
            {person.role && <RoleChip role={person.role} />}
            {hours}
          </span>
        )}
      </span>
    </span>
  );
}

/**
 * A role without an entry in the colour table falls back to a neutral chip, so an unknown role
 * still shows.
 */
const RoleChip = ({ role }: { role: string }) => (
  <span
    className={`truncate rounded px-1.5 py-px font-medium ${entryOf(ROSTER_ROLE_COLOURS, role) ?? "bg-sunk text-ink"}`}
  >
    {staffRoleLabel(role)}
  </span>
);
