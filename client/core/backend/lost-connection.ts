import { askUntilAnswered, PATIENCE_MS, type Question, Server } from "./lost-answers";

const SAID = "No connection. Please try again.";

/**
 * Browsers call a lost connection "TypeError: Failed to fetch", and a proxy before a stopped server sends a page of
 * its own. Every client asks through this, so that whatever shows an error shows a sentence.
 */
export function wordLostConnection(ask: typeof fetch): typeof fetch {
  const server = new Server();
  return async (input, { reading, ...init }: Question = {}) => {
    const isForTables = String(input).includes("/rest/v1/");
    // After a sleep or in another Wi-Fi a connection can be dead without a word, and six such requests hold up all
    // that follow. Files may take their time.
    const isPatient = init.signal || String(input).includes("/storage/v1/");
    const askOnce = (how: RequestInit) => ask(input, { ...init, ...how });
    try {
      const response = await (isPatient
        ? ask(input, init)
        : reading
          ? askUntilAnswered(server, reading, askOnce)
          : askOnce({ signal: AbortSignal.timeout(PATIENCE_MS) }));
      return isForTables && isFromProxy(response) ? noAnswer() : response;
    } catch (error) {
      // Whoever called it off knows, but one's own patience may end, too.
      if ((error as Error).name === "AbortError") throw error;
      if (isForTables) return noAnswer();
      throw new Error(SAID, { cause: error });
    }
  };
}

/** The client for tables would put an error's name before its words. To it, an answer numbered 0 is none. */
function noAnswer() {
  const answer = Response.json({ message: SAID, details: "", hint: "", code: "" }, { status: 503 });
  return Object.defineProperty(answer, "status", { value: 0 });
}

const isFromProxy = ({ status, headers }: Response) =>
  [502, 503, 504].includes(status) && !headers.get("content-type")?.includes("json");

/** No answer, or one from a server that is just starting: what was asked may or may not have happened. */
export const isUnanswered = ({ status }: { status: number }) =>
  [0, 401, 408, 429, 502, 503, 504].includes(status);
