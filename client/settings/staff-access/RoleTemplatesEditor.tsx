/*
 * Lets an admin choose the default permissions of each staff role in one restaurant. What is
 * ticked comes from the first source that has something: unsaved edits of the role, then its
 * stored template, then the system defaults. Ticking a box records an edit for the selected role
 * only. Save and reset share one path that sends the request, reports the result and refreshes the
 * stored templates, and the role's edits are dropped only once that has succeeded.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { Link } from "react-router";
import type { Restaurant } from "../../core/session/app-context";
import { DEFAULT_ROLE_PERMISSIONS, PERMISSION_CATALOGUE } from "../../core/session/permissions";
import { ROLE_CATALOGUE } from "../../core/session/roles";
import { showToast } from "../../core/toast";
import {
  ROLE_TEMPLATE_ROLES,
  resetRoleTemplate,
  saveRoleTemplate,
  type TemplateRole,
  useStoredTemplates,
} from "./role-templates";

/**
 * Shared by the group list, the counts filter and the link to the market access page. It must
 * equal the category text in PERMISSION_CATALOGUE, or the group finds no permissions and is left
 * out, link included.
 */
const MARKETS = "Markets & Integrations";
/**
 * Sorts the catalogue into groups once, when the module loads, by exact match on the category
 * text. A permission whose category matches none of these names gets no checkbox. Groups that end
 * up empty are skipped when rendering.
 */
const GROUPS = [
  { name: "Service & POS", icon: "🛎️" },
  { name: "Menu & Floor", icon: "🍽️" },
  { name: "Business & Operations", icon: "📊" },
  { name: MARKETS, icon: "🌐" },
].map((group) => ({
  ...group,
  permissions: PERMISSION_CATALOGUE.filter(({ category }) => category === group.name),
}));

/**
 * Gives undefined for a role the catalogue lacks, which is why the labels below fall back to the
 * role's own key.
 */
const describe = (role: TemplateRole) => ROLE_CATALOGUE.find((entry) => entry.role === role);

type Props = { restaurant: Restaurant; isAdmin: boolean };
/** What was ticked when somebody began, and is now. */
type Edit = { shown: readonly string[]; permissions: readonly string[] };

export function RoleTemplatesEditor({ restaurant, isAdmin }: Props) {
  const cache = useQueryClient();
  const stored = useStoredTemplates(restaurant.id);
  const [role, setRole] = useState<TemplateRole>("waiter");
  // Edits of several roles live side by side until they are saved.
  const [edited, setEdited] = useState<Partial<Record<TemplateRole, Edit>>>({});
  // One flag for all roles: while a request runs, Save and Reset stay disabled even after
  // switching to another role.
  const [isSaving, setIsSaving] = useState(false);
  // True for a stored template with an empty list too, unlike own. Such a role runs on the
  // defaults, yet it still has something to reset, so the button and the note about nothing being
  // ticked remain.
  const isStored = stored[role] !== undefined;
  // A role without any permission would lock its people out: it keeps the defaults, and that is what shows.
  const own = stored[role]?.length ? stored[role] : undefined;
  /** A tick that opens nothing here would only look like a right. */
  const counts = ({ key, category }: (typeof PERMISSION_CATALOGUE)[number]) =>
    category !== MARKETS &&
    (key !== "franchise_hq" || restaurant.account_type === "franchise_company");
  // Once a role has an edit, its starting point is frozen. If the template was ["a"] when the
  // first box was ticked and a refetch then brings ["a", "c"], shown stays ["a"], so the save
  // still reports what the user really started from.
  const shown = edited[role]?.shown ?? own ?? DEFAULT_ROLE_PERMISSIONS[role];
  // Without an edit this is the same list as shown, so pressing Save then sends the displayed
  // ticks unchanged, be they stored ones or the defaults.
  const permissions = edited[role]?.permissions ?? shown;

  // Works on the full list, not only on the visible boxes. Keys that counts hides, such as those
  // of the markets group, therefore stay in the list and are sent along on save.
  function flip(key: string) {
    const next = permissions.includes(key)
      ? permissions.filter((other) => other !== key)
      : [...permissions, key];
    // Storing shown with the first edit is what freezes it; later flips read it back and pass it
    // on. With shown ["a"], ticking "b" gives permissions ["a", "b"], and unticking it gives ["a"]
    // again, though the role still has an edit entry.
    setEdited({ ...edited, [role]: { shown, permissions: next } });
  }

  // Takes a function rather than a running request, so nothing is sent before the saving flag is
  // set. The result tells the caller whether it may discard edits: false after a reported error,
  // true once the stored templates have been refreshed.
  async function write(
    work: () => PromiseLike<{ error: { message: string } | null }>,
    failure: string,
    success: string,
  ): Promise<boolean> {
    setIsSaving(true);
    const { error } = await work();
    setIsSaving(false);
    if (error) {
      showToast(`${failure}: ${error.message}`, "err");
      return false;
    }
    // The key without a restaurant id matches the template queries of every restaurant. Awaiting
    // it waits for the active query to refetch; if the edits were dropped earlier, the boxes would
    // jump back to the old template until the new one arrived.
    await cache.invalidateQueries({ queryKey: ["restaurant_role_templates"] });
    showToast(success);
    return true;
  }
  // Removes the entry of one role and keeps the others. The updater form starts from the latest
  // edits, because roles may have been edited while the request was under way. The role is the one
  // selected when the request began, even if another has been picked since.
  const forgetEdits = () => setEdited(({ [role]: _, ...others }) => others);
  // Sends both the new ticks and the ones the user started from. After a failure the edits stay,
  // so the user can try again.
  async function save() {
    const isSaved = await write(
      () => saveRoleTemplate(restaurant.id, role, permissions, shown),
      "Failed to save template",
      `✓ Updated role template for ${role}`,
    );
    if (isSaved) forgetEdits();
  }
  // Also discards unsaved ticks of this role; otherwise they would go on covering the defaults
  // that the reset brings back.
  async function reset() {
    const isReset = await write(
      () => resetRoleTemplate(restaurant.id, role),
      "Failed to reset",
      `✓ Reset ${role} template to system defaults`,
    );
    if (isReset) forgetEdits();
  }

  return (
    <div className="grid gap-4">
      <header>
        <h4 className="font-bold">Select Role Template to Configure</h4>
        <p className="text-muted text-sm">
          Define default capabilities for staff accounts assigned to this role in your restaurant.
        </p>
      </header>
      <div className="flex flex-wrap gap-2">
        {ROLE_TEMPLATE_ROLES.map((other) => (
          <button
            key={other}
            type="button"
            className={`btn btn-sm ${other === role ? "btn-primary" : ""}`}
            aria-pressed={other === role}
            onClick={() => setRole(other)}
          >
            {describe(other)?.label ?? other}
            {Boolean(stored[other]?.length) && (
              <span
                role="img"
                aria-label="Customized for this restaurant"
                title="Customized for this restaurant"
                className="size-2 rounded-full bg-emerald-500"
              />
            )}
          </button>
        ))}
      </div>
      <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3">
        <div className="min-w-0 flex-1 basis-60">
          <p className="flex flex-wrap items-center gap-2 font-bold">
            {describe(role)?.label ?? role}
            <span className={`chip ${own ? "tone-success" : "tone-neutral"}`}>
              {own ? "Customized for this restaurant" : "System Default"}
            </span>
          </p>
          <p className="text-muted text-sm">{describe(role)?.description}</p>
          {(isStored || edited[role]) && !(edited[role]?.permissions ?? own)?.length && (
            <p role="status" className="font-semibold text-sm">
              With nothing ticked, this role keeps the system's default permissions.
            </p>
          )}
        </div>
        {isAdmin && (
          <div className="flex flex-wrap gap-2">
            {isStored && (
              <button type="button" className="btn" disabled={isSaving} onClick={reset}>
                Reset to Default
              </button>
            )}
            <button type="button" className="btn btn-primary" disabled={isSaving} onClick={save}>
              {isSaving ? "Saving..." : "Save Template"}
            </button>
          </div>
        )}
      </div>
      <div className="grid gap-4 lg:grid-cols-2">
        {GROUPS.filter((group) => group.permissions.length > 0).map((group) => (
          <fieldset
            key={group.name}
            disabled={!isAdmin}
            className="grid min-w-0 content-start gap-1 rounded-xl border border-line p-3"
          >
            <legend className="px-1 font-semibold">
              <span aria-hidden="true">{group.icon}</span> {group.name}
            </legend>
            {group.name === MARKETS && (
              <p className="p-2 text-sm">
                Which roles may sell and buy there is set on a page of its own.{" "}
                <Link className="font-semibold underline" to="/settings/staff-access/market-access">
                  Open Market access
                </Link>
              </p>
            )}
            {group.permissions.filter(counts).map(({ key, label, description }) => {
              // Follows the order of edit, stored template, default, so an untouched role shows
              // what its people have now.
              const isOn = permissions.includes(key);
              return (
                <label
                  key={key}
                  className={`flex min-h-11 items-start gap-3 rounded-lg p-2 ${isOn ? "tone-success" : ""}`}
                >
                  <input
                    type="checkbox"
                    className="checkbox checkbox-primary mt-0.5"
                    checked={isOn}
                    onChange={() => flip(key)}
                  />
                  <span>
                    <span className="block font-semibold text-sm">{label}</span>
                    <span className="block text-xs">{description}</span>
                  </span>
                </label>
              );
            })}
          </fieldset>
        ))}
      </div>
    </div>
  );
}
