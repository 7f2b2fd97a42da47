import { useEffect, useEffectEvent, useMemo, useState } from "react";
import { type AppMode, modeStorageKey } from "../backend/app-mode";
import { getDataProvider } from "../backend/supabase";
import { deviceStore } from "../device/device-store";
import type { LockedUser, SwitchedUser } from "./app-context";

const SWITCHED = "wex_pos_switched_user";
const LOCKED = "wex_pos_locked";
const LOCKED_BY = "wex_pos_locked_user";

/**
 * A shared terminal's lock and the colleague who took it over by PIN. Both outlast a reload and hold in
 * all tabs. The server knows of the lock too, so that nobody opens it by deleting what the browser keeps.
 */
export function useTerminal(mode: AppMode, userId: string | undefined) {
  const store = useMemo(() => deviceStore(mode), [mode]);
  const read = () => ({
    isLocked: store.read(LOCKED) === "true",
    lockedUser: store.readJson<LockedUser>(LOCKED_BY),
    switchedUser: store.readJson<SwitchedUser>(SWITCHED),
  });
  const [state, setState] = useState(read);

  function showLock(lockedUser: LockedUser) {
    store.write(LOCKED, "true", "Failed to store lock state");
    store.write(LOCKED_BY, JSON.stringify(lockedUser), "Failed to store lock state");
    setState((before) => ({ ...before, isLocked: true, lockedUser }));
  }

  const askServer = useEffectEvent(async () => {
    const { data, error } = await getDataProvider(mode).rpc("terminal_lock");
    if (data) showLock(data as LockedUser);
    else if (!error) setState(read());
  });
  const follow = useEffectEvent((event: StorageEvent) => {
    const keys = [LOCKED, LOCKED_BY, SWITCHED].map((key) => modeStorageKey(key, mode));
    if (event.key !== null && !keys.includes(event.key)) return;
    const next = read();
    if (state.isLocked && !next.isLocked) askServer();
    else setState(next);
  });
  useEffect(() => {
    // A visitor's own browser has nobody else before it.
    if (userId && mode !== "public-demo") askServer();
  }, [userId, mode]);
  useEffect(() => {
    const listener = (event: StorageEvent) => follow(event);
    window.addEventListener("storage", listener);
    return () => window.removeEventListener("storage", listener);
  }, []);

  return {
    ...state,
    lock(lockedUser: LockedUser) {
      showLock(lockedUser);
      getDataProvider(mode).rpc("lock_terminal", { p_locked_user: lockedUser }).then();
    },
    unlock() {
      store.remove([LOCKED, LOCKED_BY], "Failed to remove lock state");
      setState((before) => ({ ...before, isLocked: false, lockedUser: null }));
    },
    switchTo(switchedUser: SwitchedUser | null) {
      if (switchedUser)
        store.write(SWITCHED, JSON.stringify(switchedUser), "Failed to store switched user");
      else store.remove([SWITCHED], "Failed to clear switched user");
      setState((before) => ({ ...before, switchedUser }));
    },
    reset() {
      store.remove([LOCKED, LOCKED_BY, SWITCHED], "Error clearing storage on logout");
      setState({ isLocked: false, lockedUser: null, switchedUser: null });
    },
  };
}
