import { useState } from "react";
import { showToast } from "../../../core/toast";
import type { DishTexts } from "../../dish/text";
import { AiButton } from "./AiButton";
import type { DishAi } from "./use-dish-ai";

const LANGUAGES = {
  hi: { name: "Hindi", own: "हिन्दी" },
  ko: { name: "Korean", own: "한국어" },
} as const;
type Code = keyof typeof LANGUAGES;

type Props = {
  ai: DishAi;
  texts: DishTexts;
  onTranslated: (language: Code, texts: DishTexts) => void;
};

/** Fills the Hindi and Korean fields, which stand right below for everybody to read. */
export function TranslateButtons({ ai, texts, onTranslated }: Props) {
  const [busy, setBusy] = useState<Code | "both" | null>(null);
  const disabled = busy !== null || !ai.availability.available;

  async function translate(codes: Code[]) {
    setBusy(codes.length > 1 ? "both" : (codes[0] ?? null));
    const found = await Promise.all(
      codes.map(async (code) => {
        const targetLanguage = LANGUAGES[code].name;
        const made = await ai.ask("menu_translation", { ...texts, targetLanguage });
        return made && { code, name: made.name.trim(), description: made.description.trim() };
      }),
    );
    setBusy(null);
    const whole = found.filter((one) => one !== undefined);
    // One language alone would look like both.
    if (whole.length < codes.length) return;
    for (const { code, ...translated } of whole) onTranslated(code, translated);
    const names = codes.map((code) => LANGUAGES[code].name).join(" & ");
    const what = codes.length > 1 ? "title and description" : "title & description";
    showToast(`${names} ${what} generated via AI`);
  }

  return (
    <div className="flex flex-wrap gap-2">
      {(["hi", "ko"] as const).map((code) => (
        <AiButton
          key={code}
          label={`AI Translate ${LANGUAGES[code].name} (${LANGUAGES[code].own})`}
          busyLabel={`${LANGUAGES[code].own}…`}
          isBusy={busy === code}
          disabled={disabled}
          onClick={() => translate([code])}
        />
      ))}
      <AiButton
        label="AI Translate Both"
        busyLabel="Translating…"
        isBusy={busy === "both"}
        disabled={disabled}
        onClick={() => translate(["hi", "ko"])}
      />
    </div>
  );
}
