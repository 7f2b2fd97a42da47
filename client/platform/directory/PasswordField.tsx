/**
 * A labelled password input with a button that fills in a generated value. The caller owns the
 * value: typing and the button both report through `onChange`, and nothing is kept here.
 */
type Props = {
  id: string;
  label: string;
  value: string;
  onChange: (password: string) => void;
  generate: () => string;
  placeholder?: string;
  required?: boolean;
  minLength?: number;
  generateLabel?: string;
};

/** The administrator reads the password aloud or passes it on, so it stands there in plain text. */
export function PasswordField(props: Props) {
  // What remains in `input` is the placeholder, `required` and `minLength`. They are spread first,
  // so the attributes written after them win. Without a `generateLabel` the button shows a die and
  // needs its `aria-label`.
  const { id, label, value, onChange, generate, generateLabel, ...input } = props;
  return (
    <div className="grid content-start gap-1.5">
      <label className="label" htmlFor={id}>
        {label}
      </label>
      <div className="flex gap-2">
        <input
          {...input}
          id={id}
          className="input min-w-0 flex-1 font-mono"
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
        <button
          type="button"
          className={`btn ${generateLabel ? "" : "aspect-square px-0"}`}
          aria-label={generateLabel ? undefined : "Generate random password"}
          title="Generate random password"
          onClick={() => onChange(generate())}
        >
          {generateLabel ?? "🎲"}
        </button>
      </div>
    </div>
  );
}
