/*
 * Lists the AI prompts by title and opens one at a time in a modal for editing. The view mode
 * chooses between rows that unfold to the full system prompt and cards that cut it off after three
 * lines; both share the heading and the edit button. After the editor is done, the cached list is
 * marked stale, so what was saved is read back from the database instead of being patched in here.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Database } from "../../../backend/schema";
import { rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { ErrorState } from "../../core/ui/ErrorState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ConsoleInputs } from "../console/tabs";
import { AiPromptEditor } from "./AiPromptEditor";

/**
 * The whole table row, so a column added to the schema reaches the editor without a change here.
 */
export type AiPrompt = Database["public"]["Tables"]["ai_prompts"]["Row"];

/** How the AI is asked, task by task, for all restaurants. */
export function AiPromptsTab({ viewMode }: Pick<ConsoleInputs, "viewMode">) {
  const cache = useQueryClient();
  // Rows are remembered by the prompt's key, not by their place, so the same ones stay open when a
  // new title changes the order.
  const rows = useRowExpansion();
  // Null means that the modal is closed. It holds the row as it was when the button was clicked,
  // so a refetch in the meantime doesn't swap the prompt under an open editor.
  const [edited, setEdited] = useState<AiPrompt | null>(null);
  // The empty default lets both views map over the prompts while they load. It also serves the
  // error check below: the error is shown only if there are no prompts, so a failed refetch leaves
  // the earlier list in view.
  const {
    data: prompts = [],
    isPending,
    error,
    refetch,
  } = useQuery({
    queryKey: ["ai_prompts"],
    // Supabase reports a failed read in its answer instead of throwing, while useQuery takes only
    // a throw for a failure; rowsOrThrow stands between the two.
    queryFn: async () => rowsOrThrow(await supabase.from("ai_prompts").select("*").order("title")),
  });
  const editButton = (prompt: AiPrompt) => (
    <button type="button" className="btn btn-sm" onClick={() => setEdited(prompt)}>
      Edit Prompt & Template
    </button>
  );

  return (
    <div className="grid grid-cols-1 gap-4">
      <header>
        <h2 className="kv-section-title">Central AI Prompt Management</h2>
        <p className="text-muted text-sm">
          System prompts and variable templates for OCR receipt scanning, waiter recommendations,
          demand forecasting and menu insights.
        </p>
      </header>
      {isPending && <LoadingRows />}
      {error && prompts.length === 0 && <ErrorState error={error} onRetry={refetch} />}
      {viewMode === "list" ? (
        <div className="kv-list">
          {prompts.map((prompt) => (
            <ExpandableListRow
              key={prompt.key}
              toggleLabel={`Toggle ${prompt.title} prompt details`}
              open={rows.isExpanded(prompt.key)}
              onToggle={() => rows.toggleRow(prompt.key)}
              summary={<Heading prompt={prompt} />}
              actions={editButton(prompt)}
            >
              <div className="grid gap-2">
                {prompt.description && <p translate="no">{prompt.description}</p>}
                <p
                  translate="no"
                  className="whitespace-pre-wrap rounded-xl bg-sunk p-3 font-mono text-sm"
                >
                  {prompt.system_prompt}
                </p>
              </div>
            </ExpandableListRow>
          ))}
        </div>
      ) : (
        <div className="grid gap-3 md:grid-cols-2">
          {prompts.map((prompt) => (
            <article key={prompt.key} className="card flex flex-col gap-3">
              <Heading prompt={prompt} />
              {prompt.description && <p translate="no">{prompt.description}</p>}
              <p translate="no" className="line-clamp-3 flex-1 font-mono text-muted text-sm">
                {prompt.system_prompt}
              </p>
              <div className="grid">{editButton(prompt)}</div>
            </article>
          ))}
        </div>
      )}
      {edited && (
        <Modal open wide title={`Edit AI Prompt · ${edited.title}`} onClose={() => setEdited(null)}>
          <AiPromptEditor
            prompt={edited}
            onDone={() => {
              // Closes at once, without waiting for the list to be read again, so an old title or
              // model may show for a moment.
              setEdited(null);
              // Runs after Cancel too, since the editor has one callback for both; that costs a
              // read and changes nothing. Closing the modal by its own onClose skips it.
              cache.invalidateQueries({ queryKey: ["ai_prompts"] });
            }}
          />
        </Modal>
      )}
    </div>
  );
}

/**
 * Shared by both views. The title, model and key are marked as not to be translated, so that a
 * browser's translator leaves them exactly as they are stored.
 */
const Heading = ({ prompt: { key, title, model, temperature } }: { prompt: AiPrompt }) => (
  <span className="grid gap-0.5">
    <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <strong translate="no">{title}</strong>
      <span translate="no" className="chip tone-info">
        {model}
      </span>
    </span>
    <span translate="no" className="font-mono text-muted text-sm">
      key: {key} · temp: {temperature}
    </span>
  </span>
);
