const underWay = new Set<Promise<unknown>>();
/** What was typed in a row follows one after the other. */
const GAP_MS = 20;

/** Remembers which requests change something and have no answer yet. */
export function rememberWrites(ask: typeof fetch): typeof fetch {
  return (input, init) => {
    const answer = ask(input, init);
    if (!["GET", "HEAD"].includes(init?.method ?? "GET")) {
      underWay.add(answer);
      const forget = () => underWay.delete(answer);
      answer.then(forget, forget);
    }
    return answer;
  };
}

/** Until everything that was tapped has arrived. A dead network isn't waited for. */
export async function writesToArrive(patienceMs: number) {
  const end = performance.now() + patienceMs;
  while (underWay.size > 0 && performance.now() < end) {
    const patience = new Promise((resolve) => setTimeout(resolve, end - performance.now()));
    await Promise.race([Promise.allSettled(underWay), patience]);
    await new Promise((resolve) => setTimeout(resolve, GAP_MS));
  }
}
