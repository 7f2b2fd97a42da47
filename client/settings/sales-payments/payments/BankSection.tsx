/*
 * Edits the settlement bank account inside the larger payment form and shows the outcome of a live
 * check on it. It keeps no state of its own: values, check results and the running check all come
 * from `payments`, and edits go back through `set` with just the changed fields. The account
 * fields appear only while the account is enabled, whereas the card switch stays available without
 * one. A passed check is shown as a chip beside the settlement target, a failed one in a box
 * beneath it.
 */
import { Field, SelectField } from "../../../core/forms/Field";
import { SettingSwitch } from "../../kit/SettingSwitch";
import { SwitchRow } from "../../kit/SwitchRow";
import { CheckResultBox } from "./CheckResultBox";
import type { PaymentFormState } from "./use-payment-form";

/**
 * Used as a ref, so it runs when the warning appears and again with null when it goes. Its fixed
 * identity keeps later renders from scrolling the page again, and "nearest" leaves the page where
 * it is if the warning is already in view. `void` makes the callback return nothing, as a ref
 * callback should unless it hands back a cleanup.
 */
const showToUser = (note: HTMLElement | null) => void note?.scrollIntoView({ block: "nearest" });

export function BankSection({ payments }: { payments: PaymentFormState }) {
  // `busy` covers the whole payment form, so a gateway check in progress also disables the bank
  // button; only `busy === "bank"` changes its text.
  const { form, set, clear, results, busy, check } = payments;
  const bank = form.bank_direct;
  const result = results.bank;
  // Trimmed first, so that trailing spaces do not count among the four: "50100012345678 " gives
  // "5678". An empty field gives dots.
  const lastFour = bank.account_number.trim().slice(-4) || "••••";
  // Also tied to the switch, so the warning goes as soon as the account is turned off, which is
  // the way out that its text offers.
  const isMissing = payments.isBankMissing && bank.enabled;
  // Amber means there is no result yet, green a passed check and red a failed one.
  const dot = result ? (result.ok ? "bg-emerald-500" : "bg-red-600") : "bg-amber-500";

  return (
    <section className="grid min-w-0 grid-cols-1 gap-4 border-line border-t pt-4 sm:rounded-2xl sm:border sm:p-4">
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-2">
            <h4 className="font-bold">🏦 2. Settlement Bank Account & Card Acceptance Routing</h4>
            <span className="chip tone-info">Live RBI IFSC / SWIFT Directory Check</span>
          </div>
          <p className="text-muted text-sm">
            Records your settlement bank account on payment ledgers and verifies your IFSC code live
            against the Reserve Bank of India directory. Online card checkout runs via Cashfree,
            Razorpay, or Stripe; counter card payments record EDC approval slips.
          </p>
        </div>
        <SettingSwitch
          label={`Settlement account: ${bank.enabled ? "Active" : "Disabled"}`}
          checked={bank.enabled}
          onChange={(enabled) => set("bank_direct", { enabled })}
        />
      </header>

      {/* Cards are taken without an account here, too. */}
      <SwitchRow
        title="Card Payment Acceptance"
        note="Enable Credit / Debit Card checkout (Visa, Mastercard, RuPay, Amex)"
        checked={bank.instant_card_settlement}
        onChange={(isOn) => set("bank_direct", { instant_card_settlement: isOn })}
      />
      {isMissing && (
        <p
          ref={showToUser}
          role="alert"
          className="tone-warning scroll-mb-40 rounded-xl p-3 text-sm"
        >
          The fields below are needed as long as the switch above is on. Without an account to
          enter, switch it off and save again.
        </p>
      )}
      {bank.enabled && (
        <>
          <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
            <Field
              label="Account Holder / Business Name *"
              placeholder="Example Foods Pvt Ltd"
              value={bank.account_holder}
              onChange={({ target }) => set("bank_direct", { account_holder: target.value })}
            />
            <Field
              label="Bank Name *"
              placeholder="Auto-filled on IFSC verify (e.g. My bank)"
              value={bank.bank_name}
              onChange={({ target }) => set("bank_direct", { bank_name: target.value })}
            />
            <Field
              label="Bank Account Number / IBAN *"
              placeholder="50100012345678"
              autoComplete="off"
              value={bank.account_number}
              hint={`Full account number is kept private; receipts only show masked ••••${lastFour}.`}
              onChange={({ target }) => {
                // The result of a check belongs to the details it was made with, so editing the
                // number also clears it; otherwise an old tick would stand beside a new number.
                // The holder, bank name and account type leave the result alone.
                set("bank_direct", { account_number: target.value });
                clear("bank");
              }}
            />
            <Field
              label="IFSC Code / Sort Code / SWIFT *"
              placeholder="ABCD0123456"
              autoComplete="off"
              value={bank.ifsc_swift}
              onChange={({ target }) => {
                // Stored in capitals as it is typed: "abcd0123456" becomes "ABCD0123456".
                set("bank_direct", { ifsc_swift: target.value.toUpperCase() });
                // Same reason as for the account number: the earlier result was about another
                // code.
                clear("bank");
              }}
            />
            <SelectField
              label="Account Type"
              className="content-start"
              value={bank.account_type}
              onChange={({ target }) => set("bank_direct", { account_type: target.value })}
            >
              <option value="current">Current / Business Account</option>
              <option value="savings">Savings Account</option>
            </SelectField>
          </div>
          <div className="flex flex-wrap items-center gap-3 rounded-xl bg-sunk p-3 text-sm">
            <span className={`size-2.5 shrink-0 rounded-full ${dot}`} />
            <p className="min-w-0 flex-1 basis-60 break-words">
              Settlement Target: {bank.bank_name || "Bank"} •••• {lastFour} (
              {bank.ifsc_swift || "Enter IFSC"})
            </p>
            {result?.ok && (
              <span className="chip tone-success h-auto whitespace-normal">
                ✓ {result.detail ? `Live Verified · ${result.detail}` : result.message}
              </span>
            )}
            <button
              type="button"
              className="btn btn-sm"
              disabled={busy !== null}
              onClick={() => check("bank")}
            >
              {busy === "bank" ? "Checking RBI Directory…" : "⚡ Verify IFSC / Bank Live"}
            </button>
          </div>
          {result && !result.ok && <CheckResultBox result={result} />}
        </>
      )}
    </section>
  );
}
