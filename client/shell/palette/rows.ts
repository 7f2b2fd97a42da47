import { translateText } from "../../core/language/translate-text";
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
  /** Whoever reads the screens in Korean also types Korean; English words always count. */
  language: string;
};

const LATER = "Not available yet";
const MOST_SETTINGS = 10;
const SETTINGS_BEFORE_TYPING = 5;

/** What answers a few plain words, in the order in which the arrow keys walk through it. */
export function findPaletteRows(typed: string, source: PaletteSource): PaletteRow[] {
  const query = normaliseSearchText(typed);
  const words = query ? query.split(" ") : [];
  const translate = (text: string) => translateText(text, source.language);
  const matches = (...texts: readonly string[]) => {
    const text = normaliseSearchText([...texts, ...texts.map(translate)].join(" "));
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
        subtitle: group === "later" ? LATER : (description ?? to),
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
  const others = [...findSettings(query, source), ...actions];
  // Who types "help" and taps Enter wants no page that is still to come.
  const isLater = ({ subtitle }: PaletteRow) => subtitle === LATER;
  const shown = pages.some((page) => !isLater(page)) || others.length > 0;
  return [...(shown ? pages.filter((page) => !isLater(page)) : pages), ...others];
}

function findSettings(query: string, source: PaletteSource): PaletteRow[] {
  const { settings, maySet, language } = source;
  const first = maySet ? settings.slice(0, SETTINGS_BEFORE_TYPING) : [];
  const inBothLanguages = (entry: SettingsSearchEntry) => {
    const title = translateText(entry.title, language);
    return title === entry.title ? entry : { ...entry, synonyms: [...entry.synonyms, title] };
  };
  const found = query ? searchSettingsIndex(query, settings.map(inBothLanguages)) : first;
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
