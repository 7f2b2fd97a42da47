import type { ReactNode } from "react";
import { centreInRail } from "./centre-in-rail";
import { Icon } from "./Icon";
import { useOneTabStop } from "./one-tab-stop";

export type Tab<Id extends string> = {
  id: Id;
  label: ReactNode;
  icon?: string;
  /** Stands behind the label; a count of zero doesn't. */
  badge?: string | number;
  /** `tone-danger` for a count that asks for somebody. */
  badgeTone?: string;
  isOff?: boolean;
  testId?: string;
};

type Props<Id extends string> = {
  /** Says what the tabs divide. */
  label: string;
  tabs: readonly Tab<Id>[];
  value: Id | undefined;
  onChange: (id: Id) => void;
  /** Inside dialogs and cards. */
  isSmall?: boolean;
  className?: string;
};

/** One stop for the Tab key; arrows go from tab to tab, and the chosen one is always in sight. */
export function Tabs<Id extends string>(props: Props<Id>) {
  const { label, tabs, value, onChange, isSmall, className = "" } = props;
  const stop = useOneTabStop((tab) => tab.click());
  return (
    <div
      {...stop}
      role="tablist"
      aria-label={label}
      className={`kv-pill-rail kv-pill-rail-md-wrap min-w-0 ${className}`}
    >
      {tabs.map(({ id, label: text, icon, badge, badgeTone = "", isOff, testId }) => {
        const isChosen = id === value;
        return (
          <button
            key={id}
            type="button"
            role="tab"
            ref={isChosen ? centreInRail : undefined}
            aria-selected={isChosen}
            data-testid={testId}
            disabled={isOff}
            className={`btn ${isSmall ? "btn-sm" : "lying:px-3.5"} ${isChosen ? "btn-primary" : "btn-ghost"}`}
            onClick={() => onChange(id)}
          >
            {icon && <Icon name={icon} size={isSmall ? 16 : 18} />}
            {text}
            {Boolean(badge) && <span className={`chip ${badgeTone}`}>{badge}</span>}
          </button>
        );
      })}
    </div>
  );
}
