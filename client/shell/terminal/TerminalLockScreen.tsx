/*
 * Covers the terminal with a modal dialog and opens it again once a PIN is accepted. Digits from
 * the keypad and the keyboard meet in one entry, and the fourth digit starts the check without a
 * confirm button. The check goes to takeOverByPin together with the colleague picked, if any, and
 * its answer either unlocks the terminal or shows an error and a short shake. Input is ignored
 * during both the check and the shake. The small components below supply the dialog, the clock,
 * the avatars, the staff list and the key listener.
 */
import { useQuery } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from "react";
import { supabase } from "../../core/backend/supabase";
import { avatarAddress } from "../../core/files/store";
import { useApp } from "../../core/session/app-context";
import { DemoPins } from "../../core/terminal/DemoPins";
import { PinDots, PinKeys } from "../../core/terminal/PinKeys";
import { roleName, takeOverByPin } from "../../core/terminal/staff-pin";
import { showToast } from "../../core/toast";
import { formatVenueDateTime, shortZoneName, useNow, utcOffsetLabel } from "../../core/venue-time";

/**
 * The fields this screen uses from a row of list_staff.
 */
type Colleague = {
  user_id: string;
  full_name: string | null;
  role: string;
  avatar_url: string | null;
  active: boolean;
};

/** Covers a shared terminal until somebody of the team enters their PIN. */
export function TerminalLockScreen() {
  const { restaurant, lockedUser, unlockTerminal, signOut } = useApp();
  const colleagues = useColleagues(restaurant?.id);
  // Null means that nobody was picked: the PIN is then checked without naming a person, even
  // though the header shows who locked the screen.
  const [picked, setPicked] = useState<Colleague | null>(null);
  const [entry, setEntry] = useState("");
  const [error, setError] = useState("");
  const [isChecking, setChecking] = useState(false);
  const [isShaking, setShaking] = useState(false);
  // While this is true the keypad is disabled and typed keys change nothing. It spans the request
  // and the shake after it, so no digit slips into an entry that is about to be cleared.
  const isDeaf = isChecking || isShaking;
  const lockedName = lockedUser?.full_name || "Staff Member";

  // Runs one PIN check at a time. Success unlocks with the person the server names, who may be
  // someone other than the one who locked the screen.
  const check = async (pin: string) => {
    if (!restaurant || isChecking) return;
    setChecking(true);
    try {
      const person = await takeOverByPin(restaurant.id, pin, picked?.user_id ?? null);
      // Compares with the user who locked the screen, not with the colleague picked, to tell a
      // return from a switch.
      showToast(
        person.user_id === lockedUser?.id
          ? `🔓 Welcome back, ${person.full_name}!`
          : `🔓 Switched terminal to ${person.full_name} (${roleName(person.role)})`,
      );
      unlockTerminal(person);
    } catch (refusal) {
      // The message stays after the shake and goes with the next accepted key, when type clears
      // it.
      setError((refusal as Error).message);
      // The wrong digits stay visible while the dots shake. After 600 ms the entry is emptied, and
      // input works again.
      setShaking(true);
      setTimeout(() => {
        setShaking(false);
        setEntry("");
      }, 600);
    } finally {
      // Runs before the 600 ms are over; from here on isShaking alone keeps the input closed.
      setChecking(false);
    }
  };
  // Reads the current restaurant and picked colleague when the timer fires, without making them
  // dependencies of the effect. Picking another name therefore doesn't start a check by itself.
  const checkSoon = useEffectEvent(check);
  useEffect(() => {
    if (entry.length < 4) return;
    // The fourth dot shows before the check begins.
    const timer = setTimeout(() => checkSoon(entry), 50);
    // A Backspace within the 50 ms changes the entry and cancels the check. A fifth digit doesn't:
    // type cuts "12345" to "1234", the state stays equal and the timer runs on.
    return () => clearTimeout(timer);
  }, [entry]);

  // Takes the whole new entry, not one key: with "12" typed, the digit 3 arrives as "123". Keypad,
  // keyboard and clearing all pass through here, so the input lock is tested in one place.
  const type = (next: string) => {
    if (isDeaf) return;
    setError("");
    setEntry(next.slice(0, 4));
  };
  const clear = () => {
    // type tests the input lock itself, but the pick needs its own test below, or Escape could
    // drop the chosen name in the middle of a check.
    type("");
    if (!isDeaf) setPicked(null);
  };
  // Enter, Tab and other keys return false and keep their browser meaning, so focused buttons
  // still work by keyboard.
  useKeys((key) => {
    if (/^\d$/.test(key)) type(entry + key);
    else if (key === "Backspace") type(entry.slice(0, -1));
    else if (key === "Escape" || key === "Delete") clear();
    else return false;
    // Also reached while input is ignored: the key is swallowed then, though it changes nothing.
    return true;
  });

  return (
    <LockDialog>
      <header className="flex items-center gap-3">
        <span className="grid size-11 place-items-center rounded-xl bg-white/10 text-2xl">🍽️</span>
        <div className="min-w-0 flex-1 leading-snug">
          <strong className="block truncate">
            {restaurant?.name || "Restaurant POS Terminal"}
          </strong>
          <span className="block truncate text-[#c7d2fe] text-sm">
            Shared Station · ID Protection Active
          </span>
        </div>
        <span className="pulse-soft chip tone-danger-solid hidden text-xs sm:inline-flex">
          TERMINAL LOCKED
        </span>
      </header>

      <main className="m-auto grid w-full max-w-4xl items-center grid-cols-1 gap-x-8 gap-y-5 py-4 lg:gap-x-16 landscape:grid-cols-[1fr_20rem]">
        <div className="grid justify-items-center gap-3 text-center landscape:justify-items-start landscape:text-start">
          <LockClock zone={restaurant?.timezone || "UTC"} />
          <div className="flex items-center gap-3 landscape:mt-6">
            <Avatar name={lockedUser?.full_name} url={lockedUser?.avatar_url} hasLock />
            <div className="text-start leading-snug">
              <h1 className="font-bold text-lg">
                {picked ? `Unlocking as ${picked.full_name}` : `Locked by ${lockedName}`}
              </h1>
              <span className="text-[#c7d2fe] text-sm first-letter:uppercase">
                {roleName(picked?.role || lockedUser?.role || "Staff")}
              </span>
              {picked && (
                <button
                  type="button"
                  className="focus-ring ms-2 min-h-8 rounded text-sm underline underline-offset-4"
                  onClick={() => setPicked(null)}
                >
                  (revert to {lockedUser?.full_name || "locked user"})
                </button>
              )}
            </div>
          </div>
        </div>

        <section className="mx-auto grid w-full max-w-80 gap-4 rounded-3xl bg-surface p-5 text-ink">
          <p className="text-center text-muted text-sm">
            Enter your 4-digit PIN on the number block to resume session or switch user.
          </p>
          <div className={isShaking ? "shake" : ""}>
            <PinDots entry={entry} />
          </div>
          <div className="min-h-10 text-center text-sm">
            {isChecking ? (
              <output className="text-muted">Verifying PIN...</output>
            ) : error ? (
              <p role="alert" className="font-semibold text-danger">
                {error}
              </p>
            ) : (
              <p className="text-muted">Number pad or physical keyboard supported</p>
            )}
            <DemoPins />
          </div>
          <PinKeys
            disabled={isDeaf}
            clearTitle="Clear PIN"
            onDigit={(digit) => type(entry + digit)}
            onBackspace={() => type(entry.slice(0, -1))}
            onClear={clear}
          />
        </section>

        {colleagues.length > 1 && (
          <section className="min-w-0 landscape:col-span-2">
            <h2 className="mb-1 flex justify-between gap-3 font-semibold text-[#c7d2fe] text-sm">
              <span>👥 Switch User (Tap Name)</span>
              <span>{colleagues.length} Staff Available</span>
            </h2>
            <div className="kv-pill-rail">
              {colleagues.map((colleague) => (
                <button
                  key={colleague.user_id}
                  type="button"
                  aria-pressed={picked?.user_id === colleague.user_id}
                  className="focus-ring flex min-h-12 items-center gap-2 rounded-full bg-white/10 py-1 ps-1.5 pe-4 font-semibold hover:bg-white/20 aria-pressed:bg-white aria-pressed:text-[#021a50]"
                  onClick={() => {
                    // Digits begun for one person shouldn't count for the next, so the entry and
                    // any old error are cleared before the name changes.
                    type("");
                    setPicked(colleague);
                  }}
                >
                  <Avatar name={colleague.full_name} url={colleague.avatar_url} isSmall />
                  <span translate="no">{colleague.full_name}</span>
                  {colleague.user_id === lockedUser?.id && (
                    <span className="font-normal text-sm opacity-80">current</span>
                  )}
                </button>
              ))}
            </div>
          </section>
        )}
      </main>

      <footer className="flex flex-wrap items-center justify-between gap-x-6 gap-y-2 text-[#c7d2fe] text-sm">
        <p className="hidden min-w-0 flex-1 sm:block">
          🛡️ Shared Terminal Security · Station automatically locks to prevent unauthorized orders or
          actions.
        </p>
        <button
          type="button"
          className="focus-ring min-h-11 rounded-lg px-2 font-semibold text-white max-sm:mx-auto"
          onClick={signOut}
        >
          ⎋ Sign Out Completely
        </button>
      </footer>
    </LockDialog>
  );
}

/** A modal dialog that nothing closes: not Escape, not the back button, and no dialog of a screen can lie above it. */
function LockDialog({ children }: { children: React.ReactNode }) {
  const dialog = useRef<HTMLDialogElement>(null);
  // Opens before the browser paints, so the screen beneath doesn't flash up. showModal places the
  // dialog in the top layer and makes the rest of the page inert, which the open attribute alone
  // wouldn't do.
  useLayoutEffect(() => dialog.current?.showModal(), []);
  // Three steps back each other up: closedby turns off the browser's ways to close, onCancel stops
  // Escape where that attribute is unknown, and onClose opens the dialog again if it closed all
  // the same. The isConnected test matters on unmount, since showModal throws on an element
  // outside the document.
  return (
    <dialog
      ref={dialog}
      aria-label="Terminal Lock Screen"
      closedby="none"
      className="m-0 h-dvh max-h-none w-screen rounded-none bg-[#021a50] text-white [--kv-focus:#fff]"
      onCancel={(event) => event.preventDefault()}
      onClose={() => dialog.current?.isConnected && dialog.current.showModal()}
    >
      <div className="scroll-y flex h-full flex-col gap-4 p-4 pb-[max(1rem,env(safe-area-inset-bottom))] sm:p-6">
        {children}
      </div>
    </dialog>
  );
}

/**
 * The ticking hook sits in this small component, so that its updates redraw the clock and not the
 * whole lock screen.
 */
function LockClock({ zone }: { zone: string }) {
  const now = useNow(1000);
  return (
    <time title={`${zone} (${utcOffsetLabel(zone, now)})`}>
      <span className="block font-bold text-4xl leading-none tracking-tight sm:text-5xl lg:text-7xl">
        {formatVenueDateTime(now, zone, "HH:mm:ss")}
      </span>
      <span className="mt-1 block text-[#c7d2fe]">
        {formatVenueDateTime(now, zone, "EEEE, d MMMM yyyy")} · {shortZoneName(zone, now)}
      </span>
    </time>
  );
}

type AvatarProps = {
  name?: string | null;
  url?: string | null;
  hasLock?: boolean;
  isSmall?: boolean;
};

/**
 * Shows the picture if avatarAddress gives one, otherwise the first letter in upper case: "asha"
 * gives "A", and a missing or empty name gives "?".
 */
function Avatar({ name, url, hasLock, isSmall }: AvatarProps) {
  const size = isSmall ? "size-9" : "size-14 text-2xl";
  const picture = avatarAddress(url);
  return (
    <span
      className={`relative grid shrink-0 place-items-center rounded-full bg-[#f9da73] font-bold text-[#021a50] ${size}`}
    >
      {picture ? (
        <img src={picture} alt="" className="size-full rounded-full object-cover" />
      ) : (
        name?.[0]?.toUpperCase() || "?"
      )}
      {hasLock && <span className="-right-1 -bottom-1 absolute text-lg leading-none">🔒</span>}
    </span>
  );
}

/** Without an answer the picker stays away; any PIN of the team still works. */
function useColleagues(restaurantId = ""): Colleague[] {
  // The default list covers the time before an answer and a failed query, so the screen can read
  // colleagues.length at once. With an empty restaurant id the query stays disabled.
  const { data = [] } = useQuery({
    queryKey: ["lock_screen_staff", restaurantId],
    enabled: restaurantId !== "",
    // A reply without data counts as an empty list, which merely hides the picker.
    queryFn: async () => {
      const { data } = await supabase.rpc("list_staff", { p_restaurant: restaurantId });
      return (data ?? []) as Colleague[];
    },
  });
  // Inactive staff are dropped here, before the screen counts: the picker needs at least two
  // active people.
  return data.filter(({ active }) => active);
}

/**
 * Passes key presses of the whole window to press, which answers whether it used the key. Only a
 * used key loses its browser default.
 */
function useKeys(press: (key: string) => boolean) {
  // Sees the press function of the latest render. A plain closure in the effect below would keep
  // the first one and add every digit to the empty entry.
  const onKey = useEffectEvent((event: KeyboardEvent) => {
    // Shortcuts such as Ctrl+1 and keys that something else has already handled are left alone.
    if (event.defaultPrevented || event.ctrlKey || event.metaKey || event.altKey) return;
    if (press(event.key)) event.preventDefault();
  });
  useEffect(() => {
    // One fixed function for adding and removing: the listener is registered once per mount and
    // goes with the lock screen.
    const listener = (event: KeyboardEvent) => onKey(event);
    window.addEventListener("keydown", listener);
    return () => window.removeEventListener("keydown", listener);
  }, []);
}
