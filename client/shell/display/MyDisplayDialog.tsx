/*
 * Shows the personal display settings in a modal and saves each choice as it is made. Most
 * sections read `display` from `useDisplayChanges` and hand back a partial change: single clicks
 * go through `saveNow`, dragged or typed colours through `saveSoon`. Light or dark mode goes
 * through the app context instead, and the collection layout writes its own preference members.
 * The two bar pickers are drawn from one table, whose entries name the preference members they
 * read and write.
 */
import type { ReactNode } from "react";
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { useApp } from "../../core/session/app-context";
import { usePreferences } from "../../core/session/preferences";
import { ensureReadableTextColour, normaliseHex } from "../../core/theme/colour";
import { BACKGROUND_THEMES, DEFAULT_ACCENT } from "../../core/theme/presets";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { defaultCollectionView } from "../../core/ui/view-mode";
import type { ToolProps } from "../tools";
import { AccentPicker } from "./AccentPicker";
import { BarColourPicker } from "./BarColourPicker";
import { useDisplayChanges } from "./use-display-changes";

/**
 * Preview colours for the tint buttons, looked up by the id of each background theme. A theme
 * added to `BACKGROUND_THEMES` needs an entry here too, or its preview has no colour of its own.
 */
const BACKGROUND_SWATCHES = {
  default: "#f4f2fb",
  paper: "#fff8e8",
  warm: "#fff0e8",
  cool: "#eaf3ff",
};

/**
 * `background` and `text` hold the names of members of `display`, not colours. `as const` keeps
 * them as literal types, so `display[background]` and the computed keys below stay typed. Another
 * bar needs only another entry, provided its two members exist in the preferences.
 */
const BAR_COLOUR_SECTIONS = [
  {
    title: "Top bar colour",
    description: "The very top row of the app (restaurant name, search, workspace and account).",
    background: "topbar_bg",
    text: "topbar_text",
  },
  {
    title: "Order bar colour",
    description: "The POS row with + New, the order-type tabs and search.",
    background: "orderbar_bg",
    text: "orderbar_text",
  },
] as const;

/** How the staff screens look for one person. Each choice is saved as it is made. */
export function MyDisplayDialog({ open, onClose }: ToolProps) {
  // This setting is not part of `display`. The reset button at the bottom writes an empty
  // `display` and does not call `setTheme`.
  const { theme, setTheme } = useApp();
  // `display` already includes changes that still wait to be saved, so a dragged colour shows at
  // once. `saveNow` takes waiting changes along: if the accent is dragged and Compact is clicked
  // 100 ms later, one write carries both and the pending timer is cancelled.
  const { display, saveNow, saveSoon, reset } = useDisplayChanges();
  // `AccentPicker` compares this value with preset colours and with its own normalised draft, so
  // it has to be in normalised form. Without a stored accent, the default preset counts as chosen.
  const accent = display.accent ? normaliseHex(display.accent) : DEFAULT_ACCENT;

  return (
    <Modal open={open} onClose={onClose} title="My Display">
      <div className="grid gap-6">
        <p className="text-muted">
          These settings only affect how the app looks <strong>for you</strong> — they follow your
          login on every device.
        </p>
        <Section
          title="Language"
          hint="Switch the interface and dish titles/descriptions between English, Hindi (हिन्दी), and Korean (한국어)."
        >
          <LanguageSelector />
        </Section>
        <Section title="Appearance">
          <SegmentedButtons
            label="Appearance"
            options={[
              { value: "light", label: "Light", icon: "sun" },
              { value: "dark", label: "Dark", icon: "moon" },
            ]}
            value={theme}
            onChange={setTheme}
          />
        </Section>
        <Section title="Accent colour" hint="Recolours buttons, links and active states.">
          <AccentPicker
            accent={accent}
            onChoose={(colour) => saveNow({ accent: colour })}
            onAdjust={(colour) => saveSoon({ accent: colour })}
          />
        </Section>
        <Section title="Background tint" hint="A subtle wash behind the whole app.">
          <div className="grid grid-cols-2 gap-2 sm:grid-cols-4">
            {BACKGROUND_THEMES.map(({ id, label, hint }) => (
              <button
                key={id}
                type="button"
                aria-pressed={(display.bg ?? "default") === id}
                className={`focus-ring grid content-start gap-1 rounded-xl border p-2 text-start text-sm ${(display.bg ?? "default") === id ? "border-brand-600 ring-2 ring-brand-600" : "border-line"}`}
                onClick={() => saveNow({ bg: id })}
              >
                <span
                  className="h-8 rounded-lg border border-line"
                  style={{ backgroundColor: BACKGROUND_SWATCHES[id] }}
                />
                <strong>{label}</strong>
                <span className="text-muted text-xs">{hint}</span>
              </button>
            ))}
          </div>
        </Section>
        {BAR_COLOUR_SECTIONS.map(({ title, description, background, text }) => (
          <BarColourPicker
            key={title}
            title={title}
            description={description}
            background={display[background]}
            text={display[text]}
            onBackground={(colour) => {
              // This is the text colour as shown now, waiting changes included, so a text colour
              // picked just before the background is not missed.
              const custom = display[text];
              // Both members go into one change, so a new background is not saved with a text
              // colour that was checked against the old one. With no custom text colour, `custom
              // &&` yields `undefined` and the text stays automatic. Each further change during a
              // drag restarts the 400 ms pause.
              saveSoon({
                [background]: colour,
                [text]: custom && ensureReadableTextColour(colour, custom).colour,
              });
            }}
            onText={(colour) => saveSoon({ [text]: colour })}
            onReset={() => saveNow({ [background]: undefined, [text]: undefined })}
          />
        ))}
        <CollectionLayout />
        <Section
          title="Density"
          hint="Compact shrinks buttons, inputs and cards on desktop — touch targets stay at least 44px on phones and tablets."
        >
          <SegmentedButtons
            label="Density"
            options={[
              { value: "comfortable", label: "Comfortable" },
              { value: "compact", label: "Compact" },
            ]}
            value={display.density ?? "comfortable"}
            onChange={(density) => saveNow({ density })}
          />
        </Section>
        <Section
          title="Menu tiles"
          hint="Shape of the dish boxes on the POS screen. Round gives soft corners and a circular photo."
        >
          <SegmentedButtons
            label="Menu tiles"
            options={[
              { value: "classic", label: "Classic" },
              { value: "round", label: "Round" },
            ]}
            value={display.tile_shape ?? "classic"}
            onChange={(shape) => saveNow({ tile_shape: shape })}
          />
        </Section>
        <button type="button" className="btn justify-self-start" onClick={reset}>
          Reset to defaults
        </button>
      </div>
    </Modal>
  );
}

/**
 * Saves directly through `savePreferences`, because the default view and the choices per screen
 * lie beside `display` in the preferences, not inside it. These writes therefore neither wait for
 * a pause nor carry waiting colours along.
 */
function CollectionLayout() {
  const { preferences, savePreferences } = usePreferences();
  // The view in force, even if the person never chose one. The button that applies it to all
  // screens writes it out as an explicit default together with an empty `view_modes`.
  const view = defaultCollectionView(preferences);
  // Counts the screens with an entry of their own. Absent preferences or an absent `view_modes`
  // count as 0, which hides the row with the button; 1 gets its own singular sentence.
  const ownChoices = Object.keys(preferences?.view_modes ?? {}).length;
  return (
    <Section
      title="Collection layout"
      hint={
        <>
          Choose whether lists across the app open in compact <strong>Collapsible List</strong> view
          (recommended) or visual <strong>Cards</strong> view. You can also switch any individual
          page anytime using its List / Cards toggle.
        </>
      }
    >
      <SegmentedButtons
        label="Collection layout"
        options={[
          { value: "list", label: "Collapsible List" },
          { value: "cards", label: "Cards View" },
        ]}
        value={view}
        onChange={(next) => savePreferences({ default_collection_view: next })}
      />
      {ownChoices > 0 && (
        <div className="flex flex-wrap items-center gap-2 text-sm">
          <span>
            {ownChoices === 1
              ? "1 screen has a custom List/Cards choice."
              : `${ownChoices} screens have a custom List/Cards choice.`}
          </span>
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => savePreferences({ default_collection_view: view, view_modes: {} })}
          >
            {view === "list" ? "Apply List to all screens" : "Apply Cards to all screens"}
          </button>
        </div>
      )}
    </Section>
  );
}

/**
 * `hint` accepts nodes, not just text, because the collection layout puts bold words inside its
 * sentence.
 */
type SectionProps = { title: string; hint?: ReactNode; children: ReactNode };

function Section({ title, hint, children }: SectionProps) {
  return (
    <section className="grid gap-2">
      <h3 className="font-bold">{title}</h3>
      {hint && <p className="text-muted text-sm">{hint}</p>}
      {children}
    </section>
  );
}
