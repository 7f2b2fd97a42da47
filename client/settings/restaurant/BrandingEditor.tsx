/*
 * Edits a restaurant's logo, brand accent and guest menu colours in one form and saves them
 * together. The edited branding and the last saved one are held side by side; saving compares the
 * two, and success makes the edited one the new baseline. The logo and colour fields report into
 * the same branding object, which also feeds the preview, so unsaved choices show at once. The
 * accent's typed text is kept separately, since it may not be a colour yet.
 */
import { useState } from "react";
import { FieldError } from "../../core/forms/FieldError";
import type { Restaurant } from "../../core/session/app-context";
import { saveRestaurantSettings } from "../../core/session/settings";
import { INVALID_HEX_COLOUR_MESSAGE, isHexColour, normaliseHex } from "../../core/theme/colour";
import { ACCENT_PRESETS, DEFAULT_ACCENT } from "../../core/theme/presets";
import {
  DEFAULT_MENU_BG,
  DEFAULT_MENU_CARD,
  DEFAULT_MENU_TEXT,
  type RestaurantBranding,
  readRestaurantBranding,
} from "../../core/theme/restaurant-branding";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import { onlyChanges } from "../kit/changes";
import { restaurantNow, useInvalidateSettings } from "../kit/section-save";
import { BrandingPreview } from "./BrandingPreview";
import { ColourField, HexInputs } from "./ColourField";
import { LogoField } from "./LogoField";

/**
 * The key names the branding property that a field reads and writes, and the id becomes the stem
 * of its input ids. "as const" keeps the keys as literal types, so branding[key] can be checked by
 * the compiler.
 */
const MENU_COLOURS = [
  { id: "menu-bg", key: "menu_bg", label: "Menu background", fallback: DEFAULT_MENU_BG },
  { id: "menu-card", key: "menu_card", label: "Item card", fallback: DEFAULT_MENU_CARD },
  { id: "menu-text", key: "menu_text", label: "Menu text", fallback: DEFAULT_MENU_TEXT },
] as const;

/**
 * Turns missing values into null, because JSON drops undefined properties: a removed logo or a
 * reset colour would otherwise vanish from the record instead of being stated. Both sides of the
 * comparison in save go through here, so they have the same shape.
 */
const brandingRecord = ({
  logo_data_url,
  accent,
  menu_bg,
  menu_card,
  menu_text,
}: RestaurantBranding) => ({
  logo_data_url: logo_data_url ?? null,
  // Chosen by hand, the default counts too: without an accent, guests see the first category's colour.
  accent: accent ?? null,
  menu_bg: menu_bg ?? null,
  menu_card: menu_card ?? null,
  menu_text: menu_text ?? null,
});

type Message = { isOk: boolean; text: string };
type Props = { restaurant: Restaurant; onSaved: () => void };

export function BrandingEditor({ restaurant, onSaved }: Props) {
  // The initializer runs on the first render only, so a fresher restaurant passed in later doesn't
  // overwrite what is being edited.
  const [branding, setBranding] = useState(() => readRestaurantBranding(restaurant));
  // The baseline for finding changes. It moves on only after a successful save.
  const [stored, setStored] = useState(branding);
  const accent = branding.accent ?? DEFAULT_ACCENT;
  // Holds the accent box exactly as typed. While the text is no valid colour, branding keeps the
  // last valid one, and the swatch and the preview go on showing that.
  const [accentText, setAccentText] = useState(accent);
  const [message, setMessage] = useState<Message | null>(null);
  const [isReadingLogo, setIsReadingLogo] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const invalidate = useInvalidateSettings();
  // Save stays disabled while this is false, so the last valid accent can't be stored under a box
  // that shows something else.
  const isAccentValid = isHexColour(accentText);
  // Merges into the current state rather than the branding of this render. A logo is delivered
  // after an asynchronous read, and a colour picked in the meantime must not be undone by it.
  const change = (part: Partial<typeof branding>) => setBranding((now) => ({ ...now, ...part }));

  // The preset buttons come through here as well, which keeps the text box and the accent in step.
  function typeAccent(text: string) {
    setAccentText(text);
    if (isHexColour(text)) change({ accent: normaliseHex(text) });
  }

  async function save() {
    setIsSaving(true);
    setMessage(null);
    // Changes are measured against the last saved branding, not against the restaurant prop; the
    // restaurant as it is now goes along as the third argument and is awaited before the write
    // starts.
    const { error } = await saveRestaurantSettings({
      restaurantId: restaurant.id,
      ...onlyChanges(
        { settings: { branding: brandingRecord(branding) } },
        { settings: { branding: brandingRecord(stored) } },
        await restaurantNow(restaurant),
      ),
      section: "branding",
      summary: "Restaurant branding updated",
    });
    setIsSaving(false);
    // Returning here leaves the baseline and the form untouched, so the same changes can be
    // submitted again.
    if (error) {
      setMessage({ isOk: false, text: error.message });
      showToast(`Failed to save branding: ${error.message}`, "err");
      return;
    }
    // This is the branding as it was at submit. An edit made while the request was running still
    // differs from the baseline and is picked up by the next save.
    setStored(branding);
    setMessage({ isOk: true, text: `Saved branding for ${restaurant.name}.` });
    showToast(`✓ Saved branding for ${restaurant.name}`);
    invalidate();
    onSaved();
  }

  return (
    <form className="grid min-w-0 gap-6" onSubmit={submits(save)}>
      {message && (
        <p
          role={message.isOk ? "status" : "alert"}
          className={`rounded-xl p-3 text-sm ${message.isOk ? "tone-success" : "tone-danger"}`}
        >
          {message.text}
        </p>
      )}
      <LogoField
        logo={branding.logo_data_url}
        isReading={isReadingLogo}
        onReading={(isReading) => {
          setIsReadingLogo(isReading);
          // Clears an old message when a read starts, but not when it ends: a refusal is reported
          // just before the end and has to stay visible.
          if (isReading) setMessage(null);
        }}
        onChange={(logo_data_url) => change({ logo_data_url })}
        onRefused={(text) => setMessage({ isOk: false, text })}
      />
      <section className="grid gap-3">
        <div>
          <h4 className="font-bold">🎨 Brand accent</h4>
          <p className="text-muted text-sm">
            Used for buttons, prices and highlights on the guest-facing menu.
          </p>
        </div>
        <div className="flex flex-wrap gap-2">
          {ACCENT_PRESETS.map(({ name, colour }) => (
            <button
              key={colour}
              type="button"
              aria-label={name}
              aria-pressed={colour === accent}
              title={`${name} (${colour})`}
              className="focus-ring size-11 rounded-full border border-line-strong ring-offset-2 ring-offset-surface aria-pressed:ring-3 aria-pressed:ring-ink"
              style={{ background: colour }}
              onClick={() => typeAccent(colour)}
            />
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <HexInputs
            id="accent"
            pickerName="Brand accent colour picker"
            hexName="Custom accent hex"
            placeholder={DEFAULT_ACCENT}
            text={accentText}
            shown={accent}
            onText={typeAccent}
          />
          <span
            title={`Live preview: ${accent}`}
            className="size-11 rounded-xl border border-line-strong"
            style={{ background: accent }}
          />
        </div>
        <FieldError id="accent-note" message={isAccentValid ? "" : INVALID_HEX_COLOUR_MESSAGE} />
      </section>
      <section className="grid gap-3">
        <div>
          <h4 className="font-bold">📖 Guest menu colours</h4>
          <p className="text-muted text-sm">
            Colours of the menu your guests see when scanning a table QR code. Reset any colour to
            return to the default.
          </p>
        </div>
        <div className="grid gap-4 sm:grid-cols-2">
          {MENU_COLOURS.map(({ id, key, label, fallback }) => (
            <ColourField
              key={id}
              id={id}
              label={label}
              hint={`Default: ${fallback}`}
              value={branding[key]}
              fallback={fallback}
              onChange={(colour) => change({ [key]: colour })}
              onReset={() => change({ [key]: undefined })}
            />
          ))}
        </div>
      </section>
      <BrandingPreview branding={branding} restaurantName={restaurant.name} />
      <button
        type="submit"
        className="btn btn-primary justify-self-start"
        disabled={isSaving || isReadingLogo || !isAccentValid}
      >
        {isSaving ? "Saving…" : "💾 Save Branding"}
      </button>
    </form>
  );
}
