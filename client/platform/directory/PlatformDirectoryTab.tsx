/*
 * The directory page of the platform: key figures, a switch between the tenant hierarchy and the
 * list of users, and the dialogs that change either. One query feeds all of it. The views don't
 * open dialogs themselves; they call an action, the action stores a value in `open`, and the
 * matching dialog is drawn at the end of the page. After a successful change `saved` closes that
 * dialog and signals that the directory has changed.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import { withCount } from "../../core/counted";
import { useApp } from "../../core/session/app-context";
import { useStableActions } from "../../core/stable-actions";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { StatTile } from "../../core/ui/StatTile";
import { Tabs } from "../../core/ui/Tabs";
import type { DirectoryActions } from "./actions";
import { DeleteOutletDialog, DeleteTenantDialog } from "./DeleteDialogs";
import { DirectoryHierarchyView } from "./DirectoryHierarchyView";
import {
  type DirectoryOutlet,
  type DirectoryOutletMember,
  type DirectoryTenant,
  type DirectoryUser,
  EMPTY_DIRECTORY,
  summarizeDirectory,
} from "./directory";
import { useDrawnLate } from "./drawn-late";
import { OutletForm } from "./OutletForm";
import { PlatformUserForm } from "./PlatformUserForm";
import { useDirectory, useDirectoryChanged } from "./queries";
import { TenantForm } from "./TenantForm";
import { DeleteUserDialog, RemoveFromOutletDialog, ResetPasswordDialog } from "./UserDialogs";
import { UsersMasterView } from "./UsersMasterView";

/** Which dialog is open, and about whom. */
type Open =
  | { dialog: "tenant"; tenant?: DirectoryTenant }
  | { dialog: "delete-tenant"; tenant: DirectoryTenant }
  | { dialog: "outlet"; tenantId: string; parentHqId?: string; outlet?: DirectoryOutlet }
  | { dialog: "delete-outlet"; tenant: DirectoryTenant; outlet: DirectoryOutlet }
  | { dialog: "user"; user?: DirectoryUser; outlet?: DirectoryOutlet; tenantId?: string }
  | { dialog: "password" | "delete-user"; user: DirectoryUser }
  | { dialog: "remove"; outlet: DirectoryOutlet; member: DirectoryOutletMember };

export function PlatformDirectoryTab() {
  const { session, enterSupportMode } = useApp();
  const navigate = useNavigate();
  const [view, setView] = useState<"hierarchy" | "users">("hierarchy");
  // A single value, so two dialogs can't be open at once; undefined means none. The `dialog` tag
  // tells which other properties are present.
  const [open, setOpen] = useState<Open>();
  const [isAllWanted, turnsToIt] = useDrawnLate();
  // The argument is true in the users view and while a dialog is open, because both work with the
  // `users` list. In the hierarchy without a dialog it depends on `isAllWanted` alone.
  const directory = useDirectory(isAllWanted || view === "users" || open !== undefined);
  const changed = useDirectoryChanged();
  // Until data arrives the lists come from `EMPTY_DIRECTORY`, so the views and dialogs below
  // needn't deal with undefined.
  const { tenants, users } = directory.data ?? EMPTY_DIRECTORY;
  const figures = summarizeDirectory(directory.data);
  // Shows an ellipsis until there is data, which keeps "not loaded yet" apart from a real count of
  // 0.
  const known = (count: number) => (directory.data ? count : "…");
  const close = () => setOpen(undefined);
  // `open` is the value from the render in which the dialog got this callback, `now` the one at
  // the time of the answer. If outlet A is being saved, its dialog is closed and one for outlet B
  // is opened, the two objects differ and B's dialog stays.
  const saved = () => {
    // Its dialog may have been closed before the answer came, and another one be open.
    setOpen((now) => (now === open ? undefined : now));
    // Stands outside the comparison because the change has been made even if its dialog is long
    // gone.
    changed();
  };

  // `OutletCard` is memoised and takes an object of this type as a prop, so a new identity on each
  // render would redraw the cards. Most of the actions only choose a dialog; the change itself is
  // made there.
  const actions: DirectoryActions = useStableActions({
    // Creating and editing share one dialog; the missing `tenant` marks a creation. Outlets and
    // users follow the same pattern.
    onCreateTenant: () => setOpen({ dialog: "tenant" }),
    onEditTenant: (tenant) => setOpen({ dialog: "tenant", tenant }),
    onDeleteTenant: (tenant) => setOpen({ dialog: "delete-tenant", tenant }),
    // `OutletCard` passes its own id as `parentHqId` from a headquarters, and the form then starts
    // as a franchisee under it. Without that id the form goes by the tenant's kind.
    onAddOutlet: ({ client_id }, parentHqId) =>
      setOpen({ dialog: "outlet", tenantId: client_id, parentHqId }),
    onEditOutlet: ({ client_id }, outlet) =>
      setOpen({ dialog: "outlet", tenantId: client_id, outlet }),
    onDeleteOutlet: (tenant, outlet) => setOpen({ dialog: "delete-outlet", tenant, outlet }),
    // The one action that leaves the page instead of opening a dialog. Support mode is entered
    // before navigating, so the next page isn't requested ahead of it.
    onEnterSupport(outletId, name) {
      enterSupportMode(outletId);
      showToast(`Entered Support Mode for "${name}". All actions are audited.`);
      navigate("/pos");
    },
    // Passing `outlet` without `user` makes the form offer a choice between creating somebody and
    // assigning an existing user.
    onAddOrAssignUser: (tenantId, outlet) => setOpen({ dialog: "user", tenantId, outlet }),
    // A member row knows just the id, while the dialog needs the directory's record, so it is
    // looked up in `users`. That list can still lack the person while loading, and then a message
    // appears instead of an empty form.
    onEditUserById(userId) {
      const user = users.find(({ user_id }) => user_id === userId);
      if (user) setOpen({ dialog: "user", user });
      else showToast("User details are still loading — please refresh.", "err");
    },
    // The whole `open` value later goes to the dialog as its `target`, so outlet and member have
    // to be stored together.
    onRemoveUserFromOutlet: (outlet, member) => setOpen({ dialog: "remove", outlet, member }),
  } satisfies DirectoryActions);
  // Spread into the users view as separate props. Its rows already hold the full user, so no
  // lookup by id is needed here.
  const userActions = useStableActions({
    onCreateUser: () => setOpen({ dialog: "user" }),
    onEditUser: (user: DirectoryUser) => setOpen({ dialog: "user", user }),
    // Unlike the other dialogs this one ends with `close` and not `saved`: a password reset
    // doesn't signal a change to the directory.
    onResetPassword: (user: DirectoryUser) => setOpen({ dialog: "password", user }),
    onDeleteUser: (user: DirectoryUser) => setOpen({ dialog: "delete-user", user }),
  });

  return (
    <div {...turnsToIt} className="grid grid-cols-1 gap-4" data-testid="platform-tenants-users-tab">
      <header className="card flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-80">
          <h2 className="kv-section-title">🏢 Tenants, Outlets &amp; Multi-Outlet Users</h2>
          <p className="text-muted text-sm max-sm:hidden">
            Create, edit, and organize hospitality tenants, corporate franchise HQs, individual
            outlets, and users assigned across one or multiple outlets.
          </p>
        </div>
        <div className="flex flex-wrap gap-2">
          <button
            type="button"
            className="btn"
            title="Refresh directory"
            disabled={directory.isFetching}
            onClick={() => directory.refetch()}
          >
            <Icon name="refresh" /> Refresh
          </button>
          <button
            type="button"
            className="btn btn-primary"
            data-testid="pt-new-tenant"
            onClick={actions.onCreateTenant}
          >
            ＋ New Tenant
          </button>
          <button
            type="button"
            className="btn"
            data-testid="pt-new-user"
            onClick={userActions.onCreateUser}
          >
            ＋ New User
          </button>
        </div>
      </header>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4" data-testid="pt-kpi-strip">
        <StatTile
          label="Tenants"
          value={known(figures.tenantCount)}
          hint="Registered organizations"
        />
        <StatTile
          label="Outlets"
          value={known(figures.outletCount)}
          hint={
            directory.data &&
            `${figures.standaloneCount} venues · ${figures.hqCount} HQ · ${figures.franchiseeCount} franchisee`
          }
        />
        <StatTile
          label="Total Users"
          value={known(figures.totalUsers)}
          hint="Unique platform accounts"
        />
        <StatTile
          label="Multi-Outlet Users"
          value={known(figures.multiOutletUsers)}
          hint="Assigned to 2+ outlets"
        />
      </div>
      <Tabs
        label="Directory view mode"
        value={view}
        onChange={setView}
        tabs={[
          {
            id: "hierarchy",
            label: withCount(
              "🏢 Tenants & Outlets Hierarchy",
              directory.data && figures.tenantCount,
            ),
            testId: "pt-tab-hierarchy",
          },
          {
            id: "users",
            label: withCount("👥 All Users Master List", directory.data && figures.totalUsers),
            testId: "pt-tab-users",
          },
        ]}
      />
      {directory.error && (
        <p role="alert" className="card tone-danger">
          {directory.error.message}
        </p>
      )}
      {view === "hierarchy" ? (
        <DirectoryHierarchyView
          tenants={tenants}
          figures={directory.data?.figures}
          isLoading={directory.isLoading}
          actions={actions}
        />
      ) : (
        <UsersMasterView
          users={directory.data?.firstUsers ?? users}
          tenants={tenants}
          figures={directory.data?.figures}
          currentUserId={session?.user.id}
          isLoading={directory.isLoading}
          {...userActions}
        />
      )}

      {open?.dialog === "tenant" && (
        <TenantForm tenant={open.tenant} onClose={close} onSaved={saved} />
      )}
      {open?.dialog === "delete-tenant" && (
        <DeleteTenantDialog tenant={open.tenant} onClose={close} onDeleted={saved} />
      )}
      {open?.dialog === "outlet" && (
        <OutletForm
          tenants={tenants}
          initialTenantId={open.tenantId}
          initialParentId={open.parentHqId}
          outlet={open.outlet}
          onClose={close}
          onSaved={saved}
        />
      )}
      {open?.dialog === "delete-outlet" && (
        <DeleteOutletDialog
          tenant={open.tenant}
          outlet={open.outlet}
          onClose={close}
          onDeleted={saved}
        />
      )}
      {open?.dialog === "user" && (
        <PlatformUserForm
          open
          editingUser={open.user}
          assignTargetOutlet={open.outlet}
          defaultTenantId={open.tenantId}
          tenants={tenants}
          allUsers={users}
          onClose={close}
          onSaved={saved}
        />
      )}
      {open?.dialog === "password" && (
        <ResetPasswordDialog user={open.user} onClose={close} onDone={close} />
      )}
      {open?.dialog === "delete-user" && (
        <DeleteUserDialog
          user={open.user}
          currentUserId={session?.user.id}
          onClose={close}
          onDeleted={saved}
        />
      )}
      {open?.dialog === "remove" && (
        <RemoveFromOutletDialog target={open} allUsers={users} onClose={close} onRemoved={saved} />
      )}
    </div>
  );
}
