import { splitEmailOrPhone } from "../core/guests/contact";
import { syncGlobalGuestIdentity, useGlobalGuestMatch } from "../core/guests/directory";

/** Tells the network of a guest whom the host has just written down. */
export function rememberGuest(contact: string, name: string) {
  const { email, phone } = splitEmailOrPhone(contact);
  return syncGlobalGuestIdentity(phone ?? "", name, email ?? "").catch(() => undefined);
}

type Props = { contact: string; name: string; onName: (name: string) => void };

/** Knows the guest whose phone or e-mail is typed, and fills in a name that is still missing. */
export function KnownGuest({ contact, name, onName }: Props) {
  const { match, autoFilledName } = useGlobalGuestMatch(contact, name, onName);
  if (!match?.name) return null;
  const reach = match.email || match.display_phone;
  return (
    <div
      data-testid="global-guest-match-banner"
      className="tone-info flex flex-wrap items-center gap-x-3 gap-y-2 rounded-xl px-4 py-2.5 text-sm"
    >
      <span className="flex-1">
        <strong>🌐 Global Directory Match</strong>{" "}
        <span translate="no">
          {match.name} {reach && `(${reach})`}
        </span>
      </span>
      {match.global_points > 0 && (
        <span className="chip tone-loyalty">
          🌐 {match.global_points.toLocaleString()} Global Rewards pts
        </span>
      )}
      {autoFilledName && <span>✓ Name auto-populated from network</span>}
      {match.name !== name.trim() && (
        <button type="button" className="btn btn-sm" onClick={() => onName(match.name ?? "")}>
          Use "{match.name}"
        </button>
      )}
    </div>
  );
}
