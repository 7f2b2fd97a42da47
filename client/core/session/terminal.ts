import { useEffect, useEffectEvent, useMemo, useState } from "react";
import { type AppMode, modeStorageKey } from "../backend/app-mode";
import { getDataProvider } from "../backend/supabase";
import { deviceStore } from "../device/device-store";
import type { LockedUser, SwitchedUser } from "./app-context";

const SWITCHED = "wex_pos_switched_user";
const LOCKED = "wex_pos_locked";
const LOCKED_BY = "wex_pos_locked_user";

type Known = { locked_user: LockedUser | null; person: SwitchedUser | null };

/**
 * A shared terminal's lock and the colleague who took it over by PIN. Both outlast a reload and hold in
 * all tabs. The server knows of them too, so that nobody gets past them by deleting what the browser keeps.
 */
export function useTerminal(mode: AppMode, userId: string | undefined) {
  const store = useMemo(() => deviceStore(mode), [mode]);
  const read = () => ({
    isLocked: store.read(LOCKED) === "true",
    lockedUser: store.readJson<LockedUser>(LOCKED_BY),
    switchedUser: store.readJson<SwitchedUser>(SWITCHED),
  });
  const [state, setState] = useState(read);
  // A visitor's own browser has nobody else before it.
  const isShared = mode !== "public-demo";
  const [answeredFor, setAnsweredFor] = useState<string>();

  function showLock(lockedUser: LockedUser) {
    store.write(LOCKED, "true", "Failed to store lock state");
    store.write(LOCKED_BY, JSON.stringify(lockedUser), "Failed to store lock state");
    setState((before) => ({ ...before, isLocked: true, lockedUser }));
  }

  function switchTo(switchedUser: SwitchedUser | null) {
    if (switchedUser)
      store.write(SWITCHED, JSON.stringify(switchedUser), "Failed to store switched user");
    else store.remove([SWITCHED], "Failed to clear switched user");
    setState((before) => ({ ...before, switchedUser }));
  }

  const askServer = useEffectEvent(async () => {
    const { data } = await getDataProvider(mode).rpc("terminal_state");
    const known = data as Known | null;
    if (known) setState(read());
    if (known?.locked_user) showLock(known.locked_user);
    if (known?.person) switchTo(known.person);
    setAnsweredFor(userId);
  });
  const follow = useEffectEvent((event: StorageEvent) => {
    const keys = [LOCKED, LOCKED_BY, SWITCHED].map((key) => modeStorageKey(key, mode));
    if (event.key !== null && !keys.includes(event.key)) return;
    const next = read();
    const isOpened = state.isLocked && !next.isLocked;
    const isGivenBack = state.switchedUser && !next.switchedUser;
    if (isShared && (isOpened || isGivenBack)) askServer();
    else setState(next);
  });
  useEffect(() => {
    if (userId && isShared) askServer();
  }, [userId, isShared]);
  useEffect(() => {
    const listener = (event: StorageEvent) => follow(event);
    window.addEventListener("storage", listener);
    return () => window.removeEventListener("storage", listener);
  }, []);

  return {
    ...state,
    /** Until the server has said who stands here, nobody sees the account's screens. */
    isAsking: isShared && userId !== undefined && answeredFor !== userId,
    lock(lockedUser: LockedUser) {
      showLock(lockedUser);
      getDataProvider(mode).rpc("lock_terminal", { p_locked_user: lockedUser }).then();
    },
    unlock() {
      store.remove([LOCKED, LOCKED_BY], "Failed to remove lock state");
      setState((before) => ({ ...before, isLocked: false, lockedUser: null }));
    },
    switchTo,
    reset() {
      store.remove([LOCKED, LOCKED_BY, SWITCHED], "Error clearing storage on logout");
      setState({ isLocked: false, lockedUser: null, switchedUser: null });
    },
  };
}
