/*
 * Feeds the same random settings and orders to the client's functions and to the database's
 * service_journey and service_of_order, and expects equal answers. The settings are deliberately
 * patchy, so both sides must also agree on how to read missing or odd values.
 */
import { expect, test } from "vitest";
import { openTestBackend } from "../../../backend/testing";
import { seededRandom } from "../../../database/expected-totals";
import { enabledSteps, isPayFirst, serviceOfOrder, workflowsFromSettings } from "./journeys";
import { SERVICE_TYPES } from "./steps";

const IDS =
  "valet arrival seating ordering waiter_confirm kitchen serving billing departure pickup delivered toast".split(
    " ",
  );

test("screens and server read the same journeys from the same settings", async () => {
  const back = await openTestBackend();
  // The fixed seed is meant to bring a failing case back on the next run.
  const random = seededRandom(16);
  // The two undefined entries make gaps common. JSON drops such keys, so the database sees them as
  // absent.
  const maybe = (...values: unknown[]) => random.pick([undefined, undefined, ...values]);
  // Mixes in null entries, empty ids and a 0 for `enabled`. Listing the ids twice makes them 24 of
  // the 27 values to pick from.
  const journey = () =>
    Array.from({ length: random.number(0, 7) }, () =>
      random.chance(0.05)
        ? null
        : { id: maybe("", ...IDS, ...IDS), enabled: maybe(true, false, 0) },
    );
  const settings = Array.from({ length: 300 }, () => ({
    workflows: maybe("old", {
      dine_in: maybe(journey(), journey()),
      takeaway: maybe(journey(), journey(), {}),
      delivery: maybe(journey(), journey()),
    }),
    qr: maybe({ require_confirmation: maybe(true, false, "yes") }),
    kitchen_flow: maybe({ show_served_step: maybe(true, false, "no") }),
  }));

  // Ordinality numbers settings and services, and sorting by both gives the same sequence as the
  // nested loops below.
  const answers = await back.sql<{ steps: string[]; steps_on: string[]; pays_first: boolean }>(
    `select journey.* from jsonb_array_elements($1) with ordinality given (settings, n),
      unnest($2::text[]) with ordinality services (service, place), service_journey(settings, service) journey
    order by n, place`,
    [JSON.stringify(settings), SERVICE_TYPES],
  );
  const expected = settings.flatMap((one) => {
    const workflows = workflowsFromSettings(one);
    return SERVICE_TYPES.map((service) => ({
      steps: workflows[service].map(({ id }) => id),
      steps_on: enabledSteps(workflows, service).map(({ id }) => id),
      pays_first: isPayFirst(workflows, service),
    }));
  });
  expect(answers).toEqual(expected);

  // Pairs each of the six channels with and without a table, which makes twelve orders.
  const orders = ["dine_in", "qr", "takeaway", "delivery", "direct_online", "swiggy"].flatMap(
    (channel) => [null, crypto.randomUUID()].map((table_id) => ({ channel, table_id })),
  );
  const services = await back.sql<{ service: string }>(
    `select service_of_order(o) as service
    from jsonb_array_elements($1) one, jsonb_populate_record(null::orders, one) o`,
    [JSON.stringify(orders)],
  );
  expect(services.map(({ service }) => service)).toEqual(orders.map(serviceOfOrder));
  await back.close();
});
