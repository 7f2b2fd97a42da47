/*
 * Draws the form for a restaurant's AI mode, providers and keys. An outer component works out a
 * React key from the stored settings and remounts the inner one when they change. The inner one
 * gets the draft, the stored values and the save action from useAiPanel and hands that one panel
 * object to the text and media parts, so they work on the same draft. The mode decides what is
 * shown: the managed status, the provider fields or a notice that AI is off.
 */
import { useState } from "react";
import { useApp } from "../../core/session/app-context";
import { AI_PROVIDERS } from "../providers";
import type { AiMode, AiRestaurant, AiSettings } from "../settings";
import { AiKeyGuideDialog } from "./AiKeyGuideDialog";
import type { Side } from "./choices";
import { ManagedStatus } from "./ManagedStatus";
import { MediaSide } from "./MediaSide";
import { TextSide } from "./TextSide";
import { useAiPanel } from "./use-ai-panel";

type Props = {
  restaurant: AiRestaurant;
  /**
   * Leaving this out means both sides. An empty list is not the same, since the default applies to
   * undefined only.
   */
  groups?: readonly Side[];
  onSaved: (settings: AiSettings) => void;
  onCancel?: () => void;
};

/**
 * Kept outside the component so that the default is the same array on each render, not a new one
 * handed to the hook every time.
 */
const BOTH: readonly Side[] = ["text", "media"];

/** The one form in which a restaurant chooses how its AI works. */
export function AiSettingsPanel(props: Props) {
  // The user id is part of the key below, so a change of login also starts a new draft. With no
  // session it is undefined, which JSON.stringify writes as null inside an array: restaurant "r1"
  // without user or settings gives ["r1",null,null].
  const userId = useApp().session?.user.id;
  // The fallback lets the form render even if the restaurant is absent at run time; id and
  // settings are then undefined.
  const { id, settings } = props.restaurant ?? {};
  // Read as unknown because its content is of no concern here: it is merely turned into text and
  // compared as part of the key.
  const stored = (settings as { ai?: unknown } | undefined)?.ai;
  // What others save meanwhile takes the place of what was typed here.
  return <Panel key={JSON.stringify([id, userId, stored])} {...props} />;
}

/**
 * Keeps its state as long as the key from the wrapper stays the same. An ordinary re-render of the
 * parent leaves the typed draft alone, while a change in the stored AI settings mounts a new form
 * and drops it.
 */
function Panel({ restaurant, groups = BOTH, onSaved, onCancel }: Props) {
  const panel = useAiPanel({ restaurant, groups, onSaved });
  const { mode, setMode, isDemo, draft, stored, storedMode } = panel;
  const [isGuideOpen, setIsGuideOpen] = useState(false);
  const openGuide = () => setIsGuideOpen(true);
  // The provider named in the notice about unsaved changes. It comes from the draft, not from what
  // is stored, and mainSide says which half of the draft to read.
  const chosenName = AI_PROVIDERS[draft[panel.mainSide].provider].name;
  // True when the saved text provider stays in use while the draft already names another. Both the
  // stored and the picked mode must be advanced, and the text side must have a key; otherwise
  // there is no active provider to name. With A stored and B in the draft, the notice adds that A
  // is still active until the save.
  const isOtherActive =
    panel.showsText &&
    mode === "advanced" &&
    storedMode === "advanced" &&
    panel.keyStatus.textHasKey &&
    draft.text.provider !== stored.text.provider;
  // The session wording is for advanced mode alone, where a key is typed in. A demo account that
  // picks managed or off reads "Save AI settings" like the others. The notice quotes this same
  // label, so it matches the button.
  const saveLabel = mode === "advanced" && isDemo ? "Save for this session" : "Save AI settings";

  return (
    <div className="grid min-w-0 grid-cols-1 gap-5">
      <aside className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3 text-sm">
        <p className="min-w-0 flex-1 basis-60">
          <strong>New to AI API keys?</strong> See plain-English steps, direct account links, and
          tentative costs per provider (Google Gemini has a free tier).
        </p>
        <button type="button" className="btn btn-sm" onClick={openGuide}>
          🔑 How to get an AI Key?
        </button>
      </aside>
      {panel.showsText && <ModeChoice mode={mode} onChange={setMode} isDemo={isDemo} />}
      {mode === "managed" && (
        <ManagedStatus
          gateway={panel.gateway}
          onAdvanced={() => setMode("advanced")}
          onGuide={openGuide}
        />
      )}
      {mode === "advanced" && (
        <>
          <p className="rounded-xl bg-sunk p-3 text-sm">
            {isDemo ? (
              <>
                <strong>Demo account — your key is private to this session.</strong> It is stored
                only in this browser, is never shared with other testers, and is deleted
                automatically when you log out. Requests are routed with quota checks and secret
                redaction.
              </>
            ) : (
              <>
                Keys saved here for <strong>{restaurant?.name ?? "this restaurant"}</strong> are
                stored in the server-side vault (never returned to browsers) and shared through the
                authorized AI gateway for permitted staff.
              </>
            )}
          </p>
          {panel.showsText && <TextSide panel={panel} />}
          {panel.showsMedia && !panel.isUniversal && <MediaSide panel={panel} />}
        </>
      )}
      {mode === "off" && (
        <p className="rounded-xl bg-sunk p-3 text-sm">
          AI assistant tools are turned off. Staff can still enter dishes, CSV imports, expenses,
          stock counts, and reports manually without any AI calls.
        </p>
      )}
      {panel.isChanged && (
        <p className="tone-warning rounded-xl p-3 text-sm">
          ⚠️ You have unsaved changes — click <u>{saveLabel}</u> below to activate{" "}
          <strong>
            {mode === "advanced"
              ? chosenName
              : mode === "managed"
                ? "Simple Managed AI"
                : "Turned off"}
          </strong>
          .
          {isOtherActive &&
            ` (Until you save, ${AI_PROVIDERS[stored.text.provider].name} is still active.)`}
        </p>
      )}
      <div className="flex flex-wrap justify-end gap-2">
        {onCancel && (
          <button type="button" className="btn" onClick={onCancel}>
            Cancel
          </button>
        )}
        <button
          type="button"
          className="btn btn-primary"
          disabled={panel.isSaving}
          onClick={panel.save}
        >
          {panel.isSaving ? "Saving…" : saveLabel}
        </button>
      </div>
      <AiKeyGuideDialog
        open={isGuideOpen}
        onClose={() => setIsGuideOpen(false)}
        onSelectProvider={panel.selectInGuide}
      />
    </div>
  );
}

/**
 * The order here is the order on screen. inDemo replaces about for demo accounts; a mode without
 * it shows the same text to everyone.
 */
const MODES: { id: AiMode; title: string; about: string; inDemo?: string }[] = [
  {
    id: "managed",
    title: "Simple Managed AI",
    about: "Default · zero API keys in browser; uses Dizodad server relay & daily quotas.",
  },
  {
    id: "advanced",
    title: "Advanced Provider mode",
    about: "Bring your own provider key (stored server-side with redaction).",
    inDemo: "Bring your own API key in private browser session memory.",
  },
  {
    id: "off",
    title: "Turned off",
    about: "Hide active AI assistant tools across Menu, Expenses, Stock & Reports.",
  },
];

type ModeProps = { mode: AiMode; onChange: (mode: AiMode) => void; isDemo: boolean };

/**
 * The shared input name makes the browser treat the radios as one group. The choice itself comes
 * from the mode prop, so a click shows up only after the parent has taken the new mode over.
 */
function ModeChoice({ mode, onChange, isDemo }: ModeProps) {
  return (
    <fieldset className="grid grid-cols-1 gap-3 md:grid-cols-3" aria-label="AI operating mode">
      {MODES.map(({ id, title, about, inDemo }) => (
        <label
          key={id}
          className={`flex cursor-pointer items-start gap-3 rounded-xl border-2 p-3 ${mode === id ? "border-brand" : "border-line"}`}
        >
          <input
            type="radio"
            name="ai-mode"
            className="mt-1"
            checked={mode === id}
            onChange={() => onChange(id)}
          />
          <span className="min-w-0">
            <span className="block font-semibold">{title}</span>
            <span className="block text-muted text-sm">{(isDemo && inDemo) || about}</span>
          </span>
        </label>
      ))}
    </fieldset>
  );
}
