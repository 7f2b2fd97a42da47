import { useQuery } from "@tanstack/react-query";
import type { Json } from "../../../backend/schema";
import type { Answer } from "../../core/backend/answer";
import { supabase } from "../../core/backend/supabase";
import { phonesWayBack } from "../../core/payments/ways";
import type { Restaurant } from "../../core/session/app-context";
import type { CartLine } from "../menu/cart";
import { orderedItems } from "../menu/cart";
import { refusal } from "../menu/told-total";
import type { GuestPaymentTransaction, PaymentDesk, PaymentNews } from "../payment/desk";

export type DiningOption = "eat_in" | "takeaway";
/** With the `ways` by which guests can pay here, as the restaurant has set it up. */
export type KioskMenu = Answer<"kiosk_get_menu">;
export type KioskDish = KioskMenu["items"][number];

const MENU_MS = 15_000;

/** What can be had now. Nobody tells a terminal before which guests stand that a dish has sold out. */
export function useKioskMenu(p_restaurant_id: string) {
  return useQuery({
    queryKey: ["menu", p_restaurant_id, "kiosk"],
    refetchInterval: MENU_MS,
    queryFn: async () => {
      const { data } = await supabase.rpc("kiosk_get_menu", { p_restaurant_id }).throwOnError();
      return data;
    },
  });
}

export type KioskPayment = GuestPaymentTransaction &
  Pick<
    Answer<"kiosk_create_order_and_initiate_payment">,
    "order_id" | "order_no" | "total" | "is_demo"
  >;
export type KioskStart = {
  method: "upi" | "card";
  dining: DiningOption;
  lines: readonly CartLine[];
  phone: string | null;
  /** What the guest has seen. */
  total: number;
};
/** What the server says of an order once it is paid. */
export type PaidOrder = Required<
  Pick<
    Reply,
    | "order_id"
    | "order_no"
    | "subtotal"
    | "tax_total"
    | "taxes"
    | "total"
    | "method"
    | "reference"
    | "paid_at"
    | "is_texted"
  >
>;
type Reply = Answer<"kiosk_confirm_order_payment">;

/** Nobody will pay this any more: the terminal stops waiting. */
export const ENDED = "ended";
/** The word of a member of staff, with the PIN that proves it. */
export const STAFF_PIN = "staff_pin";

const isPaid = (reply: Reply): reply is Reply & PaidOrder => reply.paid;
const newsOf = (reply: Reply): PaymentNews<PaidOrder> =>
  isPaid(reply)
    ? { receipt: reply }
    : {
        status: reply.ended ? ENDED : reply.status,
        step: reply.gateway_step,
        message: reply.message,
      };

type Call = PromiseLike<{ data: unknown; error: { message: string } | null }>;

async function ask<Answer>(call: Call, ifEmpty: string): Promise<Answer> {
  const { data, error } = await call;
  if (error || !data) throw refusal(error, ifEmpty);
  return data as Answer;
}

const KIOSK_PAYMENT_POLL_MS = 3_000;

/** Where guests of a terminal pay. Each start makes an order of its own. */
export function kioskDesk({ id }: Restaurant) {
  let begun: KioskPayment | undefined;
  let isSaidToBePaid = false;
  const idsOf = (id: string) => ({ p_order_id: begun?.order_id ?? "", p_transaction_id: id });
  const confirm = async (id: string, more: { p_utr_number?: string; p_is_waiting?: boolean }) => {
    const word = { ...more, p_says_paid: isSaidToBePaid };
    return newsOf(
      await ask(
        supabase.rpc("kiosk_confirm_order_payment", { ...idsOf(id), ...word }),
        "Payment not confirmed yet.",
      ),
    );
  };
  return {
    async start({ method, dining, lines, phone, total }: KioskStart) {
      isSaidToBePaid = false;
      begun = await ask<KioskPayment>(
        supabase.rpc("kiosk_create_order_and_initiate_payment", {
          p_restaurant_id: id,
          p_items: orderedItems(lines) as Json,
          p_dining_option: dining,
          p_payment_method: method,
          p_customer_phone: phone,
          p_total: total,
          p_return_url: phonesWayBack(),
        }),
        "Could not start payment on this terminal.",
      );
      return begun;
    },
    ask: (id: string) => confirm(id, { p_is_waiting: true }),
    /** By the card reader or his bank's app, which tell the server nothing. From now on the order waits for staff. */
    sayPaid(id: string) {
      isSaidToBePaid = true;
      // Without a connection the next question says it.
      confirm(id, { p_is_waiting: true }).catch(() => {});
    },
    confirm: async (id: string, { mode, reference }: { mode: string; reference?: string }) =>
      mode === STAFF_PIN
        ? newsOf(
            await ask(
              supabase.rpc("kiosk_approve_payment", { ...idsOf(id), p_pin: reference ?? "" }),
              "Payment not confirmed yet.",
            ),
          )
        : confirm(id, { p_utr_number: reference }),
    cancel: async () => {
      if (begun) await supabase.rpc("kiosk_cancel_unpaid_order", { p_order_id: begun.order_id });
    },
    everyMs: KIOSK_PAYMENT_POLL_MS,
  } satisfies PaymentDesk<KioskStart, PaidOrder> & Record<"sayPaid", unknown>;
}
