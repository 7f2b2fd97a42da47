/*
 * Runs the host on a disk of its own that is first too small to start on, and then large enough
 * until a filler file takes the rest. Between the two it checks which requests are refused, with
 * which sentence, and that reading goes on. Removing the filler must be enough for saving to work
 * again, without a restart.
 */
import { spawnSync } from "node:child_process";
import { appendFileSync, rmSync } from "node:fs";
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, test } from "vitest";
import { signInBehindTheScenes } from "../e2e/host";
import { endHost, runHost } from "./testing";

/** A small disk of its own, which only the programs see that are started with it. */
const withDisk = (megabytes: number, folder: string) => [
  "unshare",
  "--map-root-user",
  "--mount",
  "sh",
  "-c",
  `mount -t tmpfs -o size=${megabytes}m tmpfs ${folder} && exec "$0" "$@"`,
];
/**
 * The word after the script becomes its $0, so the shell mounts the disk and then turns into the
 * given program. Here that is "true", which shows whether this computer allows such mounts.
 */
const [program = "", ...words] = withDisk(1, tmpdir());
const canHaveDisks = spawnSync(program, [...words, "true"]).status === 0;

test.skipIf(!canHaveDisks)("a full disk says so, and everything can still be read", async () => {
  const folder = await mkdtemp(join(tmpdir(), "disk-"));
  const settings = {
    DATA_DIR: join(folder, "data"),
    ADMIN_PASSWORD: "only-for-tests",
    DEMO_SUPABASE_URL: "http://127.0.0.1:1",
    DEMO_SUPABASE_ANON_KEY: "none",
  };
  const tooSmall = runHost(settings, { through: withDisk(15, folder) });
  await expect(tooSmall).rejects.toThrow(
    /: The disk is full. Make room for 100 MB, and start again.$/,
  );

  const host = await runHost(settings, { through: withDisk(150, folder) });
  const owner = await signInBehindTheScenes(host.address);
  const { data: restaurant } = await owner.from("restaurants").select("id").single();
  const add = async (name: string) => {
    const row = { restaurant_id: restaurant?.id, name };
    return (await owner.from("menu_categories").insert(row)).error?.message ?? "saved";
  };
  expect(await add("Soups")).toBe("saved");
  // What little room there is belongs to the orders.
  const photo = new Blob(["soup"], { type: "image/png" });
  const uploaded = await owner.storage.from("menu-images").upload(`${restaurant?.id}/s.png`, photo);
  expect(uploaded.error?.message).toMatch(/^The server's disk is nearly full/);
  // The short name above was saved, so here it is the size of the row that matters.
  expect(await add("x".repeat(70_000))).toMatch(/^The server's disk is nearly full/);

  // Another program fills the disk, seen from within the host's own.
  const filler = `/proc/${host.process.pid}/root${folder}/filler`;
  try {
    // The loop ends when an append fails for want of room.
    while (true) appendFileSync(filler, Buffer.alloc(1024 * 1024));
  } catch {}
  await expect
    .poll(() => add("Salads"))
    .toBe("The server's disk is full. Nothing can be saved until there is room again.");
  const { data } = await owner.from("menu_categories").select("name").eq("name", "Soups");
  expect(data).toHaveLength(1);
  expect((await owner.rpc("own_profile")).error).toBeNull();

  rmSync(filler);
  await expect.poll(() => add("Desserts")).toBe("saved");
  await endHost(host);
  await rm(folder, { recursive: true });
});
