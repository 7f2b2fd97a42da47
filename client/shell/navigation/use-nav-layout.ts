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

const FOLDED = { sidebarWidth: SIDEBAR_WIDTHS.rail };
const HIDDEN = { isSidebarVisible: false };
const isTablet = () => matchMedia("(width < 80rem)").matches;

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
    // On a tablet the dishes need the room, until the person chooses a width.
    ...(/^\/(pos|kds)\b/.test(pathname) && isTablet() && !preferences?.sidebar_width_v2 && FOLDED),
    // A cook stays at his tickets: the bar's "Menu" brings the others, and from then on they are there.
    ...(pathname.startsWith("/kds") &&
      isTablet() &&
      preferences?.sidebar_visible === undefined &&
      HIDDEN),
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
