/*
 * Plays a small mail server on a local port, enters it into the platform's settings, and sends a
 * password reset through the mailer. What the server hears is gathered in one string, from which
 * the sender, the recipient and the link are read.
 */
import { type AddressInfo, createServer } from "node:net";
import { expect, test } from "vitest";
import { openTestBackend } from "../backend/testing";
import { createMailer } from "./mail";

test("password resets leave through the server that the operators have entered", async () => {
  let heard = "";
  const server = createServer((socket) => {
    socket.write("220 mail.test\r\n");
    socket.on("data", (part) => {
      const text = String(part);
      heard += text;
      // After DATA the server must keep silent until the line with the single dot, because the
      // lines of the letter aren't commands. Before that, each command gets a 250.
      if (text.startsWith("DATA")) socket.write("354 go on\r\n");
      else if (!heard.includes("\r\nDATA\r\n") || text.endsWith("\r\n.\r\n")) {
        socket.write("250 fine\r\n");
      }
    });
    socket.on("error", () => {});
  });
  await new Promise<void>((resolve) => server.listen(0, "127.0.0.1", resolve));
  const back = await openTestBackend();
  const mailer = createMailer(back.database, "us.test");
  expect(await mailer.isReady()).toBe(false);
  await back.sql(
    `insert into platform_settings (id, smtp_host, smtp_port, smtp_from_name, smtp_from_email)
    values ('default', '127.0.0.1', $1, 'We', 'no-reply@us.test')`,
    [(server.address() as AddressInfo).port],
  );
  // The same mailer notices the new row, because it asks the database anew on each call.
  expect(await mailer.isReady()).toBe(true);
  const text = "Open this link:\nhttps://us.test/reset?token=1&type=recovery";
  await mailer.send({ to: "anna@us.test", subject: "Reset", text });

  expect(heard).toContain("MAIL FROM:<no-reply@us.test>");
  expect(heard).toContain("RCPT TO:<anna@us.test>");
  // The first empty line ends the letter's headers, and what follows is in base64. The ampersand
  // is escaped before links are made, so it appears as &amp; in the address too.
  const body = heard.split("\r\n\r\n")[1] ?? "";
  expect(Buffer.from(body, "base64").toString()).toContain(
    '<a href="https://us.test/reset?token=1&amp;type=recovery">',
  );
  server.close();
  await back.close();
});
