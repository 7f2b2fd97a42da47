/*
 * Draws one person of the staff list as a row that unfolds, with picture, name and state in the
 * summary and further facts and buttons in the body. It keeps no state: the parent says whether
 * the row is open, selected and on the clock, and the clicks go back through callbacks. An invited
 * person gets a shorter body without editing or clock override.
 */
import { useRestaurant } from "../../core/session/app-context";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import type { ClockAction, StaffMember } from "./queries";
import { lastSignIn } from "./StaffDetails";
import { StaffPicture, StaffStateChip } from "./StaffPicture";

type Props = {
  member: StaffMember;
  /**
   * Worked out by the parent from the open time entries, not from member. It sets the chip and
   * decides whether the override button sends clock_out or clock_in.
   */
  isOnClock: boolean;
  isSelf: boolean;
  /**
   * Only draws the outline and is independent of isOpen: a row can be selected while folded, or
   * open while another one is selected.
   */
  isSelected: boolean;
  isOpen: boolean;
  onToggle: () => void;
  /**
   * Has two buttons that depend on the width: "Inspect" is hidden below sm and "Full details" from
   * md up. On the narrowest screens the details are therefore reached by unfolding the row first.
   */
  onInspect: () => void;
  onEdit: () => void;
  onOverride: (action: ClockAction) => void;
};

export function StaffRow({ member, isOnClock, isSelf, isSelected, isOpen, ...on }: Props) {
  const { timezone } = useRestaurant();
  // Also goes into the button labels, so that a screen reader can tell the same button in
  // different rows apart.
  const name = member.full_name || member.username;
  // The dimming class needs both tests: somebody invited may not be active yet, and should not
  // look like a person who was switched off.
  return (
    <ExpandableListRow
      open={isOpen}
      onToggle={on.onToggle}
      toggleLabel={`Details of ${name}`}
      className={`rounded-none border-x-0 border-b-0 ${member.active || member.invited ? "" : "kv-off"} ${
        isSelected ? "outline-2 outline-brand-600 -outline-offset-2" : ""
      }`}
      summary={
        <span className="flex min-w-0 items-center gap-3">
          <StaffPicture member={member} />
          <span className="min-w-0">
            <span className="flex flex-wrap items-center gap-x-2">
              <span className="font-semibold">
                <span translate="no">{name}</span>
                {isSelf && <span className="font-normal text-muted"> (you)</span>}
              </span>
              <StaffStateChip {...{ member, isOnClock }} />
            </span>
            <span className="block truncate text-muted text-sm">
              @{member.username}
              {member.category && ` · ${member.category}`}
            </span>
          </span>
        </span>
      }
      actions={
        <button
          type="button"
          className="btn btn-sm max-sm:hidden"
          aria-label={`Inspect ${name}`}
          onClick={on.onInspect}
        >
          Inspect
        </button>
      }
    >
      {member.invited ? (
        <div className="grid justify-items-start gap-3">
          <p className="text-sm">
            {member.is_invitation_over
              ? "An employer of this person could have answered in their name."
              : "Was asked to join and has not answered yet."}
          </p>
          <button type="button" className="btn btn-sm md:hidden" onClick={on.onInspect}>
            Full details
          </button>
        </div>
      ) : (
        <div className="grid gap-3">
          <p className="text-sm">
            Reports to: {member.supervisor_name || "General Management"}
            {member.phone && ` · ${member.phone}`} · {lastSignIn(member, timezone)}
          </p>
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-sm btn-primary" onClick={on.onEdit}>
              Edit profile
            </button>
            <button type="button" className="btn btn-sm md:hidden" onClick={on.onInspect}>
              Full details
            </button>
            {member.active && (
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => on.onOverride(isOnClock ? "clock_out" : "clock_in")}
              >
                {isOnClock ? "Clock-out override" : "Clock-in override"}
              </button>
            )}
          </div>
        </div>
      )}
    </ExpandableListRow>
  );
}
