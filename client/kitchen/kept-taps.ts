import type { LineStatus } from "./bump-actions";
import type { KitchenLine } from "./tickets";

/** What a cook did while nobody answered, by the line's or the online order's id. */
export type KeptTap =
  | {
      to: LineStatus;
      /** Where the line may still stand. Anywhere else somebody has moved it meanwhile, and that counts. */
      from: readonly LineStatus[];
    }
  | { status: string; riderStatus: string | null };
export type KeptTaps = ReadonlyMap<string, KeptTap>;

/** One more tap on lines that the server doesn't know the last one of. */
export const tapOn = (
  lines: readonly Pick<KitchenLine, "id" | "status">[],
  to: LineStatus,
  taps: KeptTaps,
): [string, KeptTap][] =>
  lines.map((line) => {
    const tap = taps.get(line.id);
    const from = tap && "to" in tap ? [...tap.from, tap.to] : [line.status as LineStatus];
    return [line.id, { to, from }];
  });

type Lists = { active: readonly KitchenLine[]; completed: readonly KitchenLine[] };

/** The kitchen's lists with the taps that are kept. Without any they stay the same lists. */
export function withKeptTaps({ active, completed }: Lists, taps: KeptTaps): Lists {
  if (taps.size === 0) return { active, completed };
  const lines = [...active, ...completed].map((line) => {
    const tap = taps.get(line.id);
    return tap && "to" in tap ? { ...line, status: tap.to } : line;
  });
  return {
    active: lines.filter(({ status }) => status !== "served"),
    completed: lines.filter(({ status }) => status === "served"),
  };
}
