import type { TableView } from "./room-view";

/** What a table is to a party that looks for one: its rings and what its tile says follow from it. */
export type TableRole = "leaves" | "takes party" | "takes waiting party";

/** While somebody looks for a table, a tap on the map answers that, and opens nothing. */
export type TablePick = {
  /** Whom it is for. Somebody else brings the map into view again. */
  party: string;
  /** Keeps its identity as long as its answers stay, so that a large room isn't drawn anew. */
  roleOf: (view: TableView) => TableRole | undefined;
  pick: (view: TableView) => void;
};
