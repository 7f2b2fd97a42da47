/*
 * Folds filter controls behind a button on narrow screens and shows them directly on wider ones.
 * The component keeps the open state itself, and CSS decides by screen width whether that state
 * matters.
 */
import { type ReactNode, useId, useState } from "react";
import { Chevron } from "./Chevron";
import { Icon } from "./Icon";

type Props = {
  label: string;
  icon?: string;
  activeCount?: number;
  /**
   * Seen on phones while the panel is folded, and not beside an icon-only button.
   */
  summary?: string;
  children: ReactNode;
  className?: string;
  panelClassName?: string;
  /**
   * Read at the first render only; a later change does not open or close the panel.
   */
  defaultOpen?: boolean;
  /** Where the folded button shares a line with others. */
  isIconOnly?: boolean;
};

/** One button on phones; from 640 px the controls stand directly in the surrounding layout. */
export function FilterDisclosure({
  label,
  icon = "filter",
  activeCount = 0,
  summary,
  children,
  className = "",
  panelClassName = "flex flex-col gap-2",
  defaultOpen = false,
  isIconOnly = false,
}: Props) {
  const [isOpen, setIsOpen] = useState(defaultOpen);
  // The panel is hidden by a class and stays in the document, so this id always has its element
  // and the controls inside keep what was entered.
  const panelId = useId();
  // A folded button stays coloured while filters are active. With `isIconOnly` the count is not
  // drawn, so the colour alone tells it.
  const isEmphasised = isOpen || activeCount > 0;
  return (
    <div className={`${className} sm:contents`}>
      <div className="flex min-w-0 items-center gap-3 sm:hidden">
        <button
          type="button"
          className={`btn shrink-0 ${isIconOnly ? "px-3" : ""} ${isEmphasised ? "btn-primary" : "btn-secondary"}`}
          aria-expanded={isOpen}
          aria-controls={panelId}
          onClick={() => setIsOpen(!isOpen)}
        >
          <Icon name={icon} size={18} />
          <span className={isIconOnly ? "sr-only" : undefined}>{label}</span>
          {activeCount > 0 && !isIconOnly && <span className="badge">{activeCount}</span>}
          <Chevron open={isOpen} />
        </button>
        {!isOpen && summary && !isIconOnly && (
          <span className="truncate text-muted text-sm">{summary}</span>
        )}
      </div>
      <div
        id={panelId}
        className={`${panelClassName} ${isOpen ? (isIconOnly ? "" : "mt-3") : "max-sm:hidden"} sm:contents`}
      >
        {children}
      </div>
    </div>
  );
}
