/*
 * Two dialogs that ask before a tenant or a single outlet is deleted for good. Each names what
 * will go, and its `confirm` hands `useSave` the database call, the message and `onDeleted`. The
 * busy flag that comes back from the same hook locks the buttons. The deletion itself happens in
 * the database functions, which get nothing but an id.
 */
import { supabase } from "../../core/backend/supabase";
import { counted } from "../../core/counted";
import { Modal } from "../../core/ui/Modal";
import { DangerButtons } from "./DangerButtons";
import type { DirectoryOutlet, DirectoryTenant } from "./directory";
import { formatDisplayId } from "./ids";
import { useSave } from "./save";

type TenantProps = { tenant: DirectoryTenant; onClose: () => void; onDeleted: () => void };

export function DeleteTenantDialog({ tenant, onClose, onDeleted }: TenantProps) {
  const { client_id, tenant_name, outlet_count, outlets } = tenant;
  const [isDeleting, save] = useSave();
  // The call is wrapped in a function, so nothing is requested before `save` runs it. `onDeleted`
  // is handed over too and not called here, because at this point the deletion has only been asked
  // for.
  const confirm = () =>
    save(
      () => supabase.rpc("platform_delete_tenant", { p_client_id: client_id }),
      `Deleted tenant "${tenant_name}"`,
      onDeleted,
    );
  // The warning and the button take their number from `outlet_count`, the list of names from
  // `outlets`. With no outlets the list is left out and the warning stands alone.
  return (
    <Modal open onClose={onClose} title="Delete Tenant Permanently">
      <div className="grid gap-4">
        <div role="alert" className="card tone-danger grid gap-2">
          <strong>{`⚠ Delete "${tenant_name}" (${formatDisplayId("TNT", client_id)})?`}</strong>
          <p>
            This will permanently delete this tenant and all{" "}
            <strong>{counted(outlet_count, "outlet")}</strong> under it, along with their menus,
            orders, and outlet memberships. User accounts themselves remain in the platform
            directory unless deleted separately.
          </p>
        </div>
        {outlets.length > 0 && (
          <div className="rounded-xl bg-sunk p-3">
            <p className="font-semibold">{`Outlets to be deleted (${outlets.length}):`}</p>
            <ul className="list-disc ps-5" translate="no">
              {outlets.map(({ id, name }) => (
                <li key={id}>{`${name} (${formatDisplayId("LOC", id)})`}</li>
              ))}
            </ul>
          </div>
        )}
        <DangerButtons
          label={`Yes, Delete Tenant (${outlet_count} Outlets)`}
          busyLabel="Deleting…"
          isBusy={isDeleting}
          testId="pt-confirm-delete-tenant"
          onCancel={onClose}
          onConfirm={confirm}
        />
      </div>
    </Modal>
  );
}

/**
 * The tenant comes along only for its name in the warning; the call is made with the outlet's id.
 */
type OutletProps = TenantProps & { outlet: DirectoryOutlet };

export function DeleteOutletDialog({ tenant, outlet, onClose, onDeleted }: OutletProps) {
  const { id, name, users } = outlet;
  // Each dialog has its own busy state, so a deletion running in one doesn't lock the other.
  const [isDeleting, save] = useSave();
  // Works as in the tenant dialog, but removes one outlet and leaves the tenant itself out of the
  // call.
  const confirm = () =>
    save(
      () => supabase.rpc("platform_delete_outlet", { p_restaurant_id: id }),
      `Deleted outlet "${name}"`,
      onDeleted,
    );
  // The number of assigned users is taken from the loaded `users` of this outlet, so it is as
  // fresh as the directory data that was passed in.
  return (
    <Modal open onClose={onClose} title="Delete Outlet Permanently">
      <div className="grid gap-4">
        <div role="alert" className="card tone-danger grid gap-2">
          <strong>{`⚠ Delete "${name}" (${formatDisplayId("LOC", id)})?`}</strong>
          <p>
            This outlet belongs to <strong translate="no">{tenant.tenant_name}</strong> and
            currently has <strong>{counted(users.length, "assigned user")}</strong>. Deleting it
            permanently removes this outlet's tables, menus, orders, and staff assignments for this
            location.
          </p>
        </div>
        <DangerButtons
          label={`Yes, Delete "${name}"`}
          busyLabel="Deleting…"
          isBusy={isDeleting}
          testId="pt-confirm-delete-outlet"
          onCancel={onClose}
          onConfirm={confirm}
        />
      </div>
    </Modal>
  );
}
