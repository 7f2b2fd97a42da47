import { afterAll, expect, test } from "vitest";
import { openTestBackend } from "../../../backend/testing";
import { fetchManualUpiConfig } from "./manual-upi";

const back = await openTestBackend();
afterAll(() => back.close());

test("buyers see the platform's UPI address while it is offered", async () => {
  const admin = await back.as("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where username = 'admin'");
  const save = async (p_enabled: boolean, p_vpa: string, who = admin) => {
    const settings = { p_enabled, p_vpa, p_merchant_name: "Dizodad" };
    return (await who.rpc("platform_save_manual_upi_settings", settings)).error?.message;
  };
  const offered = () => fetchManualUpiConfig(back.anon);
  expect(await offered()).toMatchObject({ enabled: false, vpa: "", currency: "INR" });
  expect(await save(true, "two@at@signs")).toBe("This is no UPI ID");
  expect(await save(true, "thief@upi", await back.as("somebody"))).toMatch(/administrators/);
  expect(await save(true, " Market@upi ")).toBeUndefined();
  expect(await offered()).toMatchObject({ enabled: true, vpa: "Market@upi" });
  expect(await save(false, "")).toBeUndefined();
  expect(await offered()).toMatchObject({ enabled: false, vpa: "" });
});
