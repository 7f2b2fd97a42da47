import type { FranchiseConsoleData } from "./data";

type List = keyof FranchiseConsoleData;
type Inputs = Pick<FranchiseConsoleData, "unread">;
type Figure = { label: string; value: string; hint: string };

export const isUnread = ({ unread }: Inputs, lists: readonly List[]) =>
  lists.some((list) => unread.includes(list));

/** A figure that is added up from these lists: empty, and no 0, while one of them is missing. */
export const knownFigure = (inputs: Inputs, lists: readonly List[], figure: Figure): Figure =>
  isUnread(inputs, lists) ? { ...figure, value: "—", hint: "" } : figure;

/** Over a console of which something is missing. */
export function UnreadNote({ onRetry }: { onRetry: () => void }) {
  return (
    <div
      role="status"
      className="tone-warning flex flex-wrap items-center gap-3 rounded-2xl px-4 py-2 text-sm"
    >
      <p className="min-w-0 flex-1 basis-60">
        Some records can't be read right now. Their figures are missing, or older than the others.
      </p>
      <button type="button" className="btn btn-sm" onClick={onRetry}>
        Try again
      </button>
    </div>
  );
}
