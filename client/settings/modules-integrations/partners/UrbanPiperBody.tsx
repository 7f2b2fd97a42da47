/*
 * Builds the hub's card body: account fields, the webhook address, the sandbox switch and the
 * tasks that run against the hub. Fields and switch edit the shared form, while the buttons call
 * actions of partners directly. Those actions report back through busy, which drives the button
 * labels, and the results of the check and the menu push appear as separate lines at the end.
 */
import { SwitchRow } from "../../kit/SwitchRow";
import {
  CheckButton,
  KeyField,
  PartnerCheckStatus,
  ReplyLine,
  SecretField,
  TaskButton,
  TextField,
  WebhookBox,
} from "./PartnerParts";
import type { PartnersState } from "./use-partners";

/**
 * Both hosts serve only as placeholders for the custom host field here. They are never written to
 * the form, so an empty field stays empty.
 */
const PRODUCTION = "https://api.urbanpiper.com";
const SANDBOX = "https://pos-int.urbanpiper.com";

/** The hub through which most restaurants reach the delivery apps. */
export function UrbanPiperBody({ partners }: { partners: PartnersState }) {
  // busy is searched by task name, so independent tasks can show as running together. Pausing and
  // resuming are the exception: while "disable" runs, the "enable" button is blocked too, and the
  // reverse, so the two opposite requests can't be started over each other from here.
  const { restaurant, busy, isOn, set, menuPush } = partners;
  // Spread into each partner part, so that all of them address the same form section. The const
  // assertion keeps "urbanpiper" as a literal type; as a plain string it wouldn't fit Partner.
  const own = { partners, partner: "urbanpiper" } as const;
  // Follows the switch in the form, so the placeholder host changes at once from production to
  // sandbox. Text already entered in the host field is left as it is.
  const isTest = isOn("urbanpiper", "sandbox");

  return (
    <>
      <div className="grid grid-cols-1 gap-4 @xl:grid-cols-2">
        <TextField
          {...own}
          field="api_username"
          label="UrbanPiper API Username"
          placeholder="biz_adm_clients_restaurant"
        />
        <KeyField {...own} label="UrbanPiper API Key" placeholder="UrbanPiper Live API Key" />
        <TextField
          {...own}
          field="store_ref_id"
          label="Store Reference ID (Location ID)"
          placeholder={restaurant.id.slice(0, 8)}
        />
        <SecretField
          {...own}
          portalHint='Sent as header "x_api_token" in UrbanPiper Atlas → Webhooks (or auto-registered below).'
        />
        <TextField
          {...own}
          field="biz_id"
          label="UrbanPiper Biz ID (Optional — multi-brand X-UPR-Biz-Id)"
          placeholder="Optional partner Biz ID"
        />
        <TextField
          {...own}
          field="base_url"
          label="Custom UrbanPiper API Host (Optional)"
          placeholder={isTest ? SANDBOX : PRODUCTION}
        />
      </div>
      <WebhookBox
        {...own}
        title="UrbanPiper Unified Webhook URL (Events: order_placed, order_status_update, rider_status_update · Header: x_api_token)"
      >
        <TaskButton
          label="🔗 Auto-Register Webhooks"
          busyLabel="Registering…"
          isBusy={busy.includes("webhooks")}
          onClick={partners.registerWebhooks}
        />
      </WebhookBox>
      <SwitchRow
        title="Use UrbanPiper's POS sandbox (pos-int.urbanpiper.com) instead of Production"
        checked={isTest}
        onChange={(sandbox) => set("urbanpiper", "sandbox", sandbox)}
      />
      <div className="flex flex-wrap gap-2">
        <CheckButton {...own} label="⚡ Verify UrbanPiper API" busyLabel="Checking Live API…" />
        <TaskButton
          label="🔄 Push Live Menu & Taxes"
          busyLabel="Pushing Menu…"
          isBusy={busy.includes("menu")}
          onClick={partners.pushMenu}
        />
        <TaskButton
          label="⏸️ Pause Online Orders"
          busyLabel="Pausing…"
          isBusy={busy.includes("disable")}
          disabled={busy.includes("enable")}
          onClick={() => partners.setOnlineOrders("disable")}
        />
        <TaskButton
          label="▶️ Resume Online Orders"
          busyLabel="Resuming…"
          isBusy={busy.includes("enable")}
          disabled={busy.includes("disable")}
          onClick={() => partners.setOnlineOrders("enable")}
        />
      </div>
      <PartnerCheckStatus {...own} />
      <ReplyLine reply={menuPush} icons={["📦", "⚠️"]} />
    </>
  );
}
