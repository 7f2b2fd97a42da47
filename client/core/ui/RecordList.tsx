import { Fragment, type ReactNode } from "react";
import { ErrorState } from "./ErrorState";
import { LoadingRows } from "./LoadingRows";
import { type ListQuery, ShowMore } from "./ShowMore";
import type { ViewMode } from "./view-mode";

type Props<Item> = {
  query: ListQuery;
  /** Those that search and filters left. */
  items: readonly Item[];
  /** Shown while there are none at all, usually an `EmptyState`. */
  empty: ReactNode;
  /** Whether a search or filter can be what hides them. */
  isFiltered?: boolean;
  nothingFound?: string;
  viewMode?: ViewMode;
  /** An `ExpandableListRow`, or a `kv-list-row`. */
  row: (item: Item) => ReactNode;
  /** A `card`; without it the list has no other view. */
  card?: (item: Item) => ReactNode;
  cardsClass?: string;
};

/** The records of a screen, in the state that they are in: loading, refused, none yet, none found, or there. */
export function RecordList<Item extends { id: string | number }>(props: Props<Item>) {
  const { query, items, empty, isFiltered, viewMode = "list", row, card } = props;
  const {
    nothingFound = "Nothing here is like this.",
    cardsClass = "sm:grid-cols-2 xl:grid-cols-3",
  } = props;
  if (query.isPending) return <LoadingRows />;
  // What was read before stays in sight while the network is away.
  if (query.error && items.length === 0) {
    return <ErrorState error={query.error} onRetry={query.refetch} />;
  }
  if (items.length === 0) {
    return isFiltered ? <p className="py-8 text-center text-muted">{nothingFound}</p> : empty;
  }
  const draw = viewMode === "cards" && card ? card : row;
  return (
    <>
      <div className={draw === row ? "kv-list" : `grid gap-3 ${cardsClass}`}>
        {items.map((item) => (
          <Fragment key={item.id}>{draw(item)}</Fragment>
        ))}
      </div>
      <ShowMore query={query} />
    </>
  );
}
