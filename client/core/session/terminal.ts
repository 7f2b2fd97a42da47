import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import { type AppMode, modeStorageKey } from "../backend/app-mode";
import { useConnectivityStore } from "../backend/realtime-sync";
import { getDataProvider } from "../backend/supabase";
import { deviceStore } from "../device/device-store";
import type { LockedUser, SwitchedUser } from "./app-context";
import { bringKeptWrites, shutTerminal } from "./kept-writes";

const SWITCHED = "wex_pos_switched_user";
const LOCKED = "wex_pos_locked";
const LOCKED_BY = "wex_pos_locked_user";
/** The server hasn't answered for the lock: it hears of it as soon as it can, also from a page that was loaded anew. */
const UNTOLD = "wex_pos_lock_untold";
const ASK_AGAIN_MS = 60_000;
const SETTLED_MS = 300;

let lockTold: PromiseLike<unknown> = Promise.resolve();
/** The server takes a lock away with a PIN: it must have heard of it by then, or it locks whoever has just come. */
export const untilLockIsTold = () => lockTold;

type Known = { locked_user: Partial<LockedUser> | null; person: SwitchedUser | null };
/** The lock of a sign-in that the next PIN has replaced names nobody. */
const isLeft = (known: Known | null) => known?.locked_user && !known.locked_user.id;
/** No role of the team: he was dismissed while he stood here. */
const NO_ROLE = "none";

/**
 * A shared terminal's lock and the colleague who took it over by PIN. Both outlast a reload and hold in
 * all tabs. The server knows of them too, so that nobody gets past them by deleting what the browser keeps.
 */
export function useTerminal(mode: AppMode, userId: string | undefined, signIn?: string) {
  const store = useMemo(() => deviceStore(mode), [mode]);
  const read = () => ({
    isLocked: store.read(LOCKED) === "true",
    lockedUser: store.readJson<LockedUser>(LOCKED_BY),
    switchedUser: store.readJson<SwitchedUser>(SWITCHED),
  });
  const [state, setState] = useState(() => {
    const kept = read();
    shutTerminal(kept.isLocked && !store.read(UNTOLD));
    return kept;
  });
  // Another tab may have the new sign-in already, so this is nothing that all of them are told.
  const [isReplaced, setReplaced] = useState(false);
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
    await lockTold;
    const { isLocked, lockedUser } = read();
    if (isLocked && lockedUser && store.read(UNTOLD)) {
      lockTold = tell(lockedUser);
      await lockTold;
    }
    const asked = taps.current;
    const { data } = await getDataProvider(mode).rpc("terminal_state");
    if (taps.current !== asked) return setAnsweredFor(userId);
    const known = data as Known | null;
    setReplaced(Boolean(isLeft(known)));
    if (known?.locked_user && !isLeft(known)) storeLock(known.locked_user as LockedUser);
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
    shutTerminal(next.isLocked);
    const isOpened = state.isLocked && !next.isLocked;
    const isGivenBack = state.switchedUser && !next.switchedUser;
    if (isShared && (isOpened || isGivenBack)) askServer();
    else setState(next);
  });
  useEffect(() => {
    if (userId && signIn && isShared) askServer();
  }, [userId, signIn, isShared]);
  // The server breaks off what a terminal follows when that gets into other hands, or when its person leaves the team.
  const { realtime } = useConnectivityStore();
  const wasDown = useRef(false);
  useEffect(() => {
    const isNews = realtime === "down" || (realtime === "live" && wasDown.current);
    if (realtime !== "connecting") wasDown.current = realtime === "down";
    if (!isNews || !userId || !isShared) return;
    // A page that has just entered a PIN hears of it before it has its new sign-in.
    const timer = setTimeout(() => askServer(), SETTLED_MS);
    return () => clearTimeout(timer);
  }, [realtime, userId, isShared]);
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
  const isDismissed = state.switchedUser?.role === NO_ROLE;

  async function tell(lockedUser: LockedUser) {
    await bringKeptWrites();
    shutTerminal(true);
    const args = { p_locked_user: lockedUser };
    const { status } = await getDataProvider(mode).rpc("lock_terminal", args);
    if (status !== 0) return store.remove([UNTOLD], "Failed to store lock state");
    // Until the server knows, whoever has locked it still stands there, and what she tapped goes out in her name.
    shutTerminal(false);
  }

  return {
    ...state,
    isLocked: state.isLocked || isReplaced || isDismissed,
    /** Until the server has said who stands here, nobody sees the account's screens. */
    isAsking: isShared && userId !== undefined && answeredFor !== userId,
    lock(lockedUser: LockedUser) {
      taps.current++;
      storeLock(lockedUser);
      store.write(UNTOLD, "true", "Failed to store lock state");
      setState((before) => ({ ...before, isLocked: true, lockedUser }));
      lockTold = tell(lockedUser);
    },
    unlock() {
      taps.current++;
      shutTerminal(false);
      store.remove([LOCKED, LOCKED_BY, UNTOLD], "Failed to remove lock state");
      setReplaced(false);
      setState((before) => ({ ...before, isLocked: false, lockedUser: null }));
    },
    switchTo(switchedUser: SwitchedUser | null) {
      taps.current++;
      storePerson(switchedUser);
      setState((before) => ({ ...before, switchedUser }));
    },
    reset() {
      taps.current++;
      shutTerminal(false);
      store.remove([LOCKED, LOCKED_BY, UNTOLD, SWITCHED], "Error clearing storage on logout");
      setReplaced(false);
      setState({ isLocked: false, lockedUser: null, switchedUser: null });
    },
  };
}
