/*
 * Edits one AI prompt in a local draft and writes it to its row in ai_prompts. Every render builds
 * the row to be saved anew from the draft, and useOpenedForm gets it together with the prompt as
 * it was opened. A successful save and Cancel both end in onDone, so the parent decides what
 * closing means.
 */
import { useState } from "react";
import { useFormDraft } from "../../core/forms/draft";
import { Field } from "../../core/forms/Field";
import { saveForm, useOpenedForm } from "../../core/forms/row-form";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import type { AiPrompt } from "./AiPromptsTab";

/**
 * The keys are what is stored, the values only what is shown. A stored model that is missing here
 * gets an option of its own in the select; without it, the select could not show the prompt's
 * present model.
 */
const MODELS = {
  "gemini-2.5-flash": "gemini-2.5-flash (Fast & Cost-Effective)",
  "gemini-2.5-pro": "gemini-2.5-pro (High Reasoning)",
  "gpt-4o-mini": "gpt-4o-mini (OpenAI Fast)",
  "gpt-4o": "gpt-4o (OpenAI Flagship)",
};

export function AiPromptEditor({ prompt, onDone }: { prompt: AiPrompt; onDone: () => void }) {
  const { draft, set, text } = useFormDraft(prompt);
  const [isSaving, setIsSaving] = useState(false);

  // Texts lose the blanks around them, and a description of nothing but blanks is stored as null:
  // "  " becomes "", then null. The key is not among these fields, since it only finds the row.
  const row = {
    title: draft.title.trim(),
    description: draft.description?.trim() || null,
    model: draft.model,
    temperature: draft.temperature,
    system_prompt: draft.system_prompt.trim(),
    user_template: draft.user_template.trim(),
    updated_at: new Date().toISOString(),
  };
  const send = useOpenedForm(row, prompt);

  // The button is disabled from here until the answer comes, so a second click can't send the same
  // form again.
  async function save() {
    setIsSaving(true);
    // The row is found by the key of the prompt that was opened, which no field of the form can
    // change.
    const { error } = await send((form) => saveForm("ai_prompts", { key: prompt.key }, form));
    setIsSaving(false);
    // Returns before onDone, so after a failure the editor stays open with the draft intact and
    // can be submitted again.
    if (error) return showToast(`Failed to update prompt: ${error.message}`, "err");
    showToast("Central AI prompt saved");
    onDone();
  }

  // The browser checks the required fields before save runs, and the title's pattern also refuses
  // one made only of blanks. The slider uses set instead of text because an input's value is a
  // string: "0.35" has to become the number 0.35 before it enters the draft.
  return (
    <form className="grid grid-cols-1 gap-4" onSubmit={submits(save)}>
      <div className="grid gap-4 sm:grid-cols-2">
        <label className="label">
          Title
          <input className="input" required pattern=".*\S.*" {...text("title")} />
        </label>
        <label className="label">
          Model
          <select className="input" {...text("model")}>
            {!Object.hasOwn(MODELS, prompt.model) && (
              <option value={prompt.model}>
                {prompt.model === "default" ? "As the server is set up" : prompt.model}
              </option>
            )}
            {Object.entries(MODELS).map(([model, label]) => (
              <option key={model} value={model}>
                {label}
              </option>
            ))}
          </select>
        </label>
      </div>
      <label className="label">
        <span>{`Temperature: ${draft.temperature}`}</span>
        <input
          type="range"
          min={0}
          max={1}
          step={0.05}
          value={draft.temperature}
          onChange={(event) => set({ temperature: Number(event.target.value) })}
        />
      </label>
      <Field
        label="Description"
        value={draft.description ?? ""}
        onChange={(event) => set({ description: event.target.value })}
      />
      <label className="label">
        System Prompt
        <textarea
          className="input font-mono text-sm"
          required
          rows={5}
          {...text("system_prompt")}
        />
      </label>
      <label className="label">
        User Template (with placeholders)
        <textarea
          className="input font-mono text-sm"
          required
          rows={3}
          {...text("user_template")}
        />
      </label>
      <p className="text-muted text-sm">
        <code translate="no">{"{{input}}"}</code>{" "}
        <span>
          stands for what the restaurant asks about and for the form of the answer. Without it, both
          follow your text.
        </span>
      </p>
      <footer className="flex justify-end gap-2">
        <button type="button" className="btn btn-ghost" onClick={onDone}>
          Cancel
        </button>
        <button type="submit" className="btn btn-primary" disabled={isSaving}>
          {isSaving ? "Saving…" : "Save System Prompt"}
        </button>
      </footer>
    </form>
  );
}
