import { Navigate, Route, Routes, useSearchParams } from "react-router";
import { useApp } from "../core/session/app-context";
import { findSettingsEntry, settingsEntryPath, withRestaurantParam } from "./areas/entries";
import { SettingsCentreHome } from "./home/SettingsCentreHome";
import { DiscardGuardProvider } from "./kit/discard-guard";
import { SettingsLayout } from "./layout/SettingsLayout";

export function SettingsScreen() {
  const app = useApp();
  const { restaurants, profile, savePreferences, refreshRestaurants, isPlatformAdmin, can } = app;
  const [query] = useSearchParams();
  const restaurantParam = query.get("restaurant");

  // Older links name an area in the query.
  const section = query.get("section");
  if (section) {
    const entry = findSettingsEntry(section);
    const path = entry ? settingsEntryPath(entry) : "/settings";
    return <Navigate to={withRestaurantParam(path, restaurantParam)} replace />;
  }

  const active = app.restaurant ?? restaurants[0];
  const target = restaurants.find(({ id }) => id === restaurantParam) ?? active;
  if (!active || !target) return null;
  const layout = (
    <SettingsLayout
      restaurant={target}
      restaurants={restaurants}
      profile={profile}
      savePreferences={savePreferences}
      restaurantParam={restaurantParam}
      isAdmin={isPlatformAdmin || can("settings")}
      onSaved={refreshRestaurants}
    />
  );
  return (
    <DiscardGuardProvider>
      <Routes>
        <Route
          index
          element={<SettingsCentreHome restaurant={target} restaurantParam={restaurantParam} />}
        />
        <Route path=":groupId" element={layout} />
        <Route path=":groupId/:areaId" element={layout} />
        <Route
          path="*"
          element={<Navigate to={withRestaurantParam("/settings", restaurantParam)} replace />}
        />
      </Routes>
    </DiscardGuardProvider>
  );
}
