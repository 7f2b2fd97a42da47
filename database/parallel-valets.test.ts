import { afterAll, beforeAll, describe, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { statementsOf } from "./statements";

const CARS = 200;
const RUNNERS = 3;

// The embedded database knows one person at a time: this needs a server.
describe.skipIf(!process.env.TEST_DATABASE_URL)("a busy evening at the kerb", () => {
  let back: TestBackend;
  let as: ReturnType<typeof statementsOf>;
  let place: string;
  const valet = { role: "authenticated" as const, sub: "" };

  beforeAll(async () => {
    back = await openTestBackend();
    as = statementsOf(back);
    const [made] = await back.sql<{ id: string; user_id: string }>(
      `with client as (insert into clients (name) values ('Busy') returning id),
        place as (insert into restaurants (client_id, name) select id, 'Busy' from client returning id),
        person as (insert into auth.users (email) values ('valet@test.local') returning id),
        member as (insert into memberships (user_id, restaurant_id, role)
          select person.id, place.id, 'waiter' from person, place),
        porch as (insert into valet_zones (restaurant_id, name, capacity) select id, 'Porch', 1 from place returning id)
      select place.id, person.id as user_id from place, person`,
    );
    place = made?.id as string;
    valet.sub = made?.user_id as string;
    await back.sql(
      `insert into valet_bays (restaurant_id, zone_id, label)
      select restaurant_id, id, 'P1' from valet_zones where restaurant_id = $1`,
      [place],
    );
  });
  afterAll(() => back?.close());

  test("200 cars are taken in at once: each has its ticket and a tag of its own", async () => {
    const tags = await Promise.all(
      Array.from({ length: CARS }, (_, car) =>
        as(
          valet,
          // Every second one draws no tag beforehand, and all want the one bay.
          `insert into valet_tickets (restaurant_id, license_plate, tag_number, status, bay_id)
          select $1::uuid, $2, case when $3 = 'true' then valet_generate_tag($1::uuid) else 'VP-777' end, 'parked', id
          from valet_bays where restaurant_id = $1::uuid returning tag_number`,
          [place, `KA ${car}`, String(car % 2 === 0)],
        ),
      ),
    );
    expect(new Set(tags).size).toBe(CARS);
  });

  test("three runners and the guests move them all, and each car goes each way once", async () => {
    const cars = await back.sql<{ id: string; access_token: string }>(
      "select id, access_token from valet_tickets where restaurant_id = $1 order by id",
      [place],
    );
    const steps = ["in_transit", "ready_at_door", "completed"];
    const run = async () => {
      const refused: string[] = [];
      for (const { id } of cars) {
        for (const status of steps) {
          await as(valet, "update valet_tickets set status = $2 where id = $1", [id, status]).catch(
            ({ message }: Error) => refused.push(message),
          );
        }
      }
      return refused;
    };
    const call = ({ access_token }: { access_token: string }) =>
      as({ role: "anon" }, "select valet_request_car($1)", [access_token]);
    const refused = await Promise.all([
      ...Array.from({ length: RUNNERS }, run),
      Promise.all(cars.map(call)).then(() => []),
    ]);
    // Who comes second is told so. Nothing else may go wrong.
    for (const message of refused.flat()) expect(message).toContain("Somebody else has moved");
    const [end] = await back.sql(
      `select count(*)::int as cars, count(*) filter (where status = 'completed' and completed_at >= ready_at)::int as returned
      from valet_tickets where restaurant_id = $1`,
      [place],
    );
    expect(end).toEqual({ cars: CARS, returned: CARS });
  });
});
