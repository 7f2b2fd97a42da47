/*
 * Checks that `createShares` keeps one flood of requests from starving the others, on a server
 * with several places and on an embedded database with one. The first test counts the calls that a
 * fake database receives at once; the others use `embedded`, which works through its calls one by
 * one and lists them in `done`. Where a test needs long spans, it starts its askers without
 * awaiting them, advances a fake clock, and then judges `done` or the measured waits.
 */
import { expect, test, vi } from "vitest";
import type { Caller, Charge, Database, Text } from "./database";
import { createShares, type Share } from "./shares";

const caller: Caller = { role: "anon", claims: "{}", headers: "{}", readOnly: true };

test.each([4, 6, 7, 10, 16])(
  "whatever one address asks of %i places, somebody elsewhere is served",
  async (places) => {
    let [busy, most] = [0, 0];
    const endless = new Promise<Text[][]>(() => {});
    // `busy` only rises, since calls with an empty `sql` never end and so never give their place
    // back.
    const run = (_caller: Caller, sql: string) => {
      most = Math.max(most, ++busy);
      return sql ? Promise.resolve([[sql]]) : endless;
    };
    const shares = createShares({ places, run } as Partial<Database> as Database);
    for (const share of [shares.forStaff("a"), shares.forGuests("a"), shares.forAccounts]) {
      for (let request = 0; request < 50; request++) void share.run(caller, "", []);
    }
    await new Promise((resolve) => setTimeout(resolve));
    expect(most).toBeLessThan(places);
    expect(await shares.forStaff("b").run(caller, "1", [])).toEqual([["1"]]);
    // With 4 places, 1 goes to accounts and 1 stays free, which leaves 2: 1 for staff and 1 for
    // guests. The guests at "a" hold theirs for ever, so a guest elsewhere couldn't be served.
    if (places > 4) expect(await shares.forGuests("b").run(caller, "1", [])).toEqual([["1"]]);
  },
);

/** Does one thing after the other, as an embedded database does, and notes what it has done. */
function embedded() {
  const done: string[] = [];
  let last = Promise.resolve();
  const run = (_caller: Caller, sql: string, params: Text[], _gone: unknown, charge?: Charge) => {
    const ms = Number(params[0]);
    // Each call waits for the one before it, so even if two are let in at once, their times add
    // up.
    last = last.then(() => new Promise((resolve) => setTimeout(resolve, ms)));
    return last.then(() => {
      // The charge is reported before the answer arrives, and "breaks" only marks it: the call
      // itself still succeeds.
      charge?.(ms, sql === "breaks");
      return [[String(done.push(sql))]];
    });
  };
  // One place makes `createShares` take turns instead of sharing places out.
  const shares = createShares({ places: 1, run } as Partial<Database> as Database);
  const ask = (share: Share, who: string, ms: number, text = "") =>
    share.run(caller, who, [String(ms), text]);
  return { done, shares, ask };
}

test("whoever asks an embedded database for long answers without end keeps others waiting for one of them", async () => {
  const { done, shares, ask } = embedded();
  const floods = ["a", "b"].map((address) => async (share: Share) => {
    await Promise.all(Array.from({ length: 15 }, () => ask(share, address, 40)));
  });
  const flooded = Promise.all([
    floods[0]?.(shares.forStaff("a")),
    floods[1]?.(shares.forGuests("b")),
  ]);
  // The floods need 30 × 40 = 1200 ms, so after 200 ms many of their requests still wait.
  await new Promise((resolve) => setTimeout(resolve, 200));

  for (const share of [shares.forStaff("till"), shares.forGuests("guest"), shares.forAccounts]) {
    const before = done.length;
    await ask(share, "other", 1);
    // The asker's own answer counts too, so at most three others may come before it.
    expect(done.length - before).toBeLessThan(5);
  }
  await flooded;
  expect(done).toHaveLength(33);
});

test("guests who wait for the staff's long reports aren't held up as if these were their own", async () => {
  vi.useFakeTimers();
  const { done, shares, ask } = embedded();
  const report = async () => {
    while (done.length < 100) await ask(shares.forStaff("office"), "report", 200);
  };
  const reports = report();
  const waits: number[] = [];
  const phone = async () => {
    while (done.length < 100) {
      const start = performance.now();
      await ask(shares.forGuests("dining room"), "bill", 1);
      waits.push(performance.now() - start);
    }
  };
  const phones = phone();
  await vi.advanceTimersByTimeAsync(60_000);
  await Promise.all([reports, phones]);
  vi.useRealTimers();
  // Leaves room for one report of 200 ms that is already running, but not for two.
  expect(Math.max(...waits)).toBeLessThan(250);
});

/**
 * Exceeds `LARGE` in shares.ts, 8 * 1024 = 8192 characters, so requests that carry it count as
 * large.
 */
const long = "x".repeat(10_000);

test.each([
  ["by himself", 1, 3000, ""],
  ["with many accounts of his company", 15, 1000, long],
])(
  "who keeps an embedded database busy for seconds, again and again, %s, pauses in between, and his colleagues don't",
  async (_who, people, ms, text) => {
    vi.useFakeTimers();
    const { done, shares, ask } = embedded();
    const company = "hotel";
    for (let n = 0; n < 120; n++) {
      const share = shares.forStaff(`office ${n % people}`, { sub: `eva ${n % people}`, company });
      void ask(share, "everything", ms, text);
    }
    await vi.advanceTimersByTimeAsync(15_000);
    const start = done.length;
    const waits: number[] = [];
    const till = async (address: string, person: { sub: string; company: string }) => {
      for (let n = 0; n < 100; n++) {
        const asked = performance.now();
        await ask(shares.forStaff(address, person), "tap", 5);
        waits.push(performance.now() - asked);
        await new Promise((resolve) => setTimeout(resolve, 300));
      }
    };
    const tills = Promise.all([
      till("office 0", { sub: "tom", company }),
      till("next door", { sub: "ann", company: "bar" }),
    ]);
    await vi.advanceTimersByTimeAsync(60_000);
    await tills;
    vi.useRealTimers();
    // The database's time that the flood got after the first 15 seconds: six answers of 3000 ms
    // make 18 seconds and pass, seven make 21 and fail.
    const seconds = (done.slice(start).filter((what) => what === "everything").length * ms) / 1000;
    expect(seconds).toBeLessThan(20);
    expect(seconds).toBeGreaterThan(5);
    expect(waits.filter((wait) => wait > 50).length).toBeLessThan(60);
    expect(Math.max(...waits)).toBeLessThan(ms + 50);
  },
);

test("after one slow moment a till needn't wait until all others have had theirs", async () => {
  vi.useFakeTimers();
  const { shares, ask } = embedded();
  const waits: number[] = [];
  const till = async (sub: string) => {
    for (let n = 0; n < 100; n++) {
      const ms = sub === "waiter 0" && n === 5 ? 900 : 30;
      const asked = performance.now();
      await ask(shares.forStaff("bar", { sub, company: "hotel" }), "tap", ms);
      waits.push(performance.now() - asked - ms);
    }
  };
  const tills = Promise.all(Array.from({ length: 20 }, (_, n) => till(`waiter ${n}`)));
  await vi.advanceTimersByTimeAsync(100_000);
  await tills;
  vi.useRealTimers();
  // A round of 20 tills takes 20 × 30 = 600 ms, so the limit is about four rounds.
  expect(Math.max(...waits)).toBeLessThan(2_500);
});

test("who pauses is called again, though timers end a little early and nobody else comes", async () => {
  vi.useFakeTimers();
  // Taken after the fake clock is set, so the shortened timers below still follow it.
  const wait = setTimeout;
  vi.stubGlobal("setTimeout", (go: () => void, ms: number, ...args: []) =>
    wait(go, Math.max(1, ms - 2), ...args),
  );
  const { done, shares, ask } = embedded();
  const phone = async () => {
    while (done.length < 20) await ask(shares.forGuests("dining room"), "menu", 400);
  };
  // Not awaited: if a call were never woken, the count below would fail instead of the test
  // hanging.
  void phone();
  await vi.advanceTimersByTimeAsync(60_000);
  // Must come before `useRealTimers`: it puts back the fake `setTimeout` that was there when the
  // stub was set, and the real one has to follow.
  vi.unstubAllGlobals();
  vi.useRealTimers();
  expect(done).toHaveLength(20);
});

test("a company whose accounts break the database again and again pauses, and nobody else does", async () => {
  vi.useFakeTimers();
  const { done, shares, ask } = embedded();
  const at = "behind one router";
  const owner = async () => {
    for (let n = 0; n < 200; n++) {
      // Each request comes from a new account, so only the company ties them together; the address
      // is shared with the till of the bar.
      await ask(shares.forStaff(at, { sub: `owner's ${n}`, company: "hotel" }), "breaks", 10_000);
    }
  };
  void owner();
  const waits: number[] = [];
  const till = async () => {
    for (let n = 0; n < 600; n++) {
      const asked = performance.now();
      await ask(shares.forStaff(at, { sub: "ann", company: "bar" }), "tap", 5, n % 9 ? "" : long);
      waits.push(performance.now() - asked);
      await new Promise((resolve) => setTimeout(resolve, 1000));
    }
  };
  const evening = till();
  await vi.advanceTimersByTimeAsync(1_000_000);
  await evening;
  vi.useRealTimers();
  expect(done.filter((what) => what === "breaks").length).toBeLessThan(30);
  expect(waits.filter((wait) => wait > 50).length).toBeLessThan(30);
  expect(Math.max(...waits)).toBeLessThan(10_050);
});
