/*
 * Shows a notice where a setting is withheld from the outlet, and lets the outlet send a written
 * request to change it. The restaurant and the policy key are resolved to a policy on each render,
 * and that result decides whether anything shows, which label and tone it has, and whether a
 * request may be made. The button opens a dialog whose text goes to requestHqOverride, and success
 * closes and empties it.
 */
import { useState } from "react";
import { type Restaurant, useApp } from "../core/session/app-context";
import {
  findPolicyEntry,
  leadsOutlet,
  POLICY_STATE_LABELS,
  POLICY_STATE_TONES,
  resolveHqPolicy,
} from "../core/session/hq-policy";
import { showToast } from "../core/toast";
import { Icon } from "../core/ui/Icon";
import { Modal } from "../core/ui/Modal";
import { requestHqOverride } from "./override-requests";

type Props = {
  policyKey: string;
  /** Whose setting it is, where that need not be the restaurant at work. */
  restaurant?: Restaurant;
  className?: string;
};

/** Says that the head office decides here, and takes the outlet's wish to it. */
export function HqPolicyBanner({ policyKey, className = "", ...props }: Props) {
  const app = useApp();
  const { restaurants } = app;
  const restaurant = props.restaurant ?? app.restaurant;
  const [isAsking, setIsAsking] = useState(false);
  const [reason, setReason] = useState("");
  const [isSending, setIsSending] = useState(false);
  // The hooks above must run on every render, so both early returns stand below them. A setting
  // that the outlet may edit needs no notice.
  if (!restaurant) return null;
  const policy = resolveHqPolicy(restaurant, restaurants, policyKey);
  if (policy.state === "editable") return null;
  // A key without an entry is shown as it stands.
  const label = findPolicyEntry(policyKey)?.label ?? policyKey;
  const isApproval = policy.state === "approval";
  // Where this holds, the request button is left out and a fixed sentence takes the place of the
  // policy's reason.
  const isOwnDecision = leadsOutlet(restaurant, restaurants);

  // Takes the id as an argument because TypeScript doesn't carry the null check above into a
  // function declaration.
  async function send(restaurantId: string) {
    // Trimmed before counting, so "  ok  " has 2 characters and is refused, while "fryer" just
    // passes.
    const text = reason.trim();
    if (text.length < 5) {
      showToast("Please explain why the outlet needs this (at least 5 characters).", "err");
      return;
    }
    setIsSending(true);
    const error = await requestHqOverride(restaurantId, policyKey, text);
    // Freed before the error is looked at, so after a refusal the dialog stays open with its text
    // and can be sent again.
    setIsSending(false);
    if (error) return showToast(error, "err");
    showToast(`Request sent to ${policy.controller}`);
    setIsAsking(false);
    setReason("");
  }

  return (
    <aside
      className={`flex flex-wrap items-center gap-3 rounded-2xl p-3 text-sm tone-${POLICY_STATE_TONES[policy.state]} ${className}`}
      data-policy-key={policyKey}
      data-policy-state={policy.state}
    >
      <Icon name={isApproval ? "clock" : "lock"} className="shrink-0" />
      <p className="min-w-0 flex-1 basis-60">
        <strong>
          {label}: {POLICY_STATE_LABELS[policy.state]}.
        </strong>{" "}
        Controlled by {policy.controller}.{" "}
        {isOwnDecision ? "The outlet can't change this itself." : policy.reason}
      </p>
      {policy.canRequest && !isOwnDecision && (
        <button type="button" className="btn btn-sm" onClick={() => setIsAsking(true)}>
          {isApproval ? "Ask HQ to approve" : "Request override"}
        </button>
      )}
      <Modal
        open={isAsking}
        onClose={() => setIsAsking(false)}
        title="Request from HQ"
        footer={
          <div className="flex justify-end gap-2">
            <button type="button" className="btn" onClick={() => setIsAsking(false)}>
              Cancel
            </button>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isSending}
              onClick={() => send(restaurant.id)}
            >
              {isSending ? "Sending…" : "Send request"}
            </button>
          </div>
        }
      >
        <div className="grid gap-3 py-2">
          <p>
            You are asking <strong>{policy.controller}</strong> to let this outlet change{" "}
            <strong>{label}</strong>. HQ will see your reason and approve or decline it. Nothing
            changes until they approve.
          </p>
          <label className="label">
            Why does the outlet need this?
            <textarea
              className="input"
              rows={3}
              maxLength={500}
              value={reason}
              onChange={(event) => setReason(event.target.value)}
            />
          </label>
        </div>
      </Modal>
    </aside>
  );
}
