/*
 * Asks for a staff PIN and, once it is accepted, turns the order terminal back into an ordinary
 * staff session. The keypad and the visually hidden input both write to one `pin` string, which
 * the dots display and the submit handler sends. Submitting runs the whole exit inside `check`
 * from `usePinCheck`, which also supplies the busy flag and the error text. A refusal empties the
 * PIN, and the form shows the error only while the PIN is empty, so the message goes away with the
 * next digit.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import { DEMO_PINS } from "../../core/demo/pins";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { PinDots, PinKeys } from "../../core/terminal/PinKeys";
import { takeOverByPin } from "../../core/terminal/staff-pin";
import { usePinCheck } from "../../core/terminal/use-pin-check";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { clearOrderTerminalDevice } from "./device";

const SETTINGS = "/settings/guest-experience/order-terminal";
/**
 * Dots, input, keypad and submit button all use this one length, so a PIN can neither grow past it
 * nor be submitted short of it.
 */
const LENGTH = 4;

type Props = { restaurant: Restaurant; isOpen: boolean; isDemo: boolean; onClose: () => void };

export function StaffExitDialog({ isOpen, ...props }: Props) {
  return (
    <Modal
      open={isOpen}
      onClose={props.onClose}
      title="🔒 Staff Exit Lock"
      closeLabel="Keep Order Terminal active"
    >
      <ExitForm {...props} />
    </Modal>
  );
}

function ExitForm({ restaurant, isDemo, onClose }: Omit<Props, "isOpen">) {
  const { appMode, unlockTerminal } = useApp();
  const navigate = useNavigate();
  // Kept as text because leading zeros count: as a number, "0042" would shrink to 42 and never
  // reach four characters.
  const [pin, setPin] = useState("");
  const { isChecking, error, check } = usePinCheck();

  const unlock = () =>
    check(async () => {
      try {
        // Comes first because it is the step that can refuse the PIN; until it resolves, the
        // terminal stays full screen, registered and locked.
        const person = await takeOverByPin(restaurant.id, pin);
        // A browser that won't leave full screen must not stop the exit, so that failure is
        // swallowed.
        if (document.fullscreenElement) await document.exitFullscreen().catch(() => {});
        onClose();
        // `can` comes from the person just unlocked and decides the destination below: the
        // terminal's settings page, or the home page for staff without that permission.
        const { can } = unlockTerminal(person);
        clearOrderTerminalDevice(appMode);
        showToast(`Order Terminal unlocked by ${person.full_name || "Staff"}`);
        navigate(can("settings") ? SETTINGS : "/");
      } catch (refusal) {
        setPin("");
        // Thrown again so that `check` learns of the failure; swallowed here, it would look like a
        // successful unlock.
        throw refusal;
      }
    });

  return (
    <form
      className="mx-auto grid max-w-sm gap-4 py-2"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault();
        unlock();
      }}
    >
      <p className="text-center">
        Enter any active staff member's PIN to unlock and exit Order Terminal Mode.
      </p>
      {isDemo && (
        <p className="tone-info flex flex-wrap items-center justify-center gap-2 rounded-xl p-2 text-sm">
          <span>
            Demo Mode PIN: <b>{DEMO_PINS.staff}</b>
          </span>
          <span>{`(or ${DEMO_PINS.manager} — never shown in Live mode)`}</span>
          <button type="button" className="btn btn-sm" onClick={() => setPin(DEMO_PINS.staff)}>
            {`Fill ${DEMO_PINS.staff}`}
          </button>
        </p>
      )}
      <PinDots entry={pin} length={LENGTH} />
      <input
        // biome-ignore lint/a11y/noAutofocus: staff with a keyboard type at once
        autoFocus
        type="password"
        inputMode="none"
        autoComplete="off"
        aria-label="Staff PIN"
        className="sr-only"
        maxLength={LENGTH}
        value={pin}
        onChange={({ target }) => setPin(target.value.replace(/\D/g, ""))}
      />
      {error && !pin && (
        <p role="alert" className="text-center font-semibold text-danger">
          ❌ {error}
        </p>
      )}
      <PinKeys
        disabled={isChecking}
        onDigit={(digit) => setPin((entry) => (entry + digit).slice(0, LENGTH))}
        onBackspace={() => setPin((entry) => entry.slice(0, -1))}
        onClear={() => setPin("")}
      />
      <div className="grid grid-cols-2 gap-2">
        <button type="button" className="btn" onClick={onClose}>
          Stay in Kiosk
        </button>
        <button
          type="submit"
          className="btn btn-primary"
          disabled={isChecking || pin.length < LENGTH}
        >
          {isChecking ? "Verifying…" : "Unlock & Exit"}
        </button>
      </div>
    </form>
  );
}
