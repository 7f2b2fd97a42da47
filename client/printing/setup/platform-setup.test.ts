/*
 * Feeds printer records through `platformSetup` and reads the generated text, without running an
 * installer or touching a printer. One record carries shell, PowerShell and XML punctuation; the
 * other is an ordinary Wi-Fi printer whose queue name, address and port are followed into the
 * output. The Linux text also goes through a local bash, so these tests need bash on the machine.
 */
import { execFileSync } from "node:child_process";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { osQueueName, platformSetup, type SetupPlatform } from "./platform-setup";

// The scripts embed the page's origin; without this stub `printSetupOrigin` falls back to
// `deployment.publicAppUrl`.
beforeEach(() => void vi.stubGlobal("location", { origin: "http://pos.lan:8080" }));
afterEach(() => void vi.unstubAllGlobals());

const hostile = { printerName: `"; reboot #'<x>`, ip: "10.0.0.5; reboot", port: 9100 };

test.each<SetupPlatform>(["linux", "macos", "windows"])(
  "a printer's record brings no commands into the file for %s",
  (platform) => {
    const { text } = platformSetup(platform, hostile);
    // The address fails the dotted-number check, so no queue is built and neither queue command
    // may appear.
    expect(text).not.toMatch(/; reboot|Add-Printer|lpadmin/);
    // `-n` parses without executing; a syntax error exits non-zero, which makes `execFileSync`
    // throw and fails the test.
    if (platform === "linux") execFileSync("bash", ["-n"], { input: text });
  },
);

test("a printer's name is text in an AirPrint profile", () => {
  expect(platformSetup("ios", hostile).text).toContain("Dizodad Printer: ; reboot #x</string>");
});

test("with an address, the computer's own list gets the printer too", () => {
  const printer = { printerName: "Front Desk #2 (Wi-Fi)", ip: "192.168.1.50" };
  const { text } = platformSetup("linux", printer);
  execFileSync("bash", ["-n"], { input: text });
  expect(text).toContain(
    `lpadmin -p ${osQueueName(printer.printerName)} -E -v ipp://192.168.1.50:631/ipp/print`,
  );
  // Runs of other characters become one underscore: ` #` and ` (` each give `_`, and the one left
  // by `)` is trimmed from the end.
  expect(osQueueName(printer.printerName)).toBe("Dizodad_Front_Desk_2_Wi-Fi");
  const profile = platformSetup("ios", { ...printer, port: 8631 });
  expect(profile.filename).toBe("Dizodad-AirPrint-192-168-1-50.mobileconfig");
  expect(profile.text).toMatch(/<key>Port<\/key>\s*<integer>8631<\/integer>/);
  // The same address replaces the printer in place of adding another.
  expect(profile.text).toBe(platformSetup("ios", { ...printer, port: 8631 }).text);
});
