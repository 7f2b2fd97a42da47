/*
 * Finds people who could be added to one outlet and hands the chosen one to the caller. The typed
 * text passes through a deferred, normalised query into a memoised scan of `users`, and the scan's
 * result is the list drawn. Nothing is saved here: a click passes the user object to `onPick`, and
 * the caller decides what follows.
 */
import { useDeferredValue, useMemo, useState } from "react";
import { counted } from "../../core/counted";
import type { DirectoryUser } from "./directory";
import { loginText } from "./login";

type Props = {
  users: readonly DirectoryUser[];
  outletId: string;
  onPick: (user: DirectoryUser) => void;
};

/**
 * With 45 matches the first 30 in the order of `users` are shown, and a narrower search reaches
 * the rest.
 */
const MOST = 30;

export function ExistingUserPicker({ users, outletId, onPick }: Props) {
  const [search, setSearch] = useState("");
  // The input follows `search` at once, while the list may lag behind it, so typing stays fluid
  // over a long directory.
  const query = useDeferredValue(search).trim().toLowerCase();
  const candidates = useMemo(() => {
    const found: DirectoryUser[] = [];
    for (const user of users) {
      if (found.length === MOST) break;
      const { full_name, display_id, email, username, assignments } = user;
      // Somebody already assigned to this outlet is skipped before matching and doesn't use up a
      // place among the 30.
      if (assignments.some(({ restaurant_id }) => restaurant_id === outletId)) continue;
      const texts = [full_name, display_id, email, username];
      // A missing field counts as no match. An empty query is contained in any string, so before
      // typing the list shows the first unassigned users.
      if (texts.some((text) => text?.toLowerCase().includes(query))) found.push(user);
    }
    return found;
  }, [users, outletId, query]);
  return (
    <div className="grid grid-cols-1 gap-3">
      <input
        type="search"
        className="input"
        aria-label="Search existing users"
        placeholder="Search existing users by name, ID (USR-…), email, or @username…"
        value={search}
        onChange={(event) => setSearch(event.target.value)}
      />
      <ul className="kv-list scroll-y max-h-[50dvh]">
        {candidates.map((user) => (
          <li key={user.user_id} className="kv-list-row flex flex-wrap items-center gap-3">
            <div className="min-w-0 flex-1 basis-52">
              <p className="flex flex-wrap items-baseline gap-x-2" translate="no">
                <strong>{user.full_name}</strong>
                <span className="font-mono text-muted text-sm">{user.display_id}</span>
              </p>
              <p className="text-muted text-sm">
                <span translate="no">{loginText(user)}</span>
                {` · Currently in ${counted(user.assignments.length, "outlet")}`}
              </p>
            </div>
            <button type="button" className="btn btn-sm" onClick={() => onPick(user)}>
              Select &amp; Assign →
            </button>
          </li>
        ))}
        {candidates.length === 0 && (
          <li className="kv-list-row text-muted">No unassigned users match your search.</li>
        )}
      </ul>
    </div>
  );
}
