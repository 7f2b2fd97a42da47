/*
 * Pins down how stored AI settings, including old or unknown ones, turn into a mode, providers and
 * key status, and how these decide whether dish photos and videos can be made. Restaurants are
 * plain objects from withAi, and the user id is null throughout.
 */
import { expect, test } from "vitest";
import { resolveDishPhotoCapability, resolveDishVideoCapability } from "./media-capability";
import { getAiKeyStatus, resolveAiMode, resolveAiSettings } from "./settings";

/**
 * Without an argument settings is undefined, which stands for a restaurant that never stored any.
 */
const withAi = (ai?: object) => ({ id: "r", settings: ai && { ai } });

// Columns are the label, the stored value, then the expected mode, text provider and media
// provider. Unknown or unsuitable providers end as if nothing were stored: acme gives gemini, and
// openrouter for media gives openai.
test.each([
  ["nothing", undefined, "managed", "gemini", "openai"],
  ["a mode alone", { mode: "advanced" }, "advanced", "gemini", "openai"],
  [
    "settings from before the two sides",
    {
      text_provider: "google",
      text_api_key: "K",
      video_provider: "openrouter",
      photo_api_key: "P",
    },
    "advanced",
    "gemini",
    "gemini",
  ],
  [
    "providers that don't exist",
    { text: { provider: "acme" }, media: { provider: "openrouter" } },
    "managed",
    "gemini",
    "openai",
  ],
])("of %s follow %s", (_, ai, mode, text, media) => {
  const restaurant = withAi(ai);
  const settings = resolveAiSettings(restaurant, null);
  expect([
    resolveAiMode(restaurant, null),
    settings.text.provider,
    settings.media.provider,
  ]).toEqual([mode, text, media]);
});

test("a provider's saved key is known while another provider is chosen", () => {
  const savedProviders = { openai: { hasKey: true, keyHint: "••••1234" }, grok: { hasKey: false } };
  const status = getAiKeyStatus(withAi({ text: { provider: "gemini" }, savedProviders }), null);
  expect(status).toMatchObject({ textHasKey: false, savedProviders: { openai: { hasKey: true } } });
  // toMatchObject ignores extra entries, so the keys are compared too: grok, with hasKey false,
  // must be gone.
  expect(Object.keys(status.savedProviders)).toEqual(["openai"]);
});

test("the text side's provider makes the pictures where the media side has no key", () => {
  const restaurant = withAi({
    mode: "advanced",
    text: { provider: "openai", hasKey: true },
    media: { provider: "gemini" },
  });
  expect(resolveDishPhotoCapability(restaurant, undefined, null)).toMatchObject({
    provider: "openai",
    supported: true,
    hasKey: true,
  });
  // The borrowed provider serves photos but not videos, and the model is then empty.
  expect(resolveDishVideoCapability(restaurant, undefined, null)).toMatchObject({
    supported: false,
    model: "",
  });
});

// Both rows have the same media key, so the mode alone makes the difference: off hides a key that
// exists.
test.each([
  ["managed", true],
  ["off", false],
])("in mode %s photos can be made: %s", (mode, hasKey) => {
  const media = { provider: "gemini", hasKey: true };
  const capability = resolveDishPhotoCapability(withAi({ mode, media }), undefined, null);
  expect(capability.hasKey).toBe(hasKey);
});
