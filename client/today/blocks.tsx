/*
 * Provides the three building blocks of the Today views: figures, link buttons and lists of
 * entries. The view mode from useToday decides whether figures and lists become cards or folding
 * sections. The blocks keep no state: the folding of sections and rows lives in the context and is
 * found by id, so ids have to stay unique within a view. Callers sort and cut their entries
 * beforehand, and the blocks show them as they come.
 */
import type { ReactNode } from "react";
import { CollapsibleSection } from "../core/ui/CollapsibleSection";
import { ExpandableListRow } from "../core/ui/ExpandableListRow";
import { Icon } from "../core/ui/Icon";
import type { IconName } from "../core/ui/icon-paths";
import { DigestStatCard, DigestStatRow, GoTo, type Stat, TONES, type Tone } from "./tiles";
import { useToday } from "./today";

/** The figures at the top of a view: rows of a section, or a grid of cards. */
export function Summary({ id, title, stats }: { id: string; title: string; stats: Stat[] }) {
  // Cards are always open, so id matters in list mode alone.
  const { mode, sections } = useToday();
  if (mode === "cards") {
    // Two or three figures get as many columns, any other number gets four: the waiter's 3 give
    // lg:grid-cols-3, the kitchen's 4 take the fallback. The class names are written out whole
    // because Tailwind finds them by scanning the source and would miss ones put together at run
    // time.
    const columns = { 2: "lg:grid-cols-2", 3: "lg:grid-cols-3" }[stats.length] ?? "lg:grid-cols-4";
    return (
      <section aria-label={title} className={`grid gap-3 sm:grid-cols-2 ${columns}`}>
        {stats.map((stat) => (
          <DigestStatCard key={stat.label} {...stat} />
        ))}
      </section>
    );
  }
  // The count is the number of figures in the section, not a sum of their values. Labels serve as
  // keys, so they must differ within one Summary.
  return (
    <CollapsibleSection
      title={title}
      count={stats.length}
      open={sections.isOpen(id)}
      onToggle={() => sections.toggle(id)}
      bodyClassName="kv-list grid-cols-1 px-3 pb-3"
    >
      {stats.map((stat) => (
        <DigestStatRow key={stat.label} {...stat} />
      ))}
    </CollapsibleSection>
  );
}

/** Big buttons to where the work of this view is done; the first one leads. */
export function Ways({ ways }: { ways: { to: string; icon: IconName; label: string }[] }) {
  // The target is the key, so two buttons of a view can't share one. Their order matters: the
  // place in the array alone makes a button the primary one.
  return (
    <nav aria-label="Go to" className="flex flex-wrap gap-2">
      {ways.map(({ to, icon, label }, place) => (
        <GoTo key={to} to={to} className={place === 0 ? "btn-primary btn-op" : "btn-op"}>
          <Icon name={icon} size={18} /> {label}
        </GoTo>
      ))}
    </nav>
  );
}

/**
 * Describes one waiting thing for both layouts. Cards show title, line, target and button text;
 * amount, details and toggleLabel appear in list mode alone.
 */
export type Entry = {
  /**
   * React key and name of the unfolded row at once, hence the prefixes such as "call-" that the
   * views put before it.
   */
  id: string;
  title: string;
  /**
   * The text is the key, so it must not repeat within an entry.
   */
  chips?: { text: string; tone: Tone }[];
  line: string;
  /** Where the cards say it differently. */
  card?: { title?: string; line?: string };
  amount?: string;
  /**
   * Rendered inside a paragraph, so it may hold inline elements but no blocks such as a div.
   */
  details: ReactNode;
  toggleLabel: string;
  to: string;
  cta: string;
};
/**
 * Has count apart from entries because callers cut the list: 20 orders may come as count 20 with
 * 12 entries.
 */
type EntriesProps = {
  id: string;
  title: string;
  /** Of all entries; the list may end earlier. */
  count: number;
  entries: Entry[];
  link?: { to: string; label: string };
  /**
   * Also placed in a paragraph, and shown by count, not by the length of entries.
   */
  empty: ReactNode;
  emptyTone?: Tone;
};

/** A list of what waits for somebody, each with the button that takes care of it. */
export function Entries(props: EntriesProps) {
  const { id, title, count, entries, link, empty, emptyTone = "neutral" } = props;
  const { mode, sections, rows } = useToday();
  // Becomes false when there is something to list, and React renders false as nothing.
  const nothing = count === 0 && (
    <p className={`rounded-xl p-4 text-sm ${TONES[emptyTone]}`}>{empty}</p>
  );
  // Built once for both layouts; without a link it is undefined and leaves no gap.
  const way = link && (
    <GoTo to={link.to} className="btn-ghost btn-sm">
      {link.label}
    </GoTo>
  );
  // Here an entry's own card texts go before the general ones, each by itself. A card title also
  // drops the chips, so whatever they say has to be in the card's texts.
  if (mode === "cards") {
    return (
      <section className="card grid content-start gap-2 p-4">
        <header className="flex items-center justify-between gap-2">
          <h2 className="kv-section-title">
            {title} ({count})
          </h2>
          {way}
        </header>
        {nothing}
        {entries.map((entry) => (
          <div
            key={entry.id}
            className="flex flex-wrap items-center gap-3 rounded-xl border border-line px-3 py-2"
          >
            <div className="min-w-0 flex-1 basis-36">
              <p className="flex flex-wrap items-center gap-2 font-bold">
                {entry.card?.title ?? entry.title}
                {!entry.card?.title && <Chips chips={entry.chips} />}
              </p>
              <p className="truncate text-muted text-sm">{entry.card?.line ?? entry.line}</p>
            </div>
            <GoTo to={entry.to}>{entry.cta}</GoTo>
          </div>
        ))}
      </section>
    );
  }
  // The wrapper around the link is made only if there is one, otherwise an empty padded span would
  // remain in the header.
  return (
    <CollapsibleSection
      title={title}
      count={count}
      headerRight={way && <span className="pe-3">{way}</span>}
      open={sections.isOpen(id)}
      onToggle={() => sections.toggle(id)}
      bodyClassName="kv-list grid-cols-1 px-3 pb-3"
    >
      {nothing}
      {entries.map((entry) => (
        <ExpandableListRow
          key={entry.id}
          open={rows.isExpanded(entry.id)}
          onToggle={() => rows.toggleRow(entry.id)}
          toggleLabel={entry.toggleLabel}
          summary={
            <span className="block">
              <span className="flex flex-wrap items-center gap-x-2 gap-y-0.5 font-bold">
                {entry.title} <Chips chips={entry.chips} />
              </span>
              <span className="block truncate text-muted text-sm">{entry.line}</span>
            </span>
          }
          amount={entry.amount}
          actions={<GoTo to={entry.to}>{entry.cta}</GoTo>}
        >
          <p className="text-sm">{entry.details}</p>
        </ExpandableListRow>
      ))}
    </CollapsibleSection>
  );
}

/**
 * An entry without chips falls back to an empty array and renders nothing.
 */
const Chips = ({ chips = [] }: Pick<Entry, "chips">) =>
  chips.map(({ text, tone }) => (
    <span key={text} className={`chip ${TONES[tone]}`}>
      {text}
    </span>
  ));
