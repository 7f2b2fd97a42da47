/*
 * Lets a colour be picked or typed, keeping the raw text apart from the chosen colour. The picker
 * and the text box report through the same callback; the text is always stored, but the parent
 * hears of it only once it is a valid colour, in normalised form. The pair of inputs is exported
 * separately for callers that hold the text themselves, as the accent editor does.
 */
import { useState } from "react";
import { FieldError } from "../../core/forms/FieldError";
import { INVALID_HEX_COLOUR_MESSAGE, isHexColour, normaliseHex } from "../../core/theme/colour";
import { Icon } from "../../core/ui/Icon";

type Props = {
  id: string;
  label: string;
  hint: string;
  /**
   * Undefined means that nothing is chosen, which also disables Reset. A chosen colour equal to
   * the fallback still counts as chosen.
   */
  value: string | undefined;
  /** What counts while nothing is chosen. */
  fallback: string;
  onChange: (colour: string) => void;
  onReset: () => void;
};

export function ColourField({ id, label, hint, value, fallback, onChange, onReset }: Props) {
  // What is typed stands apart from the colour: "#abc" is one too, on the way to "#abcdef".
  const [text, setText] = useState(value ?? fallback);
  const isValid = isHexColour(text);

  return (
    <div className="grid content-start gap-1">
      <label htmlFor={`${id}-hex`} className="font-semibold text-sm">
        {label}
      </label>
      <div className="flex flex-wrap gap-2">
        <HexInputs
          id={id}
          pickerName={`${label} colour picker`}
          text={text}
          shown={isValid ? text : fallback}
          onText={(typed) => {
            setText(typed);
            // An unfinished text stays in the box with an error while the parent keeps its last
            // valid colour.
            if (isHexColour(typed)) onChange(normaliseHex(typed));
          }}
        />
        <button
          type="button"
          className="btn btn-sm"
          title={`Reset ${label.toLowerCase()} to the default ${fallback}`}
          disabled={value === undefined}
          onClick={() => {
            // The text state doesn't follow the value prop after the first render, so it has to be
            // put back here along with the parent's value.
            setText(fallback);
            onReset();
          }}
        >
          <Icon name="undo" size={16} /> Reset
        </button>
      </div>
      {isValid && (
        <p id={`${id}-note`} className="text-muted text-sm">
          {hint}
        </p>
      )}
      <FieldError id={`${id}-note`} message={isValid ? "" : INVALID_HEX_COLOUR_MESSAGE} />
    </div>
  );
}

type HexInputsProps = {
  id: string;
  pickerName: string;
  /**
   * Needed where no label element points at the text box; ColourField leaves it out because its
   * label does.
   */
  hexName?: string;
  placeholder?: string;
  text: string;
  /**
   * Must be a valid colour even while the text isn't, since a native colour input accepts no
   * half-typed value. ColourField passes the fallback then, the accent editor its last valid
   * accent.
   */
  shown: string;
  onText: (text: string) => void;
};

/** One colour to pick or to type; what describes it has the id `<id>-note`. */
export function HexInputs(props: HexInputsProps) {
  const { id, pickerName, hexName, placeholder, text, shown, onText } = props;
  return (
    <>
      <input
        id={`${id}-picker`}
        type="color"
        aria-label={pickerName}
        className="input w-14 shrink-0 p-1"
        value={normaliseHex(shown)}
        onChange={(event) => onText(event.target.value)}
      />
      <input
        id={`${id}-hex`}
        aria-label={hexName}
        aria-invalid={isHexColour(text) ? undefined : true}
        aria-describedby={`${id}-note`}
        className="input w-28 font-mono uppercase placeholder:normal-case"
        maxLength={7}
        spellCheck={false}
        autoComplete="off"
        placeholder={placeholder}
        value={text}
        onChange={(event) => onText(event.target.value)}
      />
    </>
  );
}
