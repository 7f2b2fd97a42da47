import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { type AppMode, modeStorageKey } from "../backend/app-mode";
import { getDataProvider } from "../backend/supabase";
import { deviceStore } from "../device/device-store";
import type { LockedUser, SwitchedUser } from "./app-context";

const SWITCHED = "wex_pos_switched_user";
const LOCKED = "wex_pos_locked";
const LOCKED_BY = "wex_pos_locked_user";
const ASK_AGAIN_MS = 60_000;

let lockTold: PromiseLike<unknown> = Promise.resolve();
/** The server takes a lock away with a PIN: it must have heard of it by then, or it locks whoever has just come. */
export const untilLockIsTold = () => lockTold;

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
  // An answer to what was asked before somebody tapped knows less than this page.
  const taps = useRef(0);

  function storeLock(lockedUser: LockedUser) {
    store.write(LOCKED, "true", "Failed to store lock state");
    store.write(LOCKED_BY, JSON.stringify(lockedUser), "Failed to store lock state");
  }

  function storePerson(switchedUser: SwitchedUser | null) {
    if (switchedUser)
      store.write(SWITCHED, JSON.stringify(switchedUser), "Failed to store switched user");
    else store.remove([SWITCHED], "Failed to clear switched user");
  }

  const askServer = useEffectEvent(async () => {
    const asked = taps.current;
    const { data } = await getDataProvider(mode).rpc("terminal_state");
    if (taps.current !== asked) return setAnsweredFor(userId);
    const known = data as Known | null;
    if (known?.locked_user) storeLock(known.locked_user);
    if (known?.person) storePerson(known.person);
    const next = read();
    // Where nothing has changed, no screen is drawn anew.
    if (known)
      setState((before) => (JSON.stringify(before) === JSON.stringify(next) ? before : next));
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
  // What a colleague may do can change while he stands here, and he may be dismissed.
  const isInOtherHands = state.switchedUser !== null;
  useEffect(() => {
    if (!userId || !isShared || !isInOtherHands) return;
    const ask = () => {
      if (document.visibilityState === "visible") askServer();
    };
    const timer = setInterval(ask, ASK_AGAIN_MS);
    window.addEventListener("focus", ask);
    return () => {
      clearInterval(timer);
      window.removeEventListener("focus", ask);
    };
  }, [userId, isShared, isInOtherHands]);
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
      taps.current++;
      storeLock(lockedUser);
      setState((before) => ({ ...before, isLocked: true, lockedUser }));
      lockTold = getDataProvider(mode).rpc("lock_terminal", { p_locked_user: lockedUser }).then();
    },
    unlock() {
      taps.current++;
      store.remove([LOCKED, LOCKED_BY], "Failed to remove lock state");
      setState((before) => ({ ...before, isLocked: false, lockedUser: null }));
    },
    switchTo(switchedUser: SwitchedUser | null) {
      taps.current++;
      storePerson(switchedUser);
      setState((before) => ({ ...before, switchedUser }));
    },
    reset() {
      taps.current++;
      store.remove([LOCKED, LOCKED_BY, SWITCHED], "Error clearing storage on logout");
      setState({ isLocked: false, lockedUser: null, switchedUser: null });
    },
  };
}
