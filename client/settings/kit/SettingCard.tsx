/*
 * Draws the frame shared by single settings: title, status chip, control, note, foldable
 * explanation and further fields. The status comes from the card's own prop or else from the
 * `UsualCardStatus` context, and it decides both the chip and whether the content can be used.
 * `SettingCard` hands status and on/off to `SettingStatusChip`, and the impact to
 * `SettingImpactDetails` once the reader unfolds it. Whether the explanation is unfolded is the
 * only state kept here; the setting's value stays with the caller.
 */
import { createContext, type ReactNode, useContext, useId, useState } from "react";
import { Link } from "react-router";
import { Icon } from "../../core/ui/Icon";
import type { IconName } from "../../core/ui/icon-paths";

/** `live`: may be changed. `not_live`: has no effect yet. The others may only be looked at. */
export type SettingCardStatus = "live" | "not_live" | "hq_locked" | "readonly";
/**
 * Each name completes a class of the form `tone-…`, which colours the icon's tile.
 */
export type SettingTone =
  "primary" | "success" | "warning" | "danger" | "info" | "loyalty" | "active" | "neutral";

/** What a setting does, in the words of those who run a restaurant. */
export type SettingImpact = {
  /**
   * Shown under the title, and again at the top of the unfolded details.
   */
  what: string;
  whenOn?: string;
  whenOff?: string;
  /** Screens and documents that look different afterwards. */
  affects?: readonly string[];
  /**
   * Conditions for the setting to work. `text` is also the React key, so it has to be unique
   * within the list. The link appears only while `met` is false and `to` is given; without a
   * `linkLabel` it reads "Fix this".
   */
  requires?: readonly { text: string; met: boolean; to?: string; linkLabel?: string }[];
  /**
   * Either leads to a page or runs a function, and the presence of `to` decides which.
   */
  preview?: { label: string } & ({ to: string } | { onClick: () => void });
};

type Props = {
  /** Lets links lead to the card. */
  id?: string;
  icon?: IconName;
  tone?: SettingTone;
  title: string;
  /**
   * Leave it out for settings that are neither on nor off: a live card then has no chip, and
   * neither explanation is marked as current.
   */
  on?: boolean;
  status?: SettingCardStatus;
  /**
   * Stands in a box below the header, with a lock if the head office controls the setting and an
   * info sign otherwise.
   */
  statusNote?: ReactNode;
  impact?: SettingImpact;
  /** Stands at the right of the title, usually an `AutoSaveToggle`. */
  control?: ReactNode;
  /**
   * Fields placed in a `fieldset`, which the browser disables as a whole when the card isn't live.
   */
  children?: ReactNode;
};

/**
 * "live" is missing on purpose: its chip depends on `on`. Any other status added to
 * `SettingCardStatus` needs an entry here, or the lookup in `SettingStatusChip` no longer
 * type-checks.
 */
const STATUS_CHIPS = {
  not_live: { text: "Not available yet", tone: "tone-neutral", icon: "clock" },
  hq_locked: { text: "Controlled by HQ", tone: "tone-primary", icon: "lock" },
  readonly: { text: "Read-only", tone: "tone-neutral", icon: "eye" },
} as const;
const ON_CHIP = { text: "Active", tone: "tone-success", icon: "check-circle" } as const;
const OFF_CHIP = { text: "Off", tone: "tone-warning", icon: "close" } as const;

/** What a card without a status of its own has: a head office can close all that has no rule of its own. */
export const UsualCardStatus = createContext<SettingCardStatus>("live");

export function SettingCard(props: Props) {
  const { icon, tone = "neutral", title, on, statusNote, impact } = props;
  const usualStatus = useContext(UsualCardStatus);
  // The card's own status wins, so a card marked "live" stays usable even where the context says
  // "hq_locked".
  const status = props.status ?? usualStatus;
  const [showsImpact, setShowsImpact] = useState(false);
  const ownId = useId();
  // Ties the section to its heading for screen readers. The generated id keeps titles apart on
  // cards without an `id`.
  const titleId = `${props.id ?? ownId}-title`;
  const isLive = status === "live";
  // `what` alone is already visible in the header, so the button to unfold is offered only if
  // there is more to tell.
  const hasDetails =
    impact &&
    Boolean(impact.whenOn || impact.whenOff || impact.affects || impact.requires || impact.preview);

  return (
    <section id={props.id} aria-labelledby={titleId} className="card grid gap-4 p-4 sm:p-5">
      <header className="flex items-start gap-3">
        {icon && (
          <span className={`grid size-11 shrink-0 place-items-center rounded-xl tone-${tone}`}>
            <Icon name={icon} size={22} />
          </span>
        )}
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <h3 id={titleId} className="font-bold text-base">
              {title}
            </h3>
            <SettingStatusChip status={status} on={on} />
          </div>
          {impact && <p className="text-muted text-sm">{impact.what}</p>}
        </div>
        {props.control && (
          <div
            className={isLive ? "" : "pointer-events-none opacity-50"}
            aria-disabled={isLive ? undefined : true}
          >
            {props.control}
          </div>
        )}
      </header>
      {statusNote && (
        <div
          className={`flex gap-2 rounded-xl p-3 text-sm ${status === "hq_locked" ? "tone-primary" : "tone-neutral"}`}
        >
          <Icon name={status === "hq_locked" ? "lock" : "info"} size={18} className="shrink-0" />
          <div>{statusNote}</div>
        </div>
      )}
      {impact && hasDetails && (
        <div>
          <button
            type="button"
            className="btn btn-ghost btn-sm -ml-2"
            aria-expanded={showsImpact}
            onClick={() => setShowsImpact(!showsImpact)}
          >
            <Icon name={showsImpact ? "chevron-down" : "chevron-right"} size={16} />
            What changes & who is affected
          </button>
          {showsImpact && <SettingImpactDetails impact={impact} active={on} />}
        </div>
      )}
      {props.children && (
        <fieldset disabled={!isLive} className={`grid min-w-0 gap-4 ${isLive ? "" : "opacity-60"}`}>
          {props.children}
        </fieldset>
      )}
    </section>
  );
}

export function SettingStatusChip({ status, on }: { status: SettingCardStatus; on?: boolean }) {
  // Three cases: undefined gives no chip, true "Active", false "Off".
  const onOff = on === undefined ? null : on ? ON_CHIP : OFF_CHIP;
  // Any status but "live" hides on and off: a locked setting that is on shows "Controlled by HQ",
  // not "Active".
  const chip = status === "live" ? onOff : STATUS_CHIPS[status];
  if (!chip) return null;
  return (
    <span className={`chip ${chip.tone}`}>
      <Icon name={chip.icon} size={14} /> {chip.text}
    </span>
  );
}

export function SettingImpactDetails({
  impact,
  active,
}: {
  impact: SettingImpact;
  /**
   * Compared strictly with true and false below, so undefined marks neither box with "(now)".
   */
  active?: boolean;
}) {
  // The empty defaults let the lists be measured and mapped without checks.
  const { what, whenOn, whenOff, affects = [], requires = [], preview } = impact;
  return (
    <div className="mt-2 grid gap-3 rounded-xl bg-sunk p-3 text-sm">
      <p>{what}</p>
      {(whenOn || whenOff) && (
        <div className="grid gap-2 lg:grid-cols-2">
          {whenOn && (
            <StateBox
              icon="check-circle"
              title="When on"
              isNow={active === true}
              tone="tone-success"
              text={whenOn}
            />
          )}
          {whenOff && (
            <StateBox
              icon="close"
              title="When off"
              isNow={active === false}
              tone="tone-warning"
              text={whenOff}
            />
          )}
        </div>
      )}
      {affects.length > 0 && (
        <p className="flex flex-wrap items-center gap-1.5">
          Affects:
          {affects.map((name) => (
            <span key={name} className="chip tone-info">
              {name}
            </span>
          ))}
        </p>
      )}
      {requires.map(({ text, met, to, linkLabel = "Fix this" }) => (
        <p key={text} className="flex flex-wrap items-center gap-2">
          <span className={`chip ${met ? "tone-success" : "tone-warning"}`}>
            <Icon name={met ? "check-circle" : "warning"} size={14} />{" "}
            {met ? "Ready:" : "Needs attention:"}
          </span>
          <span className="min-w-0 flex-1">{text}</span>
          {!met && to && (
            <Link className="btn btn-ghost btn-sm" to={to}>
              {linkLabel} <Icon name="arrow-right" size={16} />
            </Link>
          )}
        </p>
      ))}
      {preview && (
        <div>
          {"to" in preview ? (
            <Link className="btn btn-sm" to={preview.to}>
              <Icon name="eye" size={16} /> {preview.label}
            </Link>
          ) : (
            <button type="button" className="btn btn-sm" onClick={preview.onClick}>
              <Icon name="play" size={16} /> {preview.label}
            </button>
          )}
        </div>
      )}
    </div>
  );
}

type StateBoxProps = { icon: IconName; title: string; isNow: boolean; tone: string; text: string };

/**
 * Only the box for the present state gets its colour; the other stays neutral, so the two can be
 * told apart at a glance.
 */
function StateBox({ icon, title, isNow, tone, text }: StateBoxProps) {
  return (
    <div className={`rounded-lg p-3 ${isNow ? tone : "tone-neutral"}`}>
      <p className="flex items-center gap-1.5 font-semibold">
        <Icon name={icon} size={16} /> {title} {isNow && "(now)"}
      </p>
      <p>{text}</p>
    </div>
  );
}
