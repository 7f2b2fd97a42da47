/*
 * Edits the description of a dish, and its name and description in Hindi and Korean, by hand or
 * from what the AI returns. The dish's texts are not kept here: edits go up through onTexts and
 * onTranslate and come back as props. A drafted description is the exception, as it waits in the
 * local draft state below the text field and reaches the form only through onApprove.
 */
import { AiSetupNotice, AiTools } from "../../ai";
import {
  TRANSLATED_LANGUAGES,
  type TranslatedLanguage,
} from "../../core/language/interface-language";
import type { DishTexts, Translations } from "../dish/text";
import { AiButton } from "./ai/AiButton";
import { DescriptionDraft } from "./ai/DescriptionDraft";
import { DraftTranslation } from "./ai/DraftTranslation";
import { ModelLine } from "./ai/ModelLine";
import { TranslateButtons } from "./ai/TranslateButtons";
import { type DishAi, useDraft } from "./ai/use-dish-ai";
import { Section } from "./Section";

type Props = {
  ai: DishAi;
  texts: DishTexts;
  /**
   * Undefined when the form's category is not among the known ones; a draft is then asked for
   * without a category.
   */
  categoryName?: string;
  onTexts: (texts: DishTexts) => void;
  translations: Translations;
  /**
   * Takes both texts of one language together, so a caller can replace that language's entry as a
   * whole.
   */
  onTranslate: (language: string, texts: DishTexts) => void;
};

/**
 * Placeholders for the inputs of each language. Because of the Record type, a language added to
 * TranslatedLanguage does not compile until it has an entry here.
 */
const EXAMPLES: Record<TranslatedLanguage, { flag: string; title: string; text: string }> = {
  hi: { flag: "🇮🇳", title: "e.g. बटर चिकन", text: "हिन्दी में व्यंजन का विवरण…" },
  ko: { flag: "🇰🇷", title: "e.g. 버터 치킨", text: "한국어로 메뉴 설명을 입력하세요…" },
};

export function DescriptionFields({
  ai,
  texts,
  categoryName,
  onTexts,
  translations,
  onTranslate,
}: Props) {
  const { isBusy, draft, setDraft, make } = useDraft<string>();
  const { name, description } = texts;
  // onTexts wants both texts, so the unchanged name goes along with the new description.
  const onDescription = (changed: string) => onTexts({ name, description: changed });

  // What stands in the description field goes along as notes, so a few typed words can steer the
  // draft. When ask gives nothing back, the result is undefined instead of an exception.
  async function writeDraft() {
    const input = { name, category: categoryName, notes: description };
    return (await ai.ask("menu_description", input))?.description;
  }

  return (
    <Section
      title="Description & translation"
      action={
        <AiButton
          label="Draft description"
          busyLabel="Drafting…"
          isBusy={isBusy}
          disabled={!ai.availability.available}
          onClick={() => make(writeDraft)}
        />
      }
    >
      <textarea
        className="input"
        rows={4}
        aria-label="Description"
        placeholder="Describe key ingredients and preparation style."
        value={description}
        onChange={(event) => onDescription(event.target.value)}
      />
      {draft !== null && (
        <DescriptionDraft
          draft={draft}
          onEdit={setDraft}
          onApprove={onDescription}
          onClose={() => setDraft(null)}
        />
      )}
      <AiSetupNotice availability={ai.availability} label="AI dish assistant is unavailable" />
      <ModelLine ai={ai} />
      <div className="grid grid-cols-1 gap-3 rounded-2xl bg-sunk p-3">
        <div>
          <h4 className="font-bold">🌐 Hindi (हिन्दी) & Korean (한국어) Title & Description</h4>
          <p className="text-muted text-sm">
            Automatically displayed when a user selects Hindi or Korean in the language selector.
          </p>
        </div>
        <AiTools>
          <TranslateButtons ai={ai} texts={texts} onTranslated={onTranslate} />
        </AiTools>
        <div className="grid gap-4 sm:grid-cols-2">
          {TRANSLATED_LANGUAGES.map(({ code, label, nativeLabel }) => {
            const { flag, title, text } = EXAMPLES[code];
            // A language without an entry starts from blank texts, which keeps both inputs
            // controlled. Typing a title first therefore passes on that title with an empty
            // description, and the spread in each handler keeps the field that is not being typed
            // in.
            const own = translations[code] ?? { name: "", description: "" };
            return (
              <div key={code} className="grid content-start gap-2">
                <span className="font-semibold">{`${flag} ${label} (${nativeLabel})`}</span>
                <input
                  className="input"
                  lang={code}
                  aria-label={`${label} Title`}
                  placeholder={title}
                  value={own.name}
                  onChange={(event) => onTranslate(code, { ...own, name: event.target.value })}
                />
                <textarea
                  className="input"
                  rows={2}
                  lang={code}
                  aria-label={`${label} Description`}
                  placeholder={text}
                  value={own.description}
                  onChange={(event) =>
                    onTranslate(code, { ...own, description: event.target.value })
                  }
                />
              </div>
            );
          })}
        </div>
      </div>
      <AiTools>
        <DraftTranslation ai={ai} texts={texts} onTexts={onTexts} onTranslated={onTranslate} />
      </AiTools>
    </Section>
  );
}
