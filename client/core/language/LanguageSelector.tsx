/*
 * Shows a row of flag buttons with which the user switches the interface language. The list of
 * languages and the current choice both come from the interface-language module, and a click hands
 * the chosen code back to that module's setter. The component keeps no copy of the choice, so the
 * highlighted button follows whatever the hook returns on the next render.
 */
import { FlagIcon } from "./FlagIcon";
import { INTERFACE_LANGUAGES, useInterfaceLanguage } from "./interface-language";

/**
 * Here className is added to the fixed layout classes, unlike in FlagIcon, where it replaces the
 * default. A caller can pass just a margin and keep the flex row.
 */
export function LanguageSelector({ className = "" }: { className?: string }) {
  // As a React hook this has to run unconditionally on each render, so keep it above any early
  // return that may be added.
  const [current, choose] = useInterfaceLanguage();
  // The group label and the button labels are plain English strings written in place; they do not
  // go through a translation lookup here. The buttons follow the order of INTERFACE_LANGUAGES, so
  // reordering that list reorders the row.
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
    <div
      role="group"
      aria-label="Select language"
      data-no-dom-translate="true"
      className={`flex shrink-0 items-center ${className}`}
    >
      {INTERFACE_LANGUAGES.map(({ code, label, nativeLabel }) => {
        // One comparison drives the pressed state, the opacity and the ring, so what is seen and
        // what a screen reader announces cannot drift apart. If the current code matched no entry,
        // no button would appear pressed.
        const isCurrent = code === current;
        // The label is the button's only name, because the flag inside is hidden from assistive
        // technology. The explicit type keeps a click from submitting a form around the selector.
        // The current language's button is not disabled, so pressing it calls choose again with
        // the same code; choose has to tolerate that.
        return (
          <button
            key={code}
            type="button"
            lang={code}
            aria-label={`Switch language to ${label} (${nativeLabel})`}
            aria-pressed={isCurrent}
            className={`focus-ring grid h-11 w-10 place-items-center rounded-lg ${isCurrent ? "" : "opacity-70 hover:opacity-100"}`}
            onClick={() => choose(code)}
          >
            <span
              className={`rounded-[3px] ${isCurrent ? "scale-110 ring-2 ring-current ring-offset-1" : ""}`}
            >
              <FlagIcon code={code} />
            </span>
          </button>
        );
      })}
    </div>
  );
}
