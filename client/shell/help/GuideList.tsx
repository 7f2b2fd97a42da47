/*
 * Draws the help guides as a column of buttons and reports the one that is pressed. It keeps no
 * state: the modal hands it the filtered guides and the shown one, and a press goes back through
 * onSelect. Guides that the user may not open stay readable here and merely carry a lock.
 */
import { Icon } from "../../core/ui/Icon";
import { useMayOpen } from "./HelpCenterModal";
import type { HelpGuide } from "./help-guide";
import { useHelpLanguage } from "./help-language";

type Props = {
  guides: readonly HelpGuide[];
  /**
   * Has to be the very object from guides, not a copy, since the row is found by identity.
   */
  shown: HelpGuide;
  pageGuide: HelpGuide | undefined;
  typed: string;
  onSelect: (guide: HelpGuide) => void;
};

export function GuideList({ guides, shown, pageGuide, typed, onSelect }: Props) {
  const mayOpen = useMayOpen();
  const say = useHelpLanguage();
  // Both hooks run before this return, so their order stays the same when a search empties the
  // list.
  if (guides.length === 0) return <p className="text-muted">No guides match “{typed}”.</p>;
  return (
    <nav
      aria-label="Help guides"
      className="grid min-h-0 auto-rows-max content-start gap-1 md:overflow-y-auto md:overscroll-contain"
    >
      {guides.map((guide) => {
        // A guide without a perm, such as "today", passes mayOpen and gets no lock.
        const { id, icon, title, badge, perm } = guide;
        const isShown = guide === shown;
        // The AI row loses its chip and tint while it is shown, because the solid tone of the
        // chosen row takes their place.
        const isAi = id === "ai" && !isShown;
        return (
          <button
            key={id}
            type="button"
            aria-current={isShown ? "true" : undefined}
            className={`focus-ring flex min-h-14 items-center gap-3 rounded-xl px-2.5 py-1.5 text-start ${isShown ? "tone-primary-solid" : "hover:bg-sunk"}`}
            onClick={() => onSelect(guide)}
          >
            <span
              className={`grid size-9 shrink-0 place-items-center rounded-lg ${isShown ? "bg-current/15" : isAi ? "tone-primary" : "tone-neutral"}`}
            >
              <Icon name={icon} size={18} />
            </span>
            <span className="min-w-0 flex-1 leading-snug">
              <span className="flex items-center gap-1.5">
                <strong className="min-w-0 text-[0.9375rem]">{say(title)}</strong>
                {isAi && <span className="chip tone-primary text-xs">AI</span>}
                {!mayOpen(perm) && <Icon name="lock" size={14} label="Locked" />}
              </span>
              <span className={`block text-[0.8125rem] ${isShown ? "" : "text-muted"}`}>
                {guide === pageGuide && <strong>{say("On this page")} · </strong>}
                {say(badge)}
              </span>
            </span>
          </button>
        );
      })}
    </nav>
  );
}
