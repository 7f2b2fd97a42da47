import type { ReactNode } from "react";
import { ErrorState } from "./ErrorState";
import { LoadingRows } from "./LoadingRows";

type Props<Data> = {
  query: { data: Data | undefined; error: unknown; refetch: () => unknown };
  children: (data: Data) => ReactNode;
};

/**
 * For a form: drawn once what it changes has been read, so that nothing that is typed gets written over. When a later
 * reading fails, it stays.
 */
export function WhenRead<Data>({ query, children }: Props<Data>) {
  const { data, error, refetch } = query;
  if (data !== undefined) return children(data);
  return error ? <ErrorState error={error} onRetry={refetch} /> : <LoadingRows />;
}
