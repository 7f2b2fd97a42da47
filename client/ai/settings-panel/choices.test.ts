/*
 * Pins down what finishChoices saves and which model repickText picks, by feeding them drafts
 * built through normaliseAiSettings. The first two cases turn on the second argument: with true
 * the media side follows the text side, with false it stays as chosen. The last case covers the
 * rule shared by both functions that a picture model may not sit in a text slot. The expected
 * model names come from the provider fallback lists, so a change to those lists shows up here as
 * well as a change in logic.
 */
import { expect, test } from "vitest";
import { normaliseAiSettings } from "../settings";
import { finishChoices, repickText } from "./choices";

/**
 * Tests give only the fields they care about, and normaliseAiSettings turns them into full
 * settings. Leaving out media passes an empty object, so the media side then starts from whatever
 * normalising gives it.
 */
const draft = (text: object, media: object = {}) => normaliseAiSettings({ text, media });

test("one key serves both sides, where its provider makes pictures", () => {
  const gemini = finishChoices(draft({ provider: "gemini", apiKey: "k" }), true);
  // toEqual compares the whole media object, so a stray field fails too. The key "k" was typed on
  // the text side only and has to arrive here with it; both model names are filled in because none
  // was typed.
  expect(gemini.settings.media).toEqual({
    provider: "gemini",
    apiKey: "k",
    imageModel: "gemini-3-pro-image",
    videoModel: "gemini-omni-1.1-flash",
  });
  // The text provider here makes no pictures, so its key is of no use to the media side. The typed
  // media key "old" is there to show that it gets dropped rather than carried along.
  const typed = draft({ provider: "openrouter", apiKey: "k" }, { provider: "grok", apiKey: "old" });
  const routed = finishChoices(typed, true);
  // With no provider named here, the caller is not told to go on with a saved media key. Together
  // with the empty apiKey below, this leaves the media side without any key.
  expect(routed.keepsMediaKeyOf).toBeUndefined();
  // The media provider stays "grok" and is not replaced by "openrouter". The models stay empty as
  // well, because finishChoices returns before its step that fills in fallback models.
  expect(routed.settings.media).toEqual({
    provider: "grok",
    apiKey: "",
    imageModel: "",
    videoModel: "",
  });
});

test("sides of their own keep their own", () => {
  // The providers differ on purpose: with true as the second argument, "grok" and its image model
  // would be replaced by "gemini" and that provider's own models.
  const typed = draft({ provider: "gemini" }, { provider: "grok", imageModel: "grok-2-image" });
  const { settings, keepsMediaKeyOf } = finishChoices(typed, false);
  // toMatchObject checks just the named fields. The video model was left out of the draft and gets
  // filled from the fallbacks, so it is not compared here.
  expect(settings.media).toMatchObject({ provider: "grok", imageModel: "grok-2-image" });
  // No media key was typed, so the result must name the provider whose saved key still counts.
  expect(keepsMediaKeyOf).toBe("grok");
});

test("a model that makes pictures never answers in words", () => {
  // The picture model sits in both text slots, so neither can be rescued by the other: if the
  // vision slot held a good model, the test would not show that vision falls back to the text
  // model.
  const typed = draft({ provider: "openai", model: "gpt-image-1", visionModel: "gpt-image-1" });
  // The text model is blanked and replaced by the provider's first text fallback. The vision model
  // is blanked too and then takes over that already repaired text model, which is why both names
  // are equal.
  expect(finishChoices(typed, true).settings.text).toMatchObject({
    model: "gpt-6.1-terra",
    visionModel: "gpt-6.1-terra",
  });
  // One list per capability, each holding a single model other than the fallback expected above,
  // so the next check can tell a pick from the lists apart from a pick from the fallbacks.
  const lists = { text: ["gpt-5-mini"], vision: ["gpt-5-mini"] };
  // With isFresh false a current choice normally stays even if the list lacks it. Here it must
  // still go, since the picture model is blanked before that rule is applied.
  expect(repickText(typed.text, lists, false).model).toBe("gpt-5-mini");
});
