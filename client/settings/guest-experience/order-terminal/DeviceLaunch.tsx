/*
 * Walks staff through handing a device over to guests. The button first checks whether the
 * terminal could be left again; if not, a PIN form takes the button's place, and only then does a
 * dialog ask for confirmation. One step value decides which of these is on screen, and cancelling
 * at either point leads back to the button. Confirming asks for fullscreen, saves what is pending
 * and registers the device last, so a save that reports an error leaves the device as it was.
 */
import { useState } from "react";
import { type Restaurant, useApp } from "../../../core/session/app-context";
import { saveRestaurantSettings } from "../../../core/session/settings";
import { OwnPinForm } from "../../../core/terminal/OwnPinForm";
import { hasWayBack } from "../../../core/terminal/staff-pin";
import { showToast } from "../../../core/toast";
import { Modal } from "../../../core/ui/Modal";
import { registerOrderTerminalDevice } from "../../../guest";
import type { SettingsPatch } from "../../kit/section-save";

type Props = {
  restaurant: Restaurant;
  /**
   * Stops the check before any request is made, so a draft with invalid fields gets neither to the
   * PIN form nor to the dialog.
   */
  hasErrors: boolean;
  /** What has to be saved before the device takes over, if anything. */
  changes: (() => Promise<SettingsPatch>) | null;
  /**
   * Called only after pending changes were saved, before the device is registered. With nothing to
   * save it isn't called at all.
   */
  onSaved: () => void;
};

/** Turns the device one holds into an order terminal, which only a staff PIN turns back. */
export function DeviceLaunch({ restaurant, hasErrors, changes, onSaved }: Props) {
  const { appMode, session, switchedUser } = useApp();
  // "idle" shows the button, "pin" puts the PIN form in its place, and "confirm" opens the dialog
  // while the button stays behind it.
  const [step, setStep] = useState<"idle" | "pin" | "confirm">("idle");
  // Shared by the check and the launch. The button says "Checking PIN…" only while busy in the
  // idle step, so a launch from the dialog doesn't change its label.
  const [isBusy, setIsBusy] = useState(false);

  async function checkPin() {
    if (hasErrors) {
      showToast("Please fix validation errors before starting Order Terminal Mode.", "err");
      return;
    }
    setIsBusy(true);
    try {
      // With a switched user the lookup is skipped and the dialog opens at once. Otherwise the
      // answer for this restaurant decides: a way back leads to "confirm", none to "pin".
      setStep(switchedUser || (await hasWayBack(restaurant.id)) ? "confirm" : "pin");
    } catch (failure) {
      // The step is left untouched here, so after a failed lookup the button is still there for
      // another try.
      showToast((failure as Error).message || "Could not verify staff PIN setup.", "err");
    }
    setIsBusy(false);
  }

  async function launch() {
    // Asked before anything is awaited: browsers allow it only right after a tap.
    if (!document.fullscreenElement) {
      // Fullscreen is a wish, not a condition: where the browser lacks the method the optional
      // call does nothing, and a refusal is swallowed, so the launch goes on in a normal window.
      document.documentElement.requestFullscreen?.().catch(() => undefined);
    }
    setIsBusy(true);
    if (changes) {
      // The spread stands before section and summary, so these two win over whatever the patch
      // carries. The history then tells of an activation, not of an ordinary settings update.
      const { error } = await saveRestaurantSettings({
        restaurantId: restaurant.id,
        ...(await changes()),
        section: "order_terminal",
        summary: "Activated Self-Service Order Terminal mode on device",
      });
      // Returning here keeps the dialog open with the button enabled again, so the launch can be
      // repeated without a new PIN check.
      if (error) {
        setIsBusy(false);
        showToast(error.message || "Could not launch Order Terminal mode.", "err");
        return;
      }
      onSaved();
    }
    setIsBusy(false);
    setStep("idle");
    // Comes after the save and after the step is reset, so the device isn't registered with
    // settings that failed to save. Without a session the user is passed as null.
    registerOrderTerminalDevice(restaurant.id, appMode, session?.user.id ?? null);
  }

  return (
    <div className="grid gap-3 rounded-2xl bg-sunk p-4">
      <div>
        <span className="chip tone-warning">🔒 Staff PIN Protected</span>
        <h4 className="mt-2 font-bold">Convert This Device into an Order Terminal</h4>
        <p className="text-muted text-sm">
          The screen switches to fullscreen guest self-ordering. To leave it, tap the small lock at
          the top left and enter the PIN of anybody on your active staff.
        </p>
      </div>
      {step === "pin" ? (
        <OwnPinForm
          saved="Staff PIN saved! You can use this PIN anytime to unlock the Order Terminal."
          onSaved={() => setStep("confirm")}
          onCancel={() => setStep("idle")}
        >
          <div>
            <h5 className="font-bold">Set a 4-Digit Staff Exit PIN First</h5>
            <p className="text-sm">
              You have no PIN yet. Create one now: with it you take this device back from the
              guests.
            </p>
          </div>
        </OwnPinForm>
      ) : (
        <button
          type="button"
          className="btn btn-primary justify-self-start"
          disabled={isBusy}
          onClick={checkPin}
        >
          {isBusy && step === "idle" ? "Checking PIN…" : "Convert Device to Order Terminal"}
        </button>
      )}
      <Modal
        open={step === "confirm"}
        onClose={() => setStep("idle")}
        title="Switch Device to Fullscreen Order Terminal?"
        closeLabel="Cancel fullscreen switch"
        footer={
          <div className="flex flex-wrap justify-end gap-2">
            {/* biome-ignore lint/a11y/noAutofocus: the harmless answer comes first */}
            <button type="button" className="btn" autoFocus onClick={() => setStep("idle")}>
              Cancel
            </button>
            <button type="button" className="btn btn-primary" disabled={isBusy} onClick={launch}>
              {isBusy ? "Starting Terminal…" : "Enter Fullscreen & Start Terminal"}
            </button>
          </div>
        }
      >
        <div className="grid gap-3 py-2">
          <p>
            This device switches to fullscreen and becomes a Self-Service Order Terminal for the
            guests of <strong>{restaurant.name}</strong>.
          </p>
          <ul className="grid list-disc gap-1 pl-5">
            <li>Staff navigation, POS controls and reports are hidden from guests.</li>
            <li>
              To leave, tap the small lock icon in the top-left corner and enter any active staff
              member's PIN.
            </li>
          </ul>
        </div>
      </Modal>
    </div>
  );
}
