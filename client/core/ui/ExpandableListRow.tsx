import { type ReactNode, useId } from "react";
import { Chevron } from "./Chevron";

type Props = {
  summary: ReactNode;
  /** A sum. All of a list stand on one right edge, whatever else their rows hold. */
  amount?: ReactNode;
  /** What the sum is, or for how much: it stands below, where it moves no digit. */
  amountNote?: ReactNode;
  actions?: ReactNode;
  /** The details; without them the row does not unfold. */
  children?: ReactNode;
  open: boolean;
  onToggle: () => void;
  toggleLabel?: string;
  accentColor?: string;
  /** `[--row-summary:14rem]`: a summary that needs this much room has sum and actions below it on a phone. */
  className?: string;
  detailClassName?: string;
  testId?: string;
};

export function ExpandableListRow({
  summary,
  amount,
  amountNote,
  actions,
  children,
  open,
  onToggle,
  toggleLabel = "Toggle details",
  accentColor,
  className = "",
  detailClassName = "",
  testId,
}: Props) {
  const detailId = useId();
  const hasDetails = Boolean(children);
  const isOpen = hasDetails && open;
  const toggle = {
    type: "button",
    "aria-expanded": isOpen,
    "aria-controls": isOpen ? detailId : undefined,
    onClick: onToggle,
  } as const;

  const chevron = hasDetails && (
    <button
      {...toggle}
      className="kv-expand-btn relative"
      aria-label={toggleLabel}
      title={isOpen ? "Hide details" : "Show details"}
    >
      <Chevron open={isOpen} />
    </button>
  );

  return (
    <div
      className={`kv-list-row ${amount ? "@container" : ""} ${className}`}
      style={accentColor ? { borderLeft: `4px solid ${accentColor}` } : undefined}
      data-testid={testId}
    >
      <div className="relative flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-2">
        {hasDetails ? (
          <button
            {...toggle}
            className={`min-h-11 min-w-0 flex-[1_1_var(--row-summary,9rem)] text-start ${amount ? "@max-md:basis-(--row-summary,7rem) after:absolute after:inset-0" : ""}`}
          >
            {summary}
          </button>
        ) : (
          <div className="flex min-h-11 min-w-0 flex-[1_1_var(--row-summary,9rem)] flex-col justify-center">
            {summary}
          </div>
        )}
        {amount ? (
          // Where there is little room the sum stays beside the name, and the buttons go below.
          <div className="@max-md:contents ms-auto flex flex-wrap items-center justify-end gap-2">
            <div className="relative @max-md:order-last flex @max-md:basis-full flex-wrap items-center justify-end gap-2 empty:hidden">
              {actions}
            </div>
            <div className="ms-auto flex items-center gap-2">
              <div className="@md:min-w-28 text-end">
                <span className="block whitespace-nowrap font-bold">{amount}</span>
                {amountNote && <span className="block text-muted text-sm">{amountNote}</span>}
              </div>
              {chevron}
            </div>
          </div>
        ) : (
          (actions || hasDetails) && (
            <div className="ms-auto flex items-center gap-2">
              {actions && (
                <div className="flex flex-wrap items-center justify-end gap-2">{actions}</div>
              )}
              {chevron}
            </div>
          )
        )}
      </div>
      {isOpen && (
        <div id={detailId} className={`kv-list-detail ${detailClassName}`}>
          {children}
        </div>
      )}
    </div>
  );
}
