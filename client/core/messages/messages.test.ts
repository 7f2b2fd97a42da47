/*
 * Checks texting and mailing with the database client and fetch replaced by mocks. One shared rpc
 * mock stands for the database call, and its recorded arguments show which text would have been
 * sent. The tests import the module they need themselves, after beforeEach has reset the modules
 * and stubbed the location.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";

const rpc = vi.fn();
vi.mock("../backend/supabase", () => ({ supabase: { rpc } }));

const twilio = { enabled: true, provider: "twilio" };
const options = { restaurantId: "r1" };

beforeEach(() => {
  vi.resetModules();
  rpc.mockReset();
  // Links to a car's page are expected to start with this origin.
  vi.stubGlobal("location", new URL("https://eat.test/till"));
});
afterEach(() => vi.unstubAllGlobals());

test("no message leaves without a number, a service or, for simulations, a demo", async () => {
  const { sendSms } = await import("./sms");
  expect(await sendSms(undefined, "  ", "Hi", options)).toMatchObject({ reason: "missing_phone" });
  for (const gateway of [undefined, { ...twilio, enabled: false }, { enabled: true }]) {
    expect(await sendSms(gateway, "1", "Hi", options)).toMatchObject({ reason: "paper_tag_only" });
  }
  const simulation = { enabled: true, provider: "simulation" };
  expect(await sendSms(simulation, "1", "Hi", options)).toMatchObject({ reason: "disabled" });
  // The refusals above are all decided before the database is asked.
  expect(rpc).not.toHaveBeenCalled();
  rpc.mockResolvedValue({ data: null, error: { message: "down" } });
  // isDemo lets the simulation provider past the check that refused it above, so the call reaches
  // the mock and its error message comes back.
  expect(await sendSms(simulation, "1", "Hi", { ...options, isDemo: true })).toMatchObject({
    reason: "api_error",
    error: "down",
  });
});

test.each([
  [{ ...twilio, twilio: { has_auth_token: true } }, true],
  [twilio, false],
  [{ ...twilio, enabled: false, twilio: { has_auth_token: true } }, false],
  [{ enabled: true, provider: "generic_webhook", generic_webhook: { endpoint_url: "x" } }, true],
  [{ enabled: true, provider: "none" }, false],
])("%j can send: %s", async (gateway, isReady) => {
  const { isSmsReady } = await import("./sms");
  expect(isSmsReady(gateway)).toBe(isReady);
});

test("a valet's text names the guest and the page of the car", async () => {
  const { sendValetTicketSms } = await import("./sms");
  rpc.mockResolvedValue({ data: { success: true }, error: null });
  const sms_gateway = { ...twilio, template_valet_tag: "{customer_name}: {car_url} {other}" };
  const ticket = { customer_phone: "1", access_token: "abc", tag_number: "7", license_plate: "X" };
  await sendValetTicketSms({ id: "r1", name: "Chai", settings: { sms_gateway } }, ticket);
  // The ticket has no customer_name, so "Guest" steps in; {other} is no known placeholder and
  // stays as written.
  expect(rpc.mock.calls[0]?.[1]).toMatchObject({
    p_message: "Guest: https://eat.test/valet/abc {other}",
  });
  // Of most cars only the plate is known.
  await sendValetTicketSms({ id: "r1", name: "Chai", settings: { sms_gateway: twilio } }, ticket);
  // Without make and model the usual text is filled to "(  · X)", which is then closed up to
  // "(X)".
  expect(rpc.mock.calls[1]?.[1].p_message).toContain("Your valet ticket is #7 (X). Track");
});

test("mails are handed to the relay one by one, and their failures counted", async () => {
  const answers = [
    Response.json({ ok: true, latency_ms: 7 }),
    Response.json({ ok: false, error: "550 no" }, { status: 400 }),
    new Response("<html>", { status: 404 }),
  ];
  const ask = vi.fn(async () => answers.shift());
  vi.stubGlobal("fetch", ask);
  const { sendRelayEmails } = await import("./mail");
  // "a" is sent by the relay and "local-demo-1" without it; "" is skipped; "b" fails with its own
  // error and "c" with a page that isn't JSON, so the last error names status 404.
  expect(await sendRelayEmails(["a", "local-demo-1", "", "b", "c"])).toEqual({
    sent: 2,
    failed: 2,
    lastError: expect.stringContaining("HTTP 404"),
  });
  expect(ask).toHaveBeenCalledTimes(3);
});
