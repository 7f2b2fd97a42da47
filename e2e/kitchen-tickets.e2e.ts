/*
 * Follows a guest's orders from the menu page to paper, with fake printers that record the jobs
 * reaching them. Rows written as the owner tie the kitchen station to one printer at a time, and
 * three devices take part: a laptop whose print service finds no printer, the till and the guest's
 * phone. The first order prints, the second meets a dead port, and its ticket then waits through
 * the printer's deletion until another is assigned. Each stage builds on the rows and job counts
 * that the one before left.
 */
import { expect } from "vitest";
import { startBridge, startFakePrinter, unusedPort } from "../print-bridge/testing";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";
import { bringPrintService } from "./paper";

journey(
  "a guest's order comes out of the kitchen's printer, and a printer that is off is seen at the till",
  async ({ address, openDevice }) => {
    const owner = await signInBehindTheScenes(address);
    const one = async (table: string, columns: string) =>
      (await owner.from(table).select(columns).limit(1).single().throwOnError())
        .data as unknown as Record<string, string>;
    const { id: restaurant_id } = await one("restaurants", "id");
    const add = async (table: string, row: object) => {
      const query = owner.from(table).insert({ restaurant_id, ...row });
      return (await query.select("id").single().throwOnError()).data.id as string;
    };
    const paper = await startFakePrinter();
    const bridge = await startBridge();
    const printer = await add("printers", {
      name: "Pass",
      ip_address: "127.0.0.1",
      port: paper.port,
    });
    // The station refers to printers by id, so the printer's row has to exist first. The list is
    // replaced whole, not added to.
    await owner
      .from("kitchen_stations")
      .update({ assigned_printer_ids: [printer] })
      .eq("code", "kitchen")
      .throwOnError();
    await add("menu_items", { name: "Masala Dosa", price: 120 });
    const { qr_token } = await one("dining_tables", "qr_token");

    // The owner's laptop at home has a print service too, and nothing at the printer's address.
    const home = await openDevice({ viewport: { width: 1280, height: 800 } });
    const nothing = await unusedPort();
    // The rewrite turns each port in a body, say "port":4321, into the unused one, so a ticket
    // that this laptop takes on cannot reach the paper.
    await bringPrintService(home, bridge.url, [], (body) =>
      body.replaceAll(/"port":\d+/g, `"port":${nothing}`),
    );
    await signIn(home, "owner");
    await home.goto("/floor");

    const till = await openDevice({ viewport: { width: 1024, height: 768 } });
    await bringPrintService(till, bridge.url);
    await signIn(till, "owner");
    // The only tablet: the cook has it just now.
    await till.goto("/kds");

    const guest = await openDevice({ viewport: { width: 390, height: 664 } });
    const order = async () => {
      await guest.goto(`/t/${qr_token}`);
      await guest.getByRole("button", { name: "Add Masala Dosa" }).click();
      await guest.getByRole("button", { name: /^Order · / }).click();
      await guest.getByRole("button", { name: "Send order" }).click();
      await guest.getByRole("button", { name: "Got it" }).click();
    };
    await order();
    // The laptop and the till are both open with a print service, so a count of one also shows
    // that the ticket was not printed twice.
    await expect.poll(() => paper.jobs.length).toBe(1);
    const [ticket] = await paper.received();
    expect(String(ticket)).toContain("1x Masala Dosa");
    expect(String(ticket)).toContain("STATION: HOT KITCHEN");
    await till.goto("/floor");

    // Only the row changes: the fake printer keeps listening on its old port. A job count that
    // stays at 1 therefore shows that the second ticket went nowhere.
    await owner.from("printers").update({ port: nothing }).eq("id", printer).throwOnError();
    await order();
    const notice = till.getByRole("region", { name: "Kitchen tickets not printed" });
    await notice.getByText(/Pass:.*1 kitchen ticket not printed/).waitFor();
    expect(paper.jobs).toHaveLength(1);
    // A phone keeps its menu, and nobody drops a ticket who only wants the notice gone.
    await till.setViewportSize({ width: 390, height: 664 });
    // Until the notice has a box its height is undefined, which fails the comparison, and the poll
    // tries again.
    await expect.poll(async () => (await notice.boundingBox())?.height).toBeLessThan(50);
    await notice.getByRole("button", { name: /1 kitchen ticket not printed/ }).click();
    await notice.getByRole("button", { name: "Not needed" }).click();
    await till.getByRole("dialog").getByRole("button", { name: "Cancel" }).click();
    await till.setViewportSize({ width: 1024, height: 768 });

    // It is thrown away, and its ticket waits for the next one.
    await owner.from("printers").delete().eq("id", printer).throwOnError();
    await notice.getByText(/This station has no printer any more/).waitFor();
    const next = await startFakePrinter();
    const replacement = await add("printers", {
      name: "New",
      ip_address: "127.0.0.1",
      port: next.port,
    });
    await owner
      .from("kitchen_stations")
      .update({ assigned_printer_ids: [replacement] })
      .eq("code", "kitchen")
      .throwOnError();
    // No order was placed since the failure, so this single job can only be the ticket that
    // waited. It also shows that Cancel in the dialog kept it.
    await expect.poll(() => next.jobs.length).toBe(1);
    await notice.waitFor({ state: "detached" });
    expect(paper.jobs).toHaveLength(1);
    paper.stop();
    next.stop();
    bridge.stop();
  },
);
