/*
 * Lists a restaurant's staff with a search and a status filter, as rows grouped by role or as
 * cards, and shows the selected person's details beside the list or in a sheet. The data comes
 * from useStaff, passes through filterStaff and groupByRole, and is matched with the open time
 * entries by user id. The editor, invitation, login and clock dialogs are each opened and closed
 * by their own piece of state here. Changes made through the editor, the invitations and their
 * withdrawal end in refresh, which renews the team data; the clock dialog refreshes by itself.
 */
import { useMemo, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { useApp, useIsOneself, useRestaurant } from "../../core/session/app-context";
import { staffRoleLabel } from "../../core/session/roles";
import { runWithToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import type { OpenTimeEntry } from "../queries";
import { ClockOverrideDialog } from "./ClockOverrideDialog";
import { filterStaff, groupByRole, type StaffStatus } from "./directory";
import { inviteStaff } from "./editor/queries";
import { StaffEditorDialog } from "./editor/StaffEditorDialog";
import type { StaffLoginDetails } from "./first-login";
import { InviteStaffForm } from "./InviteStaffForm";
import { type ClockAction, type StaffMember, useRefreshTeam, useStaff } from "./queries";
import { StaffDetails } from "./StaffDetails";
import { StaffLoginDetailsCard } from "./StaffLoginDetailsCard";
import { StaffPicture, StaffStateChip } from "./StaffPicture";
import { StaffRow } from "./StaffRow";

type Props = { openEntries: readonly OpenTimeEntry[]; onScheduleStaff: () => void };

/** From here on, the details stand beside the list and need no sheet. */
const hasDetailsBeside = () => window.matchMedia("(min-width: 768px)").matches;

export function StaffDirectory({ openEntries, onScheduleStaff }: Props) {
  const restaurant = useRestaurant();
  const { can, profile } = useApp();
  const { data: staff, error, refetch } = useStaff(restaurant.id);
  const refresh = useRefreshTeam();
  // The same key is given to ViewModeToggle below as its preferenceKey, so the two have to be
  // changed together.
  const [view, setView] = useViewMode("team-staff");
  const [status, setStatus] = useState<StaffStatus>("active");
  const [search, setSearch] = useState("");
  // Holds the id and not the member, because a refetch can bring new objects and a stored one
  // would keep showing old data.
  const [selectedId, setSelectedId] = useState<string>();
  // Kept apart from the selection, because selecting somebody on a wide screen or unfolding a row
  // must not open the sheet.
  const [isSheetOpen, setSheetOpen] = useState(false);
  // Undefined keeps the editor closed, "new" opens it empty for adding somebody, and a member
  // opens it for editing that person.
  const [edited, setEdited] = useState<StaffMember | "new">();
  const [isInviting, setInviting] = useState(false);
  // Filled by the editor's onDone. The login dialog is open only while this is set, and closing it
  // drops the password from this state.
  const [login, setLogin] = useState<StaffLoginDetails>();
  // Member and action are stored together, so the dialog stays with the person whose button was
  // pressed even if the selection changes meanwhile.
  const [override, setOverride] = useState<{ member: StaffMember; action: ClockAction }>();
  const rows = useRowExpansion();

  // Keyed by user id, so that rows, cards and the details can look an entry up directly. If a
  // person had two open entries, the later one in the list would win.
  const entries = useMemo(
    () => new Map(openEntries.map((entry) => [entry.user_id, entry])),
    [openEntries],
  );
  // While the staff are still loading this works on an empty list, so the code below needs no
  // special case. The markup tests staff itself to tell loading from a search without matches.
  const shown = filterStaff(staff ?? [], entries, status, search);
  const groups = groupByRole(shown);
  // Gets only the roles that have somebody in the filtered list, so the folding follows what is on
  // screen.
  const folds = useCollapsibleGroups(groups.map(({ role }) => role));
  // Falls back to the first person shown when the selected one is filtered out. With a, b and c
  // listed and c selected, a search that leaves a and b shows a; clearing it brings c back,
  // because selectedId was not touched. It is undefined only when nobody is shown.
  const selected = shown.find(({ user_id }) => user_id === selectedId) ?? shown[0];
  const isOneself = useIsOneself();

  // On a wide screen selecting is enough, since the aside shows the details. Below the breakpoint
  // the aside is hidden and the sheet has to open instead. The width is asked at the moment of the
  // click, and the 768px there must agree with the md classes in the markup.
  function inspect(member: StaffMember) {
    setSelectedId(member.user_id);
    if (!hasDetailsBeside()) setSheetOpen(true);
  }
  // An invitation is withdrawn with the same database call that sets a staff member's active
  // state, here with p_active false.
  async function takeBackInvitation({ user_id }: StaffMember) {
    const args = { p_restaurant: restaurant.id, p_user: user_id, p_active: false };
    const { ok } = await runWithToast(
      () => supabase.rpc("set_staff_active", args),
      "Invitation taken back",
    );
    if (!ok) return;
    // Closed before the refresh: if this person then drops out of the list, the selection falls
    // back to somebody else, and an open sheet would suddenly show a stranger's details.
    setSheetOpen(false);
    refresh();
  }
  // Reuses the role and section stored with the member, category being the section, so nothing has
  // to be typed again. The list is refreshed only on success.
  async function inviteAgain({ username, role, category }: StaffMember) {
    const { ok } = await inviteStaff(restaurant.id, username ?? "", role ?? "", category);
    if (ok) refresh();
  }
  // The number beside "On Clock" counts the open time entries, not the rows shown, so the search
  // text does not change it.
  const statuses: { value: StaffStatus; label: string }[] = [
    { value: "active", label: "Active" },
    { value: "on_clock", label: `On Clock (${openEntries.length})` },
    { value: "all", label: "All staff" },
  ];
  // Shared by the header and the empty state, so both open the same blank editor.
  const addButton = (
    <button type="button" className="btn btn-primary" onClick={() => setEdited("new")}>
      <PlusSign /> Add staff
    </button>
  );
  // Rendered in two places, the aside and the sheet, so both show the same person. The callbacks
  // are bound to the member selected in this render, and the whole is undefined when nobody is
  // shown.
  const details = selected && (
    <StaffDetails
      member={selected}
      entry={entries.get(selected.user_id)}
      onEdit={() => setEdited(selected)}
      onOverride={(action) => setOverride({ member: selected, action })}
      onInviteAgain={() => inviteAgain(selected)}
      onTakeBackInvitation={() => takeBackInvitation(selected)}
      onScheduleStaff={onScheduleStaff}
    />
  );

  // The error and the data are tested separately: if a refetch fails while earlier data is still
  // there, the error stands above the list. The loading rows appear only when there is neither.
  return (
    <div className="grid gap-4">
      <header className="flex flex-wrap items-center gap-2">
        <h2 className="kv-section-title me-auto">
          Staff Directory{" "}
          {staff && (
            <span className="font-normal text-base text-muted">
              ({staff.filter(({ active }) => active).length} active)
            </span>
          )}
        </h2>
        {view === "list" && groups.length > 0 && (
          <div className="max-xl:hidden">
            <ExpandCollapseAllButtons
              allExpanded={folds.allExpanded}
              allCollapsed={folds.allCollapsed}
              onExpandAll={folds.expandAll}
              onCollapseAll={folds.collapseAll}
              label="staff roles"
            />
          </div>
        )}
        <ViewModeToggle value={view} onChange={setView} preferenceKey="team-staff" label="Staff" />
        <button type="button" className="btn" onClick={() => setInviting(true)}>
          Invite
        </button>
        {addButton}
      </header>
      <div className="flex flex-wrap gap-2">
        <input
          type="search"
          className="input min-w-0 flex-[1_1_10rem]"
          aria-label="Search staff directory"
          placeholder="Search name, @username, role…"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        <select
          className="input w-auto"
          aria-label="Staff Status"
          value={status}
          onChange={(event) => setStatus(event.target.value as StaffStatus)}
        >
          {statuses.map(({ value, label }) => (
            <option key={value} value={value}>
              {label}
            </option>
          ))}
        </select>
      </div>

      {error && <ErrorState error={error} onRetry={refetch} />}
      {!staff && !error && <LoadingRows />}
      {staff && shown.length === 0 && (
        <EmptyState icon="👥" title="No matching staff members" action={addButton} />
      )}
      {shown.length > 0 && (
        <div className="grid items-start gap-4 md:grid-cols-[minmax(0,1fr)_20rem] xl:grid-cols-[minmax(0,1fr)_24rem]">
          {view === "list" ? (
            <div className="grid gap-3">
              {groups.map(({ role, title, members }) => (
                <CollapsibleSection
                  key={role}
                  title={title}
                  count={members.length}
                  open={folds.isOpen(role)}
                  onToggle={() => folds.toggle(role)}
                  bodyClassName=""
                >
                  {members.map((member) => (
                    <StaffRow
                      key={member.user_id}
                      member={member}
                      isOnClock={entries.has(member.user_id)}
                      isSelf={isOneself(member.user_id)}
                      isSelected={member === selected}
                      isOpen={rows.isExpanded(member.user_id)}
                      onToggle={() => {
                        // Unfolding or folding a row also selects it, so the aside follows. It
                        // does not go through inspect, because that would open the sheet over the
                        // row on a narrow screen.
                        setSelectedId(member.user_id);
                        rows.toggleRow(member.user_id);
                      }}
                      onInspect={() => inspect(member)}
                      onEdit={() => setEdited(member)}
                      onOverride={(action) => setOverride({ member, action })}
                    />
                  ))}
                </CollapsibleSection>
              ))}
            </div>
          ) : (
            <ul className="grid grid-cols-[repeat(auto-fill,minmax(10rem,1fr))] gap-3">
              {shown.map((member) => (
                <li key={member.user_id}>
                  <button
                    type="button"
                    aria-pressed={member === selected}
                    className="card grid h-full w-full justify-items-center gap-1 text-center aria-pressed:outline-2 aria-pressed:outline-brand-600"
                    onClick={() => inspect(member)}
                  >
                    <StaffPicture member={member} className="size-14 text-xl" />
                    <span className="font-semibold">
                      <span translate="no">{member.full_name || member.username}</span>
                      {member.user_id === profile?.id && " (you)"}
                    </span>
                    <span className="text-muted text-sm">
                      @{member.username} · {staffRoleLabel(member.role || "staff")}
                    </span>
                    <StaffStateChip member={member} isOnClock={entries.has(member.user_id)} />
                  </button>
                </li>
              ))}
            </ul>
          )}
          <aside className="card sticky top-0 max-md:hidden" aria-label="Selected staff member">
            {details}
          </aside>
        </div>
      )}

      <Modal
        open={isSheetOpen && selected !== undefined}
        sheet
        onClose={() => setSheetOpen(false)}
        title={selected?.full_name || "Staff Details"}
      >
        {details}
      </Modal>
      <StaffEditorDialog
        open={edited !== undefined}
        staffMember={edited === "new" ? undefined : edited}
        restaurant={restaurant}
        isAdmin={can("settings")}
        isSelf={edited !== "new" && isOneself(edited?.user_id)}
        onClose={() => setEdited(undefined)}
        onDone={(details) => {
          // These three belong together: the editor closes, the login dialog opens if the editor
          // handed over details, and the list is renewed. The details parameter hides the outer
          // constant of that name and holds login data, not the profile markup.
          setEdited(undefined);
          setLogin(details);
          refresh();
        }}
      />
      <Modal open={isInviting} onClose={() => setInviting(false)} title="Invite a colleague">
        <InviteStaffForm
          restaurantId={restaurant.id}
          isAdmin={can("settings")}
          onDone={() => {
            // The form neither closes nor refreshes anything itself, so both happen here.
            setInviting(false);
            refresh();
          }}
        />
      </Modal>
      <Modal
        open={login !== undefined}
        onClose={() => setLogin(undefined)}
        title="Share the login details"
      >
        {login && <StaffLoginDetailsCard login={login} onClose={() => setLogin(undefined)} />}
      </Modal>
      {override && (
        <ClockOverrideDialog
          restaurantId={restaurant.id}
          {...override}
          onClose={() => setOverride(undefined)}
        />
      )}
    </div>
  );
}
