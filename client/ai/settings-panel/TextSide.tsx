/*
 * Draws the text half of the advanced form. In the universal setup it stands for the whole form,
 * because the media part is then left out, and its headings change to say so. Below the picker and
 * the key entry comes the model area in one of two forms: a summary of the automatic models, or
 * selects for choosing them by hand. Picks go to the text half of the shared draft, while the
 * "Active now" chip shows what is stored.
 */
import { useId } from "react";
import { AI_PROVIDERS, fallbackModelsOf, TEXT_PROVIDER_IDS } from "../providers";
import { AiModelSelect } from "./AiModelSelect";
import { AiProviderPicker } from "./AiProviderPicker";
import { KeyPart } from "./KeyPart";
import type { AiPanel } from "./use-ai-panel";

/** Who reads, writes and answers; in the usual setup also who makes pictures. */
export function TextSide({ panel }: { panel: AiPanel }) {
  const { draft, stored, isUniversal } = panel;
  // Both parts come from the panel's saved state and not from the draft, so the chip goes on
  // naming the stored provider and model while another is being picked.
  const isActive = panel.storedMode === "advanced" && panel.keyStatus.textHasKey;
  // A typed key or a saved one opens the model area; before that there is just the picker and the
  // key entry.
  const hasKey = Boolean(draft.text.apiKey || panel.savedKeyOf("text"));
  return (
    <section className="grid grid-cols-1 gap-4 rounded-xl border border-line p-4">
      <header>
        <h4 className="flex flex-wrap items-center gap-2 font-bold">
          {isUniversal
            ? "Your AI Provider & Key (Universal Setup)"
            : "Text, Vision & Paper Menu Scan AI"}
          {isActive && (
            <span className="chip tone-success max-w-full whitespace-normal">
              Active now: {AI_PROVIDERS[stored.text.provider].name}
              {stored.text.model && ` · ${stored.text.model}`}
            </span>
          )}
        </h4>
        <p className="text-muted text-sm">
          {isUniversal
            ? "Pick one provider and paste one key. Dizodad automatically chooses universal multimodal models that handle menu photo scanning, dish research, descriptions, receipts, and dish photos."
            : "Powers paper menu photo scanning, online dish research, descriptions, receipt OCR, and report Q&A."}
        </p>
      </header>
      <AiProviderPicker
        ids={TEXT_PROVIDER_IDS}
        value={draft.text.provider}
        onChange={(provider) => panel.selectText(provider)}
        label="Text AI provider"
        savedProviders={panel.savedProviders}
      />
      <KeyPart panel={panel} side="text" />
      {hasKey && (isUniversal ? <AutomaticModels panel={panel} /> : <ChosenModels panel={panel} />)}
    </section>
  );
}

/**
 * A summary that changes nothing in the draft by itself; its button hands over to panel.separate
 * for choosing models by hand. Providers without vision get a note in place of the model names,
 * since they can't read menu photos.
 */
function AutomaticModels({ panel }: { panel: AiPanel }) {
  // For scanning, the draft goes before the fallback: visionModel, then model, then the first
  // vision fallback. The || passes over empty strings too, so visionModel "" with model "m" shows
  // m.
  const { provider, model, visionModel } = panel.draft.text;
  const { name, supports } = AI_PROVIDERS[provider];
  // Takes the head of the fallback list as the model to name. An empty list gives undefined, which
  // the ?? below turns into "Not supported on" or "Not offered by" with the provider's name.
  const firstOf = (kind: "vision" | "image" | "video") => fallbackModelsOf(provider, kind)[0];
  return (
    <div className="tone-success grid gap-2 rounded-xl p-3 text-sm">
      <p className="font-semibold">
        ✨ Universal Automatic Models Active — No manual model selection needed
      </p>
      {supports.vision ? (
        <p>
          Menu Photo Scanning, OCR & Text:{" "}
          <strong>{visionModel || model || firstOf("vision")}</strong> · Dish Photos:{" "}
          <strong>{firstOf("image") ?? `Not supported on ${name}`}</strong> · Dish Videos:{" "}
          <strong>{firstOf("video") ?? `Not offered by ${name}`}</strong>
        </p>
      ) : (
        <p>
          <strong>Note:</strong> {name} handles text, dish photos & videos, but cannot read paper
          menu photos — pick OpenAI or Google Gemini for Paper Menu Scanning.
        </p>
      )}
      <button type="button" className="btn btn-sm justify-self-start" onClick={panel.separate}>
        Advanced: choose specific model ▾
      </button>
    </div>
  );
}

/**
 * The counterpart of the summary above, for models chosen by hand. One button reloads the lists
 * from the provider, the other calls takeAutomaticModels on the panel.
 */
function ChosenModels({ panel }: { panel: AiPanel }) {
  // Shared by the two selects, with "-text" and "-vision" added so that each label points to its
  // own control.
  const id = useId();
  const { draft, setDraft } = panel;
  // visionModel may be empty, in which case the vision select shows the text model instead. That
  // is display only: the draft keeps the empty value until the user picks something there. If the
  // text model isn't in the vision list, AiModelSelect puts it in front.
  const { provider, model, visionModel } = draft.text;
  const { name, supports } = AI_PROVIDERS[provider];
  // The status line tests these in a fixed order: loading, live, error, and last the hint to press
  // Refresh. An error from an earlier try is therefore not seen while a new one runs. Lists that
  // are null or undefined give way to the fallback models of the provider.
  const { lists, isLoading, live, count, error } = panel.lists.text;
  // Changes the named fields of the text half and copies all else. Choosing a vision model, for
  // example, leaves the text model, the key and the whole media half as they were.
  const choose = (change: object) => setDraft({ ...draft, text: { ...draft.text, ...change } });
  return (
    <div className="grid grid-cols-1 gap-3">
      <p role="status" className="text-muted text-sm">
        {isLoading
          ? `⏳ Querying live models from ${name} server…`
          : live
            ? `✓ Loaded ${count} live models from ${name} server (newest first)`
            : error
              ? `Using 2026 defaults (${error})`
              : `Click Refresh to query all live models available on your ${name} account.`}
      </p>
      <div className="flex flex-wrap gap-2">
        <button
          type="button"
          className="btn btn-sm"
          disabled={isLoading}
          onClick={() => panel.refresh("text")}
        >
          {isLoading ? "Loading…" : "↻ Refresh models from server"}
        </button>
        <button type="button" className="btn btn-sm" onClick={panel.takeAutomaticModels}>
          ✨ Use Automatic Universal Models
        </button>
      </div>
      <AiModelSelect
        id={`${id}-text`}
        label="Text → Text model (descriptions, research, Q&A)"
        value={model}
        options={lists.text ?? fallbackModelsOf(provider, "text")}
        onChange={(chosen) => choose({ model: chosen })}
      />
      {supports.vision ? (
        <AiModelSelect
          id={`${id}-vision`}
          label="Image & PDF → Text model (Paper Menu Scan & OCR)"
          value={visionModel || model}
          options={lists.vision ?? fallbackModelsOf(provider, "vision")}
          onChange={(chosen) => choose({ visionModel: chosen })}
        />
      ) : (
        <p className="text-sm">
          <strong>Image → Text not supported on {name}:</strong> choose OpenAI, Google Gemini, or
          xAI Grok to scan paper menu photos & receipts.
        </p>
      )}
    </div>
  );
}
