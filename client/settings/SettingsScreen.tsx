/*
 * Chooses which settings page to show from the path and the query. Two restaurants matter
 * throughout: active is the one the session works in, and target is the one whose settings are
 * being edited, named by the restaurant parameter. Overview, home page, setup wizard and area
 * pages share these two. The dialog for a new restaurant sits beside them, so it can open over the
 * overview as well as the home page.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { Navigate, Route, Routes, useSearchParams } from "react-router";
import { DiscardGuardProvider } from "../core/forms/discard-guard";
import { useApp } from "../core/session/app-context";
import { showToast } from "../core/toast";
import { findSettingsEntry, settingsEntryPath, withRestaurantParam } from "./areas/entries";
import { SettingsCentreHome } from "./home/SettingsCentreHome";
import { SettingsLayout } from "./layout/SettingsLayout";
import { GuidedSetupWizard } from "./setup/wizard/GuidedSetupWizard";
import { NewRestaurantDialog } from "./venues/NewRestaurantDialog";
import { VenuesOverview } from "./venues/VenuesOverview";

export function SettingsScreen() {
  const app = useApp();
  const { restaurants, profile, savePreferences, refreshRestaurants, setRestaurantId } = app;
  const cache = useQueryClient();
  const [query, setQuery] = useSearchParams();
  const [isCreating, setIsCreating] = useState(false);
  const restaurantParam = query.get("restaurant");

  // Older links name an area in the query.
  const section = query.get("section");
  // The hooks stand above this early return, because React needs them called in the same order on
  // each render.
  if (section) {
    const entry = findSettingsEntry(section);
    // An unknown section leads to the settings home. The redirect replaces the history entry, so
    // Back does not land on the old link and bounce forward again.
    const path = entry ? settingsEntryPath(entry) : "/settings";
    return <Navigate to={withRestaurantParam(path, restaurantParam)} replace />;
  }

  const active = app.restaurant ?? restaurants[0];
  // With the session on A and restaurant=B in the query, target is B and active stays A. An id
  // that is not in the list falls back to active.
  const target = restaurants.find(({ id }) => id === restaurantParam) ?? active;
  // Without any restaurant there is nothing to set up, so nothing is drawn.
  if (!active || !target) return null;
  const isAdmin = app.isPlatformAdmin || app.can("settings");
  const openVenue = (id: string) => {
    setRestaurantId(id);
    // Replaces the whole query, so overview=1 goes too and the overview closes.
    setQuery({ restaurant: id });
  };
  const layout = (
    <SettingsLayout
      restaurant={target}
      restaurants={restaurants}
      profile={profile}
      savePreferences={savePreferences}
      restaurantParam={restaurantParam}
      isAdmin={isAdmin}
      onSaved={refreshRestaurants}
    />
  );
  return (
    <DiscardGuardProvider>
      {restaurants.length > 1 && query.get("overview") === "1" ? (
        <VenuesOverview
          restaurants={restaurants}
          activeId={active.id}
          onOpenSettings={openVenue}
          onSwitch={({ id, name }) => {
            // Leaves the query alone, so the overview stays open after the switch.
            setRestaurantId(id);
            showToast(`Switched active session to ${name}`);
          }}
          onCreate={() => setIsCreating(true)}
          onClose={() => setQuery(restaurantParam ? { restaurant: restaurantParam } : {})}
        />
      ) : (
        <Routes>
          <Route
            index
            element={
              <SettingsCentreHome
                targetRest={target}
                activeRest={active}
                restaurants={restaurants}
                profile={profile}
                restParam={restaurantParam}
                isAdmin={isAdmin}
                onSelectVenue={(id) => {
                  setRestaurantId(id);
                  // A restaurant named in the query wins over the session, so it must follow the
                  // choice. Without one, target follows the session by itself.
                  if (restaurantParam) setQuery({ restaurant: id });
                }}
                onSwitchSession={setRestaurantId}
                onOpenOverview={() => setQuery({ overview: "1" })}
                onOpenCreateModal={() => setIsCreating(true)}
              />
            }
          />
          <Route
            path="setup"
            element={
              <GuidedSetupWizard
                key={target.id}
                restaurant={target}
                restParam={restaurantParam}
                onSaved={refreshRestaurants}
              />
            }
          />
          <Route path=":groupId" element={layout} />
          <Route path=":groupId/:areaId" element={layout} />
          <Route
            path="*"
            element={<Navigate to={withRestaurantParam("/settings", restaurantParam)} replace />}
          />
        </Routes>
      )}
      <NewRestaurantDialog
        open={isCreating}
        onClose={() => setIsCreating(false)}
        onCreated={(id) => {
          // The list is not awaited. Until it holds the new id, target falls back to the active
          // restaurant.
          refreshRestaurants();
          cache.invalidateQueries({ queryKey: ["restaurant_card_stats"] });
          openVenue(id);
        }}
        defaultTimezone={target.timezone}
        defaultCurrency={target.currency}
        defaultLocale={target.locale}
      />
    </DiscardGuardProvider>
  );
}
