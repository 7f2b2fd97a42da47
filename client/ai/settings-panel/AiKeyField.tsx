/*
 * Renders the entry row for a provider key: a masked input with a Show/Hide toggle and a Test
 * button, and a note above it when the server already keeps a key. The typed text belongs to the
 * parent, which gets each edit through onChange; the visibility flag is the one piece of state
 * held here.
 */
import { useState } from "react";
import { Icon } from "../../core/ui/Icon";

type Props = {
  id: string;
  value: string;
  placeholder: string;
  providerName?: string;
  /** Of the key that the server keeps. */
  savedHint?: string;
  onChange: (key: string) => void;
  onTest: () => void;
  testing: boolean;
};

export function AiKeyField(props: Props) {
  const { id, value, placeholder, providerName, savedHint, onChange, onTest, testing } = props;
  const [isVisible, setIsVisible] = useState(false);
  // A typed value takes the saved note away, since the new key would replace the stored one. With
  // savedHint "stored" and value "" this is true; one typed character makes it false, and clearing
  // the field brings the note back.
  const isSaved = Boolean(savedHint) && !value;
  return (
    <div className="grid grid-cols-1 gap-2">
      {isSaved && (
        <p className="flex items-start gap-2 text-sm text-success">
          <Icon name="lock" size={16} className="mt-0.5" />
          {providerName ? `${providerName} key saved` : "Saved"} on server ({savedHint}). Leave
          blank to keep it, or paste a new key below to replace it.
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <input
          id={id}
          type={isVisible ? "text" : "password"}
          className="input min-w-0 flex-1 basis-60"
          autoComplete="off"
          autoCapitalize="none"
          spellCheck={false}
          placeholder={isSaved ? `Saved (${savedHint}) — paste new key to replace` : placeholder}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        />
        <button type="button" className="btn" onClick={() => setIsVisible(!isVisible)}>
          {isVisible ? "Hide" : "Show"}
        </button>
        <button type="button" className="btn" disabled={!value || testing} onClick={onTest}>
          {testing ? "Testing…" : "Test"}
        </button>
      </div>
    </div>
  );
}
