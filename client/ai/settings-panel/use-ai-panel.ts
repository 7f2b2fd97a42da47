/*
 * Keeps a draft of the text and media AI choices beside the stored ones and carries it through
 * model lookup, key tests and saving. Choosing a provider or typing a key changes the draft and,
 * once a key is usable, starts loadLists, whose answer picks models back into the draft. Saving
 * runs findMistake, then checkKeys, then finished, and sends the outcome. Lists, test results and
 * timers are held per side, so text and media can be busy at the same time; isUniversal decides
 * whether a change on the text side carries the media side along.
 */
import { useEffect, useRef, useState } from "react";
import { type AiProviderId, detectKeyProviderMismatch } from "../../../relays/ai/providers";
import { useOpenedForm } from "../../core/forms/row-form";
import { useApp } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { type AiGatewayStatus, getAiGatewayStatus } from "../gateway";
import { listAllProviderModels, listProviderModels } from "../model-lists";
import { pickDefaultModel } from "../models";
import { AI_PROVIDERS, type AiCapability } from "../providers";
import { aiConfigOf, saveAiSettings } from "../save-settings";
import {
  type AiMode,
  type AiRestaurant,
  type AiSettings,
  getAiKeyStatus,
  getDemoSavedKey,
  isAiDemoContext,
  resolveAiMode,
  resolveAiSettings,
} from "../settings";
import { type AiKeyTestResult, testAiProviderKey } from "../test-key";
import { useAiSettingsVersion } from "../use-ai-settings";
import {
  finishChoices,
  followText,
  isChanged,
  type ModelLists,
  makesMedia,
  repickMedia,
  repickText,
  type Side,
} from "./choices";

export type Options = {
  restaurant: AiRestaurant;
  groups: readonly Side[];
  onSaved: (settings: AiSettings) => void;
};

export type ListState = {
  lists: ModelLists;
  isLoading: boolean;
  live: boolean;
  count: number;
  error?: string;
};
const NO_LISTS: ListState = { lists: {}, isLoading: false, live: false, count: 0 };

type Tested = { provider: AiProviderId; key: string; result: AiKeyTestResult };
const SIDES = ["text", "media"] as const;
/**
 * The two sides start with the same value, which is fine because later changes replace a side and
 * don't alter the value itself.
 */
const both = <T>(value: T) => ({ text: value, media: value });

export type AiPanel = ReturnType<typeof useAiPanel>;

/** Everything that the panel knows and does. It begins anew when what is stored changes. */
export function useAiPanel({ restaurant, groups, onSaved }: Options) {
  const userId = useApp().session?.user.id;
  useAiSettingsVersion();
  const isDemo = isAiDemoContext(restaurant);
  const stored = resolveAiSettings(restaurant, userId);
  const storedMode = resolveAiMode(restaurant, userId);
  const keyStatus = getAiKeyStatus(restaurant, userId);
  // In a demo nothing counts as saved on the server, so a key has to be in the draft and both keep
  // flags in finished come out false.
  const savedProviders = isDemo ? {} : keyStatus.savedProviders;
  const showsText = groups.includes("text");
  const showsMedia = groups.includes("media");

  // With the media side alone the mode starts as advanced, whatever is stored, so that saving goes
  // through the key checks.
  const [mode, setMode] = useState<AiMode>(showsText ? storedMode : "advanced");
  const [draft, setDraft] = useState(stored);
  const [lists, setLists] = useState(both(NO_LISTS));
  const [tests, setTests] = useState(both<AiKeyTestResult | null>(null));
  const [testing, setTesting] = useState(both(false));
  // The sides start apart when media has a key and another provider than text: openai for text and
  // a keyed gemini for media gives true, openai for both gives false.
  const [isSeparate, setIsSeparate] = useState(
    keyStatus.mediaHasKey && stored.text.provider !== stored.media.provider,
  );
  const [isSaving, setIsSaving] = useState(false);
  const [gateway, setGateway] = useState<AiGatewayStatus | null>(null);
  // Unlike tests, this survives further typing, so checkKeys can recognise a provider and key that
  // were tried before.
  const lastTested = useRef(both<Tested | null>(null));
  const timers = useRef(both<ReturnType<typeof setTimeout> | undefined>(undefined));

  const mainSide: Side = showsText ? "text" : "media";
  // One key then serves both sides. A panel without the text side is never universal.
  const isUniversal = showsText && !isSeparate;
  const isShown = (side: Side) => (side === "text" ? showsText : showsMedia);
  const savedKeyOf = (side: Side) => savedProviders[draft[side].provider];
  const mismatchOf = (side: Side) =>
    detectKeyProviderMismatch(draft[side].provider, draft[side].apiKey);
  // Gives an updater that works on the latest state, so a text load and a media load that end in
  // any order don't undo each other's result.
  const put =
    <T>(side: Side, value: T) =>
    (before: Record<Side, T>) => ({ ...before, [side]: value });

  // The key may be empty when the server has one saved for the provider. The lists are emptied
  // first, so those of the former provider aren't shown while the request runs.
  async function loadLists(
    side: Side,
    provider: AiProviderId,
    key: string,
    { isFresh = false, force = false } = {},
  ) {
    setLists(put<ListState>(side, { ...NO_LISTS, isLoading: true }));
    const found = await listAllProviderModels(restaurant, provider, key, { force });
    const { text, vision, image, video, live, error } = found;
    // Text and vision lists can name the same model, so the longer one counts: 12 and 7 give 12.
    // Image and video are added: 3 and 2 give 5.
    const count =
      side === "text" ? Math.max(text.length, vision.length) : image.length + video.length;
    const models = side === "text" ? { text, vision } : { image, video };
    setLists(put<ListState>(side, { lists: models, isLoading: false, live, count, error }));
    setDraft((before) => {
      // They may have gone on to another provider meanwhile.
      if (before[side].provider !== provider) return before;
      return side === "text"
        ? { ...before, text: repickText(before.text, models, isFresh) }
        : { ...before, media: repickMedia(before.media, models, isFresh) };
    });
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: the panel is mounted anew for other settings
  useEffect(() => {
    getAiGatewayStatus().then(setGateway);
    for (const side of SIDES) {
      const { provider, apiKey } = stored[side];
      // A side with neither a key in the draft nor a saved one has nothing to ask with and keeps
      // its empty lists.
      if (isShown(side) && (apiKey || savedProviders[provider])) loadLists(side, provider, apiKey);
    }
    // Timers are written into this same object, so the cleanup also reaches those that start after
    // this line.
    const pending = timers.current;
    return () => {
      for (const side of SIDES) clearTimeout(pending[side]);
    };
  }, []);

  // Stopping the timer matters most here: a load still waiting for the former provider would
  // otherwise start after the switch.
  function forget(side: Side) {
    clearTimeout(timers.current[side]);
    setTests(put<AiKeyTestResult | null>(side, null));
    setLists(put<ListState>(side, NO_LISTS));
  }

  // Works out the whole next draft first, because the delayed load needs the new provider and key
  // while draft still holds the old ones.
  function typeKey(side: Side, typed: string) {
    const apiKey = typed.trim();
    const next = { ...draft, [side]: { ...draft[side], apiKey } };
    if (side === "text" && isUniversal && showsMedia && makesMedia(next.text.provider)) {
      // With the same provider the chosen media models stay and the key alone is replaced;
      // otherwise the media side is derived anew from the text side.
      const isSame = next.media.provider === next.text.provider;
      next.media = isSame ? { ...next.media, apiKey } : followText(next);
    }
    setDraft(next);
    setTests(put<AiKeyTestResult | null>(side, null));
    clearTimeout(timers.current[side]);
    const { provider } = next[side];
    // A short or mismatched key stays in the draft but starts no request. The former timer is
    // already cleared, so no load for the earlier text follows.
    if (apiKey.length < 20 || detectKeyProviderMismatch(provider, apiKey)) return;
    // Waits for a pause in typing: changes at 0, 200 and 400 ms lead to one load, at 850 ms.
    timers.current[side] = setTimeout(
      () => loadLists(side, provider, apiKey, { isFresh: true }),
      450,
    );
  }

  async function testKey(side: Side): Promise<AiKeyTestResult> {
    const { provider, apiKey } = draft[side];
    setTests(put<AiKeyTestResult | null>(side, null));
    setTesting(put(side, true));
    const result = await testAiProviderKey(provider, apiKey);
    setTesting(put(side, false));
    setTests(put<AiKeyTestResult | null>(side, result));
    // Remembered with its provider and key, since a result says nothing about a key that is typed
    // later.
    lastTested.current[side] = { provider, key: apiKey, result };
    // A key without credit still gets its model lists, as the provider did recognise it.
    if (result.ok || result.code === "no_credit") {
      loadLists(side, provider, apiKey, { isFresh: true });
    }
    return result;
  }

  /** The key that this form or, in a demo, this browser has for a provider. */
  const knownKey = (provider: AiProviderId, other: Side) =>
    draft[other].provider === provider && draft[other].apiKey
      ? draft[other].apiKey
      : isDemo
        ? getDemoSavedKey(provider, userId)
        : "";

  function selectText(provider: AiProviderId, key = knownKey(provider, "media")) {
    forget("text");
    // Models of the former provider mean nothing to the new one, so they start empty and loadLists
    // fills them in.
    const text = { provider, apiKey: key, model: "", visionModel: "" };
    const media = isUniversal && showsMedia ? followText({ ...draft, text }) : draft.media;
    setDraft({ text, media });
    // The provider is switched even without a key; the lists then stay empty until one is typed.
    if (!key && !savedProviders[provider]) return;
    loadLists("text", provider, key, { isFresh: true });
    if (isUniversal && showsMedia && makesMedia(provider)) {
      loadLists("media", provider, key, { isFresh: true });
    }
  }

  function selectMedia(provider: AiProviderId, key = knownKey(provider, "text")) {
    forget("media");
    const media = { provider, apiKey: key, imageModel: "", videoModel: "" };
    // An updater is needed because selectInGuide may call selectText just before. It builds on the
    // draft set there, where spreading draft would bring the former text provider back.
    setDraft((before) => ({ ...before, media }));
    if (key || savedProviders[provider]) loadLists("media", provider, key, { isFresh: true });
  }

  function selectInGuide(provider: AiProviderId) {
    setMode("advanced");
    if (showsText) selectText(provider);
    // In universal use selectText has already moved the media side. Text has to go first, as it
    // sets the whole draft and would overwrite a new media choice.
    if (showsMedia && makesMedia(provider) && !isUniversal) selectMedia(provider);
  }

  function takeAutomaticModels() {
    setIsSeparate(false);
    const { provider } = draft.text;
    const { text = [], vision = [] } = lists.text.lists;
    const readsImages = AI_PROVIDERS[provider].supports.vision;
    const model = pickDefaultModel(provider, "text", text);
    // A provider that can't read images gets an empty vision model, not one from the list.
    const visionModel = readsImages ? pickDefaultModel(provider, "vision", vision) : "";
    setDraft({ ...draft, text: { ...draft.text, model, visionModel } });
  }

  /** What keeps a choice from being saved, before anybody is asked. */
  function findMistake(): string | undefined {
    // A key of the wrong provider is reported before a missing one, on the sides that are shown. A
    // missing media key is no mistake here.
    for (const side of SIDES) {
      const owner = isShown(side) && mismatchOf(side);
      if (!owner) continue;
      const { name } = AI_PROVIDERS[draft[side].provider];
      return `That looks like a ${AI_PROVIDERS[owner].name} key, not ${name}. Switch provider or paste the right key.`;
    }
    if (showsText && !draft.text.apiKey && !savedKeyOf("text")) {
      const { name } = AI_PROVIDERS[draft.text.provider];
      return `Enter your ${name} API key before saving, or pick a provider that already has a ✓ saved key.`;
    }
    return undefined;
  }

  /** Typed keys are tried once; one that can't work is not saved, nor is a model that it can't use. */
  async function checkKeys(): Promise<{ problem?: string; checked: AiSettings }> {
    // A shallow copy is enough, as whole sides are replaced below and the draft stays untouched
    // until the save succeeds.
    const checked = { ...draft };
    for (const side of groups) {
      const { provider, apiKey: key } = draft[side];
      // Without a typed key there is nothing to test, and the side goes on with the models it has.
      if (!key) continue;
      // One key for both sides is one test.
      const isSameKey = side === "media" && isUniversal;
      const last = lastTested.current[side];
      const isKnown = last?.provider === provider && last.key === key;
      if (!isSameKey) {
        const { code, message } = isKnown ? last.result : await testKey(side);
        // A network failure stops the first save but is remembered; saving the same key again
        // finds it known and goes on. An invalid key stops both times.
        const stops = isKnown ? ["invalid_key"] : ["invalid_key", "network", "proxy_missing"];
        if (stops.includes(code)) return { problem: message, checked };
      }
      // A list that can't be fetched counts as empty, so one failed lookup doesn't break off the
      // save.
      const list = (capability: AiCapability) =>
        listProviderModels(provider, key, capability).catch(() => []);
      if (side === "text") {
        const [text, vision] = await Promise.all([list("text"), list("vision")]);
        checked.text = repickText(draft.text, { text, vision }, true);
      } else {
        const [image, video] = await Promise.all([list("image"), list("video")]);
        checked.media = repickMedia(draft.media, { image, video }, true);
      }
    }
    return { checked };
  }

  /** What of these choices is saved, and which of the keys that the server has go on. */
  function finished(choices: AiSettings) {
    const { settings, keepsMediaKeyOf } = finishChoices(choices, isUniversal && showsMedia);
    // The media flag follows the provider that finishChoices names, which needn't be the one in
    // the draft.
    const kept = {
      keepExistingTextKey: Boolean(savedProviders[choices.text.provider]),
      keepExistingMediaKey: Boolean(keepsMediaKeyOf && savedProviders[keepsMediaKeyOf]),
    };
    return { settings, kept };
  }
  const shown = finished(draft);
  const send = useOpenedForm(aiConfigOf(mode, shown.settings, shown.kept));

  // Modes other than advanced skip both checks and save the draft as it is. Early returns inside
  // the try still pass through finally, so isSaving is always reset.
  async function save() {
    const mistake = mode === "advanced" ? findMistake() : undefined;
    if (mistake) return showToast(mistake, "err");
    setIsSaving(true);
    try {
      const { problem, checked } = mode === "advanced" ? await checkKeys() : { checked: draft };
      if (problem) return showToast(problem, "err");
      const { settings, kept } = finished(checked);
      // A demo's key for pictures leaves the way in which texts are written.
      const savedMode = isDemo && !showsText && storedMode !== "off" ? storedMode : mode;
      const { error } = await send(({ shown }) =>
        saveAiSettings(restaurant, savedMode, settings, userId, { ...kept, shown }),
      );
      if (error) return showToast(error.message, "err");
      // In a demo the settings stay in this browser, and the form goes on with them.
      setDraft(
        isDemo
          ? settings
          : { text: { ...settings.text, apiKey: "" }, media: { ...settings.media, apiKey: "" } },
      );
      showToast(savedText(mode, settings[mainSide], isDemo));
      // Passes on the settings with their keys, not the emptied draft, so the receiver can see
      // which sides have one.
      onSaved(settings);
    } catch (error) {
      showToast((error as Error).message || "Could not save AI settings", "err");
    } finally {
      setIsSaving(false);
    }
  }

  return {
    isDemo,
    stored,
    storedMode,
    keyStatus,
    showsText,
    showsMedia,
    isUniversal,
    mode,
    setMode,
    draft,
    setDraft,
    lists,
    tests,
    testing,
    gateway,
    isSaving,
    mainSide,
    isChanged: (showsText && mode !== storedMode) || isChanged(draft, stored, isDemo),
    savedKeyOf,
    mismatchOf,
    savedProviders,
    separate: () => setIsSeparate(true),
    typeKey,
    testKey,
    selectText,
    selectMedia,
    selectInGuide,
    takeAutomaticModels,
    // Asks again with force and leaves isFresh off, unlike a load after a new key or provider.
    refresh: (side: Side) =>
      loadLists(side, draft[side].provider, draft[side].apiKey, { force: true }),
    save,
  };
}

function savedText(mode: AiMode, side: AiSettings[Side], isDemo: boolean): string {
  if (mode === "off") return "AI assistant turned off";
  if (mode === "managed") return "✓ Simple Managed AI mode saved";
  const { name } = AI_PROVIDERS[side.provider];
  // The field tells the sides apart: text has model, while media has imageModel.
  const model = "model" in side ? side.model : side.imageModel;
  return isDemo
    ? `✓ Saved — now using ${name} for this session`
    : `✓ Saved — now using ${name} (${model})`;
}
