/*
 * Draws the heading of an open settings area: its group and title as a path, the title again with
 * its badges, the summary and the restaurant's name. The colours belong to the group, so its areas
 * share one look. Only the order terminal gets a guide button.
 */
import { Icon } from "../../core/ui/Icon";
import { type SETTINGS_GROUPS, settingsGroupColours } from "../areas/groups";
import type { SettingsSearchEntry } from "../areas/search-index";
import { GuideButton } from "../guest-experience/order-terminal/guide/GuideButton";
import { AdvancedBadge } from "../kit/AdvancedBadge";

type Props = {
  group: (typeof SETTINGS_GROUPS)[number];
  area: SettingsSearchEntry;
  restaurantName: string;
};

export function AreaHeader({ group, area, restaurantName }: Props) {
  // There is no fallback: a group without an entry here would break the render at the first class
  // name, so a new group needs its colours, too.
  const colours = settingsGroupColours[group.id];
  return (
    <header className={`overflow-hidden rounded-2xl border ${colours.border} ${colours.tint}`}>
      <div className={`h-1.5 ${colours.strip}`} />
      <div className="flex flex-wrap items-start gap-3 p-4">
        <div className="min-w-0 flex-1 basis-60">
          <p className={`flex items-center gap-1 font-semibold text-xs ${colours.text}`}>
            {group.title} <Icon name="chevron-right" size={12} /> {area.title}
          </p>
          <h1 className="flex flex-wrap items-center gap-2 font-extrabold text-xl">
            {area.title} {area.technical && <AdvancedBadge />}
            {area.id === "order-terminal" && <GuideButton />}
          </h1>
          <p className="text-muted text-sm">{area.summary}</p>
        </div>
        <span className="chip tone-neutral max-w-full truncate">{restaurantName}</span>
      </div>
    </header>
  );
}
