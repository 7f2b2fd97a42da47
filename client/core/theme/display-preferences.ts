/*
 * Turns stored preferences into checked ones and writes those onto the root element as data
 * attributes and CSS custom properties. Reading drops each invalid member by itself, so one bad
 * value doesn't cost the others. Applying sets or removes everything it is in charge of, so it can
 * be called again for another person without a reset.
 */
import { isPlainObject } from "../plain-object";
import { brandScale, ensureReadableTextColour, isHexColour, normaliseHex } from "./colour";
import { BACKGROUND_THEMES, DEFAULT_ACCENT } from "./presets";

type Background = (typeof BACKGROUND_THEMES)[number]["id"];

/** How one person likes the staff screens; whatever is absent has its default. */
export type DisplayPreferences = {
  accent?: string;
  bg?: Background;
  /**
   * Has a single value because the default, "comfortable", is expressed by absence; `tile_shape`
   * works the same way.
   */
  density?: "compact";
  topbar_bg?: string;
  topbar_text?: string;
  orderbar_bg?: string;
  orderbar_text?: string;
  tile_shape?: "round";
};

/** Reads the `display` member of a profile's preferences; what is not valid reads as absent. */
export function readDisplayPreferences(preferences: unknown): DisplayPreferences {
  const display = isPlainObject(preferences) ? preferences.display : undefined;
  if (!isPlainObject(display)) return {};

  const found: DisplayPreferences = {};
  // Kept as it was typed, unlike the bar colours below; `brandScale` normalises it when it is
  // applied.
  if (isHexColour(display.accent)) found.accent = display.accent;
  const background = BACKGROUND_THEMES.find(({ id }) => id === display.bg);
  if (background) found.bg = background.id;
  if (display.density === "compact") found.density = "compact";
  if (display.tile_shape === "round") found.tile_shape = "round";
  for (const member of ["topbar_bg", "topbar_text", "orderbar_bg", "orderbar_text"] as const) {
    const colour = display[member];
    if (isHexColour(colour)) found[member] = normaliseHex(colour);
  }
  return found;
}

/** Describes the whole set each time: what is no longer chosen is taken off again. */
export function applyDisplayPreferences(
  display: DisplayPreferences,
  root: HTMLElement = document.documentElement,
) {
  // Checked again, as the type admits any string and callers needn't have come through the reader.
  const accent = isHexColour(display.accent) ? display.accent : DEFAULT_ACCENT;
  for (const [shade, colour] of Object.entries(brandScale(accent))) {
    root.style.setProperty(`--color-brand-${shade}`, colour);
  }

  const background = BACKGROUND_THEMES.find(({ id }) => id === display.bg);
  // The default background is the missing attribute, whereas density and tiles always get a value.
  if (background && background.id !== "default") root.setAttribute("data-bg", background.id);
  else root.removeAttribute("data-bg");
  root.setAttribute("data-density", display.density === "compact" ? "compact" : "comfortable");
  root.setAttribute("data-tiles", display.tile_shape === "round" ? "round" : "classic");

  paintBar(root, "topbar", display.topbar_bg, display.topbar_text);
  paintBar(root, "orderbar", display.orderbar_bg, display.orderbar_text);
}

function paintBar(root: HTMLElement, bar: string, background?: string, wantedText?: string) {
  // A text colour without a valid background is ignored. The properties are inline on the root, so
  // those of an earlier choice would stay if they weren't removed.
  if (!isHexColour(background)) {
    for (const part of ["bg", "text", "muted"]) root.style.removeProperty(`--kv-${bar}-${part}`);
    return;
  }
  const { colour } = ensureReadableTextColour(background, wantedText);
  root.style.setProperty(`--kv-${bar}-bg`, normaliseHex(background));
  root.style.setProperty(`--kv-${bar}-text`, colour);
  // Two more hex digits are the opacity: b3 is 179 of 255, about 70 %. This needs a six-digit
  // colour, which `ensureReadableTextColour` returns even for "#fff".
  root.style.setProperty(`--kv-${bar}-muted`, `${colour}b3`);
}
