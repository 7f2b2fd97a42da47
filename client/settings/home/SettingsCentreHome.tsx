/*
 * Builds the settings landing page for one target venue, which may differ from the venue of the
 * active session. The entries allowed for the target's account type are worked out once and shared
 * by the search, the quick links and the full catalogue, so these agree on what exists. A single
 * link builder passes the restaurant parameter on to the settings pages. The header sends venue
 * changes up through callbacks, and the new target comes back down as props.
 */
import { Link } from "react-router";
import type { Profile, Restaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import type { IconName } from "../../core/ui/icon-paths";
import {
  findSettingsEntry,
  settingsEntriesFor,
  settingsEntryPath,
  withRestaurantParam,
} from "../areas/entries";
import { SETTINGS_GROUPS, settingsGroupColours } from "../areas/groups";
import type { SettingsSearchEntry } from "../areas/search-index";
import { AdvancedBadge } from "../kit/AdvancedBadge";
import { recentAreas } from "../layout/recent-areas";
import { FindSetting } from "./FindSetting";
import { SetupHealthCard } from "./SetupHealthCard";

/**
 * Shortcuts for a profile without usable recent areas. The labels and icons here replace those of
 * the entries, and a shortcut is dropped when its area is not among the venue's entries.
 */
const QUICK_SETTINGS_AREAS: { areaId: string; label: string; icon: IconName }[] = [
  { areaId: "profile", label: "Restaurant name & currency", icon: "home" },
  { areaId: "tax", label: "Tax rate", icon: "receipt" },
  { areaId: "payments", label: "UPI & card payments", icon: "payments" },
  { areaId: "qr", label: "QR table ordering", icon: "qr" },
  { areaId: "receipt", label: "Receipts & auto-print", icon: "receipt" },
  { areaId: "kitchen", label: "Kitchen late warnings", icon: "kitchen" },
];

type Props = {
  /**
   * The venue being configured; entries, banner, search and health card follow this one.
   */
  targetRest: Restaurant;
  /**
   * The venue of the current session, compared with the target by id to choose between the "Active
   * session" chip and the switch button.
   */
  activeRest: Restaurant;
  restaurants: readonly Restaurant[];
  profile: Profile | null;
  /**
   * Passed along when links are built, so that moving to another settings page can keep the venue
   * selection.
   */
  restParam: string | null;
  isAdmin: boolean;
  /**
   * Changes which venue is being configured, without asking for a session switch.
   */
  onSelectVenue: (id: string) => void;
  /**
   * Moves the working session itself to the given venue, unlike onSelectVenue.
   */
  onSwitchSession: (id: string) => void;
  onOpenOverview: () => void;
  onOpenCreateModal: () => void;
};

export function SettingsCentreHome(props: Props) {
  const { targetRest, profile, restParam } = props;
  // Depends on the target's account type, so choosing another venue can change which areas and
  // groups appear below.
  const entries = settingsEntriesFor(targetRest.account_type);
  // Created here once so that the child sections don't need to know about the restaurant
  // parameter.
  const linkTo = (path: string) => withRestaurantParam(path, restParam);

  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="grid gap-5">
        <Header {...props} />
        <FranchiseBanner restaurant={targetRest} />
        <FindSetting restaurant={targetRest} entries={entries} linkTo={linkTo} />
        <SetupHealthCard restaurant={targetRest} isAdmin={props.isAdmin} linkTo={linkTo} />
        <QuickAccess entries={entries} profile={profile} linkTo={linkTo} />
        <AllSettings entries={entries} linkTo={linkTo} />
      </div>
    </div>
  );
}

/**
 * Shows which venue is being configured and offers the ways to change it. The selector and the
 * overview button appear from two restaurants upwards, and the create button only for admins. The
 * selector is controlled by targetRest.id, so its displayed choice moves only once the parent
 * passes a new target.
 */
function Header(props: Props) {
  const { targetRest, activeRest, restaurants, isAdmin, onSelectVenue, onSwitchSession } = props;
  return (
    <header className="flex flex-wrap items-center gap-3">
      <div className="min-w-0 flex-1 basis-72">
        <h1 className="flex flex-wrap items-center gap-2 font-extrabold text-2xl">
          Settings Centre
          <span className="chip tone-primary">{targetRest.name}</span>
          {targetRest.id === activeRest.id ? (
            <span className="chip tone-success">Active session</span>
          ) : (
            <button
              type="button"
              className="btn btn-sm"
              onClick={() => {
                // The target becomes the active venue; after the parent passes it back as
                // activeRest, the ids match and the chip takes the place of this button.
                onSwitchSession(targetRest.id);
                showToast(`Switched active session to ${targetRest.name}`);
              }}
            >
              Make active session
            </button>
          )}
        </h1>
        <p className="text-muted text-sm">
          Pick a coloured category below, or type what you want to change in the search box.
        </p>
      </div>
      {restaurants.length > 1 && (
        <>
          <select
            className="input w-auto max-w-60"
            aria-label="Select restaurant venue"
            value={targetRest.id}
            onChange={(event) => onSelectVenue(event.target.value)}
          >
            {restaurants.map(({ id, name }) => (
              <option key={id} value={id}>
                {name}
                {id === activeRest.id && " (Active)"}
              </option>
            ))}
          </select>
          <button type="button" className="btn" onClick={props.onOpenOverview}>
            All venues ({restaurants.length})
          </button>
        </>
      )}
      {isAdmin && (
        <button type="button" className="btn" onClick={props.onOpenCreateModal}>
          <Icon name="plus" size={18} /> New Restaurant
        </button>
      )}
    </header>
  );
}

/**
 * Picks at most one banner, testing for the franchise company first. A company that also has a
 * parent franchise id therefore still gets the headquarters text, and a restaurant with no
 * franchise ties gets nothing.
 */
function FranchiseBanner({ restaurant }: { restaurant: Restaurant }) {
  const { account_type, parent_franchise_id, franchise_policies } = restaurant;
  if (account_type === "franchise_company") {
    return (
      <aside className="rounded-2xl p-3 text-sm tone-hq">
        <strong>Corporate Franchise HQ Settings:</strong> Store-floor sections (tables, kitchen
        stations, QR ordering, valet and store hardware) only appear on outlets. Manage chain-wide
        policies in{" "}
        <Link className="underline" to="/franchise?tab=outlets">
          Outlets & Policies
        </Link>
        .
      </aside>
    );
  }
  // Either sign is enough to count as an outlet: the franchisee account type, or a parent
  // franchise id on another account type. The ownership label below falls back to "FOFO" when the
  // policies or the model are absent or empty.
  if (account_type !== "franchisee" && !parent_franchise_id) return null;
  return (
    <aside className="flex flex-wrap items-center gap-3 rounded-2xl p-3 text-sm tone-hq">
      <p className="min-w-0 flex-1 basis-72">
        <strong>
          Franchise Partner Outlet ({String(franchise_policies?.ownership_model || "FOFO")}):
        </strong>{" "}
        Settings controlled by your brand show a lock badge and let you request a local change.
        Printers, stations and clock-in area are yours to set below.
      </p>
      <Link className="btn btn-sm" to="/franchise">
        Open Franchise Portal
      </Link>
    </aside>
  );
}

/**
 * Shared by the two sections that list areas, so both work from the same filtered entries and the
 * same link builder.
 */
type Linked = { entries: readonly SettingsSearchEntry[]; linkTo: (path: string) => string };

/**
 * Shows recently used areas, or the popular shortcuts when no recent area is usable. The two lists
 * are never mixed: a single visible recent area is enough to replace all the shortcuts.
 */
function QuickAccess({ entries, profile, linkTo }: Linked & { profile: Profile | null }) {
  // Resolves the id through the general lookup first, then looks for the result among this venue's
  // entries. An unknown id, or an area this venue doesn't have, gives undefined.
  const visible = (id: string) => entries.find((entry) => entry.id === findSettingsEntry(id)?.id);
  // The Set drops repeated ids and keeps the order of first appearance. Cutting to six comes after
  // the visibility check, so hidden areas take up no places: eight distinct ids with two hidden
  // still give six links.
  const recent = [...new Set(recentAreas(profile?.preferences))]
    .flatMap((id) => visible(id) ?? [])
    .slice(0, 6)
    .map((entry) => ({ entry, label: entry.title, icon: entry.icon }));
  // Here areaId is split off and the shortcut's own label and icon are kept, whereas recent links
  // use the entry's title and icon.
  const popular = QUICK_SETTINGS_AREAS.flatMap(({ areaId, ...quick }) => {
    const entry = visible(areaId);
    return entry ? [{ entry, ...quick }] : [];
  });
  const shown = recent.length > 0 ? recent : popular;
  // With neither recent nor popular areas visible, the whole section disappears instead of leaving
  // a bare heading.
  if (shown.length === 0) return null;
  return (
    <section aria-label={recent.length > 0 ? "Recently used" : "Popular settings"}>
      <h2 className="kv-section-title">
        {recent.length > 0 ? "Recently used" : "Popular settings"}
      </h2>
      <div className="mt-2 flex flex-wrap gap-2">
        {shown.map(({ entry, label, icon }) => (
          <Link
            key={entry.id}
            to={linkTo(settingsEntryPath(entry))}
            className={`btn btn-sm border ${settingsGroupColours[entry.group].border}`}
          >
            <Icon name={icon} size={16} /> {label}
          </Link>
        ))}
      </div>
    </section>
  );
}

/**
 * Lists the venue's entries as one card per category, in the order of SETTINGS_GROUPS. Both the
 * card link and the area links go through linkTo.
 */
function AllSettings({ entries, linkTo }: Linked) {
  // Each group receives its matching entries, then empty groups are removed. Groups with 4, 0 and
  // 2 areas give two cards with badges 4 and 2, and the text above counts two categories.
  const groups = SETTINGS_GROUPS.map((group) => ({
    ...group,
    areas: entries.filter((entry) => entry.group === group.id),
  })).filter(({ areas }) => areas.length > 0);
  return (
    <section aria-label="All settings" className="grid gap-3">
      <div>
        <h2 className="kv-section-title">All settings</h2>
        <p className="text-muted text-sm">
          {entries.length} settings in {groups.length} categories. Items marked <AdvancedBadge />{" "}
          are mainly for technical setup — you can usually skip them.
        </p>
      </div>
      <div className="grid items-start gap-4 md:grid-cols-2 xl:grid-cols-3 min-[1800px]:grid-cols-4">
        {groups.map(({ areas, ...group }) => {
          // Looked up by group id and used for the border, strip, tint, tile and text, so the area
          // icons inside a card match its heading.
          const colours = settingsGroupColours[group.id];
          return (
            <article
              key={group.id}
              className={`overflow-hidden rounded-2xl border bg-surface ${colours.border}`}
            >
              <div className={`h-1.5 ${colours.strip}`} />
              <Link
                to={linkTo(`/settings/${group.id}`)}
                className={`focus-ring flex items-start gap-3 p-3 ${colours.tint}`}
              >
                <span
                  className={`grid size-10 shrink-0 place-items-center rounded-xl ${colours.tile}`}
                >
                  <Icon name={group.icon} />
                </span>
                <span className="min-w-0 flex-1">
                  <span className={`flex items-center gap-2 font-bold ${colours.text}`}>
                    {group.title} <span className="badge">{areas.length}</span>
                  </span>
                  <span className="block text-muted text-sm">{group.description}</span>
                </span>
              </Link>
              <ul className="p-1.5">
                {areas.map((area) => (
                  <li key={area.id}>
                    <Link
                      to={linkTo(settingsEntryPath(area))}
                      className="focus-ring flex min-h-11 items-start gap-3 rounded-lg p-2 hover:bg-sunk"
                    >
                      <Icon
                        name={area.icon}
                        size={18}
                        className={`mt-0.5 shrink-0 ${colours.text}`}
                      />
                      <span className="min-w-0">
                        <span className="flex flex-wrap items-center gap-2 font-semibold text-sm">
                          {area.title} {area.technical && <AdvancedBadge />}
                        </span>
                        <span className="block text-muted text-xs">{area.summary}</span>
                      </span>
                    </Link>
                  </li>
                ))}
              </ul>
            </article>
          );
        })}
      </div>
    </section>
  );
}
