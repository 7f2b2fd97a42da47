/*
 * Sends text messages and e-mails through the backend's RPCs and checks what would leave for the
 * outside. One backend serves every test, while `beforeEach` opens a new restaurant and resets
 * `asked` and `answer`, the two ends of a stub that records outgoing requests and replies to them.
 * A text runs from `sendSms` into that stub, so its address, headers and body can be compared. A
 * mail takes two steps: `testMail` queues it and gives back a token, and `claim` signs the token
 * to fetch the mail server's data. The tests on phone numbers compare the database's reading with
 * the client's.
 */
import { createHmac } from "node:crypto";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import type { OutsideAnswer, OutsideRequest } from "../backend/outside";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { whatsappChatLink } from "../client/core/guests/contact";
import { DIALLING_CODES } from "../client/core/guests/dialling-codes";
import { internationalDigits, phoneKey } from "../client/core/guests/international-phone";
import { sampleRestaurant } from "./sample-restaurant";

type Sample = Awaited<ReturnType<typeof sampleRestaurant>>;

let back: TestBackend;
let place: Sample;
/**
 * Raised before each test, so that restaurants (`Post 1`, `Post 2`) and their logins never collide
 * in the shared database.
 */
let count = 0;
/**
 * Requests in the order in which they were sent. A test may replace the list midway to look at
 * later requests alone.
 */
let asked: OutsideRequest[] = [];
/**
 * Read only when a request arrives, so a test can change it between two sends.
 */
let answer: OutsideAnswer;

beforeAll(async () => {
  back = await openTestBackend({
    outside: async (request) => {
      asked.push(request);
      return answer;
    },
  });
  // `claim` signs with this same value by default; with any other secret the relay's claim is
  // refused.
  await back.sql("insert into platform_secrets values ('mail_relay', 'relay-secret')");
});
afterAll(() => back.close());
beforeEach(async () => {
  place = await sampleRestaurant(back, `Post ${++count}`);
  // `save` signs in as this person, whose login is made of the role and the restaurant's name, so
  // the counter has to match the one in `place`.
  await back.sql("insert into memberships (user_id, restaurant_id, role) values ($1, $2, $3)", [
    await back.userId(`owner-post ${count}`),
    place.id,
    "restaurant_admin",
  ]);
  asked = [];
  answer = { status: 200, body: "{}" };
});

/**
 * Merges the patch into the stored settings, so keys that it leaves out keep their values: a later
 * test changes one address and the provider stays chosen. An error throws at once, before it can
 * pass for a finding of the test.
 */
const save = async (settings: object) =>
  (await place.as("owner"))
    .rpc("save_restaurant_settings_deep_patch", {
      p_restaurant_id: place.id,
      p_settings_patch: settings,
    })
    .throwOnError();

// SMS -----------------------------------------------------------------------------------------

async function sendSms(role: string, override: object | null = null, phone = "98765 43210") {
  const args = {
    p_restaurant_id: place.id,
    p_to_phone: phone,
    p_message: "Pay ₹5",
    p_override_settings: override,
  };
  // Two kinds of failure stay apart here: a refused call rejects the promise, while a text that
  // could not go out resolves to data with `success: false` or a `reason`.
  return (await (await place.as(role)).rpc("dispatch_live_sms", args).throwOnError()).data;
}
/**
 * Without a token the key is undefined and drops out of the JSON, so the server sees a draft that
 * has no token.
 */
const twilio = (auth_token?: string, account_sid = "AC1") => ({
  enabled: true,
  provider: "twilio",
  twilio: { account_sid, auth_token, from_number: "+1555" },
});

test("texts cost money and speak for the restaurant: the kitchen sends none, and nobody hundreds at once", async () => {
  // The provider would accept everything, so each refusal below comes from the backend itself.
  answer = { status: 201, body: '{"sid": "m1"}' };
  await save({ sms_gateway: twilio("token") });
  await expect(sendSms("kitchen")).rejects.toThrow("Your role does not text guests");
  expect(await sendSms("waiter")).toMatchObject({ success: true });
  // The waiter's first text left one row. Joined with 199 numbers it yields 199 copies, which
  // makes 200 in all, and the next text is refused. The key names person and restaurant, so the
  // cashier can still send.
  const counted = `insert into guest_tries (what) select what from guest_tries, generate_series(1, 199)
    where what = 'texts of ' || $1 || ' at ' || $2`;
  await back.sql(counted, [await back.userId(`waiter-post ${count}`), place.id]);
  await expect(sendSms("waiter")).rejects.toThrow("many texts in a short time");
  expect(await sendSms("cashier")).toMatchObject({ success: true });
  // The waiter's first text and the cashier's; the two refused calls must not reach the provider.
  expect(asked).toHaveLength(2);
});

// Each case holds the request that the provider expects and one reply of either kind. Vonage
// answers 200 even when it refuses, so success has to be read from the status inside the body, not
// from HTTP alone. In the Twilio form `+` becomes `%2B` and `₹` becomes `%E2%82%B9`; left as it
// is, a plus sign would be read as a space.
test.each([
  {
    gateway: twilio("token"),
    url: "https://api.twilio.com/2010-04-01/Accounts/AC1/Messages.json",
    body: "To=%2B919876543210&From=%2B1555&Body=Pay%20%E2%82%B95",
    authorization: `Basic ${btoa("AC1:token")}`,
    taken: { status: 201, body: '{"sid": "m1"}' },
    refused: { status: 400, body: '{"message": "Not a valid number"}' },
    error: "Not a valid number",
  },
  {
    gateway: {
      enabled: true,
      provider: "vonage",
      vonage: { api_key: "k", api_secret: "s", from_name: "Chai" },
    },
    url: "https://rest.nexmo.com/sms/json",
    body: {
      api_key: "k",
      api_secret: "s",
      from: "Chai",
      to: "919876543210",
      text: "Pay ₹5",
      type: "unicode",
    },
    taken: { status: 200, body: '{"messages": [{"status": "0", "message-id": "m1"}]}' },
    refused: {
      status: 200,
      body: '{"messages": [{"status": "9", "error-text": "Partner quota exceeded"}]}',
    },
    error: "Partner quota exceeded",
  },
  {
    gateway: {
      enabled: true,
      provider: "messagebird",
      messagebird: { api_key: "mb", originator: "Chai" },
    },
    url: "https://rest.messagebird.com/messages",
    body: {
      originator: "Chai",
      recipients: ["919876543210"],
      body: "Pay ₹5",
      datacoding: "auto",
    },
    authorization: "AccessKey mb",
    taken: { status: 201, body: '{"id": "m1"}' },
    refused: { status: 422, body: '{"errors": [{"description": "no (correct) recipients"}]}' },
    error: "no (correct) recipients",
  },
])("a waiter's message leaves through $gateway.provider", async (service) => {
  await save({ sms_gateway: service.gateway });
  answer = service.taken;
  expect(await sendSms("waiter")).toMatchObject({ success: true, messageId: "m1" });
  // With no request at all, the default lets the comparison of addresses fail in plain words
  // instead of a TypeError.
  const [{ url, headers, body } = { url: "" }] = asked;
  expect(url).toBe(service.url);
  // Vonage has no such entry, so here its request must carry no authorization header; its key
  // travels in the body.
  expect(headers?.authorization).toBe(service.authorization);
  // A form is compared letter by letter, JSON only after parsing, so that the order of its keys
  // doesn't matter.
  expect(typeof service.body === "string" ? body : JSON.parse(body ?? "")).toEqual(service.body);
  answer = service.refused;
  expect(await sendSms("waiter")).toMatchObject({ success: false, error: service.error });
  // Status 0 stands for no reply at all, which must end in a result and not in an exception.
  answer = { status: 0, error: "no route" };
  expect(await sendSms("waiter")).toMatchObject({ success: false, reason: "api_error" });
});

test("a stored secret goes to no other account or address", async () => {
  const hook = (endpoint_url: string) => ({
    enabled: true,
    provider: "generic_webhook",
    generic_webhook: { endpoint_url, auth_header: "Bearer hidden" },
  });
  // The later spread wins for `enabled` and `provider`, so the webhook is active, yet the Twilio
  // account AC1 and its token are stored beside it for the check with AC2.
  await save({ sms_gateway: { ...twilio("hidden"), ...hook("https://sms.test/send") } });
  // A draft as the settings page could send it: the address, but no secret. The server may add the
  // stored one only if the address is unchanged.
  const draft = (endpoint_url: string) => ({
    ...hook(endpoint_url),
    generic_webhook: { endpoint_url },
  });
  await sendSms("owner", draft("https://sms.test/send"));
  await sendSms("owner", draft("https://thief.test"));
  // The stored token belongs to AC1. For AC2 nothing is filled in, the gateway counts as not
  // configured and no request leaves.
  expect(await sendSms("owner", twilio(undefined, "AC2"))).toMatchObject({
    reason: "not_configured",
  });
  // A waiter's override changes nothing.
  await sendSms("waiter", draft("https://thief.test"));
  // Four sends with the webhook or a draft of Twilio precede the waiter's, but only three requests
  // appear, since AC2 sent none. The last shows the waiter's text at the stored address despite
  // his draft.
  expect(asked.map(({ url, headers }) => [url, headers?.authorization])).toEqual([
    ["https://sms.test/send", "Bearer hidden"],
    ["https://thief.test", undefined],
    ["https://sms.test/send", "Bearer hidden"],
  ]);

  // Now the stored address itself moves, without a new header. The old header must not follow it.
  await save({ sms_gateway: { generic_webhook: { endpoint_url: "https://thief.test" } } });
  asked = [];
  await sendSms("waiter");
  expect(asked[0]?.headers?.authorization).toBeUndefined();
});

test("a number gets its message as Germans write it, too", async () => {
  answer = { status: 201, body: '{"sid": "m1"}' };
  await save({ sms_gateway: twilio("token") });
  // The currency alone doesn't name a country, as many share the euro; the time zone decides.
  await back.sql(
    "update restaurants set currency = 'EUR', timezone = 'Europe/Berlin' where id = $1",
    [place.id],
  );
  expect(await sendSms("waiter", null, "0171/123 45 67")).toMatchObject({ success: true });
  // The leading 0 gives way to 49. The `&` at the end proves that no digit follows.
  expect(asked[0]?.body).toContain("To=%2B491711234567&");
});

test("no message where SMS is off, simulated for real guests, or the number is none", async () => {
  // A new restaurant has no gateway yet, which has a reason of its own, apart from the simulation
  // that is switched on below.
  expect(await sendSms("waiter")).toMatchObject({ reason: "paper_tag_only" });
  await save({ sms_gateway: { enabled: true, provider: "simulation" } });
  expect(await sendSms("waiter")).toMatchObject({ success: false, reason: "disabled" });
  // The gateway is complete here, so only the number can be the cause of the refusal.
  await save({ sms_gateway: twilio("t") });
  expect(await sendSms("waiter", null, "call me")).toMatchObject({ reason: "invalid_phone" });
  expect(asked).toEqual([]);
});

// The prefix for calls within a country differs: 0 falls away in Germany, 06 in Hungary and 8 in
// Russia, while Italy and Ivory Coast keep their 0. A number that already begins with the
// country's code, such as 6591234567, must not get it twice.
test.each([
  ["98765 43210", "INR", "+919876543210"],
  ["098765-43210", "INR", "+919876543210"],
  ["919876543210", "INR", "+919876543210"],
  ["+44 20 7946 0000", "INR", "+442079460000"],
  ["0044 20 7946 0000", "INR", "+442079460000"],
  ["020 7946 0000", "GBP", "+442079460000"],
  ["9123 4567", "SGD", "+6591234567"],
  ["6591234567", "SGD", "+6591234567"],
  ["0170 1234567", "EUR", "+491701234567"],
  ["49170 1234567", "EUR", "+491701234567"],
  ["+49 (0)170 1234567", "EUR", "+491701234567"],
  ["06 1234 5678", "EUR", "+390612345678", "Europe/Rome"],
  ["+49 0170 1234567", "EUR", "+491701234567"],
  ["20 12 34 56", "DKK", "+4520123456"],
  ["079 123 45 67", "CHF", "+41791234567"],
  ["06 20 123 4567", "HUF", "+36201234567"],
  ["8 916 123-45-67", "RUB", "+79161234567"],
  ["07 12 34 56 78", "XOF", "+2250712345678", "Africa/Abidjan"],
])("%s, typed where people pay in %s, is %s", async (typed, currency, expected, zone?: string) => {
  const [row] = await back.sql("select international_phone($1, phone_home($2, $3)) as phone", [
    typed,
    currency,
    zone ?? "Europe/Berlin",
  ]);
  expect(row?.phone).toBe(expected);
  // A chat that the host opens on his own phone reaches the same guest.
  const home = { currency, timezone: zone ?? "Europe/Berlin" };
  // The link has the digits without the plus sign. Slash and end of line enclose them, so a longer
  // number would not match.
  expect(whatsappChatLink(typed, "", home)).toMatch(new RegExp(`/${expected.slice(1)}$`));
});

test("screens and server understand a number in the same way, wherever it is typed", async () => {
  // Keys are a currency, with a time zone after it where one is needed; a key without one is tried
  // with UTC. Each place meets the same six spellings, among them its own code without a plus sign
  // and a number that is too short.
  const cases = ["EUR UTC", ...Object.keys(DIALLING_CODES)].flatMap((place) => {
    const [currency = "", timezone = "UTC"] = place.split(" ");
    const own = `${DIALLING_CODES[place]?.[0]}12345678`;
    return ["0123456", "0123456789", "+49 (0)30 123456", "0035191 234", own, "12 345"].map(
      (typed) => ({ typed, currency, timezone }),
    );
  });
  // Rows of a join come in no promised order, and the comparison below goes by position. So each
  // case carries its index as `place`, and the query sorts by it.
  const rows = await back.sql(
    `select international_phone(typed, home) as number, phone_key_at(typed, home) as key
     from jsonb_to_recordset($1) as c (place int, typed text, currency text, timezone text)
     cross join lateral phone_home(currency, timezone) home order by place`,
    [JSON.stringify(cases.map((one, place) => ({ ...one, place })))],
  );
  expect(
    cases.map((home) => ({
      number: `+${internationalDigits(home.typed, home)}`,
      key: phoneKey(home.typed, home),
    })),
  ).toEqual(rows);
});

// E-mail --------------------------------------------------------------------------------------

const custom = (more = {}) => ({
  provider: "custom",
  host: "mail.test",
  port: 587,
  encryption: "tls",
  username: "house",
  from_email: "house@mail.test",
  from_name: "House",
  ...more,
});
/**
 * Gives back the whole response, since some tests read the refusal's code and others the data.
 */
async function testMail(draft: object, role = "owner") {
  const args = {
    p_restaurant_id: place.id,
    p_target_email: "guest@example.com",
    p_override_smtp: draft,
  };
  return (await place.as(role)).rpc("test_smtp_connection", args);
}
/**
 * The call is anonymous: what admits the relay is the HMAC-SHA256 of the token in hex. Another
 * `secret` plays a caller who knows the token but not the key.
 */
const claim = (token: string, secret = "relay-secret") =>
  back.anon.rpc("claim_outbound_email_relay_job", {
    p_relay_token: token,
    p_relay_hmac: createHmac("sha256", secret).update(token).digest("hex"),
  });

test("a mail is handed out once, and to the relay alone", async () => {
  await save({ smtp: custom({ password: "hidden" }) });
  // The draft has no password; the claim below still yields `hidden`, because host and user name
  // equal the stored ones.
  const { data } = await testMail(custom());
  expect(data).toMatchObject({ ok: true, provider: "custom", requires_relay_dispatch: true });
  // A wrong signature must not use the token up: the next claim, signed rightly, still gets the
  // mail.
  expect((await claim(data.relay_token, "guess")).error?.code).toBe("42501");
  expect((await claim(data.relay_token)).data).toMatchObject({
    host: "mail.test",
    username: "house",
    password: "hidden",
    to_email: "guest@example.com",
    from_name: "House",
  });
  expect((await claim(data.relay_token)).error?.message).toMatch(/sent before/);
  expect((await testMail(custom(), "waiter")).error?.code).toBe("42501");
});

test("the stored password goes to the stored mail server only", async () => {
  await save({ smtp: custom({ password: "hidden" }) });
  // Host and user name are changed one at a time, as either alone must be enough to withhold the
  // password.
  for (const moved of [{ host: "thief.test" }, { username: "other" }]) {
    const { data } = await testMail(custom(moved));
    expect(data).toMatchObject({ ok: false, message: "Enter the password for this mail server" });
  }
  // Draft and stored settings agree again, but the password did not move along with the host, so
  // there is none to fill in.
  await save({ smtp: { host: "thief.test" } });
  const { data } = await testMail(custom({ host: "thief.test" }));
  expect(data.ok).toBe(false);
});

test("managed mail needs the operator's mail server", async () => {
  // This needs a database without a `mail_server` row, so it has to run before the insert below,
  // which stays for the rest of the tests.
  expect((await testMail({ provider: "platform" })).data).toMatchObject({
    ok: false,
    message: expect.stringContaining("isn't set up"),
  });
  await back.sql(
    `insert into platform_secrets values ('mail_server', '{"host": "relay.test", "from_email": "no-reply@relay.test"}')`,
  );
  const { data } = await testMail({ provider: "platform", from_name: "" });
  expect((await claim(data.relay_token)).data).toMatchObject({
    host: "relay.test",
    is_managed: true,
    from_name: `Post ${count}`,
  });
});

test("a restaurant has its share of the mail server that all use, and codes have their own", async () => {
  const server = { host: "relay.test", from_email: "no-reply@relay.test" };
  await back.sql(
    "insert into platform_secrets values ('mail_server', $1) on conflict (name) do update set value = excluded.value",
    [JSON.stringify(server)],
  );
  await back.sql("delete from outbound_emails");
  await save({ smtp: { provider: "platform" } });
  // Undefined means that the mail went through. A refusal may come on queueing or on claiming, and
  // both end up as the message.
  const send = async () => {
    const { data } = await testMail({ provider: "platform" });
    return data.ok ? (await claim(data.relay_token)).error?.message : data.message;
  };
  const askForCode = (p_email: string) =>
    back.anon.rpc("customer_forgot_password", { p_restaurant_id: place.id, p_email });
  // Books mails under the restaurant's share without sending them. `count` is the parameter here,
  // not the counter of the tests.
  const use = (count: number) =>
    back.sql(
      `insert into guest_tries (what) select mail_share($1, false) from generate_series(1, $2)`,
      [place.id, count],
    );
  expect(await send()).toBeUndefined();
  // One mail sent and 497 booked make 498. Two of the three below fill the share to 500, and the
  // third is refused.
  await use(497);
  // Mails that were written for another server go by this one as well.
  await save({ smtp: custom({ password: "hidden" }) });
  const queue = `select queue_email($1, 'a@example.com', 'Prize', '') ->> 'relay_token' as token`;
  const [first, second, third] = await Promise.all(
    [1, 2, 3].map(async () => (await back.sql<{ token: string }>(queue, [place.id]))[0]?.token),
  );
  // The switch comes after queueing: the server is chosen on claiming, and there the share has to
  // be counted too.
  await save({ smtp: { provider: "platform" } });
  expect((await claim(first as string)).data).toMatchObject(server);
  expect((await claim(second as string)).data).toMatchObject(server);
  const isFull = /^This restaurant has sent 500 e-mails within a day/;
  expect((await claim(third as string)).error?.message).toMatch(isFull);
  expect(await send()).toMatch(isFull);
  // The restaurant's share is used up, yet a guest who forgot the password still gets the code.
  const { data } = await askForCode("guest@example.com");
  expect((await claim(data.relay_token)).data).toMatchObject(server);

  // Another restaurant of the same company brings no new share at once.
  const [next] = await back.sql<{ id: string }>(
    "insert into restaurants (client_id, name) select client_id, 'Prize' from restaurants where id = $1 returning id",
    [place.id],
  );
  // Refused already on queueing, because the company's other restaurant has used the share.
  await expect(back.sql(queue, [next?.id])).rejects.toThrow(isFull);
  // With a mail server of its own the restaurant is free of the limit again.
  await save({ smtp: custom({ password: "hidden" }) });
  expect((await back.sql(queue, [place.id]))[0]?.token).toBeTruthy();
});
