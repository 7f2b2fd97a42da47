/*
 * Shows a chain's policy rules and lets them be edited chain-wide, overridden for one outlet, or,
 * from the outlet's side, contested by a request. The panel turns the head office row into a
 * normalised policy, keeps an editable draft of it, and writes only when the rules are saved.
 * Overrides for a single outlet skip the draft and are written as soon as a choice is made. Chain
 * saves, overrides and the decisions taken in the queue all run through one helper that shows a
 * toast and then refreshes the cached data. That refresh brings in new saved rules, which in turn
 * reset the draft.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isPlainObject } from "../../core/plain-object";
import { type Restaurant, useApp } from "../../core/session/app-context";
import {
  findPolicyEntry,
  HQ_POLICY_ACTIONS,
  HQ_POLICY_CATALOGUE,
  HQ_POLICY_MODULES,
  isPolicyState,
  POLICY_STATE_LABELS,
  POLICY_STATE_TONES,
  POLICY_STATES,
  type PolicyState,
  readHqPolicyValue,
  resolveHqPolicy,
} from "../../core/session/hq-policy";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { Switch } from "../../core/ui/Switch";
import { useLeadsChain } from "../ForChainLeaders";
import { requestHqOverride } from "../override-requests";
import { OverrideQueue } from "./OverrideQueue";
import { type HqPolicy, setHqPolicy, setOutletPolicyOverride } from "./queries";

/**
 * Keyed by the source that resolveHqPolicy reports. A source without an entry here is shown under
 * its raw name, so a new one needs a line here to read well.
 */
export const POLICY_SOURCE_LABELS: Record<string, string> = {
  outlet_override: "Local outlet override",
  hq_policy: "Chain rule",
  legacy_flag: "Outlet policy flag",
  default: "Chain default",
  standalone: "Standalone",
  hq_self: "HQ console",
};

/**
 * Each scope carries its own list of entries, so filtering by scope is a lookup of the chosen
 * value. The counts in the labels are those of the full lists and don't follow the search text.
 */
const SCOPES = [
  { value: "all", label: `All (${HQ_POLICY_CATALOGUE.length})`, entries: HQ_POLICY_CATALOGUE },
  { value: "module", label: `Modules (${HQ_POLICY_MODULES.length})`, entries: HQ_POLICY_MODULES },
  { value: "action", label: `Actions (${HQ_POLICY_ACTIONS.length})`, entries: HQ_POLICY_ACTIONS },
] as const;

/**
 * In "hq" mode the panel works from hq and outlets, in "outlet" mode from outlet. They are
 * optional because each side passes only its own, so the code below has to cope with any of them
 * being absent.
 */
type Props = {
  mode?: "hq" | "outlet";
  hq?: Restaurant;
  outlets?: Restaurant[];
  outlet?: Restaurant;
  onRefresh: () => Promise<void>;
};

/**
 * Brings whatever is stored on the head office row into a complete HqPolicy, so the rest of the
 * panel needs no null checks. A missing row or a malformed policy gives empty rule sets, and
 * requests count as allowed unless the flag is exactly false.
 */
const stored = (hq: Restaurant | undefined): HqPolicy => {
  const policy = isPlainObject(hq?.hq_policy) ? hq.hq_policy : {};
  // Only the container is checked here; the states inside are cast. That is why the chain list
  // tests each one with isPolicyState before using it.
  const rules = (value: unknown) =>
    (isPlainObject(value) ? value : {}) as Record<string, PolicyState>;
  return {
    modules: rules(policy.modules),
    actions: rules(policy.actions),
    allow_override_requests: policy.allow_override_requests !== false,
  };
};
/**
 * A fingerprint for comparing two policies by content. Sorting the entries makes key order
 * irrelevant: rules stored as b then a give the same text as a then b. Without the sort, removing
 * a rule and adding it again could make an unchanged draft look changed.
 */
const sorted = (policy: HqPolicy) =>
  JSON.stringify([
    Object.entries(policy.modules).sort(),
    Object.entries(policy.actions).sort(),
    policy.allow_override_requests,
  ]);

/** What the outlets of a chain may decide themselves, seen from either side. */
export function ChainPolicyPanel(props: Props) {
  const { mode = "hq", hq, outlets = [], outlet, onRefresh } = props;
  const { restaurants, refreshRestaurants } = useApp();
  const leadsChain = useLeadsChain();
  // An outlet keeps the controls enabled because its only ones in the fieldset are the request
  // buttons. On the head office side, anyone who doesn't lead the chain can still pick an outlet,
  // search and read, but the disabled fieldset blocks changes.
  const mayDecide = mode === "outlet" || leadsChain;
  const cache = useQueryClient();
  // Either the word "chain" or the id of the outlet being inspected.
  const [target, setTarget] = useState("chain");
  const [scope, setScope] = useState<(typeof SCOPES)[number]["value"]>("all");
  const [search, setSearch] = useState("");
  // Holds the outlet id and policy key of the override being written, joined by a colon, so only
  // that one select is disabled meanwhile.
  const [busyKey, setBusyKey] = useState("");
  const saved = stored(hq);
  // The draft remembers in "of" the fingerprint of the saved rules it started from. A refetch that
  // returns equal rules in new objects leaves the edits alone, while a real change to the saved
  // rules no longer matches and replaces them.
  const [draft, setDraft] = useState({ of: sorted(saved), policy: saved });
  const [isSaving, setIsSaving] = useState(false);
  const [asked, setAsked] = useState<string | null>(null);
  // Rules that were saved meanwhile take the place of what is being changed.
  if (draft.of !== sorted(saved)) setDraft({ of: sorted(saved), policy: saved });

  // The rows needed for resolving a policy: those of the session plus the ones passed in as props.
  // A row whose id is already present is not added again, so the session's copy wins. The array is
  // copied first because pushing into the original would alter shared app state.
  const known = [...restaurants];
  for (const row of [hq, ...outlets, outlet]) {
    if (row && !known.some(({ id }) => id === row.id)) known.push(row);
  }
  // An empty search matches every entry, since every string includes the empty one. Label, help
  // and key are searched together, so an entry can be found by its technical key too.
  const words = search.trim().toLowerCase();
  const entries = (SCOPES.find(({ value }) => value === scope)?.entries ?? []).filter(
    ({ key, label, help }) => `${label}\n${help}\n${key}`.toLowerCase().includes(words),
  );
  // Stays undefined when the chosen outlet is no longer in the list. The rule list is then empty,
  // as neither the chain rows nor the outlet rows are rendered.
  const inspected = mode === "outlet" ? outlet : outlets.find(({ id }) => id === target);
  // Switching to an outlet hides the chain rows and the save bar but keeps the draft, so unsaved
  // chain edits are there again on switching back.
  const isChain = mode === "hq" && target === "chain";
  // Compares content rather than counting edits, so changing a rule and then changing it back
  // leaves nothing to save.
  const isDirty = sorted(draft.policy) !== sorted(saved);

  // Query keys match by prefix, so "hq_override_requests" alone covers the queue of every owner
  // and mode. The invalidations are awaited together, then the session's restaurants are
  // refreshed, and the parent's own refresh comes last.
  async function refresh() {
    const keys = [
      "hq_override_requests",
      "restaurants",
      "franchise_console_v2",
      "hq_today_kpis",
    ] as const;
    await Promise.all(keys.map((key) => cache.invalidateQueries({ queryKey: [key] })));
    refreshRestaurants();
    await onRefresh();
  }
  // Runs a write, reports it and refreshes. Errors end here as a toast instead of reaching the
  // caller, which is why callers can clear their busy state on the next line without a finally
  // block. OverrideQueue receives this same function for its decisions.
  async function attempt(act: () => Promise<void>, done: string, failure: string) {
    try {
      await act();
      showToast(done, "ok");
      await refresh();
    } catch (problem) {
      // The error's own message comes first; the general text is used when that message is empty.
      showToast((problem as Error).message || failure, "err");
    }
  }

  // Records one rule in the draft, storing only what differs from the usual state. Picking the
  // default removes the key instead of writing the default down, so the stored policy holds
  // exceptions only.
  function choose(key: string, kind: "module" | "action", state: PolicyState, usual: PolicyState) {
    const part = kind === "action" ? "actions" : "modules";
    // Copies all rules but this one. The draft may still share its objects with the saved policy,
    // so deleting the key in place would change the baseline it is compared with.
    const { [key]: _, ...others } = draft.policy[part];
    const rules = state === usual ? others : { ...others, [key]: state };
    // The fingerprint in "of" is carried over unchanged. Computing it from the edited rules would
    // make the next render take the draft for outdated and throw the edit away.
    setDraft({ ...draft, policy: { ...draft.policy, [part]: rules } });
  }
  async function saveChain() {
    if (!hq) return;
    setIsSaving(true);
    // The saved rules go along as the baseline of what was shown when editing. After a success the
    // refresh delivers the new rules, which makes the draft start over and the save bar disappear;
    // after a failure the draft stays for another try.
    await attempt(
      () => setHqPolicy(hq.id, draft.policy, saved),
      "Saved chain-wide policy rules for all outlets",
      "Could not save chain policy",
    );
    setIsSaving(false);
  }
  async function override(row: Restaurant, key: string, value: string) {
    // The "inherit" option is not a policy state and so becomes null, which clears the override
    // and also selects the "Cleared" message.
    const state = isPolicyState(value) ? value : null;
    setBusyKey(`${row.id}:${key}`);
    await attempt(
      () => setOutletPolicyOverride(row.id, key, state),
      state ? `Updated local override on ${row.name}` : `Cleared local override on ${row.name}`,
      "Could not update outlet override",
    );
    setBusyKey("");
  }

  // Outlets without policies, or with something other than a plain object under policy_overrides,
  // count as having no overrides.
  const overridesOf = ({ franchise_policies }: Restaurant) => {
    const overrides = franchise_policies?.policy_overrides;
    return isPlainObject(overrides) ? overrides : {};
  };

  return (
    <div className="grid gap-4">
      <OverrideQueue
        mode={mode}
        ownerId={(mode === "hq" ? hq?.id : outlet?.id) ?? ""}
        timeZone={hq?.timezone ?? outlet?.timezone ?? "UTC"}
        nameOf={(id) =>
          [...outlets, outlet].find((row) => row?.id === id)?.name ?? "Franchise Outlet"
        }
        attempt={attempt}
      />

      <section className="card grid gap-3 p-4" aria-label="Chain rules vs local outlet overrides">
        <div>
          <h2 className="font-bold">
            {mode === "hq"
              ? "Chain Rules vs. Local Outlet Overrides"
              : "Effective HQ Policy for This Outlet"}
          </h2>
          <p className="text-muted text-sm">
            {mode === "hq"
              ? "Set chain-wide defaults for every outlet, or select a specific outlet to inspect effective policy and grant local exceptions."
              : "Shows what your outlet can edit directly, what needs HQ approval, and where local overrides apply."}
          </p>
        </div>
        <div className="flex flex-wrap items-center gap-3">
          {mode === "hq" && (
            <select
              className="input w-auto max-w-full"
              aria-label="Choose chain-wide rules or specific outlet"
              value={target}
              onChange={(event) => setTarget(event.target.value)}
            >
              <option value="chain">{`Chain-wide defaults (all ${outlets.length} outlets)`}</option>
              {outlets.map((row) => {
                const count = Object.keys(overridesOf(row)).length;
                // With one override the option ends in "(1 override)", with three in "(3
                // overrides)". With none the suffix is left out altogether.
                const exceptions = count === 1 ? " (1 override)" : ` (${count} overrides)`;
                return (
                  <option key={row.id} value={row.id}>
                    {`Outlet: ${row.name}${count ? exceptions : ""}`}
                  </option>
                );
              })}
            </select>
          )}
          <SegmentedButtons
            label="Policy scope filter"
            options={SCOPES}
            value={scope}
            onChange={setScope}
          />
          <input
            type="search"
            className="input min-w-0 flex-1 basis-52"
            aria-label="Filter policy rules"
            placeholder="Filter modules or actions…"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
        </div>

        {!mayDecide && (
          <p className="text-muted text-sm">Those who lead the chain decide about its rules.</p>
        )}
        <fieldset className="contents" disabled={!mayDecide}>
          {isChain && (
            <div className="flex items-center gap-3 rounded-xl bg-sunk p-3">
              <div className="min-w-0 flex-1">
                <p className="font-semibold">Allow outlets to request overrides from HQ</p>
                <p className="text-muted text-sm">
                  When enabled, outlets see a “Request override” button on read-only or unavailable
                  rules.
                </p>
              </div>
              <Switch
                label="Allow outlets to request overrides from HQ"
                checked={draft.policy.allow_override_requests}
                onChange={(isOn) =>
                  setDraft({ ...draft, policy: { ...draft.policy, allow_override_requests: isOn } })
                }
              />
            </div>
          )}

          <ul className="kv-list">
            {isChain &&
              entries.map(({ key, kind, label, help, outletDefault }) => {
                const rules = kind === "action" ? draft.policy.actions : draft.policy.modules;
                // A rule that is missing or holds an unknown state falls back to the entry's
                // default, so the select has a valid value to show.
                const state = isPolicyState(rules[key]) ? rules[key] : outletDefault;
                return (
                  <li key={key} className="kv-list-row flex flex-wrap items-center gap-3 px-4 py-3">
                    <Rule label={label} help={help}>
                      <span className="chip">{kind === "module" ? "Module" : "Action"}</span>
                      <StateChip state={state} />
                    </Rule>
                    <select
                      className="input w-auto"
                      aria-label={`Chain policy for ${label}`}
                      value={state}
                      onChange={(event) =>
                        choose(key, kind, event.target.value as PolicyState, outletDefault)
                      }
                    >
                      {POLICY_STATES.map((one) => (
                        <option key={one} value={one}>
                          {POLICY_STATE_LABELS[one]}
                        </option>
                      ))}
                    </select>
                  </li>
                );
              })}
            {!isChain &&
              inspected &&
              entries.map(({ key, label, help, outletDefault }) => {
                const found = resolveHqPolicy(inspected, known, key);
                // The head office whose rule is shown beside the outlet's: the one passed in, else
                // the outlet's parent if its row is known, else the outlet itself.
                const office =
                  hq ?? known.find(({ id }) => id === inspected.parent_franchise_id) ?? inspected;
                // This is the chain's rule before any local override, whereas found.state is what
                // applies to the outlet. Both are shown so that an exception can be seen as such.
                const rule = readHqPolicyValue(office, key) ?? outletDefault;
                const own = overridesOf(inspected)[key];
                return (
                  <li key={key} className="kv-list-row flex flex-wrap items-center gap-3 px-4 py-3">
                    <Rule label={label} help={help} rule={rule}>
                      <StateChip state={found.state} prefix="Effective" />
                      <span className="chip">
                        {POLICY_SOURCE_LABELS[found.source] ?? found.source}
                      </span>
                    </Rule>
                    {mode === "hq" ? (
                      <select
                        className="input w-auto"
                        aria-label={`Override ${label} for ${inspected.name}`}
                        disabled={busyKey === `${inspected.id}:${key}`}
                        value={isPolicyState(own) ? own : "inherit"}
                        onChange={(event) => override(inspected, key, event.target.value)}
                      >
                        <option value="inherit">
                          {`Inherit chain rule (${POLICY_STATE_LABELS[rule]})`}
                        </option>
                        {POLICY_STATES.map((one) => (
                          <option key={one} value={one}>
                            {`Override: ${POLICY_STATE_LABELS[one]}`}
                          </option>
                        ))}
                      </select>
                    ) : (
                      found.canRequest && (
                        <button type="button" className="btn btn-sm" onClick={() => setAsked(key)}>
                          Request override
                        </button>
                      )
                    )}
                  </li>
                );
              })}
          </ul>
        </fieldset>

        {isChain && isDirty && (
          <div className="kv-action-bar sticky bottom-0 flex flex-wrap items-center gap-2 rounded-xl border border-line bg-surface p-3 shadow-lg">
            <p className="min-w-0 flex-1 basis-60 text-sm">
              {`Unsaved chain-wide policy changes — saving mirrors updated rules to all ${outlets.length} outlet(s).`}
            </p>
            <button
              type="button"
              className="btn"
              disabled={isSaving}
              onClick={() => setDraft({ of: sorted(saved), policy: saved })}
            >
              Discard
            </button>
            <button
              type="button"
              className="btn btn-primary"
              disabled={isSaving}
              onClick={saveChain}
            >
              {isSaving ? "Saving…" : "Save chain rules"}
            </button>
          </div>
        )}
      </section>
      {outlet && asked && (
        <RequestDialog
          outletId={outlet.id}
          policyKey={asked}
          onClose={() => setAsked(null)}
          onSent={refresh}
        />
      )}
    </div>
  );
}

/**
 * Also used by OverrideQueue, so the two modules import each other. That works because each uses
 * the other's export only while rendering; using one at module level could find it not yet
 * initialised.
 */
export function StateChip({ state, prefix }: { state: PolicyState; prefix?: string }) {
  const label = POLICY_STATE_LABELS[state];
  return (
    <span className={`chip tone-${POLICY_STATE_TONES[state]}`}>
      {prefix ? `${prefix}: ${label}` : label}
    </span>
  );
}

/**
 * The chain rows leave out rule, since their select already shows it; the outlet rows pass it for
 * comparison with the effective state.
 */
type RuleProps = { label: string; help: string; rule?: PolicyState; children: React.ReactNode };

function Rule({ label, help, rule, children }: RuleProps) {
  return (
    <div className="min-w-0 flex-1 basis-72">
      <p className="flex flex-wrap items-center gap-2 font-semibold">
        {label} {children}
      </p>
      <p className="text-muted text-sm">
        <span>{help}</span>
        {rule && <span>{` · Chain rule: ${POLICY_STATE_LABELS[rule]}`}</span>}
      </p>
    </div>
  );
}

type RequestProps = {
  outletId: string;
  policyKey: string;
  onClose: () => void;
  onSent: () => Promise<void>;
};

/**
 * Mounted only while a policy key is being asked about, so each opening starts with an empty
 * reason.
 */
function RequestDialog({ outletId, policyKey, onClose, onSent }: RequestProps) {
  const [reason, setReason] = useState("");
  const [isSending, setIsSending] = useState(false);
  const label = findPolicyEntry(policyKey)?.label ?? policyKey;

  async function send() {
    // Counts what is left after trimming: two letters padded with spaces have length 2 and are
    // refused before anything is sent. The textarea sets the upper limit of 500.
    if (reason.trim().length < 5) {
      return showToast("Please enter a brief reason (at least 5 characters).", "err");
    }
    setIsSending(true);
    // A failure comes back as a returned text rather than an exception, so the result has to be
    // checked. The busy flag is cleared before that check, which leaves the dialog usable with its
    // text intact after a failure.
    const problem = await requestHqOverride(outletId, policyKey, reason.trim());
    setIsSending(false);
    if (problem) return showToast(problem, "err");
    showToast("Override request sent to Franchise HQ", "ok");
    // Closing comes before the refresh so the dialog doesn't stay open while the data reloads.
    onClose();
    await onSent();
  }

  return (
    <Modal
      open
      onClose={onClose}
      title="Request policy override from HQ"
      footer={
        <>
          <button type="button" className="btn" disabled={isSending} onClick={onClose}>
            Cancel
          </button>
          <button type="button" className="btn btn-primary" disabled={isSending} onClick={send}>
            {isSending ? "Sending…" : "Send request"}
          </button>
        </>
      }
    >
      <p className="mb-3">
        {`Requesting local edit access for ${label}. Nothing changes until Franchise HQ approves.`}
      </p>
      <label className="label">
        Why does this outlet need an exception?
        <textarea
          className="input"
          rows={3}
          maxLength={500}
          placeholder="Explain the local business need…"
          value={reason}
          onChange={(event) => setReason(event.target.value)}
        />
      </label>
    </Modal>
  );
}
