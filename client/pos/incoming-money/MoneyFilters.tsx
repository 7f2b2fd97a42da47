/*
 * Draws the search field, the status choice and the foldable date and source filters above the
 * payment list. It holds no filter of its own: each control reports just the part that changed,
 * and the parent merges it and hands the new filter back. The search field is the exception,
 * keeping the typed text to itself until typing pauses.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { withCount } from "../../core/counted";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { DATE_RANGES, type MoneyFilter, SOURCE_FILTERS, STATUS_FILTERS } from "./filter";

type Props = {
  filter: MoneyFilter;
  /**
   * Gets only the changed fields, so the caller has to merge them into the filter it holds.
   */
  onChange: (part: Partial<MoneyFilter>) => void;
  /** How many of these filters are in use. */
  activeCount: number;
  /** Unknown while they are being loaded. */
  foundCount?: number;
  isExporting: boolean;
  onExport: () => void;
};

/**
 * What is left in the rest is the export state and its handler. Export is disabled while the count
 * is unknown or zero, and while an export runs.
 */
export function MoneyFilters({ filter, onChange, activeCount, foundCount, ...rest }: Props) {
  // The summary names the range and source, for example "30D · All sources".
  const source = filter.source === "all" ? "All sources" : filter.source.toUpperCase();
  return (
    <div className="flex flex-wrap items-center gap-2" data-meaning="date">
      <SearchField value={filter.search} onChange={(search) => onChange({ search })} />
      <select
        className="input w-auto"
        aria-label="Filter by payment status"
        value={filter.status}
        onChange={(event) => onChange({ status: event.target.value as MoneyFilter["status"] })}
      >
        {STATUS_FILTERS.map(({ id, label }) => (
          <option key={id} value={id}>
            {label}
          </option>
        ))}
      </select>
      <FilterDisclosure
        className="w-full"
        label="Date & source filters"
        icon="filter"
        activeCount={activeCount}
        summary={`${filter.range.toUpperCase()} · ${source}`}
      >
        <div className="flex w-full flex-wrap items-center gap-2">
          <Choices
            label="Date range"
            options={DATE_RANGES}
            value={filter.range}
            onChange={(range) => onChange({ range })}
          />
          {filter.range === "custom" &&
            (["from", "to"] as const).map((end) => (
              <label key={end} className="flex items-center gap-2 text-sm">
                {end === "from" ? "From:" : "To:"}
                <input
                  type="date"
                  className="input w-auto"
                  value={filter[end]}
                  onChange={(event) => onChange({ [end]: event.target.value })}
                />
              </label>
            ))}
          <button
            type="button"
            className="btn btn-sm"
            disabled={!foundCount || rest.isExporting}
            aria-busy={rest.isExporting}
            onClick={rest.onExport}
          >
            {withCount("📥 Export CSV", foundCount)}
          </button>
        </div>
        <Choices
          label="Payment source"
          options={SOURCE_FILTERS}
          value={filter.source}
          onChange={(source) => onChange({ source })}
        />
      </FilterDisclosure>
    </div>
  );
}

const TYPING_PAUSE_MS = 250;

/** Searches once nobody types any more. */
function SearchField({ value, onChange }: { value: string; onChange: (text: string) => void }) {
  // The text on screen runs ahead of the searched value, so letters appear at once.
  const [text, setText] = useState(value);
  // Calls the latest handler without being a dependency of the effect. The parent passes a new
  // function on each render, which would otherwise restart the pause.
  const search = useEffectEvent(onChange);
  useEffect(() => {
    // Nothing to search on the first render, or once the parent has taken over the text.
    if (text === value) return;
    const timer = setTimeout(() => search(text), TYPING_PAUSE_MS);
    // Each further keystroke cancels the pending search. Three letters typed 100 ms apart lead to
    // one search, 250 ms after the last.
    return () => clearTimeout(timer);
  }, [text, value]);
  return (
    <input
      type="search"
      className="input min-w-40 flex-1"
      aria-label="Search payments"
      placeholder="Search Token #, UTR, VPA…"
      value={text}
      onChange={(event) => setText(event.target.value)}
    />
  );
}

/**
 * The type parameter ties the options, the value and the handler together, so a choice reports one
 * of its own ids and not just some string.
 */
type ChoicesProps<T> = {
  label: string;
  options: readonly { id: T; label: string }[];
  value: T;
  onChange: (value: T) => void;
};

function Choices<T extends string>({ label, options, value, onChange }: ChoicesProps<T>) {
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div role="group" aria-label={label} className="flex flex-wrap gap-2">
      {options.map((option) => (
        <button
          key={option.id}
          type="button"
          className={`btn btn-sm ${option.id === value ? "btn-primary" : ""}`}
          aria-pressed={option.id === value}
          onClick={() => onChange(option.id)}
        >
          {option.label}
        </button>
      ))}
    </div>
  );
}
