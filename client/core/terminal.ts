/*
 * Keeps three facts about a terminal: whether it is locked, for whom, and which colleague works on
 * it at the moment. Each is held twice, in React state for the screen and in the device store for
 * the next load. State is filled from the store at the first render, and each method afterwards
 * changes both sides together, so new code should go through these methods and not write to the
 * store alone.
 */
import { useMemo, useState } from "react";
import type { LockedUser, SwitchedUser } from "./app-context";
import type { AppMode } from "./app-mode";
import { deviceStore } from "./device-store";

/**
 * These keys name what is already stored on devices; under a changed name an existing lock or
 * switch would not be found after a reload.
 */
const SWITCHED = "wex_pos_switched_user";
const LOCKED = "wex_pos_locked";
const LOCKED_BY = "wex_pos_locked_user";

/** A shared terminal's lock and the colleague who took it over by PIN; both outlast a reload. */
export function useTerminal(mode: AppMode) {
  // The store depends on the mode and is made again only when that changes.
  const store = useMemo(() => deviceStore(mode), [mode]);
  // Exactly the text "true", as lock writes it, counts as locked; a missing or different value
  // means unlocked.
  const [isLocked, setLocked] = useState(() => store.read(LOCKED) === "true");
  const [lockedUser, setLockedUser] = useState(() => store.readJson<LockedUser>(LOCKED_BY));
  const [switchedUser, setSwitchedUser] = useState(() => store.readJson<SwitchedUser>(SWITCHED));

  return {
    isLocked,
    lockedUser,
    switchedUser,
    // Stores the flag and the user under separate keys, and unlock has to remove both.
    lock(user: LockedUser) {
      store.write(LOCKED, "true", "Failed to store lock state");
      store.write(LOCKED_BY, JSON.stringify(user), "Failed to store lock state");
      setLocked(true);
      setLockedUser(user);
    },
    // Leaves switchedUser alone, so a colleague who had taken over is still the one at work after
    // unlocking.
    unlock() {
      store.remove([LOCKED, LOCKED_BY], "Failed to remove lock state");
      setLocked(false);
      setLockedUser(null);
    },
    // Null ends the takeover and removes the stored entry, so that a reload doesn't bring the
    // colleague back. The lock is not touched.
    switchTo(colleague: SwitchedUser | null) {
      if (colleague)
        store.write(SWITCHED, JSON.stringify(colleague), "Failed to store switched user");
      else store.remove([SWITCHED], "Failed to clear switched user");
      setSwitchedUser(colleague);
    },
    // Clears the lock and the takeover in one go, as for a logout; with one of the keys left
    // behind, the next person would start with the last one's state after a reload.
    reset() {
      store.remove([LOCKED, LOCKED_BY, SWITCHED], "Error clearing storage on logout");
      setLocked(false);
      setLockedUser(null);
      setSwitchedUser(null);
    },
  };
}
