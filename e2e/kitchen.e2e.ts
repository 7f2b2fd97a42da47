/*
 * Puts the kitchen board through a cook's work: starting, finishing and recalling tickets, hearing
 * new orders, a renamed station, a lost network, late dishes and voided ones, with a last look at
 * the station settings. Between the first and the last journey, each opens the board before it
 * places an order with orderFromTill, so what appears has arrived while the screen was open. The
 * ticket is then found by the order number in its chit button's label. The browser acts as the
 * cook, while clients signed in behind the scenes change or read the rows.
 */
import { expect } from "vitest";
import { answerTo, comeBetween } from "./browser";
import { signInBehindTheScenes } from "./host";
import { journey, signIn } from "./journey";
import { orderFromTill } from "./order-from-till";

journey("a cook starts a ticket, hands it out and calls it back", async ({ page }) => {
  await signIn(page, "demo.kitchen");
  await page.goto("/kds?station=all");
  const start = page.getByRole("button", { name: "Start ticket" }).first();
  await start.waitFor();
  const chit = page.getByRole("button", { name: /^Print chit for order #/ });
  const rows = page.locator(".kv-list-row");
  // The label pins the ticket down before anything is pressed. A locator is looked up anew at each
  // use, so one built on "Start ticket" would move on to another row as soon as this ticket has
  // started.
  const name = await rows.filter({ has: start }).first().locator(chit).getAttribute("aria-label");
  const ticket = rows.filter({ has: page.getByRole("button", { name: `${name}`, exact: true }) });
  const press = (button: string) =>
    ticket.getByRole("button", { name: button, exact: true }).click();

  // The double tap starts the ticket, and does not finish it too.
  await ticket.getByRole("button", { name: "Start ticket" }).dblclick();
  // This button is still there only if the second click of the double tap did not press it
  // already.
  await press("Ready");
  // All of it is cooked: it leaves the line and waits for the waiter.
  await ticket.waitFor({ state: "detached" });
  await page.getByRole("tab", { name: /^Ready/ }).click();
  await press("Served");
  await ticket.waitFor({ state: "detached" });

  await page.getByRole("tab", { name: /^Completed/ }).click();
  // From "Print chit for order #12" this takes "#12", and the row must contain "#12Completed".
  // With the status joined on, order #1 cannot match the row of #12.
  const number = name?.match(/#\d+/)?.[0] ?? "";
  const done = rows.filter({ hasText: `${number}Completed` });
  await done.getByRole("button", { name: "Recall" }).click();
  await done.waitFor({ state: "detached" });
  await page.getByRole("tab", { name: /^Active/ }).click();
  await ticket.getByRole("button", { name: "Ready", exact: true }).waitFor();

  await press(`${name}`);
  const paper = page.getByRole("dialog", { name: "Thermal Kitchen Chit" });
  expect(await paper.innerText()).toContain("*** END OF TICKET ***");
});

journey("what the till sends is seen and heard in the kitchen", async ({ page, address }) => {
  // An audio output that writes its tones down.
  await page.addInitScript(() => {
    // The script runs again at each page load, before the page's own code, so the list starts
    // empty with every navigation and holds only what the current page played.
    const heard: number[] = [];
    const param = () => ({ setValueAtTime() {}, exponentialRampToValueAtTime() {} });
    const node = () => ({
      // Like the real connect, it hands back the node it was given, so chained calls keep working.
      connect: (next: unknown) => next,
      gain: param(),
      start() {},
      stop() {},
    });
    class SilentOutput {
      state = "running";
      currentTime = 0;
      createGain = node;
      createOscillator = () => ({
        ...node(),
        frequency: {
          // Setting the frequency is what counts as a tone. Each assignment adds one entry, so the
          // list shows the order of the tones and any repetition.
          set value(hz: number) {
            heard.push(hz);
          },
        },
      });
      close = async () => {};
    }
    Object.assign(window, { AudioContext: SilentOutput, heard });
  });
  const heard = () => page.evaluate(() => (window as unknown as { heard: number[] }).heard);

  await signIn(page, "demo.kitchen");
  await page.goto("/kds?station=all");
  await page.getByRole("button", { name: "Start ticket" }).first().waitFor();
  // Tickets that were already waiting when the board opened make no sound. Without this check, the
  // tones below could not be put down to the new order.
  expect(await heard()).toEqual([]);

  const { number, pay } = await orderFromTill(address);
  const chit = page.getByRole("button", { name: `Print chit for order #${number}` });
  const ticket = page.locator(".kv-list-row").filter({ has: chit });
  await ticket.getByText("NUT ALLERGY").waitFor();
  // The whole list is compared, so the order must sound both tones, in this sequence and once.
  await expect.poll(heard).toEqual([784, 1046]);

  // Paid or not, it is to be cooked.
  await pay();
  await ticket.getByText("✓ Paid").waitFor();
  await ticket.getByRole("button", { name: "Start ticket" }).waitFor();

  // On the wall the board has the monitor to itself.
  await page.getByRole("button", { name: "Toggle fullscreen monitor mode" }).click();
  await page.getByRole("navigation").waitFor({ state: "hidden" });
  expect(await page.locator(".kv-topbar").isVisible()).toBe(false);
  expect(await ticket.isVisible()).toBe(true);
});

journey("a station that gets another code keeps its cook's screen", async ({ page, address }) => {
  const owner = await signInBehindTheScenes(address, "demo.owner");
  const cook = await signInBehindTheScenes(address, "demo.kitchen");
  const { data: dish } = await cook
    .from("menu_items")
    .select("station, restaurant_id")
    .eq("name", "Garlic Naan")
    .limit(1)
    .single()
    .throwOnError();
  // Rows are matched by the code that the dish had at the start. Once a call has changed the code,
  // another call would find no row, so the name has to be changed first.
  const change = async (station: object) => {
    const { restaurant_id, station: code } = dish;
    const stations = owner.from("kitchen_stations").update(station).match({ restaurant_id, code });
    // An update that matches nothing is no error to the database client. The count makes such a
    // miss fail here instead of as a long wait on the screen.
    expect((await stations.select("id").throwOnError()).data).toHaveLength(1);
  };
  // Until the screen has read the stations it shows the usual ones.
  await change({ name: "Clay Oven" });
  await signIn(page, "demo.kitchen");
  await page.goto(`/kds?station=${dish.station}`);
  await page.locator("strong", { hasText: "Clay Oven" }).waitFor();
  await change({ code: "clay_oven" });
  // The address of the page still carries the old code, so the new one can only come from the
  // screen following its station.
  await page.getByText("Station: clay_oven", { exact: true }).waitFor();
  const { number } = await orderFromTill(address);
  await page.getByRole("button", { name: `Print chit for order #${number}` }).waitFor();
});

journey("what a cook taps without a network is kept and sent later", async ({ page, address }) => {
  await signIn(page, "demo.kitchen");
  await page.goto("/kds?station=all");
  const { till, id, number } = await orderFromTill(address);
  const chit = page.getByRole("button", { name: `Print chit for order #${number}` });
  const ticket = page.locator(".kv-list-row").filter({ has: chit });
  // A key press goes to the button through focus, so it works even where something lies over the
  // button, which a click would wait for.
  const press = (name: string) => ticket.getByRole("button", { name, exact: true }).press("Enter");
  await ticket.waitFor();

  await page.context().setOffline(true);
  await press("Start ticket");
  await page.getByRole("alert").getByText("What you tap is kept").waitFor();
  await press("Ready");
  await ticket.waitFor({ state: "detached" });
  await page.context().setOffline(false);
  // This is a query and not yet a result: each await in the poll below sends it again. It goes
  // through the till's own client, which the page's offline setting does not touch.
  const lines = till.from("order_items").select("status").eq("order_id", id);
  // Both taps were made offline, and the second builds on the first. Ending at "ready" for both
  // lines shows that neither was lost and that the later one had the last word.
  await expect
    .poll(async () => (await lines).data)
    .toEqual([{ status: "ready" }, { status: "ready" }]);
  await page.getByRole("alert").waitFor({ state: "detached" });
  await page.getByRole("tab", { name: /^Ready/ }).click();
  await ticket.waitFor();
});

journey("a tap on a ticket moves the dishes that the cook has read", async ({ page, address }) => {
  await signIn(page, "demo.kitchen");
  await page.goto("/kds?station=all");
  const { till, id, number } = await orderFromTill(address);
  const colleague = await signInBehindTheScenes(address, "demo.kitchen");
  // Only lines that are still "new" move to "preparing". The same arguments serve again below,
  // where just the late dish is still new.
  const allTo = { p_order_id: id, p_status: "preparing", p_from_status: "new" };
  await colleague.rpc("set_order_items_status", allTo).throwOnError();
  const chit = page.getByRole("button", { name: `Print chit for order #${number}` });
  const ticket = page.locator(".kv-list-row").filter({ has: chit });
  const ready = ticket.getByRole("button", { name: "Ready", exact: true });
  await ready.waitFor();

  // The till sends one more dish, which a colleague begins before this screen has heard of it.
  let known: string | undefined;
  const hearTruth = await comeBetween(page, "**/rpc/kitchen_orders*", async (route) => {
    const answer = await answerTo(route);
    // The first answer is kept and given in place of every later one, so the screen stays at what
    // it knew then, while status and headers come from the real answer.
    known ??= await answer.text();
    // One may still be on its way when the screen hears the truth again.
    await route.fulfill({ response: answer, body: known }).catch(() => {});
  });
  // The old answer must be caught before the next dish is sent. Otherwise it could already contain
  // that dish, and the screen would not be behind at all.
  await expect.poll(() => known).toContain(id);
  const another = async (note: string) => {
    const { data: dish } = await till
      .from("order_items")
      .select("restaurant_id, order_id, menu_item_id")
      .eq("order_id", id)
      .limit(1)
      .single()
      .throwOnError();
    await till
      .from("order_items")
      .insert({ ...dish, note }, { defaultToNull: false })
      .throwOnError();
    await till.rpc("send_to_kitchen", { p_order: id }).throwOnError();
  };
  await another("LATE ONE");
  // Now both dishes are "preparing" in the database, so their status alone cannot tell them apart
  // when the cook taps Ready. Only what the screen has read can.
  await colleague.rpc("set_order_items_status", allTo).throwOnError();
  await ready.click();
  const stateOf = async (note: string) => {
    // A note has to belong to exactly one line of the order, because single() fails on none and on
    // several.
    const line = till.from("order_items").select("status").match({ order_id: id, note }).single();
    return (await line.throwOnError()).data.status;
  };
  // The poll waits until the tap has taken effect. After that one plain look at the late dish is
  // enough: a tap for the whole order would have made it "ready" too.
  await expect.poll(() => stateOf("NUT ALLERGY")).toBe("ready");
  expect(await stateOf("LATE ONE")).toBe("preparing");

  // Folded, too, a ticket tells what is done.
  hearTruth();
  // The tick must stand before the first dish, while the second follows its comma directly with
  // "1×", which leaves no room for a tick.
  await expect
    .poll(() => ticket.innerText())
    .toMatch(/✓.1×.Garlic Naan,? NUT ALLERGY\s*, 1×.Garlic Naan LATE ONE/);

  // One more comes while the finger is on its way.
  const tapped = page.evaluate(
    (name) =>
      new Promise<void>((resolve) => {
        // Watching inside the page lets the click follow the very change that brings the dish in,
        // faster than a command from the test could. The watch is requested before the dish is
        // sent, so that its arrival is not missed.
        new MutationObserver((_, observer) => {
          const row = [...document.querySelectorAll(".kv-list-row")].find(
            (row) =>
              row.querySelector(`[aria-label="${name}"]`) && /LAST ONE/.test(row.textContent),
          );
          if (!row) return;
          // The click changes the page as well. Ending the watch first keeps those changes from
          // causing a second click.
          observer.disconnect();
          const start = [...row.querySelectorAll("button")].find(
            (b) => b.textContent === "Start ticket",
          );
          start?.click();
          resolve();
        }).observe(document.body, { subtree: true, childList: true, characterData: true });
      }),
    `Print chit for order #${number}`,
  );
  await another("LAST ONE");
  await tapped;
  // A tap that wrongly counted gets time to reach the database. Without the pause, "new" might be
  // read merely because the change was still on its way.
  await page.waitForTimeout(500);
  expect(await stateOf("LAST ONE")).toBe("new");
  await ticket.getByRole("button", { name: "Start ticket" }).click();
  await expect.poll(() => stateOf("LAST ONE")).toBe("preparing");
});

journey("a cook hears of a dish that was taken off the bill", async ({ page, address }) => {
  await signIn(page, "demo.kitchen");
  await page.goto("/kds?station=all");
  const { till, id, number } = await orderFromTill(address);
  const { data } = await till.from("order_items").select("id").eq("order_id", id).throwOnError();
  const manager = await signInBehindTheScenes(address, "demo.manager");
  for (const { id: p_item } of data) {
    await manager.rpc("void_item", { p_item, p_reason: "Ordered twice" }).throwOnError();
  }

  const alert = page.getByRole("region", { name: "Dishes taken off" });
  const dish = alert.getByRole("article").filter({ hasText: `#${number}` });
  // The two dishes are voided by separate calls with the same reason, and the notice has to gather
  // them under one heading.
  await expect
    .poll(() => dish.innerText())
    .toMatch(/Ordered twice\s+1× Garlic Naan, 1× Garlic Naan/);
  await dish.getByRole("button", { name: "Acknowledge" }).click();
  await dish.waitFor({ state: "detached" });
});

journey("an owner's upright tablet shows the stations whole", async ({ openDevice }) => {
  const page = await openDevice({ viewport: { width: 820, height: 1180 }, hasTouch: true });
  await signIn(page, "demo.owner");
  await page.goto("/settings/kitchen-service/stations");
  const stations = page.getByRole("article");
  await stations.first().waitFor();
  // The texts of the cut parts are returned instead of a count, so a failure names what does not
  // fit.
  const cutOff = await stations.evaluateAll((cards) =>
    cards.flatMap((card) => {
      const { right } = card.getBoundingClientRect();
      const parts = [...card.querySelectorAll<HTMLElement>("h3, a, button")];
      // A part is cut when it reaches past its card's right edge or when its content is wider than
      // itself. One pixel is allowed for rounding: in a box of 200, content of 201 passes and 202
      // does not.
      const isCut = (part: HTMLElement) =>
        part.getBoundingClientRect().right > right || part.scrollWidth > part.clientWidth + 1;
      return parts.filter(isCut).map(({ textContent }) => textContent);
    }),
  );
  expect(cutOff).toEqual([]);
});
