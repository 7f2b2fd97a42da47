/*
 * Checks the way from stored settings to the form and back to what a save writes. The cases fill a
 * form with fillPartnerForm, sometimes edit it, and compare the record or the changed fields. They
 * cover demo examples, sample ids, preparation times and the removal of values.
 */
import { expect, test } from "vitest";
import {
  changedFields,
  DEMO_AGGREGATOR_STORE_IDS,
  fillPartnerForm,
  PARTNERS,
  type PartnerForm,
  partnerRecord,
} from "./partner-form";

const settings = (aggregators: object) => ({ aggregators });
const record = (partner: (typeof PARTNERS)[number], form: PartnerForm) =>
  partnerRecord(partner, form, { url: "https://pos.test/hook" });

test("a demo opens filled in, a live restaurant empty", () => {
  const demo = fillPartnerForm({}, true);
  const live = fillPartnerForm({}, false);
  const switchedOn = (form: PartnerForm) => PARTNERS.filter((name) => form[`${name}.enabled`]);
  expect(switchedOn(demo)).toEqual(["swiggy", "zomato", "magicpin"]);
  expect(switchedOn(live)).toEqual([]);
  expect(record("swiggy", demo)).toMatchObject({
    store_id: DEMO_AGGREGATOR_STORE_IDS.swiggy,
    api_key: "swiggy-sample-key",
    dineout_enabled: true,
  });
  expect(record("swiggy", live)).not.toHaveProperty("api_key");
  expect(live["magicpin.voucher_redemption_enabled"]).toBe(false);
  // A stored key isn't replaced by the sample, nor an emptied field by its example.
  const stored = { swiggy: { store_id: "", has_api_key: true, api_key_hint: "••••1234" } };
  // Stored values win over the demo's examples. An empty store_id is still a stored value, and
  // has_api_key leaves the key field empty instead of filling in the sample.
  const again = fillPartnerForm(settings(stored), true);
  expect([again["swiggy.store_id"], again["swiggy.api_key"]]).toEqual(["", ""]);
});

test("a live restaurant neither shows nor keeps the ids of a demo", () => {
  // The spaces around the id matter: the comparison with the demo ids trims first, so a padded one
  // is recognised as well.
  const stored = settings({ zomato: { restaurant_id: ` ${DEMO_AGGREGATOR_STORE_IDS.zomato} ` } });
  expect(fillPartnerForm(stored, true)["zomato.restaurant_id"]).toContain("ZOMATO");
  const form = fillPartnerForm(stored, false);
  expect(record("zomato", form)).toMatchObject({ restaurant_id: "" });
});

test.each([
  { entry: "", minutes: 25 },
  { entry: "0", minutes: 25 },
  { entry: "soon", minutes: 25 },
  { entry: "180", minutes: 180 },
])("a preparation time of $entry is saved as $minutes", ({ entry, minutes }) => {
  // Entries that give 0 or NaN fall back to Zomato's 25 minutes. 180 is kept although the input's
  // max is 120, since the record applies no upper limit.
  const form = { ...fillPartnerForm({}, false), "zomato.default_prep_time_min": entry };
  expect(record("zomato", form)).toMatchObject({ default_prep_time_min: minutes });
});

test("a save carries what changed, and takes away what was emptied", () => {
  const stored = {
    urbanpiper: { enabled: true, api_username: "chai", base_url: "https://hub.test", biz_id: "" },
    swiggy: { status_callback_url: "https://partner.test" },
  };
  const form = fillPartnerForm(settings(stored), false);
  // The older status_callback_url fills api_base_url when that isn't stored, and a save writes the
  // address to both.
  expect(record("swiggy", form)).toMatchObject({
    api_base_url: "https://partner.test",
    status_callback_url: "https://partner.test",
  });
  form["urbanpiper.base_url"] = " ";
  form["urbanpiper.api_key"] = null;
  const next = record("urbanpiper", form);
  expect(next).not.toHaveProperty("base_url");
  // enabled and api_username match what is stored and drop out. Both optional fields are absent
  // from the record but stored, even biz_id as "", so they become null. The key marked null is
  // sent as "".
  expect(changedFields(next, stored.urbanpiper)).toEqual({
    ...{ store_ref_id: "", sandbox: false, webhook_url: "https://pos.test/hook" },
    ...{ base_url: null, biz_id: null, api_key: "" },
  });
});
