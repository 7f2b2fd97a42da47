import type { NavEntry } from "../../core/navigation";
import type { WorkspaceDefinition } from "../../core/session/workspaces";
import {
  normaliseSearchText,
  SETTINGS_GROUPS,
  type SettingsSearchEntry,
  searchSettingsIndex,
  settingsEntryPath,
} from "../../settings";
import type { PaletteAction } from "./actions";

export type PaletteRow = {
  id: string;
  category: "Pages" | "Settings" | "Actions & Workspaces";
  title: string;
  subtitle: string;
  icon: string;
  /** Shown, so that people learn where it is, but refused. */
  isLocked?: boolean;
  opens: { path: string } | { workspace: WorkspaceDefinition } | { action: PaletteAction };
};

export type PaletteSource = {
  pages: readonly NavEntry[];
  /** The areas that this restaurant has; none outside one. */
  settings: readonly SettingsSearchEntry[];
  maySet: boolean;
  workspaces: readonly WorkspaceDefinition[];
  actions: readonly PaletteAction[];
};

const MOST_SETTINGS = 10;
const SETTINGS_BEFORE_TYPING = 5;

/** What answers a few plain words, in the order in which the arrow keys walk through it. */
export function findPaletteRows(typed: string, source: PaletteSource): PaletteRow[] {
  const query = normaliseSearchText(typed);
  const words = query ? query.split(" ") : [];
  const matches = (...texts: readonly string[]) => {
    const text = normaliseSearchText(texts.join(" "));
    return words.every((word) => text.includes(word));
  };

  const pages = source.pages
    .filter(({ label, description = "", synonyms = [] }) =>
      matches(label, description, ...synonyms),
    )
    .map(
      ({ to, label, description, icon, group }): PaletteRow => ({
        id: `page:${to}`,
        category: "Pages",
        title: label,
        subtitle: group === "later" ? "Not available yet" : (description ?? to),
        icon,
        opens: { path: to },
      }),
    );
  // Views only answer a search: before it they would push the tools out of sight.
  const actions = [
    ...(query ? source.workspaces.map(viewRow) : []),
    ...source.actions.map(actionRow),
  ]
    .filter(({ keywords, row }) => matches(row.title, row.subtitle, keywords))
    .map(({ row }) => row);
  return [...pages, ...findSettings(query, source), ...actions];
}

function findSettings(query: string, { settings, maySet }: PaletteSource): PaletteRow[] {
  const first = maySet ? settings.slice(0, SETTINGS_BEFORE_TYPING) : [];
  const found = query ? searchSettingsIndex(query, settings) : first;
  return found.slice(0, MOST_SETTINGS).map((entry) => {
    const group = SETTINGS_GROUPS.find(({ id }) => id === entry.group);
    const about = group ? `${group.title} · ${entry.summary}` : entry.summary;
    return {
      id: `setting:${entry.id}`,
      category: "Settings",
      title: entry.title,
      subtitle: maySet ? about : `${about} (Requires Settings permission)`,
      icon: entry.icon,
      isLocked: !maySet,
      opens: { path: settingsEntryPath(entry) },
    };
  });
}

function actionRow(action: PaletteAction) {
  const { id, title, subtitle, icon, keywords } = action;
  const row: PaletteRow = {
    id: `act:${id}`,
    category: "Actions & Workspaces",
    title,
    subtitle,
    icon,
    opens: { action },
  };
  return { row, keywords };
}

function viewRow(workspace: WorkspaceDefinition) {
  const { id, label, icon } = workspace;
  const row: PaletteRow = {
    id: `ws:${id}`,
    category: "Actions & Workspaces",
    title: id === "all" ? "View: All functions" : `View workspace: ${label}`,
    subtitle: `Prioritise layout for ${label} (permissions unchanged)`,
    icon,
    opens: { workspace },
  };
  return { row, keywords: `workspace view as ${label} ${id} layout role` };
}
