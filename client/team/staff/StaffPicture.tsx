/*
 * Draws a staff member's picture, or the initial of their name when there is none, and a chip for
 * their state.
 */
import { avatarAddress } from "../../core/files/store";
import { initialOf } from "./directory";
import type { StaffMember } from "./queries";

type Props = { member: StaffMember; className?: string };

export function StaffPicture({ member, className = "size-11" }: Props) {
  const shape = `${className} shrink-0 rounded-full`;
  const picture = avatarAddress(member.avatar_url);
  return picture ? (
    <img src={picture} alt="" className={`${shape} object-cover`} />
  ) : (
    <span
      aria-hidden
      className={`${shape} grid place-items-center bg-brand-soft font-bold text-brand-text`}
    >
      {initialOf(member)}
    </span>
  );
}

export function StaffStateChip({ member, isOnClock }: { member: StaffMember; isOnClock: boolean }) {
  if (isOnClock) return <span className="chip tone-success">On clock</span>;
  // The order matters: an ended invitation can still count as invited and would read "Invited" if
  // that were tested first. Being on the clock goes before everything, and an active person off
  // the clock gets no chip.
  if (member.is_invitation_over) return <span className="chip tone-warning">Invitation ended</span>;
  if (member.invited) return <span className="chip tone-info">Invited</span>;
  return member.active ? null : <span className="chip">Inactive</span>;
}
