/*
 * Asks the AI for a translation of the dish name and description and lets a person edit it before
 * use. The draft sits in useDraft, apart from the dish texts, until one of three ways ends it:
 * append, replace or discard. Append either fills a language's own fields or adds a line to the
 * description; replace overwrites the current texts.
 */
import { useState } from "react";
import { TRANSLATED_LANGUAGES } from "../../../core/language/interface-language";
import { showToast } from "../../../core/toast";
import type { DishTexts } from "../../dish/text";
import { AiButton } from "./AiButton";
import { type DishAi, useDraft } from "./use-dish-ai";

const TRANSLATION_LANGUAGES = [
  ...TRANSLATED_LANGUAGES.map(({ label }) => label),
  "English",
  "Portuguese",
  "Spanish",
  "French",
  "German",
  "Italian",
  "Arabic",
];
/** These have fields of their own; all others become a line of the description. */
const withOwnFields = (language: string) =>
  TRANSLATED_LANGUAGES.find(({ code, label }) => [code, label.toLowerCase()].includes(language));

type Props = {
  ai: DishAi;
  texts: DishTexts;
  /**
   * Replaces the main name and description together, so callers here pass both.
   */
  onTexts: (texts: DishTexts) => void;
  onTranslated: (language: string, texts: DishTexts) => void;
};

export function DraftTranslation({ ai, texts, onTexts, onTranslated }: Props) {
  const [language, setLanguage] = useState("Hindi");
  // The draft carries its own language. Headings and append read that one and not the select, so
  // choosing another language afterwards does not relabel a finished draft.
  const { isBusy, draft, setDraft, make } = useDraft<DishTexts & { language: string }>();
  // Locks both the select and the button, while a draft is being made or when the AI is not
  // available.
  const disabled = isBusy || !ai.availability.available;

  function append() {
    if (!draft) return;
    const name = draft.name.trim();
    const description = draft.description.trim();
    // Trimmed and lower-cased to match either a code or a lower-cased label: " Hindi " is looked
    // up as "hindi".
    const own = withOwnFields(draft.language.trim().toLowerCase());
    if (own) {
      // The main texts stay untouched here, because the translation goes into separate fields
      // under the language code.
      onTranslated(own.code, { name, description });
      showToast(`${own.label} translation saved to dish`);
    } else {
      // Name "Soupe" with description "Chaude" in French gives "[French] Soupe: Chaude"; with an
      // empty description the colon goes too, leaving "[French] Soupe".
      const line = `[${draft.language}] ${name}${description && `: ${description}`}`;
      const before = texts.description.trim();
      // Dropping empty parts avoids a leading line break when the dish had no description. The
      // name of the dish is kept as it was.
      onTexts({ ...texts, description: [before, line].filter(Boolean).join("\n") });
      showToast("Translation appended to description");
    }
    // Closes the draft after either branch, so the same translation cannot be appended twice.
    setDraft(null);
  }

  function replace() {
    if (!draft) return;
    // A blank translated name falls back to the current one, so replacing does not empty the name.
    // The description has no such fallback: a blank draft clears it.
    onTexts({ name: draft.name.trim() || texts.name, description: draft.description.trim() });
    showToast("Translation applied");
    setDraft(null);
  }

  return (
    <>
      <div className="flex flex-wrap items-center gap-2">
        <label className="flex items-center gap-2 font-semibold text-sm">
          Translate into:
          <select
            className="input w-auto"
            disabled={disabled}
            value={language}
            onChange={(event) => setLanguage(event.target.value)}
          >
            {TRANSLATION_LANGUAGES.map((name) => (
              <option key={name}>{name}</option>
            ))}
          </select>
        </label>
        <AiButton
          label="Draft translation"
          busyLabel="Translating…"
          isBusy={isBusy}
          disabled={disabled}
          onClick={() =>
            make(() => ai.ask("menu_translation", { ...texts, targetLanguage: language }))
          }
        />
      </div>
      {draft && (
        <section
          aria-label={`${draft.language} translation draft`}
          className="tone-info grid gap-2 rounded-xl p-3 text-sm"
        >
          <p className="font-bold">{draft.language} translation draft — review before applying:</p>
          <input
            className="input"
            aria-label="Translated name"
            value={draft.name}
            onChange={(event) => setDraft({ ...draft, name: event.target.value })}
          />
          <textarea
            className="input"
            rows={2}
            aria-label="Translated description"
            value={draft.description}
            onChange={(event) => setDraft({ ...draft, description: event.target.value })}
          />
          <div className="flex flex-wrap gap-2">
            <button type="button" className="btn btn-primary btn-sm" onClick={append}>
              Approve (append bilingual)
            </button>
            <button type="button" className="btn btn-sm" onClick={replace}>
              Approve (replace text)
            </button>
            <button type="button" className="btn btn-sm" onClick={() => setDraft(null)}>
              Discard
            </button>
          </div>
        </section>
      )}
    </>
  );
}
