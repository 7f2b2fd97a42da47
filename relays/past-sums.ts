import { askAsRelay } from "./ask-as-relay";
import type { CallFunction, Environment } from "./back-end";

/** Adds up past days anew where a new version reckons in another way. Whoever sells or looks at a report goes first. */
export function pastSums(call: CallFunction, secret: string) {
  const ask = askAsRelay(call, secret);
  return async (environment: Environment) => {
    for (;;) {
      const start = performance.now();
      if (!(await ask<boolean>(environment, "renew_kept_sums"))) return;
      const pause = 2 * (performance.now() - start);
      await new Promise((resolve) => setTimeout(resolve, pause).unref());
    }
  };
}
