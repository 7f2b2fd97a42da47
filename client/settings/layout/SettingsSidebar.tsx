/*
 * Draws the side navigation of the settings: a way back to the settings start page, a search box,
 * and below it either the search hits or the groups with their areas. The list depends on one
 * thing, whether the search text holds more than blanks; both views draw their entries with the
 * same row function. The component keeps only the search text and the set of opened groups, while
 * the current group and area come in as props. A click hands a path to onOpen, and the new place
 * returns through groupId and shownId.
 */
import { useState } from "react";
import { Chevron } from "../../core/ui/Chevron";
import { flip } from "../../core/ui/flip";
import { Icon } from "../../core/ui/Icon";
import { settingsEntryPath } from "../areas/entries";
import { SETTINGS_GROUPS, type SettingsGroupId, settingsGroupColours } from "../areas/groups";
import { searchSettingsIndex } from "../areas/search";
import type { SettingsSearchEntry } from "../areas/search-index";

type Props = {
  restaurantName: string;
  entries: readonly SettingsSearchEntry[];
  /**
   * Group of the area on show. It gets the tinted heading and is opened when it changes.
   */
  groupId: SettingsGroupId;
  /**
   * Compared with the id of an entry, not with its path; the matching row is highlighted and
   * marked as the current page.
   */
  shownId: string;
  onOpen: (path: string) => void;
};

export function SettingsSidebar({ restaurantName, entries, groupId, shownId, onOpen }: Props) {
  const [search, setSearch] = useState("");
  // The initial value counts on the first render alone, so later changes of groupId have to be
  // added by the check below.
  const [expanded, setExpanded] = useState<ReadonlySet<string>>(new Set([groupId]));
  // The group for which the opened set was last extended. It lets the render notice that groupId
  // has changed.
  const [arrivedAt, setArrivedAt] = useState(groupId);
  // State is set during render here, so React renders again before anything is painted and the new
  // group never flashes up closed. The comparison ends the loop: the second pass finds both values
  // equal.
  if (arrivedAt !== groupId) {
    setArrivedAt(groupId);
    // Adds to the set instead of replacing it. Going from group A to group B leaves A open as
    // well, and a group closed by hand stays closed until groupId changes to it again.
    setExpanded(new Set([...expanded, groupId]));
  }

  // Three blanks count as no search, so the groups stay visible instead of an empty result.
  const isSearching = search.trim() !== "";
  const found = isSearching ? searchSettingsIndex(search, entries) : [];
  // Colours come from the entry's own group, not from groupId, because search hits can mix several
  // groups.
  const row = (entry: SettingsSearchEntry) => (
    <li key={entry.id}>
      <button
        type="button"
        className={`focus-ring flex min-h-11 w-full items-center gap-2 rounded-lg px-2 text-start text-sm ${entry.id === shownId ? `font-semibold ${settingsGroupColours[entry.group].current}` : "hover:bg-sunk"}`}
        aria-current={entry.id === shownId ? "page" : undefined}
        onClick={() => {
          // Emptying the search brings the groups back, so the opened area is seen in its place
          // among its neighbours.
          setSearch("");
          onOpen(settingsEntryPath(entry));
        }}
      >
        <Icon
          name={entry.icon}
          size={18}
          className={`shrink-0 ${entry.id === shownId ? "" : settingsGroupColours[entry.group].text}`}
        />
        <span className="min-w-0 flex-1">{entry.title}</span>
      </button>
    </li>
  );

  return (
    <nav
      aria-label="Settings sections"
      className="scroll-y hidden w-64 shrink-0 flex-col gap-2 border-line border-r bg-surface p-3 md:flex lg:w-72"
    >
      <button
        type="button"
        className="btn btn-ghost w-full justify-start text-start"
        onClick={() => onOpen("/settings")}
      >
        <Icon name="arrow-left" size={18} className="shrink-0" />
        <span className="min-w-0 truncate">Settings Centre ({restaurantName})</span>
      </button>
      <input
        type="search"
        className="input"
        aria-label="Quick jump settings"
        placeholder="Find a setting (e.g. tax, printer)…"
        value={search}
        onChange={(event) => setSearch(event.target.value)}
      />
      {isSearching &&
        (found.length > 0 ? (
          <ul>{found.map(row)}</ul>
        ) : (
          <p className="p-2 text-muted text-sm">No matching settings found.</p>
        ))}
      {!isSearching &&
        SETTINGS_GROUPS.map((group) => {
          // The order of entries is kept within each group, while the groups follow
          // SETTINGS_GROUPS.
          const areas = entries.filter((entry) => entry.group === group.id);
          // A group for which no entries were passed in gets no heading, rather than one with a
          // count of 0.
          if (areas.length === 0) return null;
          const colours = settingsGroupColours[group.id];
          // Several groups may be open together, and the current one may be closed too; its
          // heading keeps the tint.
          const isOpen = expanded.has(group.id);
          return (
            <section key={group.id} aria-label={group.title}>
              <button
                type="button"
                className={`focus-ring flex min-h-11 w-full items-center gap-2 rounded-xl p-1.5 text-start font-semibold text-sm ${group.id === groupId ? colours.tint : ""}`}
                aria-expanded={isOpen}
                onClick={() => setExpanded(flip(expanded, group.id))}
              >
                <span
                  className={`grid size-8 shrink-0 place-items-center rounded-lg ${colours.tile}`}
                >
                  <Icon name={group.icon} size={18} />
                </span>
                <span className="min-w-0 flex-1">{group.title}</span>
                <span className="text-muted text-xs">{areas.length}</span>
                <Chevron open={isOpen} />
              </button>
              {isOpen && <ul className="pl-3">{areas.map(row)}</ul>}
            </section>
          );
        })}
    </nav>
  );
}
