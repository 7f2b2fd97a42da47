/*
 * A dropdown for choosing who owns a review, which reports the picked user id and keeps no state,
 * so the pick stays only if the parent passes it back as `value`.
 */
import { ROLE_CATALOGUE } from "../../core/session/roles";
import type { StaffOption } from "./queries";

type Props = {
  label: string;
  staff: readonly StaffOption[];
  value: string | null;
  onChange: (userId: string) => void;
};

/**
 * A role that isn't in the catalogue is shown by its raw name.
 */
export function StaffSelect({ label, staff, value, onChange }: Props) {
  return (
    <select
      className="input w-auto max-w-full"
      aria-label={label}
      value={value ?? ""}
      onChange={(event) => onChange(event.target.value)}
    >
      <option value="">Unassigned</option>
      {/* Who has left the team may still own a case. */}
      {value && !staff.some(({ userId }) => userId === value) && (
        <option value={value}>Former colleague</option>
      )}
      {staff.map(({ userId, name, role }) => (
        <option key={userId} value={userId} translate="no">
          {name} ({ROLE_CATALOGUE.find((known) => known.role === role)?.label ?? role})
        </option>
      ))}
    </select>
  );
}
