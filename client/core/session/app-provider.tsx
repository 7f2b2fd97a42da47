/*
 * Puts together the app context from the sign-in, the account's own records and the state of the
 * terminal. The session's user id leads to the profile, memberships and restaurants; from these
 * follow the open restaurant, the rights there, the workspace and the theme. A colleague who takes
 * over the terminal is laid over all this, while the session stays the account's. The actions go
 * the other way: they change local state, tab storage or cached records, and the next render works
 * out the rest anew. On a change of person or an unlock, the query cache is cleared or read again.
 */
import type { Session } from "@supabase/supabase-js";
import { type QueryClient, type QueryKey, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useMemo, useRef, useState } from "react";
import type { Json } from "../../../backend/schema";
import { type AppMode, getAppMode } from "../backend/app-mode";
import { clientFor, getDataProvider, supabase } from "../backend/supabase";
import { deviceStore } from "../device/device-store";
import type { Kept } from "../records/kept";
import { useStableActions } from "../stable-actions";
import { applyDisplayPreferences, readDisplayPreferences } from "../theme/display-preferences";
import { showToast } from "../toast";
import { rightsAt } from "./access";
import { clearAiDemoSettings } from "./ai-demo-session";
import {
  AppContext,
  type AppContextValue,
  type LockedUser,
  type Profile,
  type Restaurant,
  type SwitchedUser,
} from "./app-context";
import { bringKeptWrites } from "./kept-writes";
import { useOwnRecords, useRoleTemplates } from "./own-records";
import { useClosedModules } from "./platform-status";
import { PreferencesContext } from "./preferences";
import { selectRestaurant, visibleRestaurants } from "./restaurant-choice";
import { endInternalDemoSession, endSignIn, useSignIn } from "./sign-in";
import { useTerminal } from "./terminal";
import { availableWorkspacesFor, pickWorkspace } from "./workspaces";

/**
 * Both are kept in session storage, so a reload finds them again while another tab has its own.
 */
const SUPPORTED = "platform_support_restaurant_id";
const TAB_RESTAURANT = "tab_restaurant_id";

/** The frame goes by them: they are read anew where the others are forgotten, so that it stays. */
const FRAME_RECORDS: readonly Kept[] = [
  "profile",
  "memberships",
  "restaurants",
  "restaurant_role_templates",
];
/** Everybody on the team reads the same there, and between the tables a phone may have no network. */
const TEAMS_RECORDS: readonly Kept[] = ["menu", "tables", "kitchen_stations"];

/**
 * The field by holds the user_id of the colleague who made the changes, so that they are applied
 * to nobody else.
 */
type Arranged = { by: string; changes: Record<string, unknown> };
type Props = { children: ReactNode; appMode?: AppMode };

/** The one holder of who is signed in, where they are and what they may do. */
export function AppProvider({ children, appMode = getAppMode() }: Props) {
  const cache = useQueryClient();
  const tabStore = useMemo(() => deviceStore(appMode, () => sessionStorage), [appMode]);
  const [supportModeRestaurantId, setSupported] = useState(() => tabStore.read(SUPPORTED));
  const [tabRestaurantId, setTabRestaurant] = useState(() => tabStore.read(TAB_RESTAURANT));
  // Lives in memory alone. The restaurant opened through it is copied into the tab's storage
  // further down, and that copy takes over after a reload.
  const [chosenRestaurantId, setChosenRestaurant] = useState<string | null>(null);
  const [chosenWorkspace, setChosenWorkspace] = useState<string | null>(null);
  const [shownTheme, setShownTheme] = useState<"light" | "dark">("light");
  const forgetTab = () =>
    tabStore.remove([TAB_RESTAURANT, SUPPORTED], "Failed to forget this tab's restaurant");
  // The callback puts back every choice made under the old sign-in. It uses terminal, which is
  // declared below, so it may run only once this render has got past that line; called during
  // useSignIn itself, it would throw.
  const { session, isRestoring } = useSignIn(appMode, () => {
    setChosenRestaurant(null);
    setChosenWorkspace(null);
    setTabRestaurant(null);
    setSupported(null);
    forgetTab();
    terminal.reset();
  });

  const userId = session?.user.id;
  const terminal = useTerminal(appMode, userId, session?.access_token);
  const own = useOwnRecords(appMode, userId, supportModeRestaurantId);
  // This is always the signed-in person, also while a colleague stands here. What the screens get
  // to see is profile, made further down.
  const account = own.profile;
  const { switchedUser } = terminal;
  useOwnReading(cache, terminal);
  // What a colleague arranges here is gone when he is: the account's owner has other devices.
  const [arranged, setArranged] = useState<Arranged>({ by: "", changes: {} });
  // With nobody switched in, undefined doesn't equal the empty string at the start, so nothing is
  // laid over the account's own preferences.
  const arrangedHere = switchedUser?.user_id === arranged.by ? arranged.changes : undefined;
  // Stays undefined until the account is loaded. Keys that a colleague changed win over the saved
  // ones, and the rest show through.
  const preferences = useMemo(
    () => account?.preferences && { ...account.preferences, ...arrangedHere },
    [account, arrangedHere],
  );

  const ofAccount = useMemo(
    () => visibleRestaurants(own.restaurants, account, own.memberships),
    [own.restaurants, account, own.memberships],
  );
  // A colleague works at one place, and the account's others are not his.
  const workplace = switchedUser?.restaurant_id;
  const restaurants = useMemo(
    () => (workplace ? ofAccount.filter(({ id }) => id === workplace) : ofAccount),
    [ofAccount, workplace],
  );
  const chosen = selectRestaurant(restaurants, account, own.memberships, {
    chosenId: chosenRestaurantId,
    supportModeRestaurantId,
    tabRestaurantId,
    lastRestaurantId: preferences?.last_restaurant,
  });
  // With a workplace the list holds that one restaurant or none. If the account doesn't have it,
  // the answer is null, not some other place of the account.
  const restaurant = workplace ? (restaurants[0] ?? null) : chosen;
  const isAdminAccount = account?.platform_role === "platform_admin";
  const isPlatformAdmin = isAdminAccount && !switchedUser;
  // Set only for an ordinary account whose records have loaded. A platform admin's restaurant is
  // kept as the supported one, a colleague's workplace isn't the account's choice, and a choice
  // made from half the records could be the wrong one.
  const openedId =
    account && !isAdminAccount && !switchedUser && !own.isLoading ? restaurant?.id : undefined;
  // Pins the tab to what it opened, even if nobody chose it. When Bar is open here and Cafe is
  // saved as the last restaurant elsewhere, this tab stays at Bar.
  useEffect(() => {
    if (!openedId) return;
    setTabRestaurant(openedId);
    tabStore.write(TAB_RESTAURANT, openedId, "Failed to store this tab's restaurant");
  }, [openedId, tabStore]);
  const templates = useRoleTemplates(appMode, restaurant?.id);

  // What a switched-in colleague's record doesn't carry comes from the account, including
  // platform_role. To learn whether an admin stands here, use isPlatformAdmin, which is false in
  // that case.
  const profile = useMemo<Profile | null>(() => {
    if (!switchedUser) return account;
    return {
      id: switchedUser.user_id,
      full_name: switchedUser.full_name,
      username: switchedUser.username,
      avatar_url: switchedUser.avatar_url ?? account?.avatar_url ?? null,
      platform_role: account?.platform_role ?? "user",
      account_type: account?.account_type ?? null,
      phone: account?.phone ?? null,
      preferences: preferences ?? {},
    };
  }, [account, switchedUser, preferences]);

  const { memberships } = own;
  const closedModules = useClosedModules();
  // Everything the rights depend on except who stands here. unlockTerminal puts the next person in
  // beside it and has his rights before React renders again. It takes the account's full list of
  // restaurants, not the one cut down to a workplace.
  const place = useMemo(() => {
    const records = { account, memberships, templates, closedModules };
    return { ...records, restaurant, restaurants: ofAccount, loggedIn: Boolean(userId) };
  }, [account, memberships, userId, restaurant, ofAccount, templates, closedModules]);
  const rights = useMemo(() => rightsAt({ ...place, switchedUser }), [place, switchedUser]);
  const { role, layoutRole, can } = rights;

  const accountType = restaurant?.account_type;
  const availableWorkspaces = useMemo(
    () => availableWorkspacesFor(layoutRole, can, accountType),
    [layoutRole, can, accountType],
  );
  // A colleague doesn't start in the workspace that the account saved: until he picks one, null
  // leaves the choice to pickWorkspace.
  const wantedWorkspace = chosenWorkspace ?? (switchedUser ? null : preferences?.workspace);
  const workspace = pickWorkspace(wantedWorkspace, layoutRole, can, accountType);

  const savedTheme = readTheme(preferences?.theme);
  // The saved theme wins. The shown one counts before the preferences have loaded, after a
  // sign-out, and where no valid theme was saved.
  const theme = savedTheme ?? shownTheme;
  useEffect(() => {
    // Signing out doesn't blind anybody: the page stays as it was.
    if (savedTheme && !switchedUser) setShownTheme(savedTheme);
  }, [savedTheme, switchedUser]);
  useEffect(() => {
    document.documentElement.classList.toggle("dark", theme === "dark");
  }, [theme]);
  useEffect(() => applyDisplayPreferences(readDisplayPreferences(preferences)), [preferences]);

  const enterSupportMode = (restaurantId: string) => {
    setSupported(restaurantId);
    tabStore.write(SUPPORTED, restaurantId, "Failed to store the supported restaurant");
    // A Supabase query is sent only once something waits for it, so without then() nothing would
    // go on record. The answer isn't awaited, and support mode starts regardless.
    supabase.rpc("log_impersonation", { p_restaurant: restaurantId }).then();
  };
  // A colleague's changes stay in this page; the account's go to the back end. Before the account
  // has loaded, nothing is saved.
  const savePreferences = async (patch: Record<string, unknown>) => {
    if (switchedUser) {
      const by = switchedUser.user_id;
      // Changes by somebody else are dropped here: if Ben had set a theme and another colleague
      // now saves a workspace, by differs, false spreads to nothing, and only the workspace
      // remains.
      setArranged((before) => ({
        by,
        changes: { ...(before.by === by && before.changes), ...patch },
      }));
    } else if (userId && account) await storePreferences(cache, appMode, userId, patch);
  };

  const actions = useStableActions({
    enterSupportMode,
    exitSupportMode() {
      setSupported(null);
      tabStore.remove([SUPPORTED], "Failed to forget the supported restaurant");
    },
    savePreferences,
    // Signed out, there are no preferences to save to, and the shown theme is all that changes. A
    // colleague's choice is kept out of it, or it would stay after him.
    setTheme(next: "light" | "dark") {
      if (!switchedUser) setShownTheme(next);
      savePreferences({ theme: next });
    },
    // What is kept is the workspace that pickWorkspace settles on for this role, not the id as it
    // came.
    setWorkspace(id: string) {
      const next = pickWorkspace(id, layoutRole, can, accountType);
      setChosenWorkspace(next);
      if (!switchedUser) savePreferences({ workspace: next });
    },
    setRestaurantId(id: string) {
      // A platform admin sees a restaurant only as its supporter, and that goes on record.
      if (isAdminAccount) enterSupportMode(id);
      else setChosenRestaurant(id);
      // This is for later visits and other devices; the open page already goes by the choice made
      // above.
      savePreferences({ last_restaurant: id });
    },
    // Which restaurants are visible follows from both records, so reading one alone could leave
    // the list out of date.
    refreshRestaurants() {
      cache.invalidateQueries({ queryKey: ["restaurants"] });
      cache.invalidateQueries({ queryKey: ["memberships"] });
    },
    // Spread last, a restaurant named by the caller wins over the open one. The person locked is
    // whoever stands here, so a colleague's lock bears his name, not the account's.
    lockTerminal(way) {
      const place = { restaurant_id: restaurant?.id, ...way };
      terminal.lock({ ...lockedBy(profile, session, role), ...place });
    },
    // Without a person the same one carries on with the rights he had. The account's own user is
    // stored as null, which ends a switch instead of laying him over himself. The rights are
    // worked out here because the new state shows only in the next render, and the caller needs
    // them now.
    unlockTerminal(person?: SwitchedUser) {
      terminal.unlock();
      if (!person) return rights;
      if (person.user_id !== profile?.id) setChosenWorkspace(null);
      const colleague = person.user_id === userId ? null : person;
      terminal.switchTo(colleague);
      return rightsAt({ ...place, switchedUser: colleague });
    },
    clearSwitchedUser() {
      setChosenWorkspace(null);
      terminal.switchTo(null);
    },
    // The order matters: kept writes are brought while the session still exists, the terminal and
    // the tab are cleared before any request that might fail, and the sign-in ends last.
    async signOut() {
      await bringKeptWrites();
      terminal.reset();
      setChosenWorkspace(null);
      clearAiDemoSettings();
      // When the server doesn't hear of it, the page loads anew, and the next person would start here.
      forgetTab();
      await endDemoSession(appMode);
      await endSignIn(appMode);
    },
    async resetDemo() {
      await resetDemoData(appMode, restaurant?.id);
      await cache.invalidateQueries();
    },
  });
  const mayResetDemo =
    appMode === "public-demo" ||
    (appMode === "internal-demo" && (isPlatformAdmin || can("settings")));

  // The line for resetDemo has to stay below the spread of actions, which carries it too; above
  // it, every mode would offer the reset.
  const value: AppContextValue = {
    ...actions,
    appMode,
    session,
    profile,
    restaurants,
    restaurant,
    ...rights,
    isPlatformAdmin,
    supportModeRestaurantId,
    loading: isRestoring || own.isLoading || terminal.isAsking,
    theme,
    workspace,
    availableWorkspaces,
    isTerminalLocked: terminal.isLocked,
    lockedUser: terminal.lockedUser,
    switchedUser,
    resetDemo: mayResetDemo ? actions.resetDemo : undefined,
  };
  // The value above is a new object on each render, and whoever uses it renders along. This one
  // changes only with the preferences or the actions.
  const preferenceSource = useMemo(
    () => ({ preferences: preferences ?? null, savePreferences: actions.savePreferences }),
    [preferences, actions],
  );
  return (
    <AppContext value={value}>
      <PreferencesContext value={preferenceSource}>{children}</PreferencesContext>
    </AppContext>
  );
}

/** Whoever comes next reads for himself, in every tab. And behind a lock hardly anything could be read. */
function useOwnReading(
  cache: QueryClient,
  { switchedUser, isLocked }: Pick<AppContextValue, "switchedUser"> & { isLocked: boolean },
) {
  const person = switchedUser?.user_id;
  const workplace = switchedUser?.restaurant_id;
  const before = useRef({ person, isLocked });
  useEffect(() => {
    const { person: last, isLocked: wasLocked } = before.current;
    // Noted before the early return, so that locking, which reads nothing, is still remembered
    // when the unlock comes.
    before.current = { person, isLocked };
    // Goes on for a new person or an unlock. The first render and the moment of locking end here.
    if (person === last && (isLocked || !wasLocked)) return;
    if (person !== last) {
      const isHere = ({ id }: Restaurant) => !workplace || id === workplace;
      cache.setQueriesData<Restaurant[]>({ queryKey: ["restaurants"] }, (all) =>
        all?.filter(isHere),
      );
      // The first part of a key names the record, and the workplace may stand anywhere after it.
      // For a colleague at Cafe, a menu key with Cafe's id is kept, one with Bar's is not, and
      // orders are dropped for either.
      const isKept = ([name, ...place]: QueryKey) =>
        FRAME_RECORDS.includes(name) ||
        (TEAMS_RECORDS.includes(name) && (!workplace || place.includes(workplace)));
      // A reset empties a query at once, so no row read for the last person stays on the screen.
      // The kept ones are only marked stale and show their old data until the new arrives.
      cache.resetQueries({ predicate: ({ queryKey }) => !isKept(queryKey) });
      cache.invalidateQueries({ predicate: ({ queryKey }) => isKept(queryKey) });
    } else cache.invalidateQueries();
  }, [person, workplace, isLocked, cache]);
}

function readTheme(value: unknown): "light" | "dark" | undefined {
  return value === "dark" || value === "light" ? value : undefined;
}

/** Two devices may save at once, so the back end merges; this page shows the new value right away. */
async function storePreferences(
  cache: QueryClient,
  mode: AppMode,
  userId: string,
  patch: Record<string, unknown>,
) {
  // Has to be the very key under which the profile is read, or the new value would show nowhere.
  const queryKey = ["profile", mode, userId] as const;
  // A read that is under way would bring the old values back.
  cache.cancelQueries({ queryKey });
  // The merge goes one level deep: a key in the patch replaces the whole value saved under it.
  // When no profile is cached, the updater returns undefined and the cache stays as it is.
  cache.setQueryData<Profile>(
    queryKey,
    (profile) => profile && { ...profile, preferences: { ...profile.preferences, ...patch } },
  );
  const { error } = await getDataProvider(mode).rpc("save_preferences", { p_patch: patch as Json });
  if (!error) return;
  showToast(error.message, "err");
  // The value shown in advance was never saved, so the profile is read again to bring back what
  // the back end holds.
  await cache.invalidateQueries({ queryKey });
}

async function endDemoSession(mode: AppMode) {
  // Should loading the sandbox or its cleanup fail, that is logged and the sign-out goes on.
  try {
    if (mode === "public-demo") await (await import("../demo/sandbox")).endPublicDemoSession();
  } catch (failure) {
    console.error("Public demo session cleanup failed", failure);
  }
  if (mode === "internal-demo") await endInternalDemoSession();
}

/**
 * In the internal demo a failure is shown and not thrown, so the caller reads everything again
 * either way.
 */
async function resetDemoData(mode: AppMode, restaurantId: string | undefined) {
  if (mode === "public-demo") return (await import("../demo/sandbox")).resetPublicDemo();
  const args = restaurantId ? { p_restaurant_id: restaurantId } : undefined;
  const { error } = await clientFor("demo").rpc("reset_demo_restaurant", args);
  if (error) {
    console.error("Internal demo reset failed:", error);
    showToast(error.message, "err");
  }
}

function lockedBy(
  profile: Profile | null,
  session: Session | null,
  role: string | null,
): LockedUser {
  // The names use || so that an empty one is passed over too: with full_name "" and username
  // "ben", the lock shows "ben".
  return {
    id: profile?.id ?? session?.user.id ?? "",
    full_name: profile?.full_name || profile?.username || session?.user.email || "Staff Member",
    role: role ?? "staff",
    username: profile?.username ?? null,
    avatar_url: profile?.avatar_url ?? null,
    locked_at: new Date().toISOString(),
  };
}
