/** Colour arithmetic on hex colours; contrast as WCAG 2 defines it. */

export const MIN_TEXT_CONTRAST = 4.5;
export const INVALID_HEX_COLOUR_MESSAGE = "Enter a valid hex colour, e.g. #4f46e5";
const DARK_TEXT = "#0f172a";
const LIGHT_TEXT = "#ffffff";

export function isHexColour(value: unknown): value is string {
  return typeof value === "string" && /^#([0-9a-f]{3}|[0-9a-f]{6})$/i.test(value.trim());
}

/** `#aabbcc` of any valid hex colour. */
export function normaliseHex(hex: string): string {
  const digits = hex.trim().slice(1).toLowerCase();
  return `#${digits.length === 3 ? digits.replace(/./g, "$&$&") : digits}`;
}

type Rgb = [red: number, green: number, blue: number];

function channels(hex: string): Rgb {
  const value = Number.parseInt(normaliseHex(hex).slice(1), 16);
  return [(value >> 16) / 255, ((value >> 8) & 255) / 255, (value & 255) / 255];
}

/** Hue in whole degrees, saturation and lightness in whole percent. */
export function hexToHsl(hex: string) {
  const [r, g, b] = channels(hex);
  const max = Math.max(r, g, b);
  const min = Math.min(r, g, b);
  const spread = max - min;
  const l = (max + min) / 2;
  if (spread === 0) return { h: 0, s: 0, l: Math.round(l * 100) };

  const s = spread / (l > 0.5 ? 2 - max - min : max + min);
  let sixth = (r - g) / spread + 4;
  if (max === r) sixth = (g - b) / spread + (g < b ? 6 : 0);
  else if (max === g) sixth = (b - r) / spread + 2;
  return { h: Math.round(sixth * 60), s: Math.round(s * 100), l: Math.round(l * 100) };
}

export function hslToHex(h: number, s: number, l: number): string {
  const hue = ((h % 360) + 360) % 360;
  const lightness = clampPercent(l) / 100;
  const a = (clampPercent(s) / 100) * Math.min(lightness, 1 - lightness);
  const digits = [0, 8, 4].map((n) => {
    const k = (n + hue / 30) % 12;
    const channel = lightness - a * Math.max(-1, Math.min(k - 3, 9 - k, 1));
    return Math.round(channel * 255)
      .toString(16)
      .padStart(2, "0");
  });
  return `#${digits.join("")}`;
}

const clampPercent = (value: number) => Math.min(100, Math.max(0, value));

export function relativeLuminance(hex: string): number {
  const [r, g, b] = channels(hex).map((c) =>
    c <= 0.03928 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4,
  ) as Rgb;
  return 0.2126 * r + 0.7152 * g + 0.0722 * b;
}

export function contrastRatio(one: string, other: string): number {
  const [a, b] = [relativeLuminance(one), relativeLuminance(other)];
  return (Math.max(a, b) + 0.05) / (Math.min(a, b) + 0.05);
}

export function bestTextColour(background: string): string {
  const dark = contrastRatio(background, DARK_TEXT);
  if (contrastRatio(background, LIGHT_TEXT) > dark) return LIGHT_TEXT;
  return dark >= MIN_TEXT_CONTRAST ? DARK_TEXT : "#000000";
}

/**
 * The colour itself, or the next darker shade where neither white nor dark text reads well on it.
 * Such a one is #6366f1, which new menu categories have.
 */
export function shadeToWriteOn(colour: string): string {
  const { h, s, l } = hexToHsl(colour);
  let shade = normaliseHex(colour);
  for (let step = 1; contrastRatio(shade, bestTextColour(shade)) < MIN_TEXT_CONTRAST; step++) {
    shade = hslToHex(h, s, l - step);
  }
  return shade;
}

/** The style of something that is filled with a colour and has text on it. */
export function filledWith(colour: string) {
  const backgroundColor = shadeToWriteOn(colour);
  return { backgroundColor, color: bestTextColour(backgroundColor) };
}

/** The wanted text colour, or the nearest lightness of it that can be read on the background. */
export function ensureReadableTextColour(
  background: string | undefined,
  wanted?: string,
  minimum = MIN_TEXT_CONTRAST,
): { colour: string; ratio: number; adjusted: boolean } {
  const ground = isHexColour(background) ? normaliseHex(background) : LIGHT_TEXT;
  const answer = (colour: string, adjusted: boolean) => ({
    colour,
    ratio: contrastRatio(ground, colour),
    adjusted,
  });
  if (!isHexColour(wanted)) return answer(bestTextColour(ground), false);

  const asWanted = answer(normaliseHex(wanted), false);
  if (asWanted.ratio >= minimum) return asWanted;

  const { h, s, l } = hexToHsl(wanted);
  const darkFirst = relativeLuminance(ground) > 0.18;
  for (const step of darkFirst ? [-2, 2] : [2, -2]) {
    for (let lightness = l; lightness >= 0 && lightness <= 100; lightness += step) {
      const candidate = answer(hslToHex(h, s, lightness), true);
      if (candidate.ratio >= minimum) return candidate;
    }
  }
  return answer(bestTextColour(ground), true);
}

/** The five shades that the stylesheet builds buttons, links and active states from. */
export function brandScale(accent: string) {
  const { h, s, l } = hexToHsl(accent);
  const soft = Math.min(s, 85);
  return {
    50: hslToHex(h, soft, 96),
    100: hslToHex(h, soft, 91),
    500: hslToHex(h, s, Math.min(l + 6, 92)),
    600: normaliseHex(accent),
    700: hslToHex(h, s, Math.max(l - 10, 12)),
  };
}
