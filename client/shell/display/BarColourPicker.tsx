/*
 * Lets a person colour one bar: its background from presets or a picker, and its text either
 * automatically or by hand. The chosen values live with the caller and arrive as props; the only
 * state here is `notice`, which explains an adjusted text colour. A hand-picked text colour is
 * checked against the background before it is reported, and each other action clears the notice.
 */
import { useState } from "react";
import {
  contrastRatio,
  ensureReadableTextColour,
  isHexColour,
  MIN_TEXT_CONTRAST,
  normaliseHex,
} from "../../core/theme/colour";
import { BAR_COLOUR_PRESETS } from "../../core/theme/presets";
import { Swatch } from "./Swatch";

type Props = {
  title: string;
  description: string;
  /**
   * Absent while the bar has its default colour; the reset button and the text colour row are then
   * hidden.
   */
  background?: string;
  /** Absent while the colour of the text follows the background. */
  text?: string;
  onBackground: (colour: string) => void;
  onText: (colour: string | undefined) => void;
  onReset: () => void;
};

export function BarColourPicker(props: Props) {
  const { title, description, background, text, onBackground, onText, onReset } = props;
  const [notice, setNotice] = useState("");
  // The native picker needs a full hex value even when no background is chosen, so white stands
  // in. It is only a local fallback and is not reported to the caller.
  const ground = background ?? "#ffffff";
  // Worked out again on every render, so the sample and the text picker follow a new background at
  // once, also in automatic mode.
  const shown = ensureReadableTextColour(ground, text);

  function pickBackground(colour: string) {
    setNotice("");
    onBackground(colour);
  }
  // The caller receives the readable colour instead of the picked one when the two differ by
  // adjustment, and the notice says so. A later pick that needs no adjustment empties the notice
  // again.
  function pickText(picked: string) {
    const readable = ensureReadableTextColour(ground, picked);
    setNotice(readable.adjusted ? describeAdjustment(ground, picked, readable) : "");
    onText(readable.adjusted ? readable.colour : picked);
  }

  return (
    <section className="grid gap-2">
      <div className="flex items-center justify-between gap-2">
        <h3 className="font-bold">{title}</h3>
        {background && (
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => {
              setNotice("");
              onReset();
            }}
          >
            Reset default
          </button>
        )}
      </div>
      <p className="text-muted text-sm">{description}</p>
      <div className="flex flex-wrap items-center gap-1">
        {BAR_COLOUR_PRESETS.map(({ name, colour }) => (
          <Swatch
            key={name}
            label={`${title}: ${name}`}
            hint={`${name} (${colour})`}
            colour={colour}
            isChosen={colour === background}
            onChoose={() => pickBackground(colour)}
          />
        ))}
        <input
          type="color"
          className="input w-14 shrink-0 p-1"
          aria-label={`${title} custom picker`}
          title="Pick any colour"
          value={ground}
          onChange={(event) => pickBackground(event.target.value)}
        />
      </div>
      {background && (
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-sm">Text colour:</span>
          <button
            type="button"
            className={`btn btn-sm ${text ? "" : "btn-primary"}`}
            aria-pressed={!text}
            title="Automatically pick a readable text colour from the background"
            onClick={() => {
              setNotice("");
              onText(undefined);
            }}
          >
            Auto (readable)
          </button>
          <input
            type="color"
            className="input w-14 shrink-0 p-1"
            aria-label={`${title} text colour`}
            title="Custom text colour (enforces >= 4.5:1 contrast)"
            value={shown.colour}
            onChange={(event) => pickText(event.target.value)}
          />
          <span
            className="rounded-lg border border-line px-3 py-1.5 font-semibold text-sm"
            style={{ backgroundColor: background, color: shown.colour }}
          >
            {`Sample · ${shown.ratio.toFixed(1)}:1 AA`}
          </span>
        </div>
      )}
      {notice && <output className="tone-warning rounded-xl px-3 py-2 text-sm">{notice}</output>}
    </section>
  );
}

/**
 * Builds the notice from the colour as picked and the colour that took its place. Yellow #ffff00
 * on white has a ratio of about 1.07, which is printed as 1.1:1 and lies below the 4.5:1 minimum.
 */
function describeAdjustment(
  ground: string,
  picked: string,
  readable: { colour: string; ratio: number },
): string {
  const isColour = isHexColour(picked);
  // A ratio can be worked out only for a real hex colour; other text is quoted as it came, with
  // 0.0:1.
  const ratio = isColour ? contrastRatio(ground, picked) : 0;
  const name = isColour ? normaliseHex(picked) : picked;
  return `Adjusted ${name} (${ratio.toFixed(1)}:1) to ${readable.colour} (${readable.ratio.toFixed(1)}:1) to meet the ${MIN_TEXT_CONTRAST}:1 readability minimum.`;
}
