import type { Share } from "../shares";
import { RestError } from "./errors";

/**
 * What partners deliver is signed with a secret of the restaurant's own, so its owner can sign as much as he likes. In
 * kilobytes: a day's share of all restaurants of one company, far above what the busiest chain is sent.
 */
const MOST_A_DAY = 1_000_000;
/** An order takes several times as much as its text, with all that follows from each line. */
const WEIGHT = 4;
/** Short ones are counted together. */
const MANY = 256 * 1024;
const REST_MS = 5 * 60_000;

type Attempt = (limits: Record<string, number>, kilobytes: number) => Promise<void>;

export function createDeliveryCount(attempt: Attempt, database: Share) {
  const waiting = new Map<string, number>();
  const full = new Map<string, number>();
  const placeOf = (body: string) => String(JSON.parse(body).p_restaurant_id);

  return {
    refuseFlood(body: string) {
      const until = full.get(placeOf(body)) ?? 0;
      if (until > performance.now()) {
        throw new RestError(429, "54000", "Too much was delivered to this restaurant today");
      }
    },
    /** Nobody uses up a restaurant's share with what its secret hasn't signed. */
    async count(body: string, answer: string) {
      if (/"http_status": *4/.test(answer)) return;
      const place = placeOf(body);
      const together = (waiting.get(place) ?? 0) + WEIGHT * body.length;
      waiting.set(place, together);
      if (together < MANY) return;
      waiting.delete(place);
      const { rows } = await database.transaction((query) =>
        query("select client_id as company from restaurants where id::text = $1", [place]),
      );
      // What names no restaurant of ours is everybody's, and nobody's share.
      if (!rows[0]) return;
      const limits = { [`deliveries to company ${rows[0].company}`]: MOST_A_DAY };
      // This one has arrived. The next ones are refused.
      await attempt(limits, Math.ceil(together / 1000)).catch(() => {
        full.set(place, performance.now() + REST_MS);
      });
    },
  };
}
