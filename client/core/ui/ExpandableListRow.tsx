import { type ReactNode, useId } from "react";
import { Chevron } from "./Chevron";

type Props = {
  summary: ReactNode;
  actions?: ReactNode;
  /** The details; without them the row does not unfold. */
  children?: ReactNode;
  open: boolean;
  onToggle: () => void;
  toggleLabel?: string;
  accentColor?: string;
  /** `[--row-summary:14rem]`: a summary that needs this much room has the actions below it on a phone. */
  className?: string;
  detailClassName?: string;
  testId?: string;
};

export function ExpandableListRow({
  summary,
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

  return (
    <div
      className={`kv-list-row ${className}`}
      style={accentColor ? { borderLeft: `4px solid ${accentColor}` } : undefined}
      data-testid={testId}
    >
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-2">
        {hasDetails ? (
          <button
            {...toggle}
            className="min-h-11 min-w-0 flex-[1_1_var(--row-summary,9rem)] text-start"
          >
            {summary}
          </button>
        ) : (
          <div className="flex min-h-11 min-w-0 flex-[1_1_var(--row-summary,9rem)] flex-col justify-center">
            {summary}
          </div>
        )}
        {(actions || hasDetails) && (
          <div className="ms-auto flex flex-wrap items-center justify-end gap-2">
            {actions}
            {hasDetails && (
              <button
                {...toggle}
                className="kv-expand-btn"
                aria-label={toggleLabel}
                title={isOpen ? "Hide details" : "Show details"}
              >
                <Chevron open={isOpen} />
              </button>
            )}
          </div>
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
