/*
 * Draws the bar at the top of the terminal: the staff lock, the restaurant's logo and name, the
 * language choice, the dining choice and a way back to full screen. Choices and exits are only
 * reported through callbacks, so the parent owns the dining option and the exit dialog. The one
 * piece of state here is whether the page is in full screen, which follows the browser's own
 * events.
 */
import { useEffect, useState } from "react";
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { Icon } from "../../core/ui/Icon";
import type { OrderTerminalConfig } from "./config";
import type { DiningOption } from "./queries";

/**
 * Keyed by the values of `DiningOption`, so an option can be looked up directly.
 */
export const DINING_LABELS = { eat_in: "🍽️ Eat In", takeaway: "🛍️ Take Away" };

type Props = {
  name: string;
  logo?: string;
  config: OrderTerminalConfig;
  /** While the guest can still change it. */
  dining?: DiningOption;
  onDining: (option: DiningOption) => void;
  onExit: () => void;
};

/**
 * Without `dining` nothing is shown about it. With it, guests get a two-way switch if the
 * restaurant offers both options, and otherwise a plain label, as there is nothing to switch to.
 * Without a logo, the first two letters of the name stand in, so "Corner" gives "CO".
 */
export function TerminalHeader({ name, logo, config, dining, onDining, onExit }: Props) {
  const isFullscreen = useFullscreen();
  return (
    <header className="no-print flex flex-wrap items-center gap-2 border-line border-b bg-surface px-2 py-2">
      <button
        type="button"
        className="grid place-items-center rounded-xl text-muted"
        title="Staff only: enter PIN to exit Order Terminal"
        onClick={onExit}
      >
        <Icon name="lock" size={18} label="Staff PIN lock — exit Order Terminal" />
      </button>
      {logo ? (
        <img src={logo} alt="" className="size-12 rounded-xl bg-white object-contain" />
      ) : (
        <span
          aria-hidden
          translate="no"
          className="kv-menu-btn grid size-12 place-items-center rounded-xl font-extrabold"
        >
          {name.slice(0, 2).toUpperCase()}
        </span>
      )}
      <h1
        translate="no"
        className="line-clamp-2 min-w-24 flex-1 font-extrabold text-lg leading-tight"
      >
        {name}
      </h1>
      <LanguageSelector />
      {dining &&
        (config.allowEatIn && config.allowTakeaway ? (
          // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a border and a legend
          <div
            role="group"
            aria-label="Choose Eat In or Take Away"
            className="flex rounded-xl bg-sunk p-1"
          >
            {(["eat_in", "takeaway"] as const).map((option) => (
              <button
                key={option}
                type="button"
                aria-pressed={option === dining}
                className={`rounded-lg px-3 font-bold ${option === dining ? "kv-menu-btn" : ""}`}
                onClick={() => onDining(option)}
              >
                {option === dining && "✓ "}
                {DINING_LABELS[option]}
              </button>
            ))}
          </div>
        ) : (
          <span className="chip">{DINING_LABELS[dining]}</span>
        ))}
      {!isFullscreen && (
        <button
          type="button"
          className="btn btn-ghost px-3"
          title="Return to Fullscreen"
          aria-label="Return to Fullscreen"
          onClick={() => document.documentElement.requestFullscreen?.().catch(() => {})}
        >
          <Icon name="layout" />
          <span className="max-md:hidden">Fullscreen</span>
        </button>
      )}
    </header>
  );
}

/**
 * Tracks full screen through the document's event rather than through the button, because guests
 * can also leave it with the Escape key, and the button has to reappear then.
 */
function useFullscreen() {
  // Read at the first render, since the page may already be in full screen when the header appears
  // and no event would follow to say so.
  const [isFullscreen, setIsFullscreen] = useState(() => document.fullscreenElement !== null);
  useEffect(() => {
    const update = () => setIsFullscreen(document.fullscreenElement !== null);
    document.addEventListener("fullscreenchange", update);
    // Removes the same function that was added; a different one would leave the listener behind
    // after the header is gone.
    return () => document.removeEventListener("fullscreenchange", update);
  }, []);
  return isFullscreen;
}
