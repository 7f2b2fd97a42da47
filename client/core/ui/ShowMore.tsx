/** What `useInfiniteQuery` answered, or what stands for it where all is read at once and shown in parts. */
type Pages = {
  hasNextPage?: boolean;
  isFetchingNextPage?: boolean;
  fetchNextPage?: () => unknown;
};
/** What `useQuery` or `useInfiniteQuery` answered. */
export type ListQuery = Pages & { isPending: boolean; error: unknown; refetch: () => unknown };

/** Below a list of which there is more. */
export function ShowMore({ query }: { query: Pages }) {
  if (!query.hasNextPage) return null;
  return (
    <button
      type="button"
      className="btn justify-self-center"
      disabled={query.isFetchingNextPage}
      onClick={() => query.fetchNextPage?.()}
    >
      Show more
    </button>
  );
}
