/*
 * Names the requests that the hierarchy of tenants and outlets can pass upwards; nothing is
 * carried out here.
 */
import type { DirectoryOutlet, DirectoryOutletMember, DirectoryTenant } from "./directory";

/** What the hierarchy asks of the tab, which has the dialogs. */
export type DirectoryActions = {
  onCreateTenant: () => void;
  onEditTenant: (tenant: DirectoryTenant) => void;
  onDeleteTenant: (tenant: DirectoryTenant) => void;
  onAddOutlet: (tenant: DirectoryTenant, parentHqId?: string) => void;
  onEditOutlet: (tenant: DirectoryTenant, outlet: DirectoryOutlet) => void;
  onDeleteOutlet: (tenant: DirectoryTenant, outlet: DirectoryOutlet) => void;
  onEnterSupport: (outletId: string, name: string) => void;
  /**
   * Both are optional, so a user can be added with no place chosen yet.
   */
  onAddOrAssignUser: (tenantId?: string, outlet?: DirectoryOutlet) => void;
  /**
   * By id, since an outlet's member record lacks the assignments of a full `DirectoryUser`.
   */
  onEditUserById: (userId: string) => void;
  onRemoveUserFromOutlet: (outlet: DirectoryOutlet, member: DirectoryOutletMember) => void;
};
