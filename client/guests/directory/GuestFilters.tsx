/*
 * Draws the controls that narrow and sort the guest list. Neither set of filters keeps state: the
 * criteria come from the parent, and each control answers with a patch of the one field it
 * changed, for the parent to merge. Both sets can be on screen together and stay in step because
 * they read the same criteria. Period, channel and sort share one dropdown component in the first
 * set.
 */
import { Field } from "../../core/forms/Field";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import type { ChannelFilter, Criteria, Period, Scope, SortKey } from "../profiles/filter";
import { EVERY_VISITOR } from "../profiles/filter";

/**
 * The label of the chosen scope also serves as the summary of the filter disclosure.
 */
const SCOPES: { value: Scope; label: string }[] = [
  { value: "visited_only", label: "✅ Visited" },
  { value: "all", label: "📋 All Profiles" },
  { value: "vip", label: "🌟 VIP" },
  { value: "regular", label: "🔁 Regulars" },
  { value: "first_time", label: "🌱 First-time" },
  { value: "lapsed", label: "⚠️ Lapsed" },
];
/**
 * Typed as a Record, so a period without a label fails to compile. Choice lists the options in the
 * order of these keys. A key such as 30days keeps its place, whereas one that is a bare whole
 * number would move to the front.
 */
const PERIODS: Record<Period, string> = {
  all: "📅 All Time",
  today: "📅 Today",
  yesterday: "📅 Yesterday",
  week: "📅 Last 7 Days",
  month: "📅 This Month",
  "30days": "📅 Last 30 Days",
  "90days": "📅 Last 90 Days",
  custom: "📅 Custom Dates",
};
const CHANNELS: Record<ChannelFilter, string> = {
  all: "🍽️ All Channels",
  dine_in: "🍽️ Dine-In / QR",
  takeaway: "🥡 Takeaway",
  delivery: "🛵 Delivery",
  partners: "📱 Delivery partners",
};
const SORTS: Record<SortKey, string> = {
  recent: "⏱️ Recent Visit",
  spend: "💰 Highest Spend",
  visits: "🔁 Most Visits",
  name: "🔤 Name (A-Z)",
};

type Props = { criteria: Criteria; onChange: (patch: Partial<Criteria>) => void };

/**
 * The two date fields appear just while the period is custom. Their values stay in the criteria
 * when another period is picked, because that patch carries the period alone.
 */
export function GuestFilters({ criteria, onChange }: Props) {
  // Counts the choices that differ from the starting criteria: a changed period and a changed sort
  // give 2. The search text and the two dates are not counted.
  const chosen = (["scope", "period", "channel", "sort"] as const).filter(
    (key) => criteria[key] !== EVERY_VISITOR[key],
  );
  return (
    <FilterDisclosure
      label="Filters & sort"
      activeCount={chosen.length}
      summary={SCOPES.find(({ value }) => value === criteria.scope)?.label}
    >
      <SegmentedButtons
        label="Scope & Tier"
        options={SCOPES}
        value={criteria.scope}
        onChange={(scope) => onChange({ scope })}
      />
      <div className="grid min-w-0 gap-2 sm:grid-cols-3 lg:flex-[1_1_31rem]">
        <Choice
          label="Visiting Period"
          options={PERIODS}
          value={criteria.period}
          onChange={(period) => onChange({ period })}
        />
        <Choice
          label="Channel Filter"
          options={CHANNELS}
          value={criteria.channel}
          onChange={(channel) => onChange({ channel })}
        />
        <Choice
          label="Sort by"
          options={SORTS}
          value={criteria.sort}
          onChange={(sort) => onChange({ sort })}
        />
      </div>
      {criteria.period === "custom" && (
        <div className="grid grid-cols-2 gap-2 sm:max-w-md">
          <Field
            label="From Date:"
            type="date"
            value={criteria.from}
            onChange={(event) => onChange({ from: event.target.value })}
          />
          <Field
            label="To Date:"
            type="date"
            value={criteria.to}
            onChange={(event) => onChange({ to: event.target.value })}
          />
        </div>
      )}
    </FilterDisclosure>
  );
}

/**
 * A list, unlike the Record above, is not checked for gaps: a new Period would compile without
 * getting a button here.
 */
const MORE_PERIODS: { value: Period; label: string }[] = [
  { value: "all", label: "All Time" },
  { value: "today", label: "Today" },
  { value: "yesterday", label: "Yesterday" },
  { value: "week", label: "Last 7 Days" },
  { value: "month", label: "This Month" },
  { value: "30days", label: "Last 30 Days" },
  { value: "90days", label: "Last 90 Days" },
  { value: "custom", label: "📅 Custom Range" },
];
const MORE_SCOPES: { value: Scope; label: string }[] = [
  { value: "visited_only", label: "✅ Visited Venue" },
  { value: "all", label: "📋 All Venue Profiles" },
  { value: "vip", label: "🌟 VIP" },
  { value: "regular", label: "🔁 Regulars (3+)" },
  { value: "first_time", label: "🌱 First-time" },
  { value: "lapsed", label: "⚠️ Lapsed" },
];

/** The same two choices with every answer in sight, for who switches between them all day. */
export function MoreGuestFilters({ criteria, onChange }: Props) {
  // Picking custom here makes the date fields appear in GuestFilters, which reads the same period;
  // this panel has none of its own.
  return (
    <div className="card grid gap-3 max-sm:hidden">
      <div data-meaning="date" className="flex flex-wrap items-center gap-3">
        <strong className="text-sm">Visiting Period:</strong>
        <SegmentedButtons
          label="All visiting periods"
          options={MORE_PERIODS}
          value={criteria.period}
          onChange={(period) => onChange({ period })}
        />
      </div>
      <div className="flex flex-wrap items-center gap-3">
        <strong className="text-sm">Scope & Tier:</strong>
        <SegmentedButtons
          label="All scopes and tiers"
          options={MORE_SCOPES}
          value={criteria.scope}
          onChange={(scope) => onChange({ scope })}
        />
      </div>
    </div>
  );
}

/**
 * Value ties the parts together: the keys of options, the current value and what onChange reports
 * belong to one union of strings.
 */
type ChoiceProps<Value extends string> = {
  label: string;
  options: Record<Value, string>;
  value: Value;
  onChange: (value: Value) => void;
};

/**
 * The DOM reports a plain string; the cast holds because each option's value is a key of options.
 */
function Choice<Value extends string>({ label, options, value, onChange }: ChoiceProps<Value>) {
  return (
    <select
      className="input"
      aria-label={label}
      value={value}
      onChange={(event) => onChange(event.target.value as Value)}
    >
      {Object.entries<string>(options).map(([key, text]) => (
        <option key={key} value={key}>
          {text}
        </option>
      ))}
    </select>
  );
}
