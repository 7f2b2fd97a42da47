import type { Page } from "playwright-core";

/**
 * The print service of this computer has its fixed port; the journey brings its own. What a scan finds is
 * given, for a journey doesn't search the network that it runs in. `elsewhere` puts the device into another network.
 */
export async function bringPrintService(
  page: Page,
  serviceUrl: string,
  found: object[] = [],
  elsewhere = (body: string) => body,
) {
  await page.route("http://127.0.0.1:9191/**", async (route) => {
    const url = route.request().url().replace("http://127.0.0.1:9191", serviceUrl);
    if (url.endsWith("/scan")) return route.fulfill({ json: { ok: true, devices: found } });
    // The client reads the answer and not its status, which the browser would note as an error.
    const body = route.request().postData();
    const postData = body === null ? undefined : elsewhere(body);
    // The journeys' printers listen on this computer, and the service lets only its own pages reach them.
    const headers = { ...route.request().headers(), origin: serviceUrl };
    await route.fulfill({ response: await route.fetch({ url, postData, headers }), status: 200 });
  });
  await page.routeWebSocket(/localhost:818/, (socket) => socket.close());
}
