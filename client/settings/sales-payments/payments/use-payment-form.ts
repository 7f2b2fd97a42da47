/*
 * Keeps an editable copy of a venue's payment settings beside the copy last stored, has gateways,
 * terminal and bank checked, and saves the outcome. Edits pass through `change`; a check passes
 * through `run`, which lets `ask` choose the checker and then records its result. `save` runs the
 * checks it needs one after another and writes only if each of them passed. `saveWebhookSecret`
 * stands apart: it writes one value and never touches the form.
 */
import { useState } from "react";
import { PAYMENT_GATEWAYS } from "../../../core/payments/ways";
import { isDemoVenue } from "../../../core/session/demo-venue";
import { saveRestaurantSettings } from "../../../core/session/settings";
import { showToast } from "../../../core/toast";
import { onlyChanges } from "../../kit/changes";
import { restaurantNow } from "../../kit/section-save";
import { type Checked, type CheckResult, checkBank, checkGateway, checkTerminal } from "./checks";
import {
  BANK_MISSING,
  buildPaymentsSettings,
  fillPaymentForm,
  type Gateway,
  type PaymentForm,
  type PaymentVenue,
  problemOf,
  type SecretField,
  saveLabel,
  upiGatewayOf,
} from "./payment-form";

export type CheckTarget = Gateway | "terminal" | "bank";
type Results = Partial<Record<CheckTarget, CheckResult>>;
type Venue = PaymentVenue & { is_demo: boolean };

export type PaymentFormState = ReturnType<typeof usePaymentForm>;

/** The payment settings while they are edited: their fields, their checks, and how they are saved. */
export function usePaymentForm(venue: Venue, onUpdated: () => void) {
  const isDemo = isDemoVenue(venue);
  // `form` and `stored` start as the same object; edits replace `form` alone, so `stored` remains
  // the base that `save` compares with.
  const fresh = () => {
    const form = fillPaymentForm(venue, isDemo);
    return { venueId: venue.id, form, stored: form };
  };
  const [state, setState] = useState(fresh);
  const [results, setResults] = useState<Results>({});
  const [isBankMissing, setIsBankMissing] = useState(false);
  const [busy, setBusy] = useState<CheckTarget | "save" | null>(null);
  // React allows setting state during render and renders again at once. Without this, the fields
  // of the former venue would stay on screen and could be saved to the new one. The fresh state
  // carries the new id, which ends the loop.
  if (state.venueId !== venue.id) {
    setState(fresh());
    setResults({});
  }
  const { form } = state;
  // Works on the latest state rather than on the `form` of this render, so two edits in a row, or
  // one made during a check, do not undo each other.
  const change = (next: (form: PaymentForm) => PaymentForm) =>
    setState((now) => ({ ...now, form: next(now.form) }));
  const clear = (target: CheckTarget) => setResults((now) => ({ ...now, [target]: undefined }));

  /** Changes fields of one section. */
  function set<Section extends Exclude<keyof PaymentForm, "webhook_public_base_url" | "secrets">>(
    section: Section,
    fields: Partial<PaymentForm[Section]>,
  ) {
    change((now) => ({ ...now, [section]: { ...now[section], ...fields } }));
  }
  const setSecret = (field: SecretField, value: string) =>
    change((now) => ({ ...now, secrets: { ...now.secrets, [field]: value } }));

  // Every edit creates a new form object, so `now === given` means that nothing was typed during
  // the check. Only then does the form returned by the check replace the one on screen; the caller
  // gets it in any case.
  async function run(target: CheckTarget, given: PaymentForm): Promise<Checked> {
    setBusy(target);
    const checked = await ask(target, given);
    setBusy(null);
    setResults((now) => ({ ...now, [target]: checked.result }));
    // What was typed while the server was asked stays.
    change((now) => (now === given ? checked.form : now));
    // A check can pass and still report `upiEnabled` as false; its message is then shown as an
    // error. When `upiEnabled` is undefined, `ok` alone decides.
    const { ok, message, upiEnabled } = checked.result;
    if (ok && upiEnabled !== false) showToast(`✓ ${message}`);
    else showToast(target === "bank" ? `Bank verification failed: ${message}` : message, "err");
    return checked;
  }
  async function ask(target: CheckTarget, given: PaymentForm): Promise<Checked> {
    if (target === "bank") return checkBank(given, venue);
    if (target !== "terminal") return checkGateway(target, given, venue, isDemo);
    if (given.terminal.provider !== "cashfree_softpos") return checkTerminal(given, isDemo);
    // The tap-to-pay service is as good as the keys behind it.
    const checked = await checkGateway("cashfree", given, venue, isDemo);
    // `run` records a result only for the target it was given, here "terminal", so the Cashfree
    // result has to be entered separately.
    setResults((now) => ({ ...now, cashfree: checked.result }));
    const message = checked.passed
      ? `Cashfree SoftPOS (${given.terminal.terminal_id || "CF-SOFTPOS-01"}) verified via live Cashfree API.`
      : "Cashfree API credentials failed verification — check App ID & Secret Key.";
    // `passed` and the form come from the gateway check; only the result is worded anew for the
    // terminal.
    return { ...checked, result: { ok: checked.passed, message } };
  }

  async function save() {
    const problem = problemOf(form, venue, isDemo);
    // Set before the early return, so the mark also goes away once the problem is a different one
    // or none.
    setIsBankMissing(problem === BANK_MISSING);
    if (problem) return showToast(problem, "err");
    const upiGateway = upiGatewayOf(form);
    // The gateway that `upiGatewayOf` names is checked even if its own switch is off.
    const targets: CheckTarget[] = PAYMENT_GATEWAYS.filter(
      (gateway) => form[gateway].enabled || gateway === upiGateway,
    );
    if (form.bank_direct.enabled && !isDemo) targets.push("bank");
    // Each check receives the form that the previous one returned, so the checks cannot run side
    // by side. The first failure ends the save with nothing written; `run` has already shown why.
    let checkedForm = form;
    for (const target of targets) {
      const checked = await run(target, checkedForm);
      if (!checked.passed) return;
      checkedForm = checked.form;
    }

    setBusy("save");
    // Built from the checked form, not from the state on screen: what was typed during the checks
    // has not been checked and is left out of this save.
    const record = buildPaymentsSettings(checkedForm, venue);
    const label = saveLabel(record);
    const { error } = await saveRestaurantSettings({
      restaurantId: venue.id,
      ...onlyChanges(
        { settings: { payments: record } },
        { settings: { payments: buildPaymentsSettings(state.stored, venue) } },
        await restaurantNow(venue),
      ),
      section: "payments",
      summary: `Payment methods updated (${label})`,
    });
    setBusy(null);
    if (error) return showToast(`Failed to save payment settings: ${error.message}`, "err");
    // They are in safe keeping now; the fields show how they end.
    const { secrets } = fillPaymentForm(venue, isDemo);
    // Newer edits stay in `form`, while `stored` takes the checked version, so the next save still
    // sees those edits as changes.
    setState((now) => ({
      ...now,
      form: { ...now.form, secrets },
      stored: { ...checkedForm, secrets },
    }));
    showToast(`✓ Verified & saved ${label} to database!`);
    onUpdated();
  }

  /** Stores a signing secret at once, and nothing besides: the rest of the form may be half done. */
  async function saveWebhookSecret(webhook_secret: string): Promise<boolean> {
    const { error } = await saveRestaurantSettings({
      restaurantId: venue.id,
      settings: { payments: { razorpay: { webhook_secret } } },
      section: "payments",
      summary: "Updated razorpay webhook secret",
    });
    if (error) showToast(`The webhook secret was not saved: ${error.message}`, "err");
    else onUpdated();
    return !error;
  }

  return {
    venue,
    isDemo,
    form,
    upiGateway: upiGatewayOf(form),
    results,
    isBankMissing,
    busy,
    set,
    setSecret,
    setBaseUrl: (webhook_public_base_url: string) =>
      change((now) => ({ ...now, webhook_public_base_url })),
    clear,
    // Checks the form as it is on screen, whether or not it has been saved.
    check: (target: CheckTarget) => run(target, form),
    save,
    saveWebhookSecret,
  };
}
