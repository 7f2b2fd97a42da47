/*
 * Shows a strip with a button that reopens the assistant, for as long as the shared assistant
 * state says that the setup is waiting.
 */
import { useApp } from "../core/session/app-context";
import { useAssistantPlace } from "./assistant-context";

/** Leads back to the setup assistant. */
export function SetupPausedNotice() {
  const { restaurant } = useApp();
  const { isWaiting, resume } = useAssistantPlace();
  // Renders nothing while the assistant is open or done, or before a restaurant is known.
  if (!restaurant || !isWaiting) return null;

  return (
    <section
      aria-label="Setup paused"
      className="tone-info flex flex-wrap items-center gap-x-3 gap-y-1 px-3 py-1 text-sm print:hidden"
    >
      <p className="min-w-0 flex-1 basis-64">
        Onboarding Assistant paused for <strong>{restaurant.name}</strong> — your answers are saved.
      </p>
      <button type="button" className="btn" onClick={resume}>
        Resume Setup Assistant
      </button>
    </section>
  );
}
