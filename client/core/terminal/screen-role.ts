import { type AppMode, getAppMode } from "../backend/app-mode";
import { deviceStore } from "../device/device-store";
import type { Permission } from "../session/permissions";

/** Which screen a terminal is for, as a manager decided. Its browser remembers that, so that it opens there at once. */

const KEY = "restaurant_pos_screen_role";
const HOMES: Record<string, { path: string; perm?: Permission }> = {
  pos: { path: "/pos", perm: "pos" },
  kds: { path: "/kds", perm: "kds" },
  display: { path: "/floor" },
  manager: { path: "/today" },
};

export function rememberScreenRole(restaurantId: string, role: string, mode = getAppMode()) {
  deviceStore(mode).write(KEY, `${restaurantId} ${role}`, "Failed to remember this screen's role");
}

type Facts = { restaurantId: string | undefined; can: (perm: Permission) => boolean };

/** Nothing for a browser that is for every screen, and for whoever may not open this one. */
export function terminalHome({ restaurantId, can }: Facts, mode: AppMode = getAppMode()) {
  const [place, role = ""] = (deviceStore(mode).read(KEY) ?? "").split(" ");
  const home = place === restaurantId && Object.hasOwn(HOMES, role) ? HOMES[role] : undefined;
  return home && (!home.perm || can(home.perm)) ? home.path : undefined;
}
