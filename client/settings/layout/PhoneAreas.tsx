/*
 * Leads through the areas of a settings group on narrow screens, and is hidden from the md
 * breakpoint up. With no area selected it lists them all as large buttons. With one selected it
 * shows only the ways back and a rail of the group's areas, and leaves the content to its parent.
 * Each button hands a path to onOpen, so the parent decides how to navigate.
 */
import { useEffect, useRef } from "react";
import { Icon } from "../../core/ui/Icon";
import { settingsEntryPath } from "../areas/entries";
import type { SETTINGS_GROUPS } from "../areas/groups";
import type { SettingsSearchEntry } from "../areas/search-index";
import { AdvancedBadge } from "../kit/AdvancedBadge";

type Props = {
  group: (typeof SETTINGS_GROUPS)[number];
  areas: readonly SettingsSearchEntry[];
  /**
   * Undefined if the address names no area. The first area must not be filled in here, or the list
   * would never be seen.
   */
  selected: SettingsSearchEntry | undefined;
  onOpen: (path: string) => void;
};

/** On a phone one sees either the areas of a group or one of them. */
export function PhoneAreas({ group, areas, selected, onOpen }: Props) {
  if (!selected) {
    return (
      <div className="grid gap-3 md:hidden">
        <div>
          <BackToSettings onOpen={onOpen} />
        </div>
        <header>
          <h1 className="font-extrabold text-xl">{group.title}</h1>
          <p className="text-muted text-sm">{group.description}</p>
        </header>
        <ul className="kv-list">
          {areas.map((area) => (
            <li key={area.id} className="kv-list-row">
              <button
                type="button"
                className="flex min-h-16 w-full items-center gap-3 px-3 py-2 text-start"
                onClick={() => onOpen(settingsEntryPath(area))}
              >
                <span
                  className={`grid size-10 shrink-0 place-items-center rounded-xl tone-${group.tone}`}
                >
                  <Icon name={area.icon} />
                </span>
                <span className="min-w-0 flex-1">
                  <span className="flex flex-wrap items-center gap-2 font-semibold">
                    {area.title} {area.technical && <AdvancedBadge />}
                  </span>
                  <span className="block text-muted text-sm">{area.summary}</span>
                </span>
                <Icon name="chevron-right" className="shrink-0 text-muted" />
              </button>
            </li>
          ))}
        </ul>
      </div>
    );
  }
  // The second button opens the group's own path, which names no area and so leads back to the
  // list. A group with a single area needs no rail.
  return (
    <div className="grid gap-2 md:hidden">
      <div className="flex flex-wrap gap-1">
        <BackToSettings onOpen={onOpen} />
        <button
          type="button"
          className="btn btn-ghost btn-sm"
          onClick={() => onOpen(`/settings/${group.id}`)}
        >
          <Icon name={group.icon} size={18} /> {group.title}
        </button>
      </div>
      {areas.length > 1 && (
        <AreaRail group={group} areas={areas} selected={selected} onOpen={onOpen} />
      )}
    </div>
  );
}

/**
 * The selected area is found by identity, so it has to be an element of areas and not a copy.
 */
function AreaRail({ group, areas, selected, onOpen }: Props) {
  const rail = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the area that was opened comes into sight.
  useEffect(() => {
    // Only the selected button carries this attribute, because React leaves out one that is
    // undefined.
    const current = rail.current?.querySelector<HTMLElement>("[aria-current]");
    // Scrolls the rail alone, where scrollIntoView could move the page as well. With the button at
    // 300 and the rail at 20 it goes to 264, which leaves 16 pixels before the button. A negative
    // result just means the start.
    if (current)
      rail.current?.scrollTo({ left: current.offsetLeft - rail.current.offsetLeft - 16 });
  }, [selected]);

  return (
    <nav aria-label={`${group.title} areas`} ref={rail} className="kv-pill-rail">
      {areas.map((area) => (
        <button
          key={area.id}
          type="button"
          className={`btn btn-sm shrink-0 ${area === selected ? "btn-primary" : ""}`}
          aria-current={area === selected ? "page" : undefined}
          onClick={() => onOpen(settingsEntryPath(area))}
        >
          {area.title}
        </button>
      ))}
    </nav>
  );
}

function BackToSettings({ onOpen }: { onOpen: (path: string) => void }) {
  return (
    <button type="button" className="btn btn-ghost btn-sm" onClick={() => onOpen("/settings")}>
      <Icon name="arrow-left" size={18} /> Back to Settings
    </button>
  );
}
