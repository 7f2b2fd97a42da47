import { expect, test } from "vitest";
import { faultOf, NO_TARGET, parseConnectionUri } from "./target";

test.each([
  {
    uri: " postgresql://me%40us:p%2Fw@db.example.com:6543/shop%201?sslmode=require ",
    fields: {
      host: "db.example.com",
      port: "6543",
      dbname: "shop 1",
      user: "me@us",
      password: "p/w",
      sslmode: "require",
    },
  },
  { uri: "postgres://db/?sslmode=verify-full", fields: { host: "db" } },
  { uri: "https://db.example.com", fields: null },
  { uri: "postgres://a:%zz@db", fields: null },
])("reads $uri", ({ uri, fields }) => {
  expect(parseConnectionUri(uri)).toEqual(fields);
});

const SOURCE = "https://live.example.com";
const supabase = { ...NO_TARGET, key: "key" };
const postgres = { ...NO_TARGET, method: "postgres", password: "p" } as const;
test.each([
  { target: { ...supabase, url: "live.example.com" }, fault: /starting with https/ },
  { target: { ...supabase, url: "https://new", key: " " }, fault: /Service Role Key/ },
  { target: { ...supabase, url: "https://LIVE.example.com/" }, fault: /identical to the Source/ },
  { target: { ...supabase, url: "http://new.lan" }, fault: null },
  { target: { ...postgres, host: " " }, fault: /Host and Password/ },
  { target: { ...postgres, host: "Live.example.com" }, fault: /matches the Source/ },
  { target: { ...postgres, host: "db.new" }, fault: null },
])("$target.method $target.url $target.host: $fault", ({ target, fault }) => {
  const found = faultOf(target, SOURCE);
  if (fault) expect(found).toMatch(fault);
  else expect(found).toBeNull();
});
