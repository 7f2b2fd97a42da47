/*
 * Sets up a restaurant's delivery hub and plays that hub. connectHub saves the settings as the
 * owner, then returns a function that posts an order to the restaurant's webhook.
 */
import { signInBehindTheScenes } from "./host";

const SECRET = "whsec-hub";

/** Connects the hub as the settings do, and answers how it sends an order. */
export async function connectHub(address: string) {
  const owner = await signInBehindTheScenes(address);
  const { data: restaurant } = await owner.from("restaurants").select("id").single().throwOnError();
  const urbanpiper = {
    enabled: true,
    api_username: "chai",
    api_key: "hub-key-1234",
    store_ref_id: "shop-1",
    base_url: "",
    webhook_secret: SECRET,
  };
  const aggregators = { urbanpiper, zomato: { auto_accept: false } };
  const patch = { p_restaurant_id: restaurant.id, p_settings_patch: { aggregators } };
  await owner.rpc("save_restaurant_settings_deep_patch", patch).throwOnError();

  // Resolves to the HTTP status, also when the order is refused, so a caller can pass another
  // token and look at the answer. By default the token equals the saved webhook_secret. Total,
  // subtotal and the single item agree at 260.
  return async (id: number, channel: string, token = SECRET) => {
    const details = { id, channel, order_total: 260, order_subtotal: 260 };
    const items = [{ title: `Thali ${id}`, price: 260, quantity: 1 }];
    const body = { customer: { name: "Asha" }, order: { details, items } };
    const answer = await fetch(`${address}/api/webhooks/aggregators/urbanpiper/${restaurant.id}`, {
      method: "POST",
      headers: { x_api_token: token },
      body: JSON.stringify(body),
    });
    return answer.status;
  };
}
