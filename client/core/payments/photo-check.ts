import { APP_ENV } from "../backend/environments";
import { toPublicAppUrl } from "../public-url";

/** Has the AI gateway read a stored picture of a payment. The back end decides what it proves, and answers through it. */
export async function checkPaymentPhoto<Reply>(relayToken: string): Promise<Reply | null> {
  const question = { action: "check_payment_photo", relay_token: relayToken, env: APP_ENV };
  const answer = await fetch(toPublicAppUrl("/ai-gateway"), {
    method: "POST",
    headers: { "content-type": "application/json" },
    body: JSON.stringify(question),
  }).catch(() => null);
  return answer?.ok ? answer.json().catch(() => null) : null;
}
