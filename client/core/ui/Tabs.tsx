import type { KeyboardEvent, ReactNode } from "react";
import { centreInRail } from "./centre-in-rail";
import { Icon } from "./Icon";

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
  return (
    <div
      role="tablist"
      aria-label={label}
      className={`kv-pill-rail min-w-0 ${className}`}
      onKeyDown={moveWithArrows}
    >
      {tabs.map(({ id, label: text, icon, badge, badgeTone = "", isOff, testId }, place) => {
        const isChosen = id === value;
        const isWayIn = isChosen || (place === 0 && !tabs.some((tab) => tab.id === value));
        return (
          <button
            key={id}
            type="button"
            role="tab"
            ref={isChosen ? centreInRail : undefined}
            aria-selected={isChosen}
            tabIndex={isWayIn ? 0 : -1}
            data-testid={testId}
            disabled={isOff}
            className={`btn ${isSmall ? "btn-sm" : ""} ${isChosen ? "btn-primary" : "btn-ghost"}`}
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

/** For any `tablist` of buttons. */
export function moveWithArrows(event: KeyboardEvent<HTMLElement>) {
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]:enabled')];
  const place = tabs.indexOf(event.target as HTMLElement);
  const isLeftward = getComputedStyle(event.currentTarget).direction === "rtl";
  const steps: Record<string, number> = {
    ArrowRight: place + (isLeftward ? -1 : 1),
    ArrowLeft: place + (isLeftward ? 1 : -1),
    Home: 0,
    End: tabs.length - 1,
  };
  const step = steps[event.key];
  if (step === undefined || place < 0) return;
  event.preventDefault();
  const next = tabs.at(step % tabs.length);
  next?.focus();
  next?.click();
}
