/*
 * Takes printers and tablets through their lives in the settings: found or typed in, tested, used,
 * out of reach, removed. A fake printer collects what is sent to it, and a real print bridge
 * stands between it and the browser, so the journeys can compare what the page claims with what
 * reached the paper. Database access behind the scenes supplies dishes and brings about states
 * such as a dead port. The last journey needs no printer: it pairs a tablet with a manager's help
 * and shuts it out again.
 */
import { expect } from "vitest";
import { startBridge, startFakePrinter, unusedPort } from "../print-bridge/testing";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";
import { bringPrintService } from "./paper";

const HARDWARE = "/settings/receipts-devices/hardware";

journey(
  "a printer that was plugged in is found, tested and saved once, and a bill outlives the day it is off",
  async ({ address, page: till }) => {
    const owner = await signInBehindTheScenes(address);
    const restaurants = owner.from("restaurants").select("id").single().throwOnError();
    const restaurant_id = (await restaurants).data.id;
    await owner.from("menu_items").insert({ restaurant_id, name: "Tea", price: 20 }).throwOnError();

    const paper = await startFakePrinter();
    const bridge = await startBridge();
    // The search finds two devices of the same brand. Only the second has the fake printer's port,
    // so the journey has to pick the right one by its name.
    await bringPrintService(till, bridge.url, [
      { name: "The office's", brand: "Epson", ip_address: "127.0.0.2", port: 9100 },
      { name: "Epson TM-T82", brand: "Epson", ip_address: "127.0.0.1", port: paper.port },
    ]);
    // Runs in each page before the page's own scripts. Instead of opening a dialog, printing
    // through the browser leaves a class on the body, which lasts until the next page is loaded.
    await till.addInitScript(() => {
      globalThis.print = () => void document.body.classList.add("has-printed");
    });
    await signIn(till, "owner");

    // Goes the whole way from the search to the saved printer. The test print comes before the
    // name, so a printer is saved only once bytes have gone out to it.
    const connect = async (name: string) => {
      await till.goto(HARDWARE);
      await till.getByRole("button", { name: /Connect New Printer/ }).click();
      await till.getByRole("button", { name: /Search for Hardware/ }).click();
      // This computer may have printers of its own.
      const card = till.getByRole("listitem").filter({ hasText: "Epson TM-T82" });
      await card.getByRole("button", { name: /Connect This Printer/ }).click();
      await till.getByText(/^Sent \d+ ESC\/POS bytes directly/).waitFor();
      await till.getByLabel(/^Printer Name/).fill(name);
      await till.getByRole("button", { name: /Save & Activate Printer/ }).click();
      await till.getByText(`Connected ${name}! Ready to print.`).waitFor();
    };
    await connect("Counter");
    // The same printer under another name. It has to replace the first entry, which is why the
    // list below still counts one device.
    await connect("Front counter");
    await till.getByRole("heading", { name: "Front counter Online" }).waitFor();
    await till.getByText("Paired Network Devices & Peripherals (1)").waitFor();
    expect(String((await paper.received())[0])).toContain("COUNTER RECEIPT PRINTER READY");

    // Sells one tea and asks for its receipt. It begins by loading the till anew, so nothing of
    // the last sale is left on the screen.
    const pay = async () => {
      await till.goto("/pos");
      const order = till.getByRole("dialog", { name: "New order" });
      await order.getByRole("button", { name: /Takeaway/ }).click();
      await till.getByRole("button", { name: /^Tea, / }).click();
      await till.getByRole("button", { name: /^(Pay|Pay & send) / }).click();
      await till.getByRole("button", { name: /^Charge/ }).click();
      await till.getByRole("button", { name: /^🖨️ Print .* Now$/ }).click();
    };
    // The list of devices also looks whether the printer is there, and sends it nothing.
    const printed = () => paper.jobs.filter((job) => job.length > 0).length;
    // Test prints are on the paper already, so receipts are counted from here.
    const before = printed();
    await pay();
    await expect.poll(printed).toBe(before + 1);

    // The print service has stopped. Whoever starts it again need not print again.
    await till.route("http://127.0.0.1:9191/**", (route) => route.abort());
    await pay();
    await till.getByRole("heading", { name: /Enable Direct Network Printing/ }).waitFor();
    expect(printed()).toBe(before + 1);
    await bringPrintService(till, bridge.url);
    await till
      .getByText(/^✓ Sent/)
      .first()
      .waitFor();
    // Time for a second copy to come out. A poll would be content with the first one, and a
    // receipt printed twice would go unnoticed.
    await till.waitForTimeout(3500);
    expect(printed()).toBe(before + 2);
    await till.getByRole("button", { name: "Done" }).click();

    // From now on the saved printer points to a port where nobody listens: the print service runs,
    // but the printer is off.
    const off = { port: await unusedPort() };
    // The query is sent only when it is awaited, so the filter on the next line still belongs to
    // it.
    const printers = owner.from("network_hardware").update(off);
    await printers.eq("restaurant_id", restaurant_id).throwOnError();
    await pay();
    await till.getByText(/^.?\s*Front counter refuses print jobs .*Restart the printer/).waitFor();
    // The bill isn't lost with the printer: the page has called the browser's own `print`, which
    // left this mark.
    await till.locator("body.has-printed").waitFor();

    await till.goto(HARDWARE);
    await till.getByRole("heading", { name: "Front counter No answer" }).waitFor();
    await till.getByRole("button", { name: "Unpair Front counter" }).click();
    await till.getByRole("button", { name: "Unpair", exact: true }).click();
    await till.getByText("No hardware devices paired yet").waitFor();
    paper.stop();
    bridge.stop();
  },
);

// The printer is typed in by hand here, without a search. It starts out with all three stations,
// then loses them and gets one back, and the list of devices must tell each of these states.
journey(
  "a kitchen printer that is typed in by hand prints the next order, and says when it has no station",
  async ({ address, openDevice }) => {
    const owner = await signInBehindTheScenes(address);
    const restaurant_id = (await owner.from("restaurants").select("id").single().throwOnError())
      .data.id;
    await owner.from("menu_items").insert({ restaurant_id, name: "Gulasch", price: 18 });
    const paper = await startFakePrinter();
    const bridge = await startBridge();
    const till = await openDevice({ viewport: { width: 1280, height: 800 } });
    await bringPrintService(till, bridge.url);
    await signIn(till, "owner");
    await till.goto(HARDWARE);
    await till.getByRole("button", { name: /Manual IP Setup/ }).click();
    const form = till.getByRole("dialog", { name: /Add Network/ });
    await form.getByLabel("Device Type").selectOption("kitchen_printer");
    await form.getByLabel("Device Name").fill("Pass");
    await form.getByLabel("IP Address").fill("127.0.0.1");
    await form.getByLabel("Port", { exact: true }).fill(String(paper.port));
    await form.getByRole("button", { name: "Add Device" }).click();
    await till
      .getByRole("link", { name: /^Prints for Hot Kitchen, Bar & Beverages and Desserts/ })
      .waitFor();
    await till.getByRole("button", { name: /^⚡ Test Chit/ }).click();
    // Orders from before may come out between the two.
    const printed = async () => (await paper.received()).join("\n");
    await expect.poll(printed).toContain("TEST");

    await till.goto("/pos");
    const order = till.getByRole("dialog", { name: "New order" });
    await order.getByRole("button", { name: /Takeaway/ }).click();
    await till.getByRole("button", { name: /^Gulasch, / }).click();
    await till.getByRole("button", { name: /^Send to kitchen/ }).click();
    await expect.poll(printed).toContain("1x Gulasch");

    // Takes the printer away from all stations behind the page's back; the list has to notice that
    // by itself when it is next opened.
    const stations = owner.from("kitchen_stations").update({ assigned_printer_ids: [] });
    await stations.eq("restaurant_id", restaurant_id).throwOnError();
    await till.goto(HARDWARE);
    await till.getByText("Prints for no station yet").waitFor();
    await till.getByRole("link", { name: "Choose stations" }).click();
    await till.getByRole("button", { name: "Edit Hot Kitchen" }).click();
    await till.getByRole("checkbox", { name: /^Pass/ }).check();
    await till.getByRole("button", { name: "Save Changes" }).click();
    await till.getByText("Station updated").waitFor();
    await till.goto(HARDWARE);
    // `exact`, because the line with all three stations begins with the same words.
    await till.getByText("Prints for Hot Kitchen", { exact: true }).waitFor();
    // The list of devices goes on looking whether the printer is there.
    await till.goto("about:blank");
    // Waits for handlers that are still running, so that none of them asks the bridge after it has
    // stopped.
    await till.unrouteAll({ behavior: "wait" });
    paper.stop();
    bridge.stop();
  },
);

journey(
  "where devices must be paired, a tablet opens its own screen once a manager has typed its code, and closes when it is revoked",
  async ({ page: manager, openDevice }) => {
    const tablet = await openDevice({ viewport: { width: 1024, height: 768 } });
    await signIn(manager, "demo.owner");
    await signIn(tablet, "demo.waiter");
    await manager.goto("/settings/receipts-devices/terminals");
    await manager.getByRole("switch", { name: "Require device authorization" }).click();
    await manager.getByText("Active", { exact: true }).waitFor();

    await tablet.goto("/floor");
    // The code exists only on the tablet's screen. The manager gets it from there, as a person
    // would who reads it aloud.
    const code = await tablet.getByLabel("Pairing code").innerText();
    const field = manager.getByLabel("Terminal 6-character pairing code");
    await field.fill("000000");
    await manager.getByRole("button", { name: "Approve by code" }).click();
    await manager.getByText("No pending terminal found with that pairing code").waitFor();
    // The role is given before the approval, and decides what the tablet opens: it asked for the
    // floor and lands at the till.
    await manager.getByLabel(/^Assigned role for/).selectOption("POS Terminal");
    await manager.getByText("Terminal role updated").waitFor();
    // Typed in small letters, the code has to count just the same.
    await field.fill(code.toLowerCase());
    await manager.getByRole("button", { name: "Approve by code" }).click();
    await tablet.getByLabel("Pairing code").waitFor({ state: "detached" });
    await tablet.waitForURL("**/pos");
    // The start page leads to the till as well, so the role holds beyond the moment of pairing.
    await tablet.goto("/");
    await tablet.waitForURL("**/pos");

    // The tablet isn't touched after this. It has to find out by itself that it was revoked, and
    // go back to the password.
    await manager.getByRole("button", { name: "Revoke" }).click();
    await manager.getByText("revoked", { exact: true }).waitFor();
    // Whoever has the tablet needs a password again, and even then sees no table.
    await tablet.getByLabel("Password", { exact: true }).waitFor();
    await signIn(tablet, "demo.waiter");
    await tablet.goto("/floor");
    await tablet.getByText("This device is no longer approved").waitFor();
  },
);
