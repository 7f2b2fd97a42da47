/*
 * Turns what is typed into the palette's list of rows. `readSearch` normalises the text and
 * returns two tests: `isAnsweredBy` decides whether a page, view or action is listed, and `fitOf`
 * how well it answers. Settings are picked by `searchSettingsIndex` instead and use both tests
 * only for their fit. Pages are the one group sorted by fit within itself; the three groups then
 * follow each other by their best row. Nothing is opened here: `opens` tells the caller what a row
 * leads to.
 */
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
import type { PalettePlace } from "./places";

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
  /** Parts of these pages; like views, they only answer a search. */
  places: readonly PalettePlace[];
  /** The areas that this restaurant has; none outside one. */
  settings: readonly SettingsSearchEntry[];
  /**
   * False locks the settings that a search finds, and leaves settings out until something is
   * typed.
   */
  maySet: boolean;
  workspaces: readonly WorkspaceDefinition[];
  actions: readonly PaletteAction[];
  /** Whoever reads the screens in Korean also types Korean; English words always count. */
  language: string;
};

type Place = Omit<NavEntry, "color" | "group">;

const MOST_SETTINGS = 10;
const SETTINGS_BEFORE_TYPING = 5;

/** What answers a few plain words, in the order in which the arrow keys walk through it. */
export function findPaletteRows(typed: string, source: PaletteSource): PaletteRow[] {
  const search = readSearch(typed, source.language);
  // A place that is also a page would otherwise be listed twice under one id, since both ids are
  // "page:" plus `to`.
  const known = new Set(source.pages.map(({ to }) => to));
  const places: readonly Place[] = search.query
    ? source.places.filter(({ to }) => !known.has(to))
    : [];
  const pages = [...source.pages, ...places]
    .filter(({ label, description = "", synonyms = [] }) =>
      search.isAnsweredBy([label, description, ...synonyms]),
    )
    .map(
      ({ to, label, description, icon, synonyms }): Found => ({
        row: {
          id: `page:${to}`,
          category: "Pages",
          title: label,
          subtitle: description ?? to,
          icon,
          opens: { path: to },
        },
        fit: search.fitOf(label, synonyms),
      }),
    );
  // Views only answer a search: before it they would push the tools out of sight.
  const actions = [
    ...(search.query ? source.workspaces.map(viewRow) : []),
    ...source.actions.map(actionRow),
  ]
    .filter(({ keywords, row }) => search.isAnsweredBy([row.title, row.subtitle, keywords]))
    .map(({ row }): Found => ({ row, fit: search.fitOf(row.title) }));
  const settings = findSettings(search, source);

  // `sort` works in place on the array that filter and map have just made, so `source.pages` keeps
  // its order. Rows of equal fit stay in the order of the navigation.
  const byFit = pages.sort((one, other) => placeOf(one) - placeOf(other));
  // "printer" is the setting of that name, not the page that mentions printers.
  return [byFit, settings, actions]
    .sort((one, other) => bestOf(one) - bestOf(other))
    .flatMap((group) => group.map(({ row }) => row));
}

/** How well a row answers, the best first. */
const FITS = ["named", "meant", "mentioned", "partly", "locked"] as const;
type Fit = (typeof FITS)[number];
type Found = { row: PaletteRow; fit: Fit };
const placeOf = ({ fit }: Found) => FITS.indexOf(fit);
/**
 * Lower is better, and an empty group gets 5, behind each real fit. With pages at best "mentioned"
 * (2), settings "named" (0) and actions "mentioned" (2), the order is settings, pages, actions: a
 * tie keeps the order given.
 */
const bestOf = (group: readonly Found[]) => Math.min(FITS.length, ...group.map(placeOf));

type Search = ReturnType<typeof readSearch>;

function readSearch(typed: string, language: string) {
  const query = normaliseSearchText(typed);
  // Nothing typed means no words, so `every` in `isAnsweredBy` holds and each row passes.
  const words = query ? query.split(" ") : [];
  const inBothLanguages = (texts: readonly string[]) => [
    ...texts,
    ...texts.map((text) => translateText(text, language)),
  ];
  return {
    query,
    isAnsweredBy(texts: readonly string[]) {
      const text = normaliseSearchText(inBothLanguages(texts).join(" "));
      return words.every((word) => text.includes(word));
    },
    // Compares the whole query with the start of a text, while `isAnsweredBy` goes word by word.
    // "dark mode" lies inside the title of the display action, so that row is "mentioned", not
    // "named". An empty query begins any title, so before typing the rows are all "named".
    fitOf(title: string, synonyms: readonly string[] = []): Fit {
      const begins = (text: string) => normaliseSearchText(text).startsWith(query);
      if (inBothLanguages([title]).some(begins)) return "named";
      return inBothLanguages(synonyms).some(begins) ? "meant" : "mentioned";
    },
  };
}

/**
 * Keeps the order that `searchSettingsIndex` returns, or that of the settings list before typing.
 * One strong match further down still lifts the whole group.
 */
function findSettings(search: Search, source: PaletteSource): Found[] {
  const { settings, maySet, language } = source;
  const first = maySet ? settings.slice(0, SETTINGS_BEFORE_TYPING) : [];
  const found = search.query ? searchSettingsIndex(search.query, settings, language) : first;
  return found.slice(0, MOST_SETTINGS).map((entry) => {
    const { id, title, summary, synonyms, icon } = entry;
    const group = SETTINGS_GROUPS.find(({ id }) => id === entry.group);
    const about = group ? `${group.title} · ${summary}` : summary;
    const row: PaletteRow = {
      id: `setting:${id}`,
      category: "Settings",
      title,
      subtitle: maySet ? about : `${about} (Requires Settings permission)`,
      icon,
      isLocked: !maySet,
      opens: { path: settingsEntryPath(entry) },
    };
    // Returns before the fit is measured, so even an exact title can't bring a locked setting
    // forward.
    if (!maySet) return { row, fit: "locked" };
    // `searchSettingsIndex` decides what is listed. An entry whose title, summary and synonyms
    // lack one of the words stays in the list, but counts as "partly", behind "mentioned".
    const hasAllWords = search.isAnsweredBy([title, summary, ...synonyms]);
    return { row, fit: hasAllWords ? search.fitOf(title, synonyms) : "partly" };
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
  // The title starts with "View", so for a view labelled "Waiter" the query "waiter" gives
  // "mentioned", not "named".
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
