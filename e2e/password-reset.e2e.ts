/*
 * Checks password recovery from both sides, on a host of its own that mails to a small SMTP server
 * inside the test. Invented links on a signed-in till must not open the form, while the mailed one
 * opens it on a phone without signing that phone in. The mailbox has to listen before the host
 * starts, since the host is given its address.
 */
import { createServer, type Socket } from "node:net";
import { expect, inject } from "vitest";
import { inTheHouse } from "./browser";
import { PASSWORD, startFreshHost } from "./host";
import { journey, signIn } from "./journey";
import { press } from "./till";

journey("only a mailed link lets somebody choose a new password", async ({ openDevice }) => {
  const mails = await openMailbox();
  const host = await startFreshHost(inject("freshData"), {
    SMTP_URL: mails.address,
    SMTP_FROM: "us@mail.test",
    PUBLIC_APP_URL: "https://us.test",
    ADMIN_PASSWORD: PASSWORD,
  });
  const till = await openDevice({ baseURL: host.address });
  const newPassword = till.getByLabel("Choose a new password");
  await signIn(till, "owner");

  // Whoever stands there may type what he likes, also with the token that the till has.
  const token = await till.evaluate(
    () => JSON.parse(localStorage.getItem("kv-sb-live-auth-v1") ?? "{}").access_token,
  );
  // The first is no token at all. The second is the till's own valid token with an invented
  // refresh token, and being signed in must not pass for having the mail.
  for (const typed of [
    "access_token=x",
    `access_token=${token}&refresh_token=x&expires_in=3600&token_type=bearer`,
  ]) {
    // Two addresses that differ only behind the # don't load the page anew. The blank page in
    // between forces a fresh start, in which the link is read.
    await till.goto("about:blank");
    await till.goto(`/login#type=recovery&${typed}`);
    await till.getByText("Email link is invalid or has expired").waitFor();
    expect(await newPassword.isVisible()).toBe(false);
  }

  const phone = await openDevice({ baseURL: host.address, viewport: { width: 390, height: 844 } });
  await phone.goto("/login");
  await press(phone, "Forgot password?");
  await phone.getByLabel("Account email").fill("owner@dizodad.local");
  await press(phone, "Send link");
  const link = /(?<=href=")[^"]+/.exec(await mails.next())?.[0] ?? "";
  // The mailed link names the public address from the settings, so it is pointed at the test's
  // host. In HTML an & is written as &amp;, which a mail program would turn back.
  await phone.goto(
    link.replace("https://us.test", inTheHouse(host.address)).replaceAll("&amp;", "&"),
  );
  // It leads to this page alone: whoever is sent somebody else's link sees whose it is, and isn't signed in with it.
  await phone.getByText("owner@dizodad.local").waitFor();
  expect(await phone.evaluate(() => localStorage.getItem("kv-sb-live-auth-v1"))).toBeNull();
  expect(phone.url()).not.toContain("access_token");
  // The token is already gone from the address, and still the form has to be there after a reload.
  await phone.reload();
  await phone.getByLabel("Choose a new password").fill("a better one");
  await press(phone, "Save and continue");
  await phone.getByRole("navigation", { name: "Main" }).waitFor();
  for (const page of [till, phone]) await page.context().close();
  await host.end();
  mails.close();
});

/** A mail server that delivers to the test. */
async function openMailbox() {
  let deliver: (mail: string) => void;
  // A promise is fulfilled once, so this mailbox holds one mail: `next` gives the first to arrive,
  // however often it is called.
  const arrived = new Promise<string>((resolve) => {
    deliver = resolve;
  });
  const server = createServer((socket: Socket) => {
    let isData = false;
    let mail = "";
    socket.write("220 mail.test\r\n");
    socket.on("data", (chunk) => {
      if (isData) mail += chunk;
      // A mail may come in several pieces. It is complete at the line with a single dot, and until
      // then the server must stay silent.
      if (isData && !mail.endsWith("\r\n.\r\n")) return;
      if (isData) deliver(atob(mail.split("\r\n\r\n")[1] ?? ""));
      // DATA switches to reading the mail and is answered with 354. The end of the mail switches
      // back and gets 250, as does any other command.
      isData = !isData && /^DATA/i.test(String(chunk));
      socket.write(isData ? "354 Go on\r\n" : "250 OK\r\n");
    });
    // An error on a socket without a listener would be thrown and bring the test run down.
    socket.on("error", () => {});
  });
  // Port 0 lets the system choose a free one, which is known only once the server is listening.
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const { port } = server.address() as { port: number };
  return {
    address: `smtp://127.0.0.1:${port}`,
    next: () => arrived,
    close: () => server.close(),
  };
}
