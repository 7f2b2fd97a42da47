/*
 * Shows the demo PINs beside a PIN pad: nothing in live mode, otherwise the signed-in account's
 * own PIN if it has one, then those for manager and staff.
 */
import { DEMO_PINS, demoPinOf } from "../demo/pins";
import { useApp } from "../session/app-context";

/** Visitors of the demo know nobody's PIN. */
export function DemoPins() {
  const { appMode, session } = useApp();
  if (appMode === "live") return null;
  const own = demoPinOf(session?.user.email);
  return (
    <div className="text-center text-muted text-sm">
      {own && <p>Demo PIN of the signed-in account: {own}</p>}
      <p>
        Demo PINs: {DEMO_PINS.manager} (manager) or {DEMO_PINS.staff} (staff)
      </p>
    </div>
  );
}
