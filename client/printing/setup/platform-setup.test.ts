import { expect, test, vi } from "vitest";
import { platformSetup } from "./platform-setup";

vi.stubGlobal("location", { origin: "https://pos.example.com" });

test.each(["linux", "macos", "windows", "ios"] as const)(
  "what a printer's record says runs nothing on a %s device",
  (platform) => {
    const printerName = "Bar'; rm -rf ~ #<x>$(id)`id`";
    const { text } = platformSetup(platform, { printerName, ip: "10.0.0.9", port: 631 });
    expect(text).toContain("10.0.0.9");
    expect(text).not.toMatch(/rm -rf ~ #<|'; rm|<x>/);
    if (platform !== "ios") expect(text).not.toMatch(/\$\(id\)|`/);
    const { text: withoutQueue } = platformSetup(platform, { ip: "10.0.0.9; reboot" });
    expect(withoutQueue).not.toContain("reboot");
  },
);

test("a second profile for an address replaces the first", () => {
  const idOf = (printerName: string) =>
    platformSetup("ios", { printerName, ip: "192.168.1.50" }).text.match(
      /kv-airprint-profile.*?</,
    )?.[0];
  expect(idOf("Bar")).toEqual(idOf("Office"));
  expect(platformSetup("ios", { ip: "192.168.1.50" }).filename).toBe(
    "Dizodad-AirPrint-192-168-1-50.mobileconfig",
  );
});
