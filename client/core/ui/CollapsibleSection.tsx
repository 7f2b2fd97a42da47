/*
 * Draws a titled section whose header button folds and unfolds its body. The section holds no open
 * state of its own: a press calls `onToggle`, and the caller answers with a new `open`.
 */
import { type ReactNode, useId } from "react";
import { Chevron } from "./Chevron";

type Props = {
  title: string;
  /**
   * Zero is shown as well, because the check is for a number and not for a truthy value.
   */
  count?: number;
  subtitle?: ReactNode;
  /**
   * Any CSS colour; it fills a dot before the title, and without it there is no dot.
   */
  accentColor?: string;
  icon?: ReactNode;
  badges?: ReactNode;
  /** Stands beside the toggle, so its controls never fold the section. */
  headerRight?: ReactNode;
  open: boolean;
  onToggle: () => void;
  children: ReactNode;
  className?: string;
  bodyClassName?: string;
  testId?: string;
};

export function CollapsibleSection({
  title,
  count,
  subtitle,
  accentColor,
  icon,
  badges,
  headerRight,
  open,
  onToggle,
  children,
  className = "",
  bodyClassName = "px-4 pt-1 pb-4",
  testId,
}: Props) {
  // Ties the button to the body for screen readers. A folded section has no body in the document,
  // so the button then names none.
  const bodyId = useId();
  // Folding removes the children from the tree, so whatever state they hold themselves is lost;
  // what must survive belongs in the caller.
  return (
    <section className={`kv-collapsible-section ${className}`} data-testid={testId}>
      <div className="kv-collapsible-header">
        <button
          type="button"
          className="flex min-h-(--kv-section-head,3.5rem) min-w-0 flex-1 items-center gap-3 py-(--kv-section-pad,0.5rem) ps-4 text-start -outline-offset-3"
          aria-expanded={open}
          aria-controls={open ? bodyId : undefined}
          onClick={onToggle}
        >
          {accentColor && (
            <span
              className="size-3.5 shrink-0 rounded-full"
              style={{ backgroundColor: accentColor }}
            />
          )}
          {icon}
          <span className="min-w-0 flex-1">
            <span className="flex items-center gap-2">
              <span className="truncate font-extrabold">{title}</span>
              {typeof count === "number" && <span className="chip">{count}</span>}
              {badges}
            </span>
            {subtitle && <span className="block text-muted text-sm">{subtitle}</span>}
          </span>
          <span className="kv-expand-btn">
            <Chevron open={open} />
          </span>
        </button>
        {headerRight}
      </div>
      {open && (
        <div id={bodyId} className={bodyClassName}>
          {children}
        </div>
      )}
    </section>
  );
}
