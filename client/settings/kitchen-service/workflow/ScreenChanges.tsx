/*
 * Renders a list of screen and text pairs as labelled rows, keyed by both together, so one screen
 * can have several rows as long as their texts differ.
 */
import { WORKFLOW_SCREEN_LABELS, type WorkflowScreen } from "../../../core/workflows/steps";

/** Which screens look or work differently, and how. */
export function ScreenChanges({
  changes,
}: {
  changes: readonly { screen: WorkflowScreen; text: string }[];
}) {
  return (
    <ul className="grid gap-2 text-sm">
      {changes.map(({ screen, text }) => (
        <li key={`${screen} ${text}`} className="flex flex-wrap items-baseline gap-x-2 gap-y-1">
          <span className="chip tone-info">{WORKFLOW_SCREEN_LABELS[screen]}</span>
          <span className="min-w-0 flex-1 basis-48">{text}</span>
        </li>
      ))}
    </ul>
  );
}
