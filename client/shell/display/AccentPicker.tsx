/*
 * Offers the accent colour in three ways: preset swatches, a native colour picker and a hex field.
 * The current colour comes in as `accent`, while the field keeps its own draft in `typed`, so
 * unfinished text can stay on screen. Swatches report through `onChoose`; the picker and the field
 * report through `onAdjust`.
 */
import { useState } from "react";
import { INVALID_HEX_COLOUR_MESSAGE, isHexColour, normaliseHex } from "../../core/theme/colour";
import { ACCENT_PRESETS, DEFAULT_ACCENT } from "../../core/theme/presets";
import { Swatch } from "./Swatch";

type Props = {
  accent: string;
  onChoose: (colour: string) => void;
  /** While it is dragged or typed. */
  onAdjust: (colour: string) => void;
};

/**
 * Text that is no hex colour passes through unchanged, so it can still be compared with the
 * accent.
 */
const asColour = (text: string) => (isHexColour(text) ? normaliseHex(text) : text);

export function AccentPicker({ accent, onChoose, onAdjust }: Props) {
  const [typed, setTyped] = useState(accent);
  const [lastAccent, setLastAccent] = useState(accent);
  // State is set during rendering here. Recording the new accent first ends the repeat on the next
  // pass.
  if (accent !== lastAccent) {
    setLastAccent(accent);
    // A draft that already stands for the new accent stays as typed; otherwise the person's own
    // input would be rewritten while they edit it.
    if (asColour(typed) !== accent) setTyped(accent);
  }
  const isWrong = !isHexColour(typed);

  return (
    <>
      <div className="flex flex-wrap items-center gap-1">
        {ACCENT_PRESETS.map(({ name, colour }) => (
          <Swatch
            key={name}
            label={name}
            hint={`${name} (${colour})`}
            colour={colour}
            isChosen={colour === accent}
            onChoose={() => onChoose(colour)}
          />
        ))}
      </div>
      <div className="flex items-center gap-2">
        <input
          type="color"
          className="input w-14 shrink-0 p-1"
          aria-label="Accent colour picker"
          value={accent}
          onChange={(event) => {
            setTyped(event.target.value);
            onAdjust(event.target.value);
          }}
        />
        <input
          className="input w-32 font-mono uppercase"
          aria-label="Custom accent hex"
          aria-invalid={isWrong}
          maxLength={7}
          placeholder={DEFAULT_ACCENT}
          spellCheck={false}
          value={typed}
          onChange={(event) => {
            setTyped(event.target.value);
            // An invalid draft goes no further than `typed` and the alert below.
            if (isHexColour(event.target.value)) onAdjust(normaliseHex(event.target.value));
          }}
        />
      </div>
      {isWrong && (
        <p role="alert" className="text-[var(--danger-text)] text-sm">
          {INVALID_HEX_COLOUR_MESSAGE}
        </p>
      )}
    </>
  );
}
