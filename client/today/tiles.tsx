/*
 * Draws figures and tasks for the digest, each in two shapes: a card and a row. Both shapes take
 * the same plain data object, so a caller can change the layout without reshaping its data. A tone
 * becomes a class through one shared table, and a target becomes a link once `isReachable` from
 * the tools accepts it. A target out of reach costs a tile its link, while its text and figures
 * stay. Whether a row is unfolded is kept by the caller, not here.
 */
import type { ReactNode } from "react";
import { Link } from "react-router";
import { useTools } from "../core/tools";
import { ExpandableListRow } from "../core/ui/ExpandableListRow";
import { Icon } from "../core/ui/Icon";
import type { IconName } from "../core/ui/icon-paths";

/**
 * A tone added here needs its class in `TONES` too: the `Record` there doesn't compile while one
 * is missing.
 */
export type Tone =
  "neutral" | "primary" | "active" | "info" | "loyalty" | "success" | "warning" | "danger";
// Written out, because a name put together at run time has no style.
export const TONES: Record<Tone, string> = {
  neutral: "tone-neutral",
  primary: "tone-primary",
  active: "tone-active",
  info: "tone-info",
  loyalty: "tone-loyalty",
  success: "tone-success",
  warning: "tone-warning",
  danger: "tone-danger",
};

/**
 * Feeds both `DigestStatCard` and `DigestStatRow`. Without a `tone` both fall back to neutral.
 */
export type Stat = {
  label: string;
  value: string | number;
  sub: string;
  icon: IconName;
  tone?: Tone;
  /**
   * May be left out for a figure that leads nowhere. It is treated like a page out of reach: the
   * figure shows without a link.
   */
  to?: string;
};
/**
 * Unlike a `Stat`, a task must name its tone and its target. The target may still be out of reach
 * for this person; then the text stands without its button.
 */
export type Action = {
  icon: IconName;
  tone: Tone;
  title: string;
  badge: string;
  detail: string;
  to: string;
  cta: string;
};

export function IconBadge({ icon, tone }: { icon: IconName; tone: Tone }) {
  return (
    <span className={`grid size-9 shrink-0 place-items-center rounded-xl ${TONES[tone]}`}>
      <Icon name={icon} size={18} />
    </span>
  );
}

/**
 * `label` becomes the accessible name. It is meant for links whose visible text doesn't say where
 * they lead, such as the repeated "Open" in the stat rows.
 */
type LinkProps = { to: string; className?: string; children: ReactNode; label?: string };

/** Leads where the work is done; a page that this person can't open, or that isn't there yet, has no button. */
export function GoTo({ to, className = "btn-sm", children, label }: LinkProps) {
  // The hook stands before the early return, so it runs on each render, as React requires.
  const { isReachable } = useTools();
  if (!isReachable(to)) return null;
  return (
    <Link to={to} aria-label={label} className={`btn shrink-0 ${className}`}>
      {children}
    </Link>
  );
}

export function DigestStatCard({ label, value, sub, icon, tone = "neutral", to }: Stat) {
  const { isReachable } = useTools();
  // Built before the wrapper is chosen, so the linked and the plain card show the same content.
  const content = (
    <>
      <span className="flex items-start justify-between gap-2">
        <span className="font-semibold text-sm">{label}</span>
        <IconBadge icon={icon} tone={tone} />
      </span>
      <span>
        <span className="block font-extrabold text-2xl [overflow-wrap:anywhere]">{value}</span>
        <span className="block text-muted text-sm">{sub}</span>
      </span>
    </>
  );
  const className = "card flex h-full min-h-11 flex-col justify-between gap-3 p-4 text-start";
  // Both wrappers share `className`, so a card without a link keeps its size and layout in the
  // grid; it lacks just the hover and focus styles that would promise a click.
  if (!to || !isReachable(to)) return <div className={className}>{content}</div>;
  return (
    <Link to={to} className={`${className} focus-ring hover:bg-sunk`}>
      {content}
    </Link>
  );
}

/**
 * The link is the button at the end and not the whole row, so it needs a label with the figure's
 * name: a row labelled "Sales" gives "Open: Sales".
 */
export function DigestStatRow({ label, value, sub, icon, tone = "neutral", to }: Stat) {
  const { isReachable } = useTools();
  const open = (
    <>
      <span className="max-sm:hidden">Open</span> <Icon name="arrow-right" size={16} />
    </>
  );
  return (
    <div className="kv-list-row flex min-h-14 items-center gap-3 px-3 py-2">
      <IconBadge icon={icon} tone={tone} />
      <span className="grid min-w-0 flex-1 grid-cols-[1fr_auto] items-center gap-x-3 max-sm:grid-cols-[1fr_fit-content(7rem)]">
        <span className="font-bold max-sm:col-span-2 sm:truncate">{label}</span>
        <strong className="text-end max-sm:order-last sm:row-span-2" data-meaning="state">
          {value}
        </strong>
        <span className="text-muted text-sm sm:truncate">{sub}</span>
      </span>
      {to && isReachable(to) ? (
        <GoTo to={to} label={`Open: ${label}`}>
          {open}
        </GoTo>
      ) : (
        // Its place stays free, so that all figures stand on one edge.
        <span aria-hidden className="btn btn-sm invisible">
          {open}
        </span>
      )}
    </div>
  );
}

/**
 * Goes through `GoTo`, so it draws nothing when the page is out of reach. The card and the row
 * need no check of their own.
 */
const ActionLink = ({ to, cta }: Pick<Action, "to" | "cta">) => (
  <GoTo to={to}>
    {cta} <Icon name="arrow-right" size={16} />
  </GoTo>
);

/**
 * The text block asks for a base width and may grow; when the line is too narrow for it and the
 * button together, the button wraps below instead of squeezing the text.
 */
export function DigestActionCard({ icon, tone, title, badge, detail, to, cta }: Action) {
  return (
    <div className="card flex flex-wrap items-center gap-3 border border-line p-4">
      <IconBadge icon={icon} tone={tone} />
      <div className="min-w-0 flex-1 basis-48">
        <p className="flex flex-wrap items-center gap-x-2 gap-y-1 font-bold">
          {title}{" "}
          <span data-meaning="state" className={`chip ${TONES[tone]}`}>
            {badge}
          </span>
        </p>
        <p className="text-muted text-sm">{detail}</p>
      </div>
      <ActionLink to={to} cta={cta} />
    </div>
  );
}

/**
 * The caller holds this state, which lets it fold several rows together or remember them.
 */
type Unfolding = { open: boolean; onToggle: () => void };

/**
 * `detail` appears twice on purpose: cut to one line in the summary, and in full in the part that
 * unfolds. The action is handed over apart from the summary.
 */
export function DigestActionRow({
  icon,
  tone,
  title,
  badge,
  detail,
  to,
  cta,
  open,
  onToggle,
}: Action & Unfolding) {
  return (
    <ExpandableListRow
      open={open}
      onToggle={onToggle}
      toggleLabel={`Toggle ${title} details`}
      summary={
        <span className="flex items-center gap-3">
          <IconBadge icon={icon} tone={tone} />
          <span className="min-w-0 flex-1">
            <span className="flex flex-wrap items-center gap-x-2 gap-y-0.5 font-bold">
              {title}{" "}
              <span data-meaning="state" className={`chip ${TONES[tone]}`}>
                {badge}
              </span>
            </span>
            <span className="block truncate text-muted text-sm">{detail}</span>
          </span>
        </span>
      }
      actions={<ActionLink to={to} cta={cta} />}
    >
      <p className="text-sm">{detail}</p>
    </ExpandableListRow>
  );
}
