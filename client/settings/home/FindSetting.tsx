import { useState } from "react";
import { Link } from "react-router";
import { Icon } from "../../core/ui/Icon";
import { settingsEntryPath } from "../areas/entries";
import { searchSettingsIndex } from "../areas/search";
import type { SettingsSearchEntry } from "../areas/search-index";

type Props = { entries: readonly SettingsSearchEntry[]; linkTo: (path: string) => string };

/** Finds an area by plain words, while they are typed. */
export function FindSetting({ entries, linkTo }: Props) {
  const [text, setText] = useState("");
  const wanted = text.trim();
  const found = searchSettingsIndex(wanted, entries).slice(0, 5);
  return (
    <section aria-label="Settings help assistant" className="card grid gap-3 p-4">
      <div>
        <h2 className="kv-section-title">Find or adjust a setting</h2>
        <p className="text-muted text-sm">
          Search in plain language (for example: “kitchen late warning”, “waiter confirm QR orders”,
          or “auto print receipt”).
        </p>
      </div>
      <input
        type="search"
        className="input"
        aria-label="Ask or search settings"
        placeholder="What would you like to configure?"
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      {found.length > 0 && (
        <ul className="kv-list">
          {found.map((entry) => (
            <li key={entry.id} className="kv-list-row">
              <Link
                to={linkTo(settingsEntryPath(entry))}
                className="focus-ring flex min-h-12 items-center gap-3 px-3 py-2"
              >
                <Icon name={entry.icon} className="shrink-0" />
                <span className="min-w-0">
                  <span className="block font-semibold">{entry.title}</span>
                  <span className="block truncate text-muted text-sm">{entry.summary}</span>
                </span>
              </Link>
            </li>
          ))}
        </ul>
      )}
      {wanted && found.length === 0 && (
        <p className="text-muted text-sm">No matching settings area found for “{wanted}”.</p>
      )}
    </section>
  );
}
