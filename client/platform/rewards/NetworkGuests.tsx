/*
 * Lists the guests known across the network with their contact, tier and points. It takes no props
 * and loads its rows itself through useNetworkGuests, so it can be placed in more than one tab of
 * the studio. It offers no way to change anything.
 */
import { SideScroll } from "../../core/ui/SideScroll";
import { useNetworkGuests } from "./queries";

/**
 * Rows are keyed by phone_key, which therefore has to be unique among the guests. An empty email
 * becomes a dash, and a guest without a tier gets an empty cell.
 */
export function NetworkGuests() {
  // An empty list stands in until the answer is there, so the header shows first.
  const { data: guests = [] } = useNetworkGuests();
  // Points are rounded to whole numbers before they are grouped by the browser's locale: 1234.5
  // becomes 1,235 in American English.
  return (
    <section className="card grid grid-cols-1 gap-3">
      <header>
        <h3 className="kv-section-title">
          👥 Public Network Guest Directory (Name + Email/Phone + Global Points)
        </h3>
        <p className="text-muted text-sm">
          Shared cross-restaurant lookup index. Individual restaurants only see a guest's Name,
          Email & Phone when typing their contact; order history & spend remain strictly private to
          each restaurant.
        </p>
      </header>
      <SideScroll label="Public Network Guest Directory (Name + Email/Phone + Global Points)">
        <table className="w-full min-w-[44rem] text-start text-sm">
          <thead className="text-muted">
            <tr>
              {[
                "Guest Name (Public)",
                "Phone / Contact",
                "Email",
                "Network Tier",
                "Global Reward Balance",
              ].map((title) => (
                <th key={title} className="py-2 pe-4 text-start font-semibold">
                  {title}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {guests.map((guest) => (
              <tr key={guest.phone_key} className="border-line border-t">
                <td translate="no" className="py-2 pe-4 font-semibold">
                  {guest.name}
                </td>
                <td className="pe-4">{guest.display_phone}</td>
                <td className="pe-4">{guest.email || "—"}</td>
                <td className="pe-4">
                  {guest.network_tier && (
                    <span className="chip">{guest.network_tier.toUpperCase()}</span>
                  )}
                </td>
                <td>🌐 {Math.round(guest.global_points).toLocaleString()} pts</td>
              </tr>
            ))}
          </tbody>
        </table>
      </SideScroll>
    </section>
  );
}
