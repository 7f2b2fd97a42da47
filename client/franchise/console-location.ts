/**
 * Turns the tab and sub values of an address into a section and sub-view of the head office's
 * console. parseFranchiseTab trims and lowercases both values, looks the tab up in a fixed table,
 * and accepts the sub-view only if that entry lists it.
 */
export type FranchiseSection =
  "health" | "outlets" | "menu" | "supplies" | "standards" | "finance" | "growth";

type Place = {
  section: FranchiseSection;
  /** Without a match among `subs`, the section opens here. */
  sub: string;
  subs?: readonly string[];
};

const PLACES: Record<string, Place> = {
  outlets: { section: "outlets", sub: "outlets", subs: ["policies"] },
  menu: { section: "menu", sub: "menu", subs: ["marketing"] },
  marketing: { section: "menu", sub: "marketing" },
  supplies: { section: "supplies", sub: "supply", subs: ["equipment"] },
  supply: { section: "supplies", sub: "supply" },
  equipment: { section: "supplies", sub: "equipment" },
  standards: { section: "standards", sub: "audits", subs: ["sops", "academy"] },
  audits: { section: "standards", sub: "audits" },
  sops: { section: "standards", sub: "sops" },
  academy: { section: "standards", sub: "academy" },
  finance: { section: "finance", sub: "billing" },
  billing: { section: "finance", sub: "billing" },
  growth: { section: "growth", sub: "expansion" },
  expansion: { section: "growth", sub: "expansion" },
};

/** Where in the head office's console an address points; older links name a sub-view as their tab. */
export function parseFranchiseTab(tab?: string | null, sub?: string | null) {
  const key = (tab ?? "").trim().toLowerCase();
  // The own-property check keeps inherited names out: a plain index with the tab "constructor"
  // would find a function of Object.prototype and take it for a place.
  const place = Object.hasOwn(PLACES, key) ? PLACES[key] : undefined;
  if (!place) return { section: "health" as FranchiseSection, sub: "overview" };
  const wanted = (sub ?? "").trim().toLowerCase();
  // Tab "standards" with sub "sops" gives standards/sops, with an unknown sub standards/audits. An
  // entry without `subs`, such as "marketing", ignores the sub altogether.
  return { section: place.section, sub: place.subs?.includes(wanted) ? wanted : place.sub };
}
