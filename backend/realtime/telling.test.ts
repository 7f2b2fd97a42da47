/*
 * Sends made-up news for two restaurants side by side and records in one list who heard what,
 * showing that the busy one keeps its order without holding up the calm one.
 */
import { expect, test } from "vitest";
import type { Channel } from "./followers";
import { createTelling, type News } from "./telling";

test("a restaurant hears of its order while another is told of much, each in the order of its changes", async () => {
  const heard: string[] = [];
  const newsFor = (person: string, changes: string[], ms = 0): News[] =>
    changes.map((change) => {
      const onChange = (_ids: number[], text: string) => {
        heard.push(text);
        for (const start = performance.now(); performance.now() - start < ms; );
      };
      const channel = { person, onChange } as unknown as Channel;
      return { wanted: new Map([[channel, [1]]]), texts: new Map([[person, change]]) };
    });
  const { tell, hasRoom } = createTelling(() => true);

  const long = tell("busy", newsFor("a", ["a1", "a2"], 10));
  const next = tell("busy", newsFor("a", ["a3"]));
  const calm = tell("calm", newsFor("b", ["b1"]));
  // Both counts are taken before anything is awaited: busy has 2 + 1 messages waiting, and 3 +
  // 49,998 exceeds 50,000, while calm's 1 + 49,998 fits.
  expect([hasRoom("busy", 49_998), hasRoom("calm", 49_998)]).toEqual([false, true]);
  await Promise.all([long, next, calm]);
  expect(heard).toEqual(["a1", "b1", "a2", "a3"]);
  expect(hasRoom("busy", 50_000)).toBe(true);
});
