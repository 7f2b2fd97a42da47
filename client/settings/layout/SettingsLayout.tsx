/*
 * Lays out one settings group, with a sidebar, the phone navigation and the open area, all chosen
 * by the group and area in the address. The areas come from the entries for the restaurant's
 * account type, and an address that doesn't fit them is redirected. If no area is named, wide
 * screens show the group's first one and phones show the list. An area that was really opened is
 * noted in the user's preferences by useRecordingRecent.
 */
import { useEffect, useRef, useState } from "react";
import { Navigate, useNavigate, useParams } from "react-router";
import type { Profile, Restaurant } from "../../core/session/app-context";
import type { Preferences } from "../../core/session/preferences";
import { settingsEntriesFor, settingsEntryPath, withRestaurantParam } from "../areas/entries";
import { SETTINGS_GROUPS } from "../areas/groups";
import { SettingsAreaRegistry } from "../areas/SettingsAreaRegistry";
import { AreaHeader } from "./AreaHeader";
import { PhoneAreas } from "./PhoneAreas";
import { recentAreas, withRecentArea } from "./recent-areas";
import { SettingsSidebar } from "./SettingsSidebar";

type Props = {
  restaurant: Restaurant;
  restaurants: readonly Restaurant[];
  profile: Profile | null;
  savePreferences: (patch: Preferences) => unknown;
  /** The restaurant that the address names, if it does. */
  restaurantParam: string | null;
  isAdmin: boolean;
  onSaved: () => void;
};

/** One group of settings and the area that is open in it. */
export function SettingsLayout(props: Props) {
  const { restaurant, restaurants, profile, savePreferences, restaurantParam } = props;
  const { groupId, areaId } = useParams();
  const navigate = useNavigate();
  const screenRef = useRef<HTMLDivElement>(null);

  const entries = settingsEntriesFor(restaurant.account_type);
  const group = SETTINGS_GROUPS.find(({ id }) => id === groupId);
  const areas = entries.filter((entry) => entry.group === groupId);
  const selected = areas.find(({ id }) => id === areaId);
  // What the address names and what is on screen are kept apart: with only a group in the address,
  // selected is undefined and shown is the first area.
  const shown = selected ?? areas[0];
  // Stands before the redirects because React needs the same hooks in every render. It gets the
  // selected area, so one that merely fills in isn't recorded as visited.
  useRecordingRecent(selected?.id, profile, savePreferences);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another area begins at its top.
  useEffect(() => void screenRef.current?.scrollTo(0, 0), [shown?.id]);

  // Each move and redirect goes through here, so the restaurant named in the address isn't lost on
  // the way.
  const pathTo = (path: string) => withRestaurantParam(path, restaurantParam);
  const open = (path: string) => navigate(pathTo(path));
  // Catches an unknown group and one without areas for this account type. Replacing the entry
  // keeps the Back button from returning to an address that redirects again.
  if (!group || !shown) return <Navigate to={pathTo("/settings")} replace />;
  if (areaId && !selected) return <Navigate to={pathTo(settingsEntryPath(shown))} replace />;

  return (
    <div className="kv-lg-split-locked flex h-full min-h-0">
      <SettingsSidebar
        restaurantName={restaurant.name}
        entries={entries}
        groupId={group.id}
        shownId={shown.id}
        onOpen={open}
      />
      <div ref={screenRef} className="scroll-y min-w-0 flex-1 p-3 md:p-5">
        <div className="mx-auto grid max-w-4xl gap-4">
          <PhoneAreas group={group} areas={areas} selected={selected} onOpen={open} />
          <div className={`grid gap-4 ${selected ? "" : "max-md:hidden"}`}>
            <AreaHeader group={group} area={shown} restaurantName={restaurant.name} />
            <SettingsAreaRegistry
              areaId={shown.id}
              restaurant={restaurant}
              restaurants={restaurants}
              isAdmin={props.isAdmin}
              onSaved={props.onSaved}
            />
          </div>
        </div>
      </div>
    </div>
  );
}

function useRecordingRecent(
  areaId: string | undefined,
  profile: Profile | null,
  savePreferences: (patch: Preferences) => unknown,
) {
  // The area handled last. Saving may bring new preferences and so run the effect again, and this
  // keeps it from recording the same visit twice.
  const [recorded, setRecorded] = useState<string>();
  const preferences = profile?.preferences;
  useEffect(() => {
    // Without a loaded profile nothing is marked as recorded, so the visit is still noted once the
    // preferences arrive.
    if (!areaId || !preferences || areaId === recorded) return;
    setRecorded(areaId);
    const recent = recentAreas(preferences);
    // An area that already heads the list needs no save. After A, B and A again, B heads it, so A
    // is saved anew.
    if (recent[0] !== areaId) savePreferences({ recent_settings: withRecentArea(recent, areaId) });
  }, [areaId, preferences, recorded, savePreferences]);
}
