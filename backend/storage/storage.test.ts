/*
 * Sends uploads, downloads, listings and removals, through supabase-js clients and as plain
 * requests, straight into a back end in the same process. One database with two restaurants and a
 * bucket for papers is opened once and shared. The grouped tests run twice, with file contents in
 * the database and in a temporary folder, on a back end built anew before each test. The later
 * ones use the shared host's back end or build their own, and those that fill a counter in
 * auth.attempts empty the table at their end.
 */
import { mkdtemp, readdir, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { createClient } from "@supabase/supabase-js";
import { afterAll, beforeAll, beforeEach, describe, expect, test, vi } from "vitest";
import { type Backend, createBackend } from "../app";
import { openTestBackend, type TestBackend } from "../testing";
import { folderFiles } from "./folder-files";

const OWN = "00000000-0000-4000-8000-000000000001";
/**
 * Nobody is a member here until the test of the shared daily limit adds the manager for a while.
 * The 403 for this restaurant's path depends on that.
 */
const FOREIGN = "00000000-0000-4000-8000-000000000002";
const PHOTO = `${OWN}/soup.png`;
/**
 * The content is plain text under an image type. pixelsOf finds no known format in it and returns
 * undefined, so these uploads don't meet the pixel limit.
 */
const png = (text: string) => new Blob([text], { type: "image/png" });

let host: TestBackend;
let folder: string;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), "files-"));
  host = await openTestBackend();
  const [manager, waiter] = [await host.userId("manager"), await host.userId("waiter")];
  // Both restaurants hang on the one client made in the same statement. The test of what an
  // owner's restaurants share needs them to have the same owner.
  await host.sql(
    `with client as (insert into clients (name) values ('Group') returning id)
    insert into restaurants (id, client_id, name)
    select place.id::uuid, client.id, 'Place' from client, (values ($1), ($2)) place (id)`,
    [OWN, FOREIGN],
  );
  await host.sql(
    `insert into memberships (restaurant_id, user_id, role)
    values ($1, $2, 'manager'), ($1, $3, 'waiter')`,
    [OWN, manager, waiter],
  );
  // Papers that guests may hand in and only managers may read.
  await host.sql(
    `insert into storage.buckets (id, name, file_size_limit) values ('papers', 'papers', 1000)`,
  );
  await host.sql(`create policy papers_insert on storage.objects for insert to anon, authenticated
    with check (bucket_id = 'papers')`);
  // The path must lie directly in the restaurant's folder, since the array of folders is compared
  // as a whole. The id is pasted into the text because `create policy` takes no parameters.
  await host.sql(`create policy papers_select on storage.objects for select to authenticated
    using (bucket_id = 'papers' and storage.foldername(name) = array['${OWN}'] and has_restaurant_role('${OWN}', array['manager']))`);
});
afterAll(async () => {
  await host.close();
  await rm(folder, { recursive: true });
});

describe.each(["database", "folder"])("with files in a %s", (place) => {
  let backend: Backend;

  beforeEach(async () => {
    // Without `files` the back end keeps contents in storage.blobs, which is where countStored
    // looks for them.
    const files = place === "folder" ? folderFiles(folder) : undefined;
    backend = createBackend({ database: host.database, jwtSecret: "a", issuer: "live", files });
    // This names only the table of objects. The tests that count contents stand before those that
    // leave files behind, and they remove what they stored.
    await host.sql("delete from storage.objects");
  });

  // Without a username the token is a guest's. It has to be signed by this block's back end, whose
  // secret differs from the host's, so clients from `host.as` would not do here.
  async function bucket(name: string, username?: string) {
    const person = username && { role: "authenticated", sub: await host.userId(username) };
    const client = createClient(
      "http://pos.test",
      backend.tokens.sign(person || { role: "anon" }, 60),
      {
        global: { fetch: (input, init) => backend.fetch(new Request(input, init)) },
      },
    );
    return client.storage.from(name);
  }
  // Sends no token, as a browser does when a page shows a picture.
  const get = (address: string, headers = {}) => backend.fetch(new Request(address, { headers }));

  // Counts contents rather than rows of objects, so bytes left behind by a replaced or removed
  // photo show up. The recursive listing names folders too, hence the filter.
  async function countStored() {
    if (place === "database") return (await host.sql("select from storage.blobs")).length;
    const entries = await readdir(folder, { recursive: true, withFileTypes: true });
    return entries.filter((entry) => entry.isFile()).length;
  }

  test("a photo is shown to everybody, replaced and removed by those who may", async () => {
    const menu = await bucket("menu-images", "manager");
    expect((await menu.upload(PHOTO, png("old"))).data?.path).toBe(PHOTO);
    const { publicUrl } = menu.getPublicUrl(PHOTO).data;
    const first = await get(publicUrl);
    expect([first.headers.get("content-type"), first.headers.get("cache-control")]).toEqual([
      "image/png",
      "public, max-age=3600",
    ]);
    expect(await first.text()).toBe("old");

    expect((await menu.upload(PHOTO, png("new"))).error?.message).toBe(
      "The resource already exists",
    );
    expect((await menu.upload(PHOTO, png("newer"), { upsert: true })).error).toBeNull();
    // The etag is made from the object's version. If replacing a photo kept the version, this
    // request would get a 304 with an empty body instead of "newer".
    const stale = { "if-none-match": first.headers.get("etag") };
    expect(await (await get(publicUrl, stale)).text()).toBe("newer");
    expect(await countStored()).toBe(1);

    const waiter = await bucket("menu-images", "waiter");
    // Row rules hide the photo from the waiter's removal, so he gets an empty list and no error.
    // The manager's removal then still finds the photo.
    expect((await waiter.remove([PHOTO])).data).toEqual([]);
    expect((await menu.remove([PHOTO])).data).toMatchObject([{ name: PHOTO }]);
    expect((await get(publicUrl)).status).toBe(404);
    expect(await countStored()).toBe(0);
  });

  test("a photo's small copy goes wherever the photo goes", async () => {
    const menu = await bucket("menu-images", "manager");
    // A small copy is uploaded to the photo's own path, with the id that the photo's upload
    // returned in the query. That ties the copy to one state of the photo, not just to its name.
    const add = async (text: string, photo = "", who = menu) =>
      (await who.upload(`${PHOTO}?small=${photo}`, png(text))).error;
    const { publicUrl } = menu.getPublicUrl(PHOTO).data;
    const shown = async (address: string) => {
      const answer = await get(address);
      return [await answer.text(), answer.headers.get("cache-control")];
    };
    const asPhoto = { cacheControl: "31536000" };
    // Has to be above the 40,000 bytes of SMALL_ENOUGH, or the photo would count as small enough
    // itself and keep its year in the cache. The three bytes of "new" below do just that.
    const photo = "p".repeat(50_000);
    const first = (await menu.upload(PHOTO, png(photo), asPhoto)).data?.id;
    // A photo that may get its small copy any moment is no answer for a year.
    expect(await shown(`${publicUrl}?small`)).toEqual([photo, "public, max-age=3600"]);
    for (const who of [await bucket("menu-images", "waiter"), await bucket("menu-images")]) {
      expect(await add("theirs", first, who)).toMatchObject({ status: 404 });
    }
    expect(await add("x".repeat(200_000), first)).toMatchObject({ status: 413 });
    expect(await add("old", first)).toBeNull();
    // A later copy takes the place of the earlier one, so two contents are stored afterwards: the
    // photo and "small".
    expect(await add("small", first)).toBeNull();
    expect((await shown(`${publicUrl}?small`))[0]).toBe("small");
    expect(await shown(publicUrl)).toEqual([photo, "public, max-age=31536000"]);
    expect(await countStored()).toBe(2);

    const second = (await menu.upload(PHOTO, png("new"), { ...asPhoto, upsert: true })).data?.id;
    // A browser may finish shrinking the old photo after a new one has replaced it. Its copy must
    // not be shown for the new photo, so the first id no longer fits.
    expect(await add("of the old one", first)).toMatchObject({ status: 404 });
    expect(await shown(`${publicUrl}?small`)).toEqual(["new", "public, max-age=31536000"]);
    expect(await countStored()).toBe(1);
    expect(await add("newer", second)).toBeNull();
    await menu.remove([PHOTO]);
    expect(await countStored()).toBe(0);
  });

  // `new Request` resolves the plain `..` itself, so the third-last path arrives with `etc` where
  // the bucket's name belongs. The encoded one is not resolved, because `%2f` doesn't part
  // segments, and reaches the back end as it stands.
  test.each([
    { who: "waiter", path: PHOTO, status: 403 },
    { who: undefined, path: PHOTO, status: 403 },
    { who: "manager", path: `${FOREIGN}/soup.png`, status: 403 },
    { who: "manager", path: `${OWN}/../../etc/passwd`, status: 404 },
    { who: "manager", path: `${OWN}/%2e%2e%2f${FOREIGN}%2fsoup.png`, status: 400 },
    { who: "manager", path: `${OWN}/page.html`, type: "text/html", status: 415 },
  ])("$who can't store $path", async ({ who, path, type = "image/png", status }) => {
    const { error } = await (await bucket("menu-images", who)).upload(
      path,
      new Blob(["x"], { type }),
    );
    expect(error).toMatchObject({ status });
    expect(await countStored()).toBe(0);
  });

  test("a guest hands in a paper that only managers open, by an address that expires", async () => {
    const paper = `${OWN}/licence.txt`;
    const papers = await bucket("papers");
    // One byte more than the bucket's file_size_limit of 1000.
    const large = await papers.upload(paper, new Blob(["x".repeat(1001)]));
    expect(large.error).toMatchObject({ status: 413 });
    expect(
      (await papers.upload(paper, "é", { contentType: "text/plain;charset=UTF-8" })).error,
    ).toBeNull();

    // Neither the guest who handed it in nor the waiter may read it. Both hear that there is no
    // such paper, not that it is forbidden, so the answer doesn't give away that it exists.
    for (const reader of [papers, await bucket("papers", "waiter")]) {
      expect((await reader.download(paper)).error).toMatchObject({ status: 404 });
      expect((await reader.createSignedUrl(paper, 60)).error?.message).toBe("Object not found");
    }
    expect((await get(papers.getPublicUrl(paper).data.publicUrl)).status).toBe(404);

    const manager = await bucket("papers", "manager");
    expect(await (await manager.download(paper)).data?.text()).toBe("é");
    // A path that doesn't exist gets an error in its own entry and leaves the other address
    // usable.
    const { data } = await manager.createSignedUrls([paper, "none"], 60);
    expect(data?.map(({ error }) => !error)).toEqual([true, false]);
    const address = data?.[0]?.signedUrl ?? "";
    expect(await (await get(address)).text()).toBe("é");
    // The token in the address holds for one path, so it can't be moved to another paper.
    expect((await get(address.replace("licence", "contract"))).status).toBe(400);
    // The argument is worked out while the spy still passes calls through, so the clock stops 61
    // seconds from now, one past the address's 60.
    const later = vi.spyOn(Date, "now").mockReturnValue(Date.now() + 61_000);
    expect((await get(address)).status).toBe(401);
    later.mockRestore();
  });

  test("a video is sent in parts", async () => {
    const menu = await bucket("menu-images", "manager");
    await menu.upload(`${OWN}/a.mp4`, new Blob(["0123456789"], { type: "video/mp4" }));
    const { publicUrl } = menu.getPublicUrl(`${OWN}/a.mp4`).data;
    // Both ends of a range count, and the last of the ten bytes is number 9. For `bytes=-2` the
    // start is 10 - 2 = 8, which gives "89"; for `bytes=10-` the start 10 lies beyond the end 9,
    // hence 416.
    const parts = [
      ["bytes=2-4", 206, "234", "bytes 2-4/10"],
      ["bytes=7-", 206, "789", "bytes 7-9/10"],
      ["bytes=-2", 206, "89", "bytes 8-9/10"],
      ["bytes=10-", 416, "", "bytes */10"],
    ];
    for (const [range, ...expected] of parts) {
      const answer = await get(publicUrl, { range });
      const { status, headers } = answer;
      expect([status, await answer.text(), headers.get("content-range")]).toEqual(expected);
    }
  });

  test("a film is read as it is taken, and arrives whole", async () => {
    const menu = await bucket("menu-images", "manager");
    // The pattern repeats after 251 bytes, which is no power of two, so parts of such a size that
    // are swapped or sent twice don't go unnoticed.
    const film = Uint8Array.from({ length: 3_000_001 }, (_, place) => place % 251);
    await menu.upload(`${OWN}/long.mp4`, new Blob([film], { type: "video/mp4" }));
    const { publicUrl } = menu.getPublicUrl(`${OWN}/long.mp4`).data;
    const taken = await get(publicUrl);
    expect(Buffer.compare(new Uint8Array(await taken.arrayBuffer()), film)).toBe(0);

    // Watches from here on, so the complete download above doesn't count. After one read the pause
    // gives the back end time to run ahead; it must have sent a small part and opened at most two
    // transactions.
    const asked = vi.spyOn(host.database, "transaction");
    const slow = (await get(publicUrl)).body?.getReader();
    const { value } = (await slow?.read()) ?? {};
    await new Promise((resolve) => setTimeout(resolve, 100));
    expect(value?.length).toBeLessThan(200_000);
    expect(asked.mock.calls.length).toBeLessThan(3);
    await slow?.cancel();
    asked.mockRestore();
  });
});

test("a picture that would open to gigabytes is refused, and so is a day's flood", async () => {
  const menu = (await host.as("manager")).storage.from("menu-images");
  const picture = (side: string) =>
    new Blob([Buffer.from(`\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0${side}\0\0${side}`, "latin1")], {
      type: "image/png",
    });
  // A side of 0x55f0 is 22,000, so 484 million pixels against the 25 million of MOST_PIXELS. The
  // fair one has 0x05f0, or 1520, and about 2.3 million. The message is checked too, as 413 also
  // stands for too many bytes.
  expect((await menu.upload(`${OWN}/bomb.png`, picture("\x55\xf0"))).error).toMatchObject({
    status: 413,
    message: expect.stringContaining("too many pixels"),
  });
  expect((await menu.upload(`${OWN}/fair.png`, picture("\x05\xf0"))).error).toBeNull();

  // Room for a hundred kilobytes, and no time passes: what counts is whether the whole file still fits.
  const manager = await host.userId("manager");
  await host.sql(
    "update auth.attempts set attempts = 999900, at = now() + interval '1 hour' where key = $1",
    [`upload person ${manager}`],
  );
  expect((await menu.upload(`${OWN}/b.png`, png("x".repeat(200_000)))).error).toMatchObject({
    status: 429,
    message: expect.stringContaining("Too much was stored today"),
  });
  // Still fits, which shows that the refused file did not use up the room that was left.
  expect((await menu.upload(`${OWN}/a.png`, png("x"))).error).toBeNull();
  await host.sql("truncate auth.attempts");
});

test("who stores much at one restaurant leaves others their share, at his address and elsewhere", async () => {
  const hotel = host.guestAt("10.0.0.1").storage.from("papers");
  const isStored = async (who: typeof hotel, name: string) => !(await who.upload(name, "x")).error;
  // This upload also creates the counter that the update below fills; an update alone would change
  // no row.
  expect(await isStored(hotel, `${OWN}/first`)).toBe(true);
  await host.sql(
    "update auth.attempts set attempts = 200000, at = now() + interval '1 hour' where key = $1",
    [`upload address 10.0.0.1 at ${OWN}`],
  );
  expect(await isStored(hotel, `${OWN}/second`)).toBe(false);
  // The counter's key joins address and restaurant. Filling it must stop neither the same address
  // at another restaurant nor, below, another address at this one.
  expect(await isStored(hotel, `${FOREIGN}/second`)).toBe(true);
  const elsewhere = host.guestAt("10.0.0.2").storage.from("papers");
  expect(await isStored(elsewhere, `${OWN}/second`)).toBe(true);
  await host.sql("truncate auth.attempts");
});

test("all restaurants of one owner share what may be stored in a day", async () => {
  const photoOf = async (restaurant: string) => {
    const menu = (await host.as("manager")).storage.from("menu-images");
    // A fresh name each time, so that a refusal can't come from a file that already exists.
    return (await menu.upload(`${restaurant}/${crypto.randomUUID()}.png`, png("x"))).error?.message;
  };
  await host.sql(
    "insert into memberships (restaurant_id, user_id, role) values ($1, $2, 'manager')",
    [FOREIGN, await host.userId("manager")],
  );
  expect(await photoOf(OWN)).toBeUndefined();
  // The rest of the key isn't known here, hence the pattern. The returned row proves that a
  // counter was there to fill; without it the next upload would pass for the wrong reason.
  const [full] = await host.sql(
    "update auth.attempts set attempts = 3000000, at = now() + interval '1 hour' where key like 'upload company %' returning key",
  );
  expect(full).toBeTruthy();
  expect(await photoOf(FOREIGN)).toMatch(/^Too much was stored today/);
  await host.sql("truncate auth.attempts");
  // Puts the manager back to one restaurant, as the tests share their memberships.
  await host.sql("delete from memberships where restaurant_id = $1", [FOREIGN]);
});

test("nothing is uploaded where the disk has little room", async () => {
  const backend = createBackend({
    database: host.database,
    jwtSecret: "a",
    issuer: "live",
    // Stands in for the disk: one byte fits, 2000 don't. A call without a size counts as 0 and
    // finds room.
    hasRoom: (bytes = 0) => bytes < 1000,
  });
  const sub = await host.userId("manager");
  const token = backend.tokens.sign({ role: "authenticated", sub }, 60);
  const menu = createClient("http://pos.test", token, {
    global: { fetch: (input, init) => backend.fetch(new Request(input, init)) },
  }).storage.from("menu-images");
  expect((await menu.upload(`${OWN}/tiny.png`, png("x"))).error).toBeNull();
  expect((await menu.upload(`${OWN}/film.png`, png("x".repeat(2000)))).error).toMatchObject({
    status: 503,
    message: expect.stringContaining("Orders go on."),
  });
});

test("a drawing can't run scripts among our pages", async () => {
  const menu = (await host.as("manager")).storage.from("menu-images");
  await menu.upload(`${OWN}/logo.svg`, new Blob(["<svg/>"], { type: "image/svg+xml" }));
  const { publicUrl } = menu.getPublicUrl(`${OWN}/logo.svg`).data;
  const { headers } = await host.backend.fetch(new Request(publicUrl));
  // HARMLESS leaves out SVG among the images, so serveFile adds the sandbox. The nosniff header
  // goes with files of any type.
  expect(headers.get("content-security-policy")).toMatch(/^sandbox;/);
  expect(headers.get("x-content-type-options")).toBe("nosniff");
});

test("a folder lists its files and folders", async () => {
  const menu = (await host.as("manager")).storage.from("menu-images");
  for (const name of ["b.png", "a.png", "dishes/c.png", "dishes/d.png"]) {
    await menu.upload(`${OWN}/list/${name}`, png("x"));
  }
  const names = async (options?: object) =>
    (await menu.list(`${OWN}/list`, options)).data?.map(({ name }) => name);
  // Sorted by name, not by time of upload, and `dishes` appears once for its two files. The limit
  // and offset below apply to this sorted list, so offset 1 gives b.png.
  expect(await names()).toEqual(["a.png", "b.png", "dishes"]);
  expect(await names({ limit: 1, offset: 1 })).toEqual(["b.png"]);
  // "nobody" is a signed-in account that `host.as` creates without a membership. It gets an empty
  // list, not an error.
  expect(await (await host.as("nobody")).storage.from("menu-images").list(OWN)).toMatchObject({
    data: [],
  });
});
