import { useState } from "react";
import type { ServiceWorkflows } from "../../../core/workflows/steps";
import { workflowsEqual } from "./draft-changes";

/** A copy of the published journeys to work on. Until it is edited, it follows what others publish. */
export function useWorkflowDraft(published: ServiceWorkflows) {
  const [state, setState] = useState({ draft: published, published, isSettled: false });
  let shown = state;
  if (state.published !== published) {
    const isEdited = !state.isSettled && !workflowsEqual(state.draft, state.published);
    const keepsDraft = isEdited || workflowsEqual(state.published, published);
    shown = keepsDraft
      ? { ...state, published }
      : { draft: published, published, isSettled: false };
    setState(shown);
  }

  return {
    draft: shown.draft,
    isDirty: !shown.isSettled && !workflowsEqual(shown.draft, published),
    /** Gets the draft as it is by then. */
    change: (edit: (draft: ServiceWorkflows) => ServiceWorkflows) =>
      setState((now) => ({ ...now, draft: edit(now.draft), isSettled: false })),
    /** This draft is published now. The server may word it a little differently, and is believed. */
    settle: (draft: ServiceWorkflows) =>
      setState((now) => (now.draft === draft ? { ...now, isSettled: true } : now)),
    discard: () => setState((now) => ({ ...now, draft: now.published, isSettled: false })),
  };
}
