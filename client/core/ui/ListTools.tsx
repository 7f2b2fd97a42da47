import type { ReactNode } from "react";
import { ViewModeToggle } from "./ViewModeToggle";
import type { ViewMode } from "./view-mode";

type Props = {
  /** What is searched: "Search coupons". */
  label: string;
  placeholder?: string;
  search: string;
  onSearch: (text: string) => void;
  /** What `useViewMode` answers, and its key. */
  view?: { mode: ViewMode; onChange: (mode: ViewMode) => void; key: string; label: string };
  /** Filters, and the button that adds one. */
  children?: ReactNode;
};

/** The row above a list: search, filters, list or cards. */
export function ListTools(props: Props) {
  const { label, placeholder = `${label}…`, search, onSearch, view, children } = props;
  return (
    <div className="flex flex-wrap items-center gap-3">
      <input
        type="search"
        className="input min-w-0 flex-1 basis-28"
        aria-label={label}
        placeholder={placeholder}
        value={search}
        onChange={(event) => onSearch(event.target.value)}
      />
      {children}
      {view && (
        <ViewModeToggle
          value={view.mode}
          onChange={view.onChange}
          preferenceKey={view.key}
          label={view.label}
        />
      )}
    </div>
  );
}
