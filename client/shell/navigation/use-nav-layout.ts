import { useState } from "react";
import { useLocation } from "react-router";
import { useApp } from "../../core/session/app-context";
import { usePreferences } from "../../core/session/preferences";
import {
  clampFloatingNavRect,
  clampSidebarWidth,
  DEFAULT_FLOATING_NAV_RECT,
  type NavDock,
  type NavLayout,
  type NavRect,
  readNavLayout,
  SIDEBAR_WIDTHS,
} from "./layout";

/** On small screens the work needs the room: below these widths the sidebar is a rail beside it. */
const FOLDED_BELOW = { pos: "80rem", kds: "80rem", floor: "90rem" };

/** Holds only until the person chooses for himself. */
function roomForWork(
  pathname: string,
  preferences: Parameters<typeof readNavLayout>[0],
): Partial<NavLayout> {
  const screen = pathname.split("/")[1] as keyof typeof FOLDED_BELOW;
  const width = FOLDED_BELOW[screen];
  if (!width || !matchMedia(`(width < ${width})`).matches) return {};
  return {
    ...(!preferences?.sidebar_width_v2 && { sidebarWidth: SIDEBAR_WIDTHS.rail }),
    // A cook stays at his tickets. The bar's "Menu" brings the other screens.
    ...(screen === "kds" &&
      preferences?.sidebar_visible === undefined && { isSidebarVisible: false }),
  };
}

export type NavLayoutControls = ReturnType<typeof useNavLayout>;

/** Where the navigation lives. The person's profile keeps it; until the next person, this page has the last word. */
export function useNavLayout() {
  const { profile } = useApp();
  const { preferences, savePreferences } = usePreferences();
  const owner = profile?.id;
  const [own, setOwn] = useState({ owner, changes: {} as Partial<NavLayout> });
  const [isDragging, setDragging] = useState(false);
  const [isPill, setPill] = useState(false);
  const { pathname } = useLocation();
  const layout = {
    ...readNavLayout(preferences),
    ...roomForWork(pathname, preferences),
    ...(own.owner === owner && own.changes),
  };

  const change = (patch: Partial<NavLayout>) =>
    setOwn((before) => ({
      owner,
      changes: { ...(before.owner === owner && before.changes), ...patch },
    }));
  const setFloatRect = (floatRect: NavRect) => {
    change({ floatRect });
    savePreferences({ nav_float_rect: floatRect });
  };
  const onChangeWidth = (width: number) => {
    const sidebarWidth = clampSidebarWidth(width);
    change({ sidebarWidth });
    savePreferences({ sidebar_width_v2: sidebarWidth });
  };

  return {
    ...layout,
    isDragging,
    isPill,
    setPill,
    onChangeWidth,
    onChangeDock(dock: NavDock) {
      if (dock === "floating") {
        const floatRect = clampFloatingNavRect(layout.floatRect);
        setPill(false);
        change({ dock, floatRect });
        savePreferences({ nav_dock: dock, nav_float_rect: floatRect });
      } else {
        change({ dock, isSidebarVisible: true });
        savePreferences({ nav_dock: dock, sidebar_visible: true });
      }
    },
    toggleSidebar() {
      change({ isSidebarVisible: !layout.isSidebarVisible });
      savePreferences({ sidebar_visible: !layout.isSidebarVisible });
    },
    onResetFloatRect() {
      setPill(false);
      setFloatRect(clampFloatingNavRect(DEFAULT_FLOATING_NAV_RECT));
    },
    /** For `startDrag`: the page follows the pointer, and only the last place is saved. */
    widthDrag: {
      show(width: number) {
        setDragging(true);
        change({ sidebarWidth: clampSidebarWidth(width) });
      },
      keep(width: number) {
        setDragging(false);
        onChangeWidth(width);
      },
    },
    rectDrag: { show: (floatRect: NavRect) => change({ floatRect }), keep: setFloatRect },
  };
}
