import { useQueryClient } from "@tanstack/react-query";
import { useConnectivityStore } from "../../core/backend/realtime-sync";
import { useApp } from "../../core/session/app-context";

const STATES = {
  live: { text: "Live", hint: "Realtime connection active", tone: "tone-success", dot: "" },
  connecting: {
    text: "Sync…",
    hint: "Connecting to server…",
    tone: "tone-warning",
    dot: "pulse-soft",
  },
  degraded: {
    text: "Sync",
    hint: "Click to refresh data now",
    tone: "tone-warning",
    dot: "pulse-soft",
  },
  offline: {
    text: "Offline",
    hint: "Reconnecting — click to refresh",
    tone: "tone-danger",
    dot: "",
  },
};

/** Whether the screens are fresh. When they may not be, a press reads everything on screen again. */
export function ConnectionStatusPill() {
  const cache = useQueryClient();
  const { restaurant } = useApp();
  const { online, realtime } = useConnectivityStore();
  // What changes comes by itself from a restaurant only; whoever has chosen none waits for nothing.
  if (online && !restaurant) return null;
  const state = !online ? "offline" : realtime === "down" ? "degraded" : realtime;
  const { text, hint, tone, dot } = STATES[state];
  const pill = (
    <span className={`chip ${tone}`}>
      <span className={`size-2 rounded-full bg-current ${dot}`} />
      {text}
    </span>
  );

  return (
    <output className="flex shrink-0" title={hint}>
      {state === "live" ? (
        pill
      ) : (
        <button
          type="button"
          className="focus-ring grid min-h-11 min-w-11 place-items-center rounded-full"
          onClick={() => cache.invalidateQueries()}
        >
          {pill}
        </button>
      )}
    </output>
  );
}
