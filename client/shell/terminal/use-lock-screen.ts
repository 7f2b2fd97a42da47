import { useApp } from "../../core/session/app-context";
import { hasWayBack } from "../../core/terminal/staff-pin";
import { useTools } from "../../core/tools";

/** Locks the terminal, once whoever does it has a PIN to open it again. */
export function useLockScreen() {
  const { restaurant, switchedUser, lockTerminal } = useApp();
  const { openTool } = useTools();
  return async () => {
    if (!restaurant) return;
    // A colleague came by his PIN. And who can't be asked whether he has one wants the screen closed all the same.
    const opensAgain = switchedUser || (await hasWayBack(restaurant.id).catch(() => true));
    if (opensAgain) lockTerminal();
    else openTool("own-pin");
  };
}
