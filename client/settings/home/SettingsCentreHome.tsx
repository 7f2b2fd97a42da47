import type { Restaurant } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";
import { settingsEntriesFor, withRestaurantParam } from "../areas/entries";
import { SETTINGS_GROUPS, settingsGroupColours } from "../areas/groups";
import { useDiscardGuard } from "../kit/discard-guard";

type Props = { restaurant: Restaurant; restaurantParam: string | null };

export function SettingsCentreHome({ restaurant, restaurantParam }: Props) {
  const { guardedNavigate } = useDiscardGuard();
  const entries = settingsEntriesFor(restaurant.account_type);
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <header className="kv-page-header">
        <h1>Settings</h1>
      </header>
      <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
        {SETTINGS_GROUPS.map((group) => {
          const areas = entries.filter((entry) => entry.group === group.id);
          if (areas.length === 0) return null;
          const colours = settingsGroupColours[group.id];
          return (
            <button
              key={group.id}
              type="button"
              className={`card flex items-start gap-3 border p-4 text-start ${colours.border}`}
              onClick={() =>
                guardedNavigate(withRestaurantParam(`/settings/${group.id}`, restaurantParam))
              }
            >
              <span
                className={`grid size-11 shrink-0 place-items-center rounded-xl ${colours.tile}`}
              >
                <Icon name={group.icon} />
              </span>
              <span className="min-w-0">
                <span className="block font-bold">{group.title}</span>
                <span className="block text-muted text-sm">{group.description}</span>
              </span>
            </button>
          );
        })}
      </div>
    </div>
  );
}
