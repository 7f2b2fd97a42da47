/**
 * An on/off button that keeps no state of its own: a press hands the opposite of `checked` to
 * `onChange`, and the knob moves once the caller passes the new value back. Colour and knob follow
 * `aria-checked` through the `group` classes, so what is seen and what is announced cannot differ.
 */
type Props = {
  checked: boolean;
  onChange: (checked: boolean) => void;
  /** Names the switch for those who don't see it; `caption` stands beside it. */
  label: string;
  caption?: string;
  title?: string;
  disabled?: boolean;
};

export function Switch({ checked, onChange, label, caption, title, disabled }: Props) {
  return (
    <button
      type="button"
      role="switch"
      aria-checked={checked}
      aria-label={label}
      title={title}
      disabled={disabled}
      onClick={() => onChange(!checked)}
      className="group inline-grid min-h-11 min-w-11 shrink-0 content-center justify-items-center gap-0.5 disabled:opacity-50"
    >
      <span className="flex h-6 w-10 items-center rounded-full bg-line-strong p-0.5 transition-colors group-aria-checked:bg-(--success-solid)">
        <span className="size-5 rounded-full bg-white shadow transition-[translate] group-aria-checked:translate-x-4" />
      </span>
      {caption && <span className="font-semibold text-muted text-xs leading-none">{caption}</span>}
    </button>
  );
}
