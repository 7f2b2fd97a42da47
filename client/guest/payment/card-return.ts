/*
 * Greets a guest who returns from the card gateway's page: a cancelled payment is withdrawn, a
 * paid one is asked about until its receipt comes or the tries run out.
 */
import { type GuestPaymentReceipt, NOT_YET, tableDesk } from "./queries";

type News = {
  token: string;
  paid?: string | null;
  cancelled?: string | null;
  onNotice: (text: string) => void;
  onReceipt: (receipt: GuestPaymentReceipt) => void;
  signal: AbortSignal;
};

/** A guest comes back from the gateway's page, perhaps before the gateway has told the server. */
export async function greetPayer({ token, paid, cancelled, onNotice, onReceipt, signal }: News) {
  const desk = tableDesk(token);
  if (cancelled) {
    onNotice("Card checkout cancelled");
    return void desk.cancel(cancelled).catch(() => {});
  }
  if (!paid) return;
  onNotice("Confirming your card payment…");
  // Five questions with 1.5 seconds after each. A failed one uses up a try, and an abort ends the
  // loop without another notice.
  for (let tries = 0; tries < 5 && !signal.aborted; tries++) {
    const news = await desk.ask(paid).catch(() => null);
    if (signal.aborted) return;
    if (news?.receipt) return onReceipt(news.receipt);
    await new Promise((resolve) => setTimeout(resolve, 1500));
  }
  if (!signal.aborted) onNotice(NOT_YET);
}
