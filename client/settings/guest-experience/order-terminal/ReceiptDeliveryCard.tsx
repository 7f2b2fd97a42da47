/*
 * Edits how guests receive their order number and receipt: on screen always, on paper and by SMS
 * where switched on. Each of the two switches opens its own details, the printer choice with its
 * tools or the phone rule with the gateway's state. Everything is read from the parent's draft and
 * written back through set, including a printer that has just been paired. Nothing is saved from
 * here.
 */
import { Link } from "react-router";
import { SelectField } from "../../../core/forms/Field";
import { isSmsReady } from "../../../core/messages/sms";
import type { Restaurant } from "../../../core/session/app-context";
import { SettingCard } from "../../kit/SettingCard";
import { SwitchRow } from "../../kit/SwitchRow";
import type { Hardware } from "../../receipts-devices/hardware/queries";
import type { PrinterOption, TerminalFields } from "./fields";
import { PrinterTools } from "./PrinterTools";

type Props = {
  restaurant: Restaurant;
  /**
   * Switching printing or SMS off only hides the details. The chosen printer and the phone rule
   * keep their values in the draft and are back when the switch is turned on again.
   */
  draft: TerminalFields;
  /**
   * Ties each key to its own value type, so a printer id can't end up in a switch or the other way
   * round.
   */
  set: <Key extends keyof TerminalFields>(key: Key, value: TerminalFields[Key]) => void;
  /**
   * Everything that can be chosen, as id and label. This is the list the select shows, whereas
   * PrinterTools works with the network list alone.
   */
  printers: readonly PrinterOption[];
  /** Those of the printers that can be tested from here. */
  network: readonly Hardware[];
};

/**
 * A demo restaurant is answered first, whatever its gateway settings hold. For all others the
 * gateway settings decide between "Configured" and the hint to set up a provider. The text only
 * informs: the SMS switch can be turned on in each of these states.
 */
function smsStatus({ is_demo, settings }: Restaurant) {
  if (is_demo) return "Demo simulated SMS active";
  return isSmsReady(settings.sms_gateway) ? "Configured" : "Configure provider in SMS settings";
}

/**
 * The stored printer may be missing from the list. With "gone" assigned and only "bar" on offer,
 * every() is true and an extra option named "A printer that was removed" carries the value "gone".
 * Without it the select would have no option matching its value, and the browser could show
 * another printer than the draft holds. For an empty list every() is true as well, so the assigned
 * id still has an option.
 */
export function ReceiptDeliveryCard({ restaurant, draft, set, printers, network }: Props) {
  return (
    <SettingCard
      id="order-terminal-receipt-delivery"
      icon="receipt"
      tone="info"
      title="Order Number & Receipt Delivery"
      impact={{
        what: "How guests get their pickup number and itemised receipt after paying.",
        whenOn:
          "The large order number always shows on screen. Printer and SMS, where switched on, follow by themselves when the payment is confirmed.",
        affects: ["Order Confirmation Screen", "Assigned Thermal Printer", "Guest SMS"],
      }}
    >
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-60">
          <p className="font-semibold">🖥️ Show Giant Order Number on Screen</p>
          <p className="text-muted text-sm">The number, such as #42, always shows after payment.</p>
        </div>
        <span className="chip tone-success">Always Active</span>
      </div>
      <SwitchRow
        title="🖨️ Print pickup number & receipt on assigned printer"
        label="Print pickup number and receipt on assigned printer"
        checked={draft.printReceipt}
        onChange={(isOn) => set("printReceipt", isOn)}
      />
      {draft.printReceipt && (
        <div className="grid gap-3 rounded-xl bg-sunk p-3">
          <SelectField
            label="Assigned Terminal Receipt Printer"
            value={draft.assignedPrinterId}
            onChange={(event) => set("assignedPrinterId", event.target.value)}
            options={printers}
          >
            {printers.every(({ id }) => id !== draft.assignedPrinterId) && (
              <option value={draft.assignedPrinterId}>A printer that was removed</option>
            )}
          </SelectField>
          <PrinterTools
            restaurant={restaurant}
            network={network}
            printerId={draft.assignedPrinterId}
            onPaired={(id) => set("assignedPrinterId", id)}
          />
        </div>
      )}
      <SwitchRow
        title="📱 Send pickup number & receipt by SMS"
        label="Send pickup number and receipt by SMS"
        note="While this is off, guests never enter a name or phone number."
        checked={draft.smsReceipt}
        onChange={(isOn) => set("smsReceipt", isOn)}
      />
      {draft.smsReceipt && (
        <div className="grid gap-3 rounded-xl bg-sunk p-3">
          <SwitchRow
            title="Require mobile number at checkout"
            checked={draft.smsPhoneRequired}
            onChange={(isRequired) => set("smsPhoneRequired", isRequired)}
          />
          <p className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm">
            <span>
              SMS Gateway status: <strong>{smsStatus(restaurant)}</strong>
            </span>
            <Link className="btn btn-ghost btn-sm" to="/settings/modules-integrations/sms">
              Open SMS Settings →
            </Link>
          </p>
        </div>
      )}
    </SettingCard>
  );
}
