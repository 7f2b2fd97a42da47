/*
 * Translates a dish's name and description into one language or all of them at once, and hands the
 * results to the form. Each button passes a list of languages to the same function, which asks for
 * them side by side and passes them on only when all have succeeded.
 */
import { useState } from "react";
import {
  TRANSLATED_LANGUAGES,
  type TranslatedLanguage,
} from "../../../core/language/interface-language";
import { showToast } from "../../../core/toast";
import type { DishTexts } from "../../dish/text";
import { AiButton } from "./AiButton";
import type { DishAi } from "./use-dish-ai";

type Props = {
  ai: DishAi;
  texts: DishTexts;
  onTranslated: (language: TranslatedLanguage, texts: DishTexts) => void;
};

/** Fills the fields of each language, which stand right below for everybody to read. */
export function TranslateButtons({ ai, texts, onTranslated }: Props) {
  // Any value but null disables all the buttons; which value it is decides the one that shows its
  // busy label.
  const [busy, setBusy] = useState<TranslatedLanguage | "both" | null>(null);
  const disabled = busy !== null || !ai.availability.available;

  async function translate(languages: typeof TRANSLATED_LANGUAGES) {
    setBusy(languages.length > 1 ? "both" : (languages[0]?.code ?? null));
    // The requests run in parallel, and the answers keep the order of `languages`. A failed one
    // comes back as undefined, after `ask` has said why.
    const found = await Promise.all(
      languages.map(async ({ code, label: targetLanguage }) => {
        const made = await ai.ask("menu_translation", { ...texts, targetLanguage });
        // The code travels with the texts, so each answer can still be matched to its language
        // after filtering.
        return made && { code, name: made.name.trim(), description: made.description.trim() };
      }),
    );
    setBusy(null);
    const whole = found.filter((one) => one !== undefined);
    // One language alone would look like both.
    if (whole.length < languages.length) return;
    // Takes the code off again, so that only name and description reach the form.
    for (const { code, ...translated } of whole) onTranslated(code, translated);
    const names = languages.map(({ label }) => label).join(" & ");
    const what = languages.length > 1 ? "title and description" : "title & description";
    showToast(`${names} ${what} generated via AI`);
  }

  return (
    <div className="flex flex-wrap gap-2">
      {TRANSLATED_LANGUAGES.map((language) => (
        <AiButton
          key={language.code}
          label={`AI Translate ${language.label} (${language.nativeLabel})`}
          busyLabel={`${language.nativeLabel}…`}
          isBusy={busy === language.code}
          disabled={disabled}
          onClick={() => translate([language])}
        />
      ))}
      <AiButton
        label="AI Translate Both"
        busyLabel="Translating…"
        isBusy={busy === "both"}
        disabled={disabled}
        onClick={() => translate(TRANSLATED_LANGUAGES)}
      />
    </div>
  );
}
