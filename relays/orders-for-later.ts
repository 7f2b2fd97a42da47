import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";
import { doneSoon } from "./patience";

/** Sends orders to the kitchen that were given hours ahead, when it is time to begin. */
export function ordersForLater(call: CallFunction, secret: string) {
  const ask = askAsRelay(call, secret);
  return async (environment: Environment) => {
    const cook = async (p_order: string) => {
      await ask(environment, "cook_order_for_later", { p_order }).catch(async (error) => {
        await ask(environment, "note_uncooked_order", { p_order, p_reason: error.message });
        throw error;
      });
    };
    const due = await ask<string[]>(environment, "due_orders_for_later");
    await doneSoon("Sending an order to the kitchen", due.map(cook));
  };
}
