import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";
import { doneSoon } from "./patience";

/** Of each restaurant a few are due at once. On a busy evening others wait behind them. */
const MOST_ROUNDS = 5;

type Question = { p_restaurant: string; p_provider: string; p_reference: string };

/**
 * Finds the money of guests whose way back from the gateway was lost, and texts their order's number to those whose
 * terminal can't show it.
 */
export function unheardPayments(call: CallFunction, secret: string) {
  const ask = askAsRelay(call, secret);
  return async (environment: Environment) => {
    for (let round = 0; round < MOST_ROUNDS; round++) {
      const questions = await ask<Question[]>(environment, "due_payment_questions");
      if (questions.length === 0) break;
      // Beside each other: a gateway that doesn't answer must not keep the others waiting.
      await doneSoon(
        "Asking about a payment",
        questions.map((question) => ask(environment, "ask_due_payment_question", question)),
      );
    }
    const orders = await ask<string[]>(environment, "due_number_texts");
    await doneSoon(
      "Texting an order's number",
      orders.map((p_order) => ask(environment, "text_order_number", { p_order })),
    );
  };
}
