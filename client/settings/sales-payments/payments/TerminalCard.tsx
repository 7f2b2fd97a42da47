/*
 * Edits the counter card terminal in the shared payment form and offers a check of it. SoftPOS is
 * the special case: its device and merchant IDs also live in the form's cashfree section, so edits
 * here are written to both places while that provider is chosen. Picking SoftPOS from the list
 * also fills in matching settings. A failed terminal check is shown as a warning, not an error,
 * because the result box is marked soft.
 */
import { Field, SelectField } from "../../../core/forms/Field";
import { SettingSwitch } from "../../kit/SettingSwitch";
import { CheckResultBox } from "./CheckResultBox";
import { SAMPLE_IDS } from "./payment-form";
import type { PaymentFormState } from "./use-payment-form";

/**
 * Pairs of stored value and label. "cashfree_softpos" is also compared by name in this component
 * and in the Cashfree panel, so renaming it means changing those places too.
 */
const PROVIDERS = [
  ["cashfree_softpos", "Cashfree SoftPOS (Tap-to-Pay NFC & UPI Service)"],
  ["pine_labs", "Pine Labs Plutus"],
  ["paytm", "Paytm EDC All-in-One"],
  ["square", "Square Terminal"],
  ["ingenico", "Ingenico TETRA / Telium"],
  ["pax", "PAX Technology A920"],
] as const;
const CONNECTIONS = [
  ["softpos_nfc", "SoftPOS App / NFC Tap-to-Pay (Cloud Push)"],
  ["wifi", "WiFi / Local LAN"],
  ["bluetooth", "Bluetooth"],
  ["usb", "USB Serial"],
] as const;

/** What the fields of a card machine are for, as long as no maker's interface is connected. */
export const TerminalNote = () => (
  <p className="tone-info rounded-xl p-3 text-sm">
    The till doesn't send bills to the machine: staff type the amount there, and take the payment as
    Card here. These details are kept for your records.
  </p>
);

/** The card machine on the counter, or a phone that plays one. */
export function TerminalCard({ payments }: { payments: PaymentFormState }) {
  const { form, set, results, busy, check } = payments;
  const { terminal, cashfree } = form;
  // Provider and connection are judged apart: the provider decides the ID labels and the text of
  // the check button, the connection decides whether the address field asks for a cloud endpoint
  // or a local IP and port.
  const isSoftpos = terminal.provider === "cashfree_softpos";
  const isCloud = terminal.connection === "softpos_nfc";

  // Another provider changes just the provider field and leaves IDs and connection alone. SoftPOS
  // goes on to switch the Cashfree service on and to select the NFC connection.
  function choose(provider: string) {
    set("terminal", { provider });
    if (provider !== "cashfree_softpos") return;
    set("cashfree", { softpos_enabled: true });
    // Ids that somebody has entered stay.
    set("terminal", {
      connection: "softpos_nfc",
      ...(terminal.terminal_id === SAMPLE_IDS.terminal && {
        terminal_id: cashfree.softpos_device_id || SAMPLE_IDS.softposDevice,
      }),
      ...(terminal.merchant_id === SAMPLE_IDS.merchant && {
        merchant_id: cashfree.softpos_merchant_id || SAMPLE_IDS.softposMerchant,
      }),
    });
  }

  return (
    <article className="card grid min-w-0 grid-cols-1 gap-4 p-4">
      <header className="flex items-start gap-3">
        <div className="min-w-0 flex-1">
          <h5 className="font-bold">
            📟 Counter Card Terminal (EDC / mPOS) & SoftPOS Service (Tap-to-Pay)
          </h5>
          <p className="text-muted text-sm">
            Connect Cashfree SoftPOS or a counter swipe/dip card machine.
          </p>
        </div>
        <SettingSwitch
          label={`Card terminal: ${terminal.enabled ? "Active" : "Disabled"}`}
          checked={terminal.enabled}
          onChange={(enabled) => {
            set("terminal", { enabled });
            // Switching the terminal on also turns on instant card settlement in the bank section;
            // switching it off leaves that setting as it is.
            if (enabled) set("bank_direct", { instant_card_settlement: true });
          }}
        />
      </header>
      {terminal.enabled && (
        <>
          <TerminalNote />
          <div className="grid grid-cols-1 gap-4 md:grid-cols-2 xl:grid-cols-3">
            <SelectField
              label="Terminal / SoftPOS Provider"
              className="content-start"
              value={terminal.provider}
              onChange={({ target }) => choose(target.value)}
              options={PROVIDERS}
            />
            <Field
              label={isSoftpos ? "SoftPOS Device / Agent ID" : "Terminal ID (TID)"}
              placeholder={`e.g. ${isSoftpos ? SAMPLE_IDS.softposDevice : SAMPLE_IDS.terminal}`}
              value={terminal.terminal_id}
              onChange={({ target }) => {
                set("terminal", { terminal_id: target.value });
                // Keeps Cashfree's copy of the ID equal while SoftPOS is the provider. For another
                // machine the ID must not leak into the Cashfree settings.
                if (isSoftpos) set("cashfree", { softpos_device_id: target.value });
              }}
            />
            <Field
              label="Merchant ID (MID)"
              placeholder={`e.g. ${isSoftpos ? SAMPLE_IDS.softposMerchant : SAMPLE_IDS.merchant}`}
              value={terminal.merchant_id}
              onChange={({ target }) => {
                set("terminal", { merchant_id: target.value });
                if (isSoftpos) set("cashfree", { softpos_merchant_id: target.value });
              }}
            />
            <SelectField
              label="Connection Mode"
              className="content-start"
              value={terminal.connection}
              onChange={({ target }) => set("terminal", { connection: target.value })}
              options={CONNECTIONS}
            />
            <Field
              label={isCloud ? "SoftPOS Cloud Endpoint / Device IP" : "Terminal IP / Port"}
              placeholder={isCloud ? "api.cashfree.com" : "192.168.1.150:8080"}
              value={terminal.ip_address}
              onChange={({ target }) => set("terminal", { ip_address: target.value })}
            />
          </div>
          <div>
            <button
              type="button"
              className="btn btn-sm"
              disabled={busy !== null}
              onClick={() => check("terminal")}
            >
              {busy === "terminal"
                ? "Checking…"
                : isSoftpos
                  ? "📲 Verify Cashfree SoftPOS"
                  : "📶 Probe Terminal Endpoint"}
            </button>
          </div>
          <CheckResultBox result={results.terminal} isSoft />
        </>
      )}
    </article>
  );
}
