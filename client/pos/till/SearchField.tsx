type Props = {
  value: string;
  onChange: (text: string) => void;
  onEnter: () => void;
  placeholder: string;
  className?: string;
};

/** Enter takes the first dish found and marks the text, so that the next word replaces it. */
export function SearchField({ value, onChange, onEnter, placeholder, className = "" }: Props) {
  return (
    <input
      type="search"
      enterKeyHint="go"
      className={`input ${className}`}
      aria-label="Search menu"
      placeholder={placeholder}
      value={value}
      onChange={(event) => onChange(event.target.value)}
      onKeyDown={(event) => {
        if (event.key !== "Enter" || !value.trim()) return;
        onEnter();
        event.currentTarget.select();
      }}
    />
  );
}
