/*
 * Checks against a test database that a published draft is stored as it was drawn, also when the
 * settings held only some of the journeys. Every stored state is combined with every edit, which
 * makes 3 × 4 = 12 publishes. Each one writes the settings, reads them into journeys, edits these,
 * publishes them and compares what the row holds afterwards.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { openTestBackend, type TestBackend } from "../../../../backend/testing";
import { sampleRestaurant } from "../../../../database/sample-restaurant";
import { applyWorkflowPreset } from "../../../core/workflows/editing";
import {
  buildWorkflowSettingsPatch,
  workflowsFromSettings,
} from "../../../core/workflows/journeys";
import type { ServiceWorkflows } from "../../../core/workflows/steps";

let back: TestBackend;
let place: Awaited<ReturnType<typeof sampleRestaurant>>;
/**
 * Calls of vi.mock move to the top of the file, so the object its factory returns has to be
 * hoisted as well. It begins with an empty client, and beforeAll puts in the manager's before the
 * test runs.
 */
const signedIn = vi.hoisted(() => ({ supabase: {} as unknown }));
vi.mock("../../../core/backend/supabase", () => signedIn);
beforeAll(async () => {
  back = await openTestBackend();
  place = await sampleRestaurant(back);
  await back.sql("update memberships set extra_perms = '{+settings}' where role = 'manager'");
  signedIn.supabase = await place.as("manager");
});
afterAll(() => back.close());
const { publishServiceWorkflow } = await import("./queries");

const [ordering, kitchen, billing] = ["ordering", "kitchen", "billing"].map((id) => ({ id }));
const own = { id: "bread", name: "Bread is served" };
/** Settings of restaurants that have stored less than the form shows. */
const STORED = [
  {},
  { workflows: { dine_in: [ordering, own, kitchen, billing] } },
  {
    workflows: { active_preset: "casual", takeaway: [ordering, kitchen, own, billing] },
    qr: { require_confirmation: true },
  },
];
/**
 * The second edit removes the step that one stored state has in dine-in and another in takeaway.
 * The last one puts it first in delivery, where no stored state has it.
 */
const EDITS: ((flow: ServiceWorkflows) => ServiceWorkflows)[] = [
  (flow) => applyWorkflowPreset("express", flow),
  ({ dine_in, takeaway, ...flow }) => ({
    ...flow,
    dine_in: dine_in.filter(({ id }) => id !== own.id),
    takeaway: takeaway.filter(({ id }) => id !== own.id),
  }),
  (flow) => ({ ...flow, takeaway: flow.takeaway.toReversed() }),
  (flow) => ({ ...flow, delivery: [{ ...own, enabled: true, required: false }, ...flow.delivery] }),
];

test("journeys are published as they were drawn, whatever was stored of them", async () => {
  for (const stored of STORED) {
    for (const edit of EDITS) {
      // The settings are written anew for each pair, so nothing published by the pair before can
      // help or spoil this one.
      const [restaurant] = await back.sql<{ id: string; settings: Record<string, unknown> }>(
        "update restaurants set settings = $2 where id = $1 returning id, settings",
        [place.id, stored],
      );
      if (!restaurant) throw new Error("There is no restaurant");
      const shown = workflowsFromSettings(restaurant.settings);
      const draft = edit(shown);
      expect(await publishServiceWorkflow({ restaurant, draft, shown })).toMatchObject({
        error: null,
      });
      const [now] = await back.sql("select settings from restaurants where id = $1", [place.id]);
      // The expected journeys are worked out from the settings before the publish. Both sides are
      // read through workflowsFromSettings, so only differences in the resulting journeys count.
      const drawn = buildWorkflowSettingsPatch(restaurant.settings, draft);
      expect(workflowsFromSettings(now?.settings)).toEqual(
        workflowsFromSettings({ ...restaurant.settings, ...drawn }),
      );
    }
  }
});
