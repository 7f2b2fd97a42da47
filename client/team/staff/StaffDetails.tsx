/*
 * Shows one staff member's profile with the actions that fit their state. It changes nothing
 * itself: the buttons call back to the parent. An invited person gets the invitation panel,
 * everybody else the edit button and the clock box, where the open time entry decides between a
 * running shift and being off the clock. Times are written in the restaurant's timezone, and
 * lastSignIn is exported so that the list rows word it the same way.
 */
import { Link } from "react-router";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { staffRoleLabel } from "../../core/session/roles";
import {
  formatMinutesCompact,
  formatVenueDateTime,
  formatVenueTime,
  minutesSince,
  useNow,
} from "../../core/venue-time";
import { payrollHubLink } from "../payroll/hub-link";
import type { OpenTimeEntry } from "../queries";
import type { ClockAction, StaffMember } from "./queries";
import { StaffPicture, StaffStateChip } from "./StaffPicture";

/**
 * A plain function, not a hook, so the caller has to pass the restaurant's timezone. The pattern
 * carries no year, so an old sign-in looks like one from this year.
 */
export const lastSignIn = (member: StaffMember, zone: string) =>
  member.last_sign_in_at
    ? `Last sign-in ${formatVenueDateTime(member.last_sign_in_at, zone, "d MMM HH:mm")}`
    : "Never signed in";

type Props = {
  member: StaffMember;
  /**
   * Missing when the person has no open time entry; the clock box then reads as off the clock and
   * offers a clock-in.
   */
  entry?: OpenTimeEntry;
  onEdit: () => void;
  onOverride: (action: ClockAction) => void;
  /**
   * Only offered once the invitation is over, whereas taking it back is offered for as long as the
   * member counts as invited.
   */
  onInviteAgain: () => void;
  onTakeBackInvitation: () => void;
  onScheduleStaff: () => void;
};

/**
 * Everything besides member and entry lands in actions. A new prop that is not a callback should
 * be taken out by name here.
 */
export function StaffDetails({ member, entry, ...actions }: Props) {
  const { can } = useApp();
  const { timezone } = useRestaurant();
  const facts = [`@${member.username || "staff"}`, member.category, member.phone];

  return (
    <div className="grid gap-4">
      <header className="flex items-center gap-3">
        <StaffPicture member={member} className="size-14 text-xl" />
        <div className="min-w-0 flex-1">
          <h2 translate="no" className="truncate font-extrabold text-lg">
            {member.full_name || member.username || "Staff Member"}
          </h2>
          <p className="flex flex-wrap gap-1">
            <span className="chip tone-primary">{staffRoleLabel(member.role || "staff")}</span>
            {!member.active && <StaffStateChip member={member} isOnClock={false} />}
          </p>
        </div>
      </header>
      <div className="text-muted text-sm [overflow-wrap:anywhere]">
        <p>{facts.filter(Boolean).join(" · ")}</p>
        {!member.invited && (
          <p>
            Reports to: <strong>{member.supervisor_name || "General Management"}</strong> ·{" "}
            {lastSignIn(member, timezone)}
          </p>
        )}
      </div>
      {member.invited ? (
        <div className="card grid gap-3 bg-sunk">
          <p>
            {member.is_invitation_over
              ? "An employer has set this person a new password and could have answered in their name, so the invitation ended. You can send it again."
              : "Was asked to join and has not answered yet. The question waits at their next sign-in."}
          </p>
          {member.is_invitation_over && (
            <button type="button" className="btn btn-primary" onClick={actions.onInviteAgain}>
              Invite again
            </button>
          )}
          <button type="button" className="btn" onClick={actions.onTakeBackInvitation}>
            Take back the invitation
          </button>
        </div>
      ) : (
        <>
          <button type="button" className="btn btn-primary" onClick={actions.onEdit}>
            Edit profile
          </button>
          <ClockBox {...{ member, entry, timezone }} onOverride={actions.onOverride} />
        </>
      )}
      <div className="flex flex-wrap gap-2">
        <button type="button" className="btn btn-ghost btn-sm" onClick={actions.onScheduleStaff}>
          View shifts in Schedule
        </button>
        {can("payroll") && !member.invited && (
          <Link
            className="btn btn-ghost btn-sm"
            to={payrollHubLink({ tab: "profiles", userId: member.user_id })}
          >
            Salary & bank profile →
          </Link>
        )}
      </div>
    </div>
  );
}

/**
 * Picks the shared props from Props so that the two types stay in step; the timezone comes from
 * StaffDetails, which has already read it.
 */
type ClockProps = Pick<Props, "member" | "entry" | "onOverride"> & { timezone: string };

/**
 * The colours, the texts and the offered action all follow from whether entry is there: with one
 * the button sends clock_out, without one clock_in. An inactive member still sees the state but
 * gets no button.
 */
function ClockBox({ member, entry, timezone, onOverride }: ClockProps) {
  // The elapsed time is worked out from this value, so it moves on whenever the hook gives a new
  // one. Calling it in this component keeps those redraws to the clock box and spares the rest of
  // the details.
  const now = useNow();
  return (
    <section
      className={`grid gap-2 rounded-2xl p-4 ${entry ? "tone-success" : "border border-line bg-sunk"}`}
    >
      <h3 className="font-bold">
        {entry
          ? `On the clock · ${formatMinutesCompact(minutesSince(entry.clock_in, now))}`
          : "Currently off the clock"}
      </h3>
      <p className="text-sm">
        {entry
          ? `Clocked in at ${formatVenueTime(entry.clock_in, timezone)}${
              entry.is_gps_verified ? " (GPS verified)" : ""
            }${entry.note ? ` · ${entry.note}` : ""}`
          : "Managers can record an audited attendance override if the employee cannot self-clock via GPS."}
      </p>
      {member.active && (
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          onClick={() => onOverride(entry ? "clock_out" : "clock_in")}
        >
          {entry ? "Manager clock-out override" : "Manager clock-in override"}
        </button>
      )}
    </section>
  );
}
