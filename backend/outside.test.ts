/*
 * Lets a database function ask a gateway through `ask_outside` and checks what stays in `links`
 * afterwards. The gateway is the `outside` callback, which records each request in `asked` and
 * returns what the test has put in `answer`.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "./outside";
import { openTestBackend, type TestBackend } from "./testing";

let back: TestBackend;
let asked: OutsideRequest[] = [];
let answer: () => OutsideAnswer;

beforeAll(async () => {
  back = await openTestBackend({
    outside: async (request) => {
      asked.push(request);
      return answer();
    },
  });
  // The handler for `others` would catch an error raised by `ask_outside`, and the result would be
  // 'swallowed'. The reference is random, so the function stores the one that comes back with the
  // answer rather than making another.
  await back.database.exec(`
    create table links (reference uuid, url text);
    create function make_link() returns text language plpgsql security definer as $$
    declare
      v_answer jsonb;
    begin
      insert into links values (gen_random_uuid(), 'draft');
      begin
        v_answer := ask_outside(jsonb_build_object('method', 'POST', 'url', 'https://gateway.test/links',
          'headers', '{"authorization": "Basic secret"}'::jsonb, 'body', gen_random_uuid()));
      exception when others then
        return 'swallowed';
      end;
      if v_answer ->> 'status' <> '200' then raise exception 'The gateway did not answer'; end if;
      insert into links values ((v_answer -> 'request' ->> 'body')::uuid, v_answer -> 'json' ->> 'url');
      return v_answer -> 'json' ->> 'url';
    end $$;
    grant execute on function make_link to authenticated;`);
});
afterAll(() => back.close());
beforeEach(async () => {
  asked = [];
  await back.database.exec("truncate links");
});

test("a function asks once, outside its transaction, and keeps the reference that was sent", async () => {
  answer = () => ({ status: 200, body: '{"url": "https://pay.test/1"}' });
  const maria = await back.as("maria");
  expect(await maria.rpc("make_link")).toMatchObject({ data: "https://pay.test/1", error: null });
  expect(asked).toMatchObject([
    { url: "https://gateway.test/links", headers: { authorization: "Basic secret" } },
  ]);
  const links = await back.sql("select reference, url from links where url <> 'draft'");
  expect(links).toEqual([{ reference: asked[0]?.body, url: "https://pay.test/1" }]);
  // One draft and one link: had the work of a second run stayed as well, there would be more
  // drafts.
  expect(await back.sql("select from links")).toHaveLength(2);
});

test("without an answer the function decides, and nothing of it stays", async () => {
  // The function raises only if `status` differs from '200', and in SQL a null doesn't, so a
  // failed request must still bring some status. The exception then undoes the draft.
  answer = () => {
    throw new Error("no route");
  };
  const { error } = await (await back.as("maria")).rpc("make_link");
  expect(error?.message).toBe("The gateway did not answer");
  expect(await back.sql("select from links")).toHaveLength(0);
});

test("nobody asks outside by themselves", async () => {
  const maria = await back.as("maria");
  const { error } = await maria.rpc("ask_outside", { p_request: { url: "http://localhost" } });
  // This is PostgreSQL's code for a missing privilege; `make_link` may ask because it runs with
  // its owner's rights.
  expect(error?.code).toBe("42501");
  expect(asked).toEqual([]);
});
