import { test, vi } from "vitest";
import { openTestBackend } from "../backend/testing";

/** The embedded database asks this process for the time; a server has a clock of its own. */
export const testClock = test.skipIf(process.env.TEST_DATABASE_URL);

/** A back end on whatever day `vi.setSystemTime` says, with ada as the platform's administrator. */
export async function openAtTime(time?: string, services?: Parameters<typeof openTestBackend>[0]) {
  vi.useFakeTimers({ toFake: ["Date"] });
  if (time) vi.setSystemTime(time);
  const back = await openTestBackend(services);
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [
    await back.userId("ada"),
  ]);
  return {
    ...back,
    async close() {
      vi.useRealTimers();
      await back.close();
    },
  };
}
