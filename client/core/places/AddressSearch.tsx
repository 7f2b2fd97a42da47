/*
 * Looks up addresses while somebody types and hands the picked one to `onPick`. The trimmed text
 * drives one effect, which waits for a pause, asks `findAddresses` and fills the list, the notice
 * and the sign that a search is running. A change of that text cancels the wait and the request
 * before it. Picking or clearing empties the text, and the same effect then drops the results.
 */
import { useEffect, useId, useState } from "react";
import { Icon } from "../ui/Icon";
import { type FoundAddress, findAddresses } from "./find-address";

/**
 * Counted after trimming: " MG " has two characters and asks nothing, "Goa" has three and does.
 */
const SHORTEST_TEXT = 3;
/**
 * Starts again with each change of the trimmed text, so letters typed 200 ms apart lead to one
 * search, 450 ms after the last of them.
 */
const PAUSE_MS = 450;

export function AddressSearch({ onPick }: { onPick: (address: FoundAddress) => void }) {
  const id = useId();
  const [text, setText] = useState("");
  const [found, setFound] = useState<readonly FoundAddress[]>([]);
  const [isOpen, setIsOpen] = useState(false);
  const [notice, setNotice] = useState<string>();
  const [isSearching, setIsSearching] = useState(false);
  // The effect depends on this and not on the raw text, so a space added at the end neither
  // cancels a search nor starts one.
  const wanted = text.trim();

  useEffect(() => {
    if (wanted.length < SHORTEST_TEXT) {
      setFound([]);
      setIsOpen(false);
      // A search that was cancelled returns before it resets this, and the hourglass would stay.
      setIsSearching(false);
      return;
    }
    setIsSearching(true);
    setNotice(undefined);
    // An answer to a text that has changed since comes too late.
    const search = new AbortController();
    const timer = setTimeout(async () => {
      const answer = await findAddresses(wanted, search.signal);
      // `findAddresses` turns an abort into an empty answer with a notice instead of throwing, so
      // the signal has to be checked here, or the old text's answer would overwrite the state of
      // the new one.
      if (search.signal.aborted) return;
      setFound(answer.found);
      setIsOpen(answer.found.length > 0);
      setNotice(answer.notice);
      setIsSearching(false);
    }, PAUSE_MS);
    // Runs before the effect of the next text and on unmount. The timer covers a search that
    // hasn't begun, the abort one that is under way.
    return () => {
      clearTimeout(timer);
      search.abort();
    };
  }, [wanted]);

  return (
    <div className="grid gap-2">
      <div className="relative">
        <label className="label" htmlFor={id}>
          🔍 Global Address Lookup (Type to search worldwide)
        </label>
        <input
          id={id}
          className="input mt-1 pe-12"
          autoComplete="off"
          placeholder="Street, landmark, city or postal code, e.g. MG Road Bengaluru, 10117 Berlin"
          value={text}
          onChange={(event) => setText(event.target.value)}
          onFocus={() => setIsOpen(found.length > 0)}
        />
        <span className="absolute end-1 bottom-0 grid h-11 w-10 place-items-center">
          {isSearching ? (
            "⌛"
          ) : text ? (
            <button
              type="button"
              className="btn btn-ghost btn-sm px-2"
              aria-label="Clear address search"
              onClick={() => setText("")}
            >
              ✕
            </button>
          ) : (
            "🌍"
          )}
        </span>
      </div>
      {notice && (
        <output className="flex items-center gap-2 text-muted text-sm">
          <Icon name="info" size={16} className="shrink-0" /> {notice}
        </output>
      )}
      {isOpen && (
        <section aria-label="Select Matching Location" className="card overflow-hidden">
          <h4 className="bg-sunk px-3 py-2 text-muted text-sm">Select Matching Location</h4>
          <ul className="scroll-y max-h-72">
            {found.map((address) => (
              <li key={address.id} className="border-line border-t">
                <button
                  type="button"
                  className="focus-ring grid w-full gap-0.5 p-3 text-start hover:bg-sunk"
                  onClick={() => {
                    setIsOpen(false);
                    // An empty text also makes the effect clear `found`, so a later focus doesn't
                    // open the old list again.
                    setText("");
                    onPick(address);
                  }}
                >
                  <span className="flex flex-wrap items-center gap-2 font-semibold">
                    📍 {address.displayName.split(",")[0]}
                    <span className="chip tone-neutral">{address.type}</span>
                  </span>
                  <span className="truncate text-muted text-sm">{address.displayName}</span>
                  <span className="text-muted text-sm">
                    {address.lat.toFixed(5)}, {address.lng.toFixed(5)}
                  </span>
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
    </div>
  );
}
