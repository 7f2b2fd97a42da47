/*
 * Holds the state and actions behind the setup of the delivery partners. Typed values live in a
 * settings draft, signing secrets in a separate state, and recordOf() joins the two into what is
 * checked or stored. Saving runs check() on each enabled partner and then store(), which sends the
 * fields changedFields() picks out; a menu push also stores first, while webhook registration and
 * the store switch ask the server straight away. Long-running actions pass through during(), which
 * lists them as busy, and replies from UrbanPiper requests go through report() to a toast.
 */
import { useState } from "react";
import { supabase } from "../../../core/backend/supabase";
import { useRegisterDirtyDraft } from "../../../core/forms/discard-guard";
import { useSettingsDraft } from "../../../core/forms/draft";
import { channelName } from "../../../core/orders/order-channels";
import { isPlainObject } from "../../../core/plain-object";
import { isDemoVenue } from "../../../core/session/demo-venue";
import { saveRestaurantSettings } from "../../../core/session/settings";
import { showToast } from "../../../core/toast";
import type { AreaProps } from "../../areas/area";
import { useInvalidateSettings } from "../../kit/section-save";
import {
  buildAggregatorWebhookUrl,
  resolveWebhookBaseUrl,
  useWanTunnelUrl,
} from "../../webhooks/address";
import {
  changedFields,
  fillPartnerForm,
  PARTNERS,
  type Partner,
  partnerRecord,
  storedPartner,
} from "./partner-form";
import { usePartnerLog } from "./partner-log";

/**
 * The outcome of a check or a request in the form the screen shows it; message is the text for the
 * user, whether ok is true or false.
 */
export type Reply = { ok: boolean; message: string };
/**
 * isSaved tells whether text still has to be sent. Each edit or save puts a new object in place of
 * the old one, and store() relies on that to notice typing during a save.
 */
type Secret = { text: string; isSaved: boolean };
type Task = "save" | "menu" | "webhooks" | "enable" | "disable";
/**
 * Derived from the hook's return value, so a member added to or removed from that object changes
 * this type without a second edit.
 */
export type PartnersState = ReturnType<typeof usePartners>;

/**
 * Server data arrives untyped. Anything but a plain object reads as a failure with no message, and
 * only a literal true counts as ok, so { ok: "true" } gives ok: false. Callers replace the empty
 * message with a text of their own.
 */
const readReply = (data: unknown) => {
  const { ok, message } = isPlainObject(data) ? data : {};
  return { ok: ok === true, message: typeof message === "string" ? message : "" };
};

/** The delivery partners while they are set up: their fields, their checks, and what UrbanPiper is asked. */
export function usePartners({ restaurant, onSaved }: Pick<AreaProps, "restaurant" | "onSaved">) {
  const { id, settings } = restaurant;
  const isDemo = isDemoVenue(restaurant);
  const invalidate = useInvalidateSettings();
  // Refetched by report() after each request to UrbanPiper.
  const log = usePartnerLog(id);
  // The draft is flat: its keys are `${partner}.${field}`, such as "zomato.enabled" or
  // "swiggy.api_key". The accessors returned at the end build the same keys.
  const form = useSettingsDraft(fillPartnerForm(settings, isDemo));
  const { draft } = form;
  /** Signing secrets are stored at once; they stay in sight until the screen is left. */
  const [secrets, setSecrets] = useState<Partial<Record<Partner, Secret>>>({});
  // The last check of each partner. A new check overwrites the entry; reset() leaves it in place.
  const [results, setResults] = useState<Partial<Record<Partner, Reply>>>({});
  const [menuPush, setMenuPush] = useState<Reply | null>(null);
  const [checking, setChecking] = useState<Partner | null>(null);
  // Set by store() alone, so a menu push moves it too, while saving a single signing secret does
  // not.
  const [savedAt, setSavedAt] = useState<number | null>(null);
  // A list and not a single value, because different tasks may run at the same time.
  const [busy, setBusy] = useState<readonly Task[]>([]);
  // Secrets live outside the draft, so form.dirtyKeys doesn't know of them. Two changed fields and
  // one typed secret make a dirtyCount of 3, and a typed secret alone is enough to register the
  // form as dirty.
  const unsavedSecrets = Object.values(secrets).filter(({ isSaved }) => !isSaved).length;
  const dirtyCount = form.dirtyKeys.length + unsavedSecrets;
  useRegisterDirtyDraft("aggregators", dirtyCount > 0);

  const tunnel = useWanTunnelUrl();
  // The first non-empty address wins, with the aggregators section before payments. If aggregators
  // holds "" and payments holds an address, the one from payments is used; if neither has one,
  // null is passed on and the tunnel is left to resolveWebhookBaseUrl().
  const publicBase = [settings.aggregators, settings.payments]
    .map((section) => isPlainObject(section) && section.webhook_public_base_url)
    .find(Boolean);
  const { baseUrl } = resolveWebhookBaseUrl(publicBase ? String(publicBase) : null, tunnel);
  const addressOf = (partner: Partner) => buildAggregatorWebhookUrl(baseUrl, partner, id, isDemo);

  // Compares with the settings as last loaded, not with the draft's own starting point.
  const changesOf = (record: Record<string, unknown>, partner: Partner) =>
    changedFields(record, storedPartner(settings, partner));

  function recordOf(partner: Partner) {
    // A partner whose secret was never touched here counts as saved and empty, which keeps the
    // secret out of its record.
    const { text, isSaved } = secrets[partner] ?? { text: "", isSaved: true };
    const url = addressOf(partner);
    // The server forgets UrbanPiper's secrets with their host.
    const isMoved = "base_url" in changesOf(partnerRecord(partner, draft, { url }), partner);
    // A secret typed but not saved goes along in any case. One already saved goes along again only
    // if it is still in sight and the host changed: with text "abc" saved, an unchanged base_url
    // gives false, a changed one gives true. Without the second case, a move to a new host would
    // leave the server with no secret.
    const isSent = !isSaved || (text !== "" && isMoved);
    return partnerRecord(partner, draft, isSent ? { url, secret: text } : { url });
  }
  // Marks a task as busy while run() is under way. The functional updates keep overlapping tasks
  // from overwriting each other's entries, and the finally block takes the task off the list even
  // if run() throws.
  async function during(task: Task, run: () => Promise<unknown>) {
    setBusy((now) => [...now, task]);
    try {
      await run();
    } finally {
      setBusy((now) => now.filter((other) => other !== task));
    }
  }

  // Asks the server to try the partner's credentials as they stand in the draft, saved or not. The
  // result is recorded in results in either mode; isSilent merely leaves out the toast, for
  // callers such as save() that show their own.
  async function check(partner: Partner, isSilent = false): Promise<Reply> {
    setChecking(partner);
    // The other partners are checked together with UrbanPiper's current record, so unsaved hub
    // fields count for them as well. For UrbanPiper itself this would repeat the record already
    // being sent.
    const hub = partner === "urbanpiper" ? {} : { urbanpiper: recordOf("urbanpiper") };
    const { data, error } = await supabase.rpc("verify_aggregator_credentials", {
      p_restaurant_id: id,
      p_provider: partner,
      p_credentials: { ...recordOf(partner), ...hub } as never,
    });
    setChecking(null);
    const { ok, message } = readReply(data);
    const usual = ok ? "Verified live!" : "Verification failed.";
    // A request error comes first, then the server's own message, then the usual text. The ||
    // matters: readReply() gives "" for a missing message, which ?? would let through as an empty
    // result.
    const result = { ok, message: error?.message ?? (message || usual) };
    setResults((now) => ({ ...now, [partner]: result }));
    if (isSilent) return result;
    if (error) showToast(`Verification failed: ${error.message}`, "err");
    else showToast(ok ? `✓ ${result.message}` : result.message, ok ? "ok" : "err");
    return result;
  }

  /** Returns what went wrong, if anything did. */
  async function store(): Promise<string | null> {
    // Goes over all partners, switched on or not, so that edits to a disabled one are stored as
    // well. Each is reduced to its changed fields.
    const changes = PARTNERS.map((partner) => [partner, changesOf(recordOf(partner), partner)]);
    const { error } = await saveRestaurantSettings({
      restaurantId: id,
      settings: { aggregators: Object.fromEntries(changes) },
      section: "aggregators",
      summary: "Delivery & booking app integrations updated",
    });
    // Leaves before any local state is touched, so the draft and the typed secrets remain unsaved
    // and can be sent again.
    if (error) return error.message;
    // Keys were taken in; from now on only their end is shown.
    const keys = PARTNERS.map((partner) => [`${partner}.api_key`, ""]);
    // Only the api_key fields are blanked; the other values stay as they were sent.
    form.commit(draft, { ...draft, ...Object.fromEntries(keys) });
    setSecrets((now) => {
      // What was typed meanwhile isn't stored yet.
      const saved = Object.entries(secrets).filter(([name, had]) => now[name as Partner] === had);
      const marked = saved.map(([name, { text }]) => [name, { text, isSaved: true }]);
      return { ...now, ...Object.fromEntries(marked) };
    });
    setSavedAt(Date.now());
    invalidate();
    onSaved();
    return null;
  }

  // Checks the enabled partners one after another and stops at the first that fails, so nothing is
  // stored unless all of them pass. If Swiggy passes and Zomato fails, the toast names Zomato and
  // store() isn't reached.
  const save = () =>
    during("save", async () => {
      // A demo venue goes through no checks and straight to store().
      for (const partner of isDemo ? [] : PARTNERS) {
        // Disabled partners may be half filled in; they are stored without a check.
        if (!draft[`${partner}.enabled`]) continue;
        const { ok, message } = await check(partner, true);
        if (ok) continue;
        const name = channelName(partner).toUpperCase();
        return showToast(`Cannot save enabled ${name} integration: ${message}`, "err");
      }
      const fault = await store();
      if (fault) return showToast(`Failed to save aggregator settings: ${fault}`, "err");
      showToast("✓ Live aggregator integration settings verified & saved!");
    });

  /** Stores a signing secret and nothing besides: the rest of the form may be half done. */
  async function saveSecret(partner: Partner, secret: string): Promise<boolean> {
    // The webhook address goes along with the secret, so both are stored in the same request.
    const { error } = await saveRestaurantSettings({
      restaurantId: id,
      settings: {
        aggregators: { [partner]: { webhook_secret: secret, webhook_url: addressOf(partner) } },
      },
      section: "aggregators",
      summary: `Updated ${partner} webhook secret`,
    });
    if (error) {
      showToast(`The webhook secret was not saved: ${error.message}`, "err");
      return false;
    }
    // The draft isn't committed here, so other changed fields still count as unsaved. The secret
    // stays in state as saved, where recordOf() can send it again if the host changes.
    setSecrets((now) => ({ ...now, [partner]: { text: secret, isSaved: true } }));
    invalidate();
    onSaved();
    return true;
  }

  // PromiseLike, because a Supabase request is a thenable builder and not a real Promise.
  type Asked = PromiseLike<{ data: unknown; error: { message: string } | null }>;
  /** Waits for what UrbanPiper was asked, and says what came of it. */
  async function report(asked: Asked, texts: { failed: string; ok: string; not: string }) {
    const { data, error } = await asked;
    // Refetched before the error is looked at, so the log is brought up to date after failures
    // too.
    log.refetch();
    if (error) {
      showToast(`${texts.failed}: ${error.message}`, "err");
      return { ok: false, message: error.message };
    }
    const { ok, message } = readReply(data);
    // The server's own words are preferred; texts.ok and texts.not fill in when it sends none.
    // texts.failed is for requests that came back with an error, and it is put before that error's
    // message.
    const said = message || (ok ? texts.ok : texts.not);
    showToast(ok ? `✓ ${said}` : said, ok ? "ok" : "err");
    return { ok, message: said };
  }

  const pushMenu = () =>
    during("menu", async () => {
      // Clears the outcome of the previous push, so that it isn't taken for this one. If storing
      // fails, menuPush stays null.
      setMenuPush(null);
      // The sync request carries nothing but the restaurant's id, so the settings on screen have
      // to be stored before it is sent. This stores the changes of all partners, not just
      // UrbanPiper's.
      const fault = await store();
      if (fault) {
        return showToast(`Could not save UrbanPiper settings before sync: ${fault}`, "err");
      }
      const asked = supabase.rpc("sync_aggregator_menu_catalogue", { p_restaurant_id: id });
      const texts = { ok: "Menu synced live!", not: "Menu sync failed." };
      setMenuPush(await report(asked, { failed: "Menu sync failed", ...texts }));
    });

  const registerWebhooks = () =>
    during("webhooks", () =>
      report(
        supabase.rpc("register_urbanpiper_webhooks", {
          p_restaurant_id: id,
          p_webhook_url: addressOf("urbanpiper"),
        }),
        {
          failed: "Webhook registration failed",
          ok: "UrbanPiper webhooks registered",
          not: "Webhook registration failed",
        },
      ),
    );

  // Switches the taking of online orders on or off. The action doubles as the name of the busy
  // task, so the screen can tell which of the two is running.
  function setOnlineOrders(action: "enable" | "disable") {
    // Read from the draft, so a partner just switched on counts before it is saved.
    const switchedOn = ["swiggy", "zomato", "magicpin"].filter((name) => draft[`${name}.enabled`]);
    // With only Zomato on, p_platforms is ["zomato"]; with none of the three on, it falls back to
    // Swiggy and Zomato. A Supabase request is sent when it is awaited, so although it is built
    // here, it starts inside during().
    const asked = supabase.rpc("toggle_aggregator_store_status", {
      p_restaurant_id: id,
      p_action: action,
      p_platforms: switchedOn.length ? switchedOn : ["swiggy", "zomato"],
    });
    const text = "Updated online store status";
    return during(action, () =>
      report(asked, { failed: "Store status update failed", ok: text, not: text }),
    );
  }

  return {
    restaurant,
    isDemo,
    log,
    results,
    menuPush,
    checking,
    busy,
    // Missing and null values become "", so an input stays controlled.
    text: (partner: Partner, field: string) => String(draft[`${partner}.${field}`] ?? ""),
    isOn: (partner: Partner, field: string) => draft[`${partner}.${field}`] === true,
    // Not turned into text, so the caller can tell null from "", which text() would not allow.
    keyOf: (partner: Partner) => draft[`${partner}.api_key`] as string | null,
    set: (partner: Partner, field: string, value: string | boolean | null) =>
      form.set(`${partner}.${field}`, value),
    secretOf: (partner: Partner) => secrets[partner]?.text ?? "",
    // Blank text is marked as saved, so emptying the field or typing only spaces doesn't leave the
    // form dirty.
    setSecret: (partner: Partner, text: string) =>
      setSecrets((now) => ({ ...now, [partner]: { text, isSaved: text.trim() === "" } })),
    saveSecret,
    addressOf,
    check,
    save,
    pushMenu,
    registerWebhooks,
    setOnlineOrders,
    dirtyCount,
    savedAt,
    // Drops the secrets that were only typed and keeps those already stored, since undoing the
    // form doesn't undo what the server has taken in.
    reset() {
      form.reset();
      setSecrets((now) =>
        Object.fromEntries(Object.entries(now).filter(([, { isSaved }]) => isSaved)),
      );
    },
  };
}
