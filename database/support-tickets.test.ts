/*
 * Checks, against a test backend, what the database makes of support tickets, their messages and
 * the staff chat. The tests act as signed-in people of two restaurants and as a platform admin,
 * then compare the returned row or the refusal with what was sent. Setup opens the backend first,
 * because both restaurants and the admin's role are written into it. The backend and both
 * restaurants are shared by the tests, so rows from an earlier test are still there in a later one
 * unless they are deleted.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { openTestBackend, type TestBackend } from "../backend/testing";
import { sampleRestaurant } from "./sample-restaurant";

let back: TestBackend;
let corner: Awaited<ReturnType<typeof sampleRestaurant>>;
let far: Awaited<ReturnType<typeof sampleRestaurant>>;

beforeAll(async () => {
  back = await openTestBackend();
  corner = await sampleRestaurant(back);
  far = await sampleRestaurant(back, "Far");
  // The platform role is written by direct SQL, and before the tests run, since one of them signs
  // in as this person and counts on his rights.
  const admin = await back.userId("admin");
  await back.sql("update profiles set platform_role = 'platform_admin' where id = $1", [admin]);
});
afterAll(() => back.close());

/**
 * Inserts a ticket as the person with that role at Corner. The extra values are spread last, so
 * they can replace the defaults, even the reporter and the restaurant. Nothing is thrown here: a
 * refusal comes back as error beside data, and the callers look at whichever they need.
 */
async function report(role: string, more: Record<string, unknown> = {}) {
  const person = await corner.as(role);
  const row = {
    reporter_id: await back.userId(`${role}-corner`),
    subject: "Printer is silent",
    restaurant_id: corner.id,
    ...more,
  };
  return person.from("support_tickets").insert(row).select().single();
}

test("a ticket says who wrote it, whatever was sent", async () => {
  // Each value sent here differs from the one expected below, so a pass shows that the database
  // put its own in place. The status starts as open and the rating as null, although closed and 5
  // were sent.
  const { data } = await report("waiter", {
    reporter_role: "support_admin",
    status: "closed",
    assigned_name: "Me",
    feedback_rating: 5,
    reporter_name: "The owner",
    reporter_email: "owner@elsewhere.test",
    restaurant_name: "Far",
  });
  expect(data).toMatchObject({
    reporter_name: "waiter-corner",
    reporter_email: "waiter-corner@test.local",
    restaurant_name: "Corner",
    reporter_role: "waiter",
    status: "open",
    assigned_name: null,
    feedback_rating: null,
    ticket_number: expect.stringMatching(/^SUP-\d{4,}$/),
  });
  // Naming a restaurant where the reporter does not work is no error. The ticket is kept, but its
  // restaurant becomes null and the reporter counts as a plain user instead of a waiter.
  const { data: elsewhere } = await report("waiter", { restaurant_id: far.id });
  expect(elsewhere).toMatchObject({ restaurant_id: null, reporter_role: "user" });
  // With no restaurant at all, a restaurant name that was sent is dropped too.
  const { data: nowhere } = await report("waiter", { restaurant_id: null, restaurant_name: "Far" });
  expect(nowhere).toMatchObject({ restaurant_name: null });
  // No author role is sent with this message, and it is stored as user, even though the ticket
  // itself calls the same person a waiter.
  const words = { ticket_id: data.id, author_id: data.reporter_id, body: "Reset my password" };
  const reply = (await corner.as("waiter")).from("support_ticket_messages");
  const { data: said } = await reply
    .insert({ ...words, author_name: "Support" })
    .select()
    .single();
  expect(said).toMatchObject({ author_name: "waiter-corner", author_role: "user" });
  // The thread in a later test is read without a filter on the ticket, so a message left here
  // would turn up in the waiter's list and break its count.
  await back.sql("delete from support_ticket_messages");
  // A wrong name is quietly corrected, but a ticket in another person's id is refused outright.
  const stranger = await back.userId("manager-far");
  expect((await report("waiter", { reporter_id: stranger })).error).not.toBeNull();
  expect(elsewhere.ticket_number).not.toBe(data.ticket_number);
});

// Two kinds of address pass: a JPEG held in the data URL itself and an https link. Being an image
// is not enough, as the SVG row shows.
test.each([
  ["javascript:alert(1)", false],
  ["data:text/html;base64,PHNjcmlwdD4=", false],
  ["data:image/svg+xml;base64,PHN2Zz4=", false],
  ["data:image/jpeg;base64,/9j/4AAQ", true],
  ["https://eat.example.com/storage/screen.jpg", true],
])("an attachment at %s is taken: %s", async (url, isTaken) => {
  const { error } = await report("waiter", { attachments: [{ id: "1", name: "x.jpg", url }] });
  expect(error === null).toBe(isTaken);
});

test("reporter, restaurant and platform each do their part, and notes among the platform stay there", async () => {
  const { data: ticket } = await report("waiter");
  const waiter = await corner.as("waiter");
  const manager = await corner.as("manager");
  const admin = await back.as("admin");
  // Counts the rows this client can read, which is 1 or 0 as the filter is on the id. A hidden
  // ticket shows as an empty list, not as an error.
  const seenBy = async (client: typeof waiter) =>
    (await client.from("support_tickets").select("id").eq("id", ticket.id)).data?.length;
  expect(await seenBy(manager)).toBe(1);
  expect(await seenBy(admin)).toBe(1);
  expect(await seenBy(await corner.as("cashier"))).toBe(0);
  expect(await seenBy(await far.as("manager"))).toBe(0);

  // Gives the error message of the update, or undefined when the database raised none. The steps
  // below build on one another: the admin closes the ticket and asks for feedback before the
  // waiter rates it.
  const change = async (client: typeof waiter, values: Record<string, unknown>) =>
    (await client.from("support_tickets").update(values).eq("id", ticket.id)).error?.message;
  expect(await change(waiter, { status: "resolved" })).toBe("You can close or reopen this ticket");
  expect(await change(waiter, { priority: "urgent" })).toBe("Your role may not change this");
  expect(await change(manager, { feedback_rating: 5 })).toBe(
    "Only who reported the issue rates it",
  );
  // The manager may set the same priority that was refused to the waiter just before.
  expect(await change(manager, { priority: "urgent", status: "in_progress" })).toBeUndefined();
  expect(await change(admin, { status: "closed", feedback_requested: true })).toBeUndefined();
  expect(await change(waiter, { feedback_rating: 4, feedback_requested: false })).toBeUndefined();

  // The values come last, so a caller can add a role or mark the message as internal. The author
  // is named separately from the client, which lets one person try to write as another.
  const say = async (client: typeof waiter, person: string, values: Record<string, unknown>) => {
    const message = { ticket_id: ticket.id, author_id: await back.userId(person), body: "Hello" };
    return client.from("support_ticket_messages").insert({ ...message, ...values });
  };
  expect((await say(waiter, "waiter-corner", { is_internal: true })).error).not.toBeNull();
  expect((await say(waiter, "admin", {})).error).not.toBeNull();
  // Claiming a support role does not fail. The message goes in, and the waiter's thread below
  // shows it with the role user.
  await say(waiter, "waiter-corner", { author_role: "support_admin" });
  await say(admin, "admin", { author_role: "support_admin", is_internal: true, body: "He's new" });
  // Reads whatever messages this client may see, oldest first, so the waiter's shorter list comes
  // from the database and not from a filter here.
  const thread = async (client: typeof waiter) =>
    (await client.from("support_ticket_messages").select("author_role, body").order("created_at"))
      .data;
  // Four messages were tried. The two refused ones left no row, and of the other two the internal
  // one is missing for the waiter, so he sees one and the admin sees two.
  expect(await thread(waiter)).toEqual([{ author_role: "user", body: "Hello" }]);
  expect(await thread(admin)).toHaveLength(2);
});

test("every restaurant has its channels, and only those who lead announce", async () => {
  const waiter = await corner.as("waiter");
  // The test creates no channels, so these two came with the restaurant. Their order matters,
  // because the next lines tell them apart by position.
  const { data: channels } = await waiter.from("chat_channels").select().order("created_at");
  expect(channels?.map(({ name }) => name)).toEqual(["General", "Announcements"]);
  const [general, announcements] = channels as { id: string }[];
  // Returns the whole answer without throwing, so that both refusals and stored messages can be
  // checked.
  const post = async (role: string, channel?: { id: string }, text = "Table ready") =>
    (await corner.as(role)).rpc("send_chat_message", {
      p_channel_id: channel?.id,
      p_content: text,
    });
  expect((await post("waiter", general)).data).toMatchObject({ sender_role: "waiter" });
  // A supervisor does not count among those who lead; the manager's post to the same channel goes
  // through.
  expect((await post("supervisor", announcements)).error?.message).toBe(
    "Only managers and admins can post announcements",
  );
  expect((await post("manager", announcements)).error).toBeNull();
  // A manager from elsewhere is told that the channel does not exist, not that he lacks the right.
  // He also reads an empty list, although two messages have been stored by now.
  const neighbour = await far.as("manager");
  const own = { p_channel_id: general?.id, p_content: "Hi" };
  expect((await neighbour.rpc("send_chat_message", own)).error?.message).toBe(
    "This channel does not exist",
  );
  expect((await neighbour.from("chat_messages").select()).data).toEqual([]);
});
