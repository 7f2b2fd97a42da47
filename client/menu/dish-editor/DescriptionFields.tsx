import type { DishTexts, Translations } from "../dish/text";
import { Section } from "./Section";

type Props = {
  description: string;
  onDescription: (description: string) => void;
  translations: Translations;
  onTranslate: (language: string, texts: DishTexts) => void;
};

const LANGUAGES = [
  {
    code: "hi",
    name: "Hindi",
    heading: "🇮🇳 Hindi (हिन्दी)",
    title: "e.g. बटर चिकन",
    text: "हिन्दी में व्यंजन का विवरण…",
  },
  {
    code: "ko",
    name: "Korean",
    heading: "🇰🇷 Korean (한국어)",
    title: "e.g. 버터 치킨",
    text: "한국어로 메뉴 설명을 입력하세요…",
  },
] as const;

export function DescriptionFields({
  description,
  onDescription,
  translations,
  onTranslate,
}: Props) {
  return (
    <Section title="Description & translation">
      <textarea
        className="input"
        rows={4}
        aria-label="Description"
        placeholder="Describe key ingredients and preparation style."
        value={description}
        onChange={(event) => onDescription(event.target.value)}
      />
      <div className="grid gap-3 rounded-2xl bg-sunk p-3">
        <div>
          <h4 className="font-bold">🌐 Hindi (हिन्दी) & Korean (한국어) Title & Description</h4>
          <p className="text-muted text-sm">
            Automatically displayed when a user selects Hindi or Korean in the language selector.
          </p>
        </div>
        <div className="grid gap-4 sm:grid-cols-2">
          {LANGUAGES.map(({ code, name, heading, title, text }) => {
            const texts = translations[code] ?? { name: "", description: "" };
            return (
              <div key={code} className="grid content-start gap-2">
                <span className="font-semibold">{heading}</span>
                <input
                  className="input"
                  lang={code}
                  aria-label={`${name} Title`}
                  placeholder={title}
                  value={texts.name}
                  onChange={(event) => onTranslate(code, { ...texts, name: event.target.value })}
                />
                <textarea
                  className="input"
                  rows={2}
                  lang={code}
                  aria-label={`${name} Description`}
                  placeholder={text}
                  value={texts.description}
                  onChange={(event) =>
                    onTranslate(code, { ...texts, description: event.target.value })
                  }
                />
              </div>
            );
          })}
        </div>
      </div>
    </Section>
  );
}
