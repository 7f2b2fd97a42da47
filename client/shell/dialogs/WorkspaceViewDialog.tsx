/*
 * Lists the workspaces available to the person and switches the app's layout to the one picked. A
 * row has two buttons that both go through choose: the large one only switches, the small one also
 * opens that workspace's home screen. On a shared terminal a further section leads to the staff
 * switch by PIN, which, unlike the workspace, changes whose permissions apply. The dialog keeps no
 * state of its own; the current workspace and the switched person come from the app context.
 */
import { useNavigate } from "react-router";
import { useApp } from "../../core/session/app-context";
import type { WorkspaceDefinition } from "../../core/session/workspaces";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { useShell } from "../shell-context";
import { useShellPlace } from "../shell-place";
import type { ToolProps } from "../tools";

/** Lets a person arrange the app for one kind of work. It never changes what they may do. */
export function WorkspaceViewDialog({ open, onClose }: ToolProps) {
  const app = useApp();
  // The shell holds one open tool at a time, so asking for the PIN switch replaces this dialog
  // when it was opened as a tool too. That is why the button below doesn't call onClose.
  const { openTool } = useShell();
  const { isSharedTerminal } = useShellPlace();
  const navigate = useNavigate();

  // Sets the workspace, confirms with a toast and closes, in that order. With opensScreen false
  // the person stays on the page he came from; with true he is taken to defaultHome.
  function choose({ id, label, defaultHome }: WorkspaceDefinition, opensScreen: boolean) {
    app.setWorkspace(id);
    // "all" has a sentence of its own, because its label would not fit the pattern used for a
    // single workspace.
    showToast(
      id === "all" ? "Switched to All functions layout" : `Viewing ${label} workspace layout`,
    );
    onClose();
    if (opensScreen) navigate(defaultHome);
  }

  return (
    <Modal open={open} onClose={onClose} title="Workspace view">
      <div className="grid gap-4">
        <p className="text-muted text-sm">
          <strong className="text-ink">
            Layout only — your permissions never shrink or expand here.
          </strong>{" "}
          Picking a focused workspace brings that role's tools to the top of your sidebar, bottom
          bar and Today screen while keeping every area you have access to available.
        </p>
        <ul aria-label="Available workspaces" className="kv-list">
          {app.availableWorkspaces.map((workspace) => {
            // Marks the row with border, colour and chip, and with aria-current for screen
            // readers. The current row stays clickable, so its home screen can still be opened
            // from here.
            const isCurrent = workspace.id === app.workspace;
            return (
              <li
                key={workspace.id}
                className={`kv-list-row flex items-center gap-1 pe-2 ${isCurrent ? "border-[var(--kv-brand-text)]" : ""}`}
              >
                <button
                  type="button"
                  aria-current={isCurrent}
                  className="focus-ring flex min-w-0 flex-1 items-center gap-3 rounded-xl p-3 text-start"
                  onClick={() => choose(workspace, false)}
                >
                  <span
                    className={`hidden size-10 shrink-0 place-items-center sm:grid rounded-xl ${isCurrent ? "tone-primary-solid" : "tone-neutral"}`}
                  >
                    <Icon name={workspace.icon} />
                  </span>
                  <span className="min-w-0">
                    <strong className="flex flex-wrap items-center gap-x-2">
                      {workspace.label}
                      {isCurrent && <span className="chip tone-primary text-xs">Active</span>}
                    </strong>
                    <span className="block text-muted text-sm leading-snug">
                      {workspace.description}
                    </span>
                  </span>
                </button>
                <button
                  type="button"
                  className="btn btn-ghost btn-sm shrink-0 px-2 text-brand-text"
                  onClick={() => choose(workspace, true)}
                >
                  Open screen
                </button>
              </li>
            );
          })}
        </ul>
        {isSharedTerminal && (
          <section className="grid gap-2 rounded-2xl bg-sunk p-4">
            <h3 className="font-bold">Handing this device to another employee?</h3>
            <p className="text-muted text-sm">
              {app.switchedUser
                ? `Currently switched via PIN to ${app.switchedUser.full_name} (${app.switchedUser.role.replaceAll("_", " ")}).`
                : "Use a 4-digit staff PIN to change the active staff member and their permissions."}
            </p>
            <button type="button" className="btn" onClick={() => openTool("pin-switch")}>
              <Icon name="lock" size={18} /> Switch staff member (PIN)
            </button>
          </section>
        )}
      </div>
    </Modal>
  );
}
