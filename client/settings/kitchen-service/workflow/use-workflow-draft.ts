import { useState } from "react";
import { absorbBase } from "../../../core/forms/draft";
import type { ServiceWorkflows } from "../../../core/workflows/steps";
import { workflowsEqual } from "./draft-changes";

/** A copy of the published journeys to work on. What isn't edited in it follows what others publish. */
export function useWorkflowDraft(published: ServiceWorkflows) {
  const [state, setState] = useState({ draft: published, published, isSettled: false });
  let shown = state;
  if (state.published !== published) {
    const isEdited = !state.isSettled && !workflowsEqual(state.draft, state.published);
    if (workflowsEqual(state.published, published)) shown = { ...state, published };
    else {
      const draft = isEdited ? absorbBase(state.published, state.draft, published) : published;
      shown = { draft, published, isSettled: false };
    }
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
