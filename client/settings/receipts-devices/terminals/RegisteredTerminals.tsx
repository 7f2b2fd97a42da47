/*
 * Shows the terminals registered for a restaurant, tells whether this browser is one of them, and
 * lets staff approve, revoke, remove or give them another role. The list comes from useTerminals;
 * rows hold no state and report clicks through callbacks. The parent sends every change through
 * run, which shows the outcome as a toast and, after a success, has the list read again. One
 * isBusy flag is shared by the form's button and all rows, so they are disabled together while a
 * call is under way.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import type { Row } from "../../../../backend/schema";
import { getDeviceFingerprint, getDeviceName } from "../../../core/device/this-device";
import type { Restaurant } from "../../../core/session/app-context";
import type { Device } from "../../../core/terminal/devices";
import { showToast } from "../../../core/toast";
import { Icon } from "../../../core/ui/Icon";
import { submits } from "../../../core/ui/submits";
import { useConfirm } from "../../../core/ui/use-confirm";
import { formatVenueDateTime } from "../../../core/venue-time";
import { SettingCard } from "../../kit/SettingCard";
import {
  approveDevice,
  assignScreenRole,
  deleteDevice,
  revokeDevice,
  useTerminals,
} from "./queries";

/**
 * The value is what assignScreenRole receives, the label is only shown. Values are typed as plain
 * strings here and cast to a device role in the row's select, so the compiler won't notice one
 * that isn't a role.
 */
export const TERMINAL_SCREEN_ROLES = [
  { value: "pos", label: "POS Terminal" },
  { value: "kds", label: "Kitchen KDS" },
  { value: "display", label: "Secondary Display" },
  { value: "manager", label: "Manager Dashboard" },
  { value: "all", label: "Universal (All)" },
];

/**
 * Other statuses have no entry and take the fallback of the place that shows them: neutral in the
 * line about this browser, danger in a row of the list.
 */
const TONES: Partial<Record<Row<"devices">["status"], string>> = {
  approved: "tone-success",
  pending: "tone-warning",
};

/**
 * A failed call is expected to settle with an error in its result, not to reject. PromiseLike also
 * admits objects that can be awaited without being full promises.
 */
type Answer = PromiseLike<{ error: { message: string } | null }>;

export function RegisteredTerminals({ restaurant }: { restaurant: Restaurant }) {
  const { id: restaurantId, timezone } = restaurant;
  const cache = useQueryClient();
  const { terminals, error, refetch } = useTerminals(restaurantId);
  // Read once and kept while the card is mounted, so the comparison with the list rests on the
  // same fingerprint in every render.
  const [browser] = useState(() => ({
    fingerprint: getDeviceFingerprint(),
    name: getDeviceName(),
  }));
  const [code, setCode] = useState("");
  const [isBusy, setIsBusy] = useState(false);
  const { confirm, dialog } = useConfirm();
  // Undefined while the list has no terminal with this browser's fingerprint, which shows as "Not
  // registered". It is an object out of the same array, so the rows can compare it by identity.
  const current = terminals.find(({ fingerprint }) => fingerprint === browser.fingerprint);

  // Takes a function and not a promise, so that the call starts after the controls are marked
  // busy.
  async function run(call: () => Answer, success: string) {
    setIsBusy(true);
    const { error } = await call();
    setIsBusy(false);
    // After a failure the list isn't read again, since the call reported no change.
    if (error) return showToast(`Failed: ${error.message}`, "err");
    showToast(success);
    // Matches by prefix, so every cached query whose key begins with these two parts is refreshed.
    cache.invalidateQueries({ queryKey: ["devices", restaurantId] });
  }

  async function approveByCode() {
    // The field already turns input to capitals but keeps spaces: "AB12 " becomes "AB12" here.
    const wanted = code.trim().toUpperCase();
    if (!wanted) return;
    const isWanted = ({ activation_code }: Device) => activation_code === wanted;
    // The tablet may have asked a moment ago, after the list was read.
    const terminal = terminals.find(isWanted) ?? (await refetch()).data?.find(isWanted);
    // Reached only when the code is neither in the list on screen nor in a fresh one. The field
    // keeps its text, so a typing error can be corrected.
    if (!terminal) return showToast("No pending terminal found with that pairing code", "err");
    // The field is emptied before the answer arrives; wanted still holds the code for the call
    // below.
    setCode("");
    // The code goes along with the id here, whereas the Approve button of a row sends the id
    // alone.
    return run(() => approveDevice(terminal.id, wanted), "Terminal approved");
  }

  async function remove({ id, name }: Device) {
    // Declining the question ends here, before anything is marked busy or sent.
    if (!(await confirm(`Remove terminal "${name}"?`, "Remove"))) return;
    run(() => deleteDevice(id), "Terminal removed");
  }

  return (
    <SettingCard
      id="terminals-list"
      icon="shield"
      title={`Registered terminals (${terminals.length})`}
    >
      <p className="flex flex-wrap items-center gap-2 text-sm">
        This browser: <b>{browser.name}</b>
        <span className="text-muted">({browser.fingerprint.slice(0, 10)}…)</span>
        {current ? (
          <span className={`chip ${TONES[current.status] ?? "tone-neutral"}`}>
            {current.status} ({current.role})
          </span>
        ) : (
          <span className="chip tone-neutral">Not registered</span>
        )}
      </p>
      <form className="flex flex-wrap gap-2" onSubmit={submits(approveByCode)}>
        <input
          className="input min-w-0 flex-1 basis-56"
          aria-label="Terminal 6-character pairing code"
          placeholder="Enter 6-digit pair code (e.g. BAR001)"
          maxLength={6}
          autoComplete="off"
          value={code}
          onChange={(event) => setCode(event.target.value.toUpperCase())}
        />
        <button type="submit" className="btn btn-primary" disabled={!code.trim() || isBusy}>
          <Icon name="check" size={18} /> Approve by code
        </button>
      </form>
      {error && (
        <p role="alert" className="text-danger text-sm">
          {error.message}
        </p>
      )}
      <ul className="kv-list" aria-label="Registered terminals">
        {terminals.map((terminal) => (
          <TerminalRow
            key={terminal.id}
            terminal={terminal}
            timezone={timezone}
            isCurrent={terminal === current}
            isBusy={isBusy}
            onRole={(role) =>
              run(() => assignScreenRole(terminal.id, role), "Terminal role updated")
            }
            onApprove={() => run(() => approveDevice(terminal.id), "Terminal approved")}
            onRevoke={() => run(() => revokeDevice(terminal.id), "Terminal access revoked")}
            onRemove={() => remove(terminal)}
          />
        ))}
        {terminals.length === 0 && (
          <li className="p-4 text-muted text-sm">No terminals have requested pairing yet.</li>
        )}
      </ul>
      {dialog}
    </SettingCard>
  );
}

/**
 * The parent has already bound the callbacks to this terminal, so a row passes no id, and for a
 * role just the new value.
 */
type RowProps = {
  terminal: Device;
  timezone: string;
  isCurrent: boolean;
  isBusy: boolean;
  onRole: (role: Device["role"]) => void;
  onApprove: () => void;
  onRevoke: () => void;
  onRemove: () => void;
};

/**
 * The rest pattern gathers the four callbacks in one object, which is why they are called as
 * on.onRole and so on.
 */
function TerminalRow({ terminal, timezone, isCurrent, isBusy, ...on }: RowProps) {
  const { name, role, status, activation_code: code, last_seen_at: seenAt } = terminal;
  // Written in the restaurant's time zone, which may differ from that of the browser. A terminal
  // without a last-seen time shows a dash.
  const seen = seenAt ? formatVenueDateTime(seenAt, timezone, "d MMM HH:mm") : "—";
  return (
    <li className="flex flex-wrap items-center gap-x-4 gap-y-2 border-line border-b p-3 text-sm last:border-b-0">
      <div className="min-w-0 flex-1 basis-48">
        <p className="flex flex-wrap items-center gap-2 font-semibold">
          {name}
          {isCurrent && <span className="chip tone-info">Current</span>}
          <span className={`chip ${TONES[status] ?? "tone-danger"}`}>{status}</span>
        </p>
        <p className="text-muted">
          Code <span className="font-mono text-ink">{code}</span> • Last seen {seen}
        </p>
      </div>
      <select
        className="input w-auto"
        aria-label={`Assigned role for ${name}`}
        value={role}
        disabled={isBusy}
        onChange={(event) => on.onRole(event.target.value as Device["role"])}
      >
        {TERMINAL_SCREEN_ROLES.map(({ value, label }) => (
          <option key={value} value={value}>
            {label}
          </option>
        ))}
      </select>
      <div className="flex gap-2">
        {status === "approved" ? (
          <button
            type="button"
            className="btn btn-sm min-w-24"
            disabled={isBusy}
            onClick={on.onRevoke}
          >
            Revoke
          </button>
        ) : (
          <button
            type="button"
            className="btn btn-sm btn-success min-w-24"
            disabled={isBusy}
            onClick={on.onApprove}
          >
            Approve
          </button>
        )}
        <button
          type="button"
          className="btn btn-sm btn-ghost"
          aria-label={`Remove terminal ${name}`}
          disabled={isBusy}
          onClick={on.onRemove}
        >
          <Icon name="close" size={16} /> Remove
        </button>
      </div>
    </li>
  );
}
