/*
 * Runs two searches on the same typed text, one among the restaurant's own customers and one
 * across restaurants, and shows both results in one list, own customers first. A tap on an own
 * customer goes straight to setOrderCustomer; a tap on a guest from elsewhere first creates a
 * customer here through provisionGlobalCustomer and then takes the same path. The register button
 * swaps the whole panel for CustomerEditor, whose saved record is attached likewise. The chosen
 * key is shared by all rows and locks them while a request runs.
 */
import { useState } from "react";
import {
  type Customer,
  type GlobalGuest,
  provisionGlobalCustomer,
} from "../../core/guests/directory";
import { type Loyalty, useActiveLoyalty } from "../../core/guests/loyalty";
import { useRestaurant } from "../../core/session/app-context";
import { showToast } from "../../core/toast";
import { CustomerEditor } from "../../marketing";
import { setOrderCustomer, useCustomerSearch, useGlobalSearch } from "./queries";
import { newCustomerFrom, notListedYet } from "./search";

type Props = { orderId: string; onDone: () => void };

/** Finds a guest here or at any other restaurant, and puts the name on the bill. */
export function AttachCustomerPanel({ orderId, onDone }: Props) {
  const restaurant = useRestaurant();
  const loyalty = useActiveLoyalty(restaurant);
  const [typed, setTyped] = useState("");
  const [isNew, setIsNew] = useState(false);
  /** Whom a tap has chosen: one at a time. */
  const [chosen, setChosen] = useState("");
  // Both searches and the new record use the trimmed text, so a space at either end starts no new
  // search; the input itself keeps what was typed.
  const text = typed.trim();
  const own = useCustomerSearch(restaurant.id, text);
  const global = useGlobalSearch(restaurant.id, text);
  // Compared with the own customers found for this same text, by phone key and by e-mail, so that
  // nobody appears in both parts of the list.
  const strangers = notListedYet(global.found, own.found);
  // Waits for both searches, or the message that nobody matches would flash up before the first
  // answers are in.
  const isEmpty = own.found.length + strangers.length === 0 && !own.isPending && !global.isPending;

  // Setting the choice before the request disables the rows, so a second tap can't attach somebody
  // else meanwhile. If setOrderCustomer returns false, onDone isn't called: the panel stays and
  // the rows can be tapped again.
  async function attach({ id, name }: Pick<Customer, "id" | "name">) {
    setChosen(id);
    if (await setOrderCustomer(orderId, id, `${name} added to the bill`)) onDone();
    setChosen("");
  }

  // A guest from elsewhere is marked by phone_key until there is a customer record with an id.
  // Once attach takes over, it puts the new id in its place: the row no longer reads "Adding…",
  // but all rows stay disabled because the choice still isn't empty.
  async function attachStranger(guest: GlobalGuest) {
    setChosen(guest.phone_key);
    try {
      const { name, email, display_phone } = guest;
      const customer = await provisionGlobalCustomer(restaurant.id, {
        name,
        email,
        phone: display_phone,
      });
      await attach(customer);
    } catch (error) {
      // If provisioning fails, attach is never reached and the bill keeps its customer.
      showToast((error as Error).message, "err");
    }
    // Needed for the failure above, where attach had no chance to clear the choice; otherwise the
    // rows would stay disabled.
    setChosen("");
  }

  // Comes after the hooks, which React needs to run in the same order on each render. The editor
  // starts from the search text, so "98450 12345" is filled in as a phone and "Asha" as a name.
  if (isNew) {
    return (
      <CustomerEditor
        initial={{ ...newCustomerFrom(text), marketing_opt_in: false }}
        onDone={(saved) => saved && attach(saved)}
      />
    );
  }
  return (
    <div className="grid gap-3">
      <p className="flex flex-wrap items-center justify-between gap-2 text-muted text-sm">
        🌐 Global Customer Database Search Active
        <span className="chip tone-loyalty">{benefitsLabel(loyalty)}</span>
      </p>
      <input
        type="search"
        // biome-ignore lint/a11y/noAutofocus: the dialog was opened to type here
        autoFocus
        className="input"
        aria-label="Search guests"
        placeholder="Search by Name, Email, or Phone across all restaurants…"
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
      />
      <ul className="kv-list scroll-y max-h-[45dvh]">
        {own.found.map((customer) => (
          <li key={customer.id}>
            <GuestRow
              name={customer.name}
              about={`${customer.email || customer.phone || "Registered guest"} · ${customer.visits} visits here`}
              action={loyalty.enabled ? `⭐ ${customer.points} pts` : "Attach"}
              isBusy={chosen !== ""}
              onPick={() => attach(customer)}
            />
          </li>
        ))}
        {strangers.map((guest) => (
          <li key={guest.phone_key}>
            <GuestRow
              name={guest.name ?? "Guest"}
              chip={["🌐 Global DB", guest.network_tier].filter(Boolean).join(" · ")}
              about={contactOf(guest) || "Registered on network"}
              action={strangerAction(guest, loyalty, chosen === guest.phone_key)}
              isBusy={chosen !== ""}
              onPick={() => attachStranger(guest)}
            />
          </li>
        ))}
      </ul>
      {text && isEmpty && (
        <p className="py-2 text-center text-muted">No customer match for “{text}” in Global DB.</p>
      )}
      <button type="button" className="btn" onClick={() => setIsNew(true)}>
        ＋ Quick Register New Customer{text.length >= 2 && ` “${text}”`}
      </button>
    </div>
  );
}

type RowProps = {
  name: string;
  chip?: string;
  about: string;
  action: string;
  /**
   * True for all rows at once while any one of them is being attached.
   */
  isBusy: boolean;
  onPick: () => void;
};

function GuestRow({ name, chip, about, action, isBusy, onPick }: RowProps) {
  return (
    <button
      type="button"
      className="kv-list-row focus-ring flex min-h-14 w-full items-center gap-3 px-3 py-2 text-start"
      disabled={isBusy}
      onClick={onPick}
    >
      <span className="min-w-0 flex-1">
        <span className="flex flex-wrap items-center gap-x-2">
          <strong translate="no">{name}</strong>
          {chip && <span className="chip tone-info text-xs">{chip}</span>}
        </span>
        <span className="block truncate text-muted text-sm">{about}</span>
      </span>
      <span className="shrink-0 font-semibold">{action}</span>
    </button>
  );
}

/**
 * The switch counts before the scope: with loyalty off, the scope isn't looked at. A scope other
 * than "global" and "restaurant_group" reads as local.
 */
function benefitsLabel({ enabled, effective_scope }: Loyalty) {
  if (!enabled) return "🚫 No Loyalty";
  if (effective_scope === "global") return "🌐 Global Benefits";
  return effective_scope === "restaurant_group" ? "🏢 Group Benefits" : "🏪 Local Benefits";
}

/**
 * A display_phone with an "@" in it is an e-mail address and is left out, so that the same address
 * isn't shown twice. With neither contact the result is an empty string, and the row falls back to
 * "Registered on network".
 */
const contactOf = ({ email, display_phone }: GlobalGuest) =>
  [email, display_phone?.includes("@") ? null : display_phone].filter(Boolean).join(" · ");

/**
 * Points are shown only where they count at this restaurant, that is with loyalty on and a global
 * scope. A guest with 120 global points therefore reads "🌐 120 pts" there, but "＋ Attach" under a
 * local or group scope.
 */
function strangerAction(guest: GlobalGuest, loyalty: Loyalty, isAdding: boolean) {
  if (isAdding) return "Adding…";
  const countsHere = loyalty.enabled && loyalty.effective_scope === "global";
  return countsHere ? `🌐 ${guest.global_points} pts` : "＋ Attach";
}
