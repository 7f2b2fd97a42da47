/*
 * Shows how one person's permissions differ from those of their role, and lets each be switched in
 * a list that unfolds. Only the unfolding is local state; the overrides belong to the parent. For
 * each catalogue entry the role's own answer is worked out first, then combined with the overrides
 * to decide how the entry looks and what a click sends to `onChange`.
 */
import { useState } from "react";
import { PERMISSION_CATALOGUE } from "../../../core/session/permissions";
import {
  isInRole,
  permissionState,
  type RoleTemplates,
  toggleOverride,
} from "../permission-overrides";

type Props = {
  role: string;
  /**
   * Just the deviations from the role, not the full set of permissions somebody holds; an empty
   * list means the role template applies unchanged.
   */
  overrides: readonly string[];
  templates: RoleTemplates;
  /**
   * Receives the complete new list, which replaces the old one; the reset button therefore sends
   * `[]`.
   */
  onChange: (overrides: string[]) => void;
};

export function PermissionOverrides({ role, overrides, templates, onChange }: Props) {
  // Folding removes the list from the page but loses no choice, since the overrides live with the
  // parent. The count in the heading stays visible either way.
  const [isOpen, setIsOpen] = useState(false);
  return (
    <section className="card grid gap-3">
      <div className="flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 flex-[1_1_16rem]">
          <h3 className="font-bold">🔐 Custom Permissions & Overrides for this Person</h3>
          <p className="text-muted text-sm">
            {overrides.length
              ? `${overrides.length} individual permission override(s) applied.`
              : "Follows role template. Click to customize specific permissions."}
          </p>
        </div>
        <button
          type="button"
          className="btn btn-sm"
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen ? "▲ Hide" : "▼ Customize"}
        </button>
      </div>
      {isOpen && (
        <>
          <div className="flex flex-wrap items-center justify-between gap-2">
            <h4 className="font-bold">Toggle Specific Permissions</h4>
            {overrides.length > 0 && (
              <button type="button" className="btn btn-sm" onClick={() => onChange([])}>
                Reset to Role Defaults
              </button>
            )}
          </div>
          <ul className="grid gap-2 sm:grid-cols-2">
            {PERMISSION_CATALOGUE.map(({ key, label, description }) => {
              // Needed twice below: to read the present state and to toggle, because the same
              // click means something different for a permission the role has and one it lacks.
              const inRole = isInRole(key, role, templates);
              const state = permissionState(key, inRole, overrides);
              // The tick follows `state.isInEffect`, so it moves only once the parent hands back
              // the changed `overrides`.
              return (
                <li key={key}>
                  <label
                    className={`flex h-full items-start gap-3 rounded-xl border p-3 ${
                      state.isInEffect ? "border-line-strong bg-brand-soft" : "border-line"
                    }`}
                  >
                    <input
                      type="checkbox"
                      className="checkbox checkbox-primary"
                      checked={state.isInEffect}
                      onChange={() => onChange(toggleOverride(key, inRole, overrides))}
                    />
                    <span className={state.isInEffect ? "" : "text-muted"}>
                      <span className="font-semibold">{label}</span>
                      {state.isExtra && <span className="text-success"> (extra)</span>}
                      {state.isRevoked && <span className="text-danger"> (revoked)</span>}
                      <span className="block text-muted text-sm">{description}</span>
                    </span>
                  </label>
                </li>
              );
            })}
          </ul>
        </>
      )}
    </section>
  );
}
