/*
 * Lets a manager settle a collection by typing the bank's reference, which the server compares
 * with the expected payment. Access comes from the signed-in user's own role or from a PIN entered
 * in PinForm; without either, only that form is shown. An accepted reference is turned into a
 * confirmation and handed to the parent through onSettled, while a refusal stays here as a
 * message. The reference itself is kept by the parent, so it outlives this section being folded
 * away.
 */
import { useState } from "react";
import { DEMO_PINS } from "../../core/demo/pins";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { MANAGER_ROLES } from "../../core/session/roles";
import { showToast } from "../../core/toast";
import { submits } from "../../core/ui/submits";
import type { LiveUpiConfirmation, LiveUpiSession } from "./live-collection";
import { crosscheckReference, verifyPin } from "./queries";

type Props = {
  session: LiveUpiSession;
  restaurant: Restaurant;
  isDemo: boolean;
  utr: string;
  onUtrChange: (utr: string) => void;
  onSettled: (confirmation: LiveUpiConfirmation) => void;
  money: (amount: number) => string;
};
/**
 * Only refusals are ever stored here, since an accepted reference leaves through onSettled
 * instead.
 */
type Result = { valid: boolean; code: string; message: string };
/**
 * The PIN is kept beside the name because each crosscheck sends it along again. It lives in
 * component state and is gone once the section unmounts.
 */
type Unlock = { pin: string; name: string };

/** A manager settles a collection by the bank's own reference. */
export function ManagerCrosscheck({ session, restaurant, isDemo, utr, ...rest }: Props) {
  const { hasRole, role, profile } = useApp();
  const [unlock, setUnlock] = useState<Unlock | null>(null);
  const [isLocked, setIsLocked] = useState(false);
  const [result, setResult] = useState<Result | null>(null);
  const [isChecking, setIsChecking] = useState(false);

  // Null for anyone without a manager role, for whom a PIN is then the only way in. An empty
  // profile name falls back to a title, so a manager is not shut out for lacking a name.
  const ownName = hasRole(MANAGER_ROLES)
    ? profile?.full_name || (role === "restaurant_admin" ? "Restaurant Owner" : "Manager")
    : null;
  // A name here is what opens the form. A signed-in manager starts with his own; after "Lock"
  // isLocked is true and the name becomes null, which brings up the PIN form. A PIN's name goes
  // before both.
  const managerName = unlock?.name ?? (isLocked ? null : ownName);

  function lock() {
    setUnlock(null);
    setResult(null);
    // Without a PIN it was the signed-in manager's own access, which now rests as well.
    if (!unlock) setIsLocked(true);
  }
  // An earlier refusal belonged to the old number, so it disappears with the first change. The
  // demo buttons fill the field through here for the same reason.
  function editUtr(text: string) {
    rest.onUtrChange(text);
    setResult(null);
  }

  async function crosscheck() {
    // Trimmed once and used for both the request and the fallback below, so the two cannot differ.
    const entered = utr.trim();
    setResult(null);
    setIsChecking(true);
    // Null in place of the PIN means that the manager works on his own signed-in access.
    const { reply, error } = await crosscheckReference(
      session.transaction_id,
      entered,
      unlock?.pin ?? null,
    );
    setIsChecking(false);
    // A failed call is shown in the same box as a refusal, with RPC_ERROR as its code to tell them
    // apart.
    if (error) return setResult({ valid: false, code: "RPC_ERROR", message: error });
    // No reply at all is treated like a refusal; nothing is settled unless valid is truthy.
    if (!reply?.valid) {
      return setResult({
        valid: false,
        code: reply?.code || "FAILED",
        message: reply?.message || "Transaction verification failed.",
      });
    }
    // What the reply leaves out is filled from the session. Amounts use ?? so that a returned 0 is
    // kept: a remaining_balance of 0 means nothing is left to pay, and a bank_amount of 0 is not
    // replaced by the charged total.
    rest.onSettled({
      utr_number: reply.utr_number || entered,
      transaction_ref: reply.transaction_ref || session.transaction_ref,
      total_charged: reply.expected_amount ?? session.total_charged,
      bank_verified_amount: reply.bank_amount ?? session.total_charged,
      verification_mode: "manager_crosscheck",
      verified_by_name: reply.verified_by || managerName,
      provider_app: "Manager Value Crosscheck",
      remaining_balance: reply.remaining_balance ?? 0,
    });
  }

  // Stands after all hooks, since React needs them to run in the same order on every render.
  if (!managerName) {
    return (
      <div className="card mt-2 flex flex-col gap-3 p-4">
        <p className="flex items-center justify-between font-semibold text-sm">
          🔒 Restricted to Managers <span className="chip tone-warning">MANAGERS ONLY</span>
        </p>
        <PinForm
          restaurantId={restaurant.id}
          isDemo={isDemo}
          onUnlock={(unlocked) => {
            setUnlock(unlocked);
            setIsLocked(false);
          }}
        />
      </div>
    );
  }
  return (
    <div className="card mt-2 flex flex-col gap-3 p-4">
      <p className="flex items-center justify-between font-semibold text-sm">
        🔓 Manager: {managerName}
        <button type="button" className="btn btn-xs btn-ghost" onClick={lock}>
          Lock
        </button>
      </p>
      <form onSubmit={submits(crosscheck)} className="flex gap-2">
        <input
          className="input min-w-0 flex-1"
          aria-label="12-digit UTR / Transaction ID"
          placeholder="12-digit UTR / Transaction ID"
          value={utr}
          onChange={(event) => editUtr(event.target.value)}
        />
        <button type="submit" className="btn btn-primary" disabled={isChecking || !utr.trim()}>
          {isChecking ? "…" : "Crosscheck"}
        </button>
      </form>
      {isDemo && session.expected_bank_utr && (
        <div className="flex flex-wrap gap-2">
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => editUtr(session.expected_bank_utr ?? "")}
          >
            ✓ Match UTR ({rest.money(session.total_charged)})
          </button>
          <button
            type="button"
            className="btn btn-sm"
            onClick={() => editUtr(session.mismatch_test_utr ?? "")}
          >
            ⚠️ Wrong Value UTR ({rest.money(session.mismatch_test_amount ?? 0)})
          </button>
        </div>
      )}
      {result && (
        <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
          <strong className="block">❌ VALUE CROSSCHECK REJECTED ({result.code})</strong>
          {result.message}
        </p>
      )}
    </div>
  );
}

type PinFormProps = {
  restaurantId: string;
  isDemo: boolean;
  onUnlock: (unlock: Unlock) => void;
};

function PinForm({ restaurantId, isDemo, onUnlock }: PinFormProps) {
  const [entry, setEntry] = useState("");
  const [error, setError] = useState("");
  const [isVerifying, setIsVerifying] = useState(false);

  // Each refusal returns before onUnlock, so the parent hears only of PINs that passed both the
  // server and the role check.
  async function unlock() {
    const pin = entry.trim();
    // Stops a blank entry without a call to the server.
    if (!pin) return setError("Please enter a 4-digit Manager or Owner PIN.");
    setIsVerifying(true);
    const { reply, error: failure } = await verifyPin(restaurantId, pin);
    setIsVerifying(false);
    if (failure) return setError(failure);
    if (!reply?.ok) {
      return setError(
        reply?.error ||
          "Invalid Manager PIN. Manual Transaction ID entry is restricted to Managers.",
      );
    }
    // A PIN can be genuine and still belong to somebody without a manager role, so the message
    // names its holder and role instead of calling it invalid.
    if (!MANAGER_ROLES.includes(reply.role)) {
      return setError(
        `PIN belongs to ${reply.full_name} (${reply.role}). Only Manager or Restaurant Owner PINs can unlock manual entry.`,
      );
    }
    showToast(`🔓 Unlocked by ${reply.full_name || "Manager"}`);
    // Hands over the trimmed PIN that was verified, not the raw entry.
    onUnlock({ pin, name: reply.full_name || "Authorized Manager" });
  }

  return (
    <form onSubmit={submits(unlock)} className="flex flex-col gap-2">
      <label className="label">
        Enter Manager or Restaurant Owner PIN
        {isDemo && ` (Demo: ${DEMO_PINS.manager} or ${DEMO_PINS.staff})`} to manually verify a bank
        UTR / Transaction ID:
        <input
          className="input"
          type="password"
          inputMode="numeric"
          autoComplete="off"
          maxLength={8}
          placeholder="Enter Manager PIN"
          value={entry}
          onChange={(event) => {
            // The complaint was about the previous entry, so typing removes it.
            setEntry(event.target.value);
            setError("");
          }}
        />
      </label>
      <button type="submit" className="btn btn-primary" disabled={isVerifying}>
        {isVerifying ? "…" : "Unlock"}
      </button>
      {error && (
        <p role="alert" className="text-danger text-sm">
          ✕ {error}
        </p>
      )}
    </form>
  );
}
