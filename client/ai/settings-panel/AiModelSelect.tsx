/**
 * Lets the user pick a model id from a list, or type one when there is nothing to list.
 */
type Props = {
  id: string;
  label: string;
  value: string;
  options: readonly string[];
  onChange: (model: string) => void;
};

export function AiModelSelect({ id, label, value, options, onChange }: Props) {
  // The loose event type fits both the select and the text input, so one handler serves the two.
  const change = (event: { target: { value: string } }) => onChange(event.target.value);
  // A select can't show a value that is missing from its options, so such a value is put in front:
  // "c" with options a and b gives c, a, b.
  const all = !value || options.includes(value) ? options : [value, ...options];
  return (
    <label className="label" htmlFor={id}>
      {label}
      {all.length > 0 ? (
        <select id={id} className="input" value={value} onChange={change}>
          {all.map((model) => (
            <option key={model}>{model}</option>
          ))}
        </select>
      ) : (
        <input id={id} className="input" placeholder="model id" value={value} onChange={change} />
      )}
    </label>
  );
}
