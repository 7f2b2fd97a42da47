import { AiRefusal } from "../../relays/ai/action";
import { textTask } from "../../relays/ai/text-task";
import { askFromBrowser } from "./provider-transport";

/**
 * The public demo's back end lives in the page, and no gateway knows its visitors. With a key of their own the
 * page does the gateway's work, with the same code.
 */
export async function answerInBrowser(body: Record<string, unknown>): Promise<Response> {
  try {
    const { reply } = await textTask.run({
      body,
      mode: "advanced",
      isDemo: true,
      ask: askFromBrowser,
      managed: null,
      claim: () => Promise.reject(new Error("A demo keeps no keys")),
      logId: null,
      now: Date.now,
    });
    return Response.json({ ok: true, ...reply });
  } catch (error) {
    if (error instanceof AiRefusal) return Response.json({ ok: false, ...error.answer });
    throw error;
  }
}
