import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";

/**
 * Adds up past days, also anew where a new version reckons in another way. Whoever sells or looks at a report goes first, and
 * one restaurant whose days can't be added up keeps no other waiting.
 */
export function pastSums(call: CallFunction, secret: string) {
  const ask = askAsRelay(call, secret);

  async function renew(environment: Environment, p_restaurant: string) {
    for (let isMore = true; isMore; ) {
      const start = performance.now();
      isMore = await ask<boolean>(environment, "renew_sums", { p_restaurant });
      const pause = 2 * (performance.now() - start);
      await new Promise((resolve) => setTimeout(resolve, pause).unref());
    }
  }

  return async (environment: Environment) => {
    for (;;) {
      const due = await ask<string[]>(environment, "due_sums");
      if (due.length === 0) return;
      for (const restaurant of due) {
        await renew(environment, restaurant).catch((error) =>
          console.error(`Adding up the past days of restaurant ${restaurant}:`, error.message),
        );
      }
    }
  };
}
