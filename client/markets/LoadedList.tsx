import { type QueryKey, useQuery } from "@tanstack/react-query";
import { type ReactNode, useMemo } from "react";
import { ErrorState } from "../core/ui/ErrorState";
import { LongList } from "../core/ui/LongList";

const PAGE = 24;

type Props<Row> = {
  /** How many rows there are, loaded or not. */
  count: number;
  /** Names the list; its pages are kept below it. */
  queryKey: QueryKey;
  read: (skip: number, limit: number) => Promise<Row[]>;
  children: (row: Row) => ReactNode;
  className?: string;
  /** As of `LongList`. */
  itemHeight: number;
};

/** A list of thousands, of which only what comes into view is loaded. */
export function LoadedList<Row>({ count, className, itemHeight, ...list }: Props<Row>) {
  const places = useMemo(() => Array.from({ length: count }, (_, place) => place), [count]);
  return (
    <LongList items={places} className={className} itemHeight={itemHeight}>
      {(place) => <Place key={place} place={place} height={itemHeight} {...list} />}
    </LongList>
  );
}

type PlaceProps<Row> = Pick<Props<Row>, "queryKey" | "read" | "children"> & {
  place: number;
  height: number;
};

function Place<Row>({ place, height, queryKey, read, children }: PlaceProps<Row>) {
  const page = Math.floor(place / PAGE);
  const { data, error, refetch } = useQuery({
    queryKey: [...queryKey, page],
    queryFn: () => read(page * PAGE, PAGE),
  });
  if (data) {
    // What was sold or taken away since it was counted.
    const row = data[place % PAGE];
    return row === undefined ? null : children(row);
  }
  if (error) return place % PAGE === 0 && <ErrorState error={error} onRetry={refetch} />;
  return <div className="pulse-soft rounded-2xl bg-line/60" style={{ height }} />;
}
